/*
 * Assigns layers down a tree of scene objects and resets local transforms.
 */
#include "framework/common/CommonTools.h"

#include "platform/scene/Layers.h"
#include "platform/scene/SceneObject.h"

namespace framework {

void SetLayer(platform::SceneObject& object, int layer) {
    object.SetLayer(layer);
    // An inactive child is skipped with everything below it, so active objects under it keep their
    // old layer.
    for (platform::SceneObject* child : object.Children())
        if (child->IsActiveSelf()) SetLayer(*child, layer);
}

void SetLayer(platform::SceneObject& object, std::string_view layerName) {
    const int layer = platform::Layers::Named(layerName);
    if (layer >= 0) SetLayer(object, layer);
}

void SetDefaultTransformation(platform::Transform& transform) {
    transform.SetLocalPosition({});
    transform.SetLocalRotation({});
    transform.SetLocalScale(1);
}

} // namespace framework
