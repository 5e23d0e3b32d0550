#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace network {

class URLUtility {
public:
    // Joins parts with one slash between each two, whatever slashes and backslashes they meet with.
    static std::string CombineUri(std::initializer_list<std::string_view> parts);
};

} // namespace network
