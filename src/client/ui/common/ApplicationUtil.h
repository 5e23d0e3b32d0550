// Web addresses that the player opens.
#pragma once

#include <string>

namespace client {

namespace ApplicationUtil {
// Opens a web address in the browser, or copies it where there is none. Any other address is refused and logged.
void OpenURL(const std::string& url);
} // namespace ApplicationUtil

} // namespace client
