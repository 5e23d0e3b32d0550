// Lists the files of one version of a package.
#pragma once

#include "base/TypeInfo.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct AssetFile {
    std::string Path;   // "Assets/Res/Sounds/SFX/Bell.wav"
    std::string Digest; // SHA-256; also its name on the server and in the cache
    int64_t Size = 0;
    std::vector<std::string> Tags; // the groups it is downloaded with
    BASE_RECORD(AssetFile, Path, Digest, Size, Tags)
};

struct Manifest {
    std::string Version;
    std::vector<AssetFile> Files;
    BASE_RECORD(Manifest, Version, Files)

    // Returns nullopt and sets `error` if the text isn't a valid manifest.
    static std::optional<Manifest> Parse(std::string_view text, std::string& error);
    const AssetFile* Find(std::string_view path) const;
};

} // namespace platform
