#include "platform/render/Portrait.h"

#include "platform/assets/AssetPackage.h"
#include "platform/draw/Painter.h"
#include "platform/scene/Sketch.h"
#include "platform/scene/Template.h"
#include "platform/scene/Visual.h"

namespace platform {

Ref<Picture> DrawPortrait(std::string_view name) {
    const std::string location = "Assets/Res/UIModels/Portraits/" + std::string(name) + ".template";
    AssetPackage& package = AssetPackage::Default();
    if (!package.Exists(location)) return nullptr;
    const auto handle = package.Load(location);
    const auto* model = handle->As<Template>();
    if (!model) return nullptr;

    const int pixels = name.starts_with("Drawing_") ? 512 : 224;
    const auto side = static_cast<float>(pixels);
    DrawList list;
    Canvas canvas(list, {side, side});
    SceneObject& object = model->Instantiate();
    const std::vector<Visual*> visuals = object.GetAll<Visual>();
    Sketch(canvas, {{0, 0, -10}, {}, side, true, {side / 2, side / 2}}).DrawAll(visuals);
    object.DestroyNow();
    auto picture = base::Make<Picture>(pixels, pixels);
    PaintOn(*picture, list);
    return picture;
}

} // namespace platform
