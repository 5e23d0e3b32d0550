/*
 * Joins parts of an address; of several parts, the last keeps its trailing separators, so "a/" and
 * "/b/" give "a/b/".
 */
#include "network/URLUtility.h"

namespace network {

std::string URLUtility::CombineUri(std::initializer_list<std::string_view> parts) {
    constexpr std::string_view separators = "\\/";
    std::string uri;
    // If there are just separators, npos + 1 wraps to 0 and everything is erased.
    const auto trimEnd = [&] { uri.erase(uri.find_last_not_of(separators) + 1); };
    for (const std::string_view& part : parts) {
        if (&part == parts.begin()) {
            uri = part;
            trimEnd();
            continue;
        }
        trimEnd();
        uri += '/';
        uri += part.substr(std::min(part.find_first_not_of(separators), part.size()));
    }
    return uri;
}

} // namespace network
