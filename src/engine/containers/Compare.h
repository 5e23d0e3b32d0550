// The three-way comparison of the ordered containers: CompareTo (negative, 0, positive) if there is one, else `<`.
#pragma once

namespace engine {

template <class T>
int CompareElements(const T& a, const T& b) {
    if constexpr (requires { a.CompareTo(b); })
        return a.CompareTo(b);
    else if constexpr (requires { a->CompareTo(*b); })
        return a->CompareTo(*b);
    else
        return a < b ? -1 : b < a ? 1 : 0;
}

} // namespace engine
