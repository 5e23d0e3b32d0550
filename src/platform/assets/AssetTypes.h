// What an asset becomes, by its extension: wav an AudioClip, png and jpg a Picture, template a scene object's Template,
// controller and overrideController an AnimatorController, mat a Material, anything else a TextAsset.
#pragma once

#include "base/Object.h"

#include <string>
#include <string_view>

namespace platform {

class AssetTypes {
public:
    // On any thread. Null, after an error line, when the bytes are broken.
    static base::Ref<base::Object> Decode(std::string bytes, std::string_view location);

    // In place of what is missing below a folder: models that nobody has made yet are little figures,
    // effects a few sparks.
    static base::Ref<base::Object> StandIn(std::string_view location);
};

} // namespace platform
