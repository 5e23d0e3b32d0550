// Calls into the platform (PlatformHost.h): the application itself, its billing and its adverts.
#pragma once

#include "base/Value.h"
#include "client/Names.h"

#include <filesystem>
#include <string_view>
#include <vector>

namespace platform {
class Picture;
}

namespace client {

class PlatformBridge {
public:
    using Args = std::vector<Value>;

    static Value CallJava(std::string_view method, const Args& args = {});
    static Value CallIabJava(std::string_view method, const Args& args = {});
    static Value CallAdsJava(std::string_view method, const Args& args = {});

    static bool HasExternalStorageWritePermission();
    static void RequestExternalStorageWritePermission();
    static std::filesystem::path PhotoAlbumPath();
    // Saves a JPEG named after the current second. Throws IOException if it can't be written.
    static bool SaveScreenShot(const Picture& picture);
};

} // namespace client
