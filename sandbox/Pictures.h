// The pictures of the sample world's announcements, which clients download.
#pragma once

#include <string>
#include <string_view>

namespace sandbox {

// Returns the file's contents; empty if there is no such picture.
std::string PictureNamed(std::string_view name);

} // namespace sandbox
