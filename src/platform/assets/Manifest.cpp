/*
 * Turns a manifest's text into a checked, sorted list and looks files up in it by path. Parse does
 * the sorting that Find's binary search depends on.
 */
#include "platform/assets/Manifest.h"

#include "base/Json.h"

#include <algorithm>

namespace platform {

std::optional<Manifest> Manifest::Parse(std::string_view text, std::string& error) {
    Manifest manifest;
    try {
        manifest = base::FromJson<Manifest>(text);
    } catch (const base::Exception& exception) {
        error = exception.what();
        return std::nullopt;
    }
    // A SHA-256 digest is 32 bytes, hence 64 hex digits. Capitals are refused, because digests are
    // compared as text.
    const auto isSound = [](const AssetFile& file) {
        return !file.Path.empty() && file.Size >= 0 && file.Digest.size() == 64 &&
               file.Digest.find_first_not_of("0123456789abcdef") == std::string::npos;
    };
    const auto broken = std::find_if_not(manifest.Files.begin(), manifest.Files.end(), isSound);
    if (broken != manifest.Files.end())
        error = "its entry " + broken->Path + " has no proper digest or size";
    else if (manifest.Version.empty())
        error = "it names no version";
    else {
        // Stable, so if a path is listed twice, Find returns the entry that came first.
        std::stable_sort(manifest.Files.begin(), manifest.Files.end(),
                         [](const AssetFile& a, const AssetFile& b) { return a.Path < b.Path; });
        return manifest;
    }
    return std::nullopt;
}

const AssetFile* Manifest::Find(std::string_view path) const {
    const auto found = std::lower_bound(Files.begin(), Files.end(), path,
                                        [](const AssetFile& file, std::string_view at) { return file.Path < at; });
    // The search stops at the first path not less than the wanted one: looking for "b" among "a"
    // and "c" lands on "c", so equality is checked. The pointer is valid only while Files is
    // unchanged.
    return found != Files.end() && found->Path == path ? &*found : nullptr;
}

} // namespace platform
