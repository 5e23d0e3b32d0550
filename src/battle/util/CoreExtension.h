// Small helpers for the whole battle core.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

#include <algorithm>
#include <cstdint>
#include <type_traits>
#include <utility>
#include <vector>

namespace battle {

// Returns true if a field of flags contains any of these flags. -1 contains all.
constexpr bool HasFlag(int32_t value, int32_t flag) {
    return (value & flag) > 0 || value == -1;
}
template <class E>
requires std::is_enum_v<E>
constexpr bool HasFlag(int32_t value, E flag) {
    return HasFlag(value, static_cast<int32_t>(flag));
}

struct CompareHelper {
    // Returns -1, 0 or 1.
    template <class T>
    static constexpr int32_t Compare(const T& a, const T& b) {
        return (a > b) - (a < b);
    }
};

// Returns true if two times from a table are equal within the tolerance.
constexpr bool Approxi(float a, float b) {
    const FP difference = FP(a) - FP(b);
    return (difference < 0 ? -difference : difference) < FP(0.000001);
}

// The first two elements of a list that may be shorter. Reading returns a default, writing extends the list.
template <class T>
T GetFirst(const std::vector<T>& list) {
    return list.empty() ? T() : list[0];
}
template <class T>
T GetSecond(const std::vector<T>& list) {
    return list.size() < 2 ? T() : list[1];
}
template <class T>
void SetFirst(std::vector<T>& list, std::type_identity_t<T> value) {
    if (list.empty()) list.resize(1);
    list[0] = std::move(value);
}
template <class T>
void SetSecond(std::vector<T>& list, std::type_identity_t<T> value) {
    if (list.size() < 2) list.resize(2);
    list[1] = std::move(value);
}

// Returns the greatest or least element by `compare(a, b)`: the first one if several are equal, or a default if empty.
template <class T, class Compare>
T GetMaximum(const std::vector<T>& list, Compare compare) {
    T best{};
    for (size_t i = 0; i < list.size(); i++)
        if (i == 0 || compare(best, list[i]) < 0) best = list[i];
    return best;
}
template <class T, class Compare>
T GetMinimum(const std::vector<T>& list, Compare compare) {
    return GetMaximum(list, [&](const T& a, const T& b) { return compare(b, a); });
}

// Binary search: `compare` returns -1 before, 0 at and 1 after the element. Returns a default if it isn't found.
template <class T, class Compare>
T BinarySearch(const std::vector<T>& list, Compare compare) {
    const auto found = std::ranges::partition_point(list, [&](const T& item) { return compare(item) < 0; });
    return found != list.end() && compare(*found) == 0 ? *found : T();
}

// Removes duplicates, keeping the last of each.
template <class T>
void RemoveRepeated(std::vector<T>& list) {
    for (size_t i = list.size(); i-- > 0;)
        if (std::find(list.begin() + static_cast<ptrdiff_t>(i) + 1, list.end(), list[i]) != list.end())
            list.erase(list.begin() + static_cast<ptrdiff_t>(i));
}

} // namespace battle
