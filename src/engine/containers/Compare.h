// How the ordered containers compare two elements: by their CompareTo (below 0, 0, above 0), also through references.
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
