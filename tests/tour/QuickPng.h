#pragma once

#include <string>

namespace platform {
class Picture;
}

namespace client {

// Picture::EncodePng with the lightest compression, which is several times faster.
std::string QuickPng(const platform::Picture& picture);

} // namespace client
