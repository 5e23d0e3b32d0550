// The icon lookup for names that come from the tables.
#pragma once

#include <string>
#include <string_view>

namespace client {

// The address of "Package/Name", or of a bare name in General. An empty or unknown name is logged and gives the address
// of the error icon.
std::string GetIconUrl(std::string_view iconName);
// The address of the item in `package`, or else of the one that GetIconUrl would take. Empty if there is neither.
std::string FindIconUrl(std::string_view package, std::string_view iconName);

} // namespace client
