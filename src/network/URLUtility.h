#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace network {

class URLUtility {
public:
    // Joins parts with exactly one slash, removing slashes and backslashes at the joints.
    static std::string CombineUri(std::initializer_list<std::string_view> parts);
};

} // namespace network
