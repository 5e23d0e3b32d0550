// A list of a configuration record, or none. It is one pointer: the elements lie with their table, the count before
// them.
//
//   for (const RoomEvent& event : room->ClearEvent) ...
//   room->Icon[i]                   throws for an index outside
//   level->ScoreRate.ForStep(loop)  a list that is read with a growing number: its last element serves all higher ones
//   shop->IncludeRelicCard.IsNull() none, which isn't the empty list; walked, both are empty
#pragma once

#include "base/Exceptions.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <span>

namespace config {

// The elements of every empty list: none, behind a count of 0.
inline const void* NoElements() {
    alignas(8) static constexpr uint32_t none[4] = {};
    return none + 2;
}

template <class T>
class List {
public:
    using value_type = T;

    List() = default;
    // Elements that stay where they are, with their count as the 32 bits before them.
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
    // The element at `index`, or the given one where the list is shorter.
    T Get(int64_t index, T none = T()) const { return static_cast<uint64_t>(index) < size() ? elements_[index] : none; }
    // The element for the step 1, 2, 3 ... of something that grows.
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
