// A nullable list in a configuration record. It is a single pointer: the elements are stored with their table, preceded
// by their count.
//
//   for (const RoomEvent& event : room->ClearEvent) ...
//   room->Icon[i]                   throws if the index is out of range
//   level->ScoreRate.ForStep(loop)  by a growing 1-based number: steps past the end use the last element
//   shop->IncludeRelicCard.IsNull() null isn't the same as empty, but both iterate as empty
#pragma once

#include "base/Exceptions.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <span>

namespace config {

// Returns the elements pointer of an empty list, which has a count of 0 before it.
inline const void* NoElements() {
    alignas(8) static constexpr uint32_t none[4] = {};
    return none + 2;
}

template <class T>
class List {
public:
    using value_type = T;

    List() = default;
    // The elements must stay in place, with their count in the 32 bits before them.
    explicit List(const T* elements) : elements_(elements) {}
    static List Empty() { return List(static_cast<const T*>(NoElements())); }

    const T* begin() const { return elements_; }
    const T* end() const { return elements_ + size(); }
    const T* data() const { return elements_; }
    size_t size() const { return elements_ ? *(reinterpret_cast<const uint32_t*>(elements_) - 1) : 0; }
    int32_t Count() const { return static_cast<int32_t>(size()); }
    bool empty() const { return size() == 0; }
    bool IsNull() const { return !elements_; }

    const T& operator[](int64_t index) const {
        if (static_cast<uint64_t>(index) >= size()) [[unlikely]]
            base::ThrowOutOfRange(index, size());
        return elements_[index];
    }
    // Returns the element at `index`, or `none` if the index is out of range.
    T Get(int64_t index, T none = T()) const { return static_cast<uint64_t>(index) < size() ? elements_[index] : none; }
    // Returns the element for a 1-based step; steps out of range use the nearest element.
    T ForStep(int64_t step, T none = T()) const {
        return empty() ? none : elements_[std::clamp<int64_t>(step, 1, Count()) - 1];
    }

    int32_t IndexOf(const T& value) const {
        const T* found = std::find(begin(), end(), value);
        return found == end() ? -1 : static_cast<int32_t>(found - begin());
    }
    bool Contains(const T& value) const { return IndexOf(value) >= 0; }

private:
    const T* elements_ = nullptr;
};

} // namespace config
