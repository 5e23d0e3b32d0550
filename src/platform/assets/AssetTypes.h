// Decodes assets by file extension: wav to AudioClip, png and jpg to Picture, template to Template, controller and
// overrideController to AnimatorController, mat to Material, anything else to TextAsset.
#pragma once

#include "base/Object.h"

#include <string>
#include <string_view>

namespace platform {

class AssetTypes {
public:
    // Thread-safe. Logs an error and returns null if the data is broken.
    static base::Ref<base::Object> Decode(std::string bytes, std::string_view location);

    // Placeholder for a missing asset, chosen by its folder: a small figure for models, a few sparks for effects.
    static base::Ref<base::Object> StandIn(std::string_view location);
};

} // namespace platform
