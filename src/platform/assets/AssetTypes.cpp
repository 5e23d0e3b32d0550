/*
 * Chooses a decoder, or a placeholder for a missing asset, from the parts of its location.
 * AssetPackage calls Decode with the bytes it read, and StandIn when that gave no asset.
 */
#include "platform/assets/AssetTypes.h"

#include "platform/assets/TextAsset.h"
#include "platform/draw/Picture.h"
#include "platform/render/Material.h"
#include "platform/scene/AnimatorController.h"
#include "platform/scene/Figure.h"
#include "platform/scene/Template.h"
#include "platform/sound/AudioClip.h"

namespace platform {

namespace {

// The views point into the location given to Split and must not outlive it.
struct Parts {
    std::string_view folder; // with the trailing slash
    std::string_view name;
    std::string_view extension;
};

Parts Split(std::string_view location) {
    // Without a slash, rfind gives npos, and adding 1 wraps to 0: the whole location is the name.
    const size_t slash = location.rfind('/') + 1;
    // The first dot after the folder counts. "Res/Bell.wav" gives "Res/", "Bell" and "wav", but
    // "Res/a.b.png" has the extension "b.png" and decodes as text.
    const size_t dot = location.find('.', slash);
    const std::string_view name = location.substr(slash, dot == location.npos ? dot : dot - slash);
    return {location.substr(0, slash), name, dot == location.npos ? std::string_view() : location.substr(dot + 1)};
}

} // namespace

base::Ref<base::Object> AssetTypes::Decode(std::string bytes, std::string_view location) {
    const Parts parts = Split(location);
    // Comparisons are case-sensitive, so "PNG" isn't a picture but falls through to TextAsset.
    if (parts.extension == "wav") return AudioClip::Decode(bytes, parts.name);
    if (parts.extension == "png" || parts.extension == "jpg") return Picture::Decode(bytes, location);
    if (parts.extension == "mat") return Material::Parse(bytes, parts.name);
    if (parts.extension == "template") return Template::Parse(bytes, parts.name);
    if (parts.extension == "controller" || parts.extension == "overrideController")
        return AnimatorController::Parse(bytes, parts.name);
    return base::Make<TextAsset>(std::move(bytes));
}

base::Ref<base::Object> AssetTypes::StandIn(std::string_view location) {
    const Parts parts = Split(location);
    // "Models/" may stand anywhere in the folder, while "Effects/" below must be its end.
    const bool isModel = parts.folder.find("Models/") != parts.folder.npos;
    if (isModel && parts.extension == "template") return Template::StandIn(parts.name);
    if (parts.folder.ends_with("Effects/") && parts.extension == "template") {
        // The colour follows from the name and is written into a small template, for example
        // "Color": 255.
        const uint32_t color = Figure::Named(parts.name, FigureKind::Hero).Color;
        return Template::Parse(R"({"Behaviours": [{"Type": "Particles", "Color": )" + std::to_string(color) + "}]}",
                               parts.name);
    }
    if (isModel && parts.extension == "controller") return AnimatorController::MakeOpen(std::string(parts.name));
    // Null makes AssetPackage::Load forget the location, so the next call tries again.
    return nullptr;
}

} // namespace platform
