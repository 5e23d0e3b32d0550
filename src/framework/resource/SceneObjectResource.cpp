/*
 * Keeps the wanted state of a scene object in fields and passes changes on while the object
 * exists. Setters work before loading because they record the value first; OnLoad then applies the
 * visibility, layer, name and placement. The object is held weakly, so if it is destroyed
 * elsewhere, setters go back to just recording. Unloading detaches the object and removes the
 * added behaviours, but doesn't destroy it.
 */
#include "framework/resource/SceneObjectResource.h"

#include "framework/common/CommonTools.h"

namespace framework {

using platform::Quaternion;
using platform::Vector3;

// Detaches the object, because it may be reused from its pool.
SceneObjectResource::~SceneObjectResource() {
    // Does nothing more if the resource was already unloaded, since the object is null and the
    // component list is empty by then.
    SceneObjectResource::BeforeUnload();
    SceneObjectResource::OnUnload();
}

void SceneObjectResource::SetName(std::string name) {
    GameResource::SetName(std::move(name));
    if (object_) object_->SetName(Name());
}

void SceneObjectResource::SetLayer(int layer) {
    layer_ = layer;
    if (object_) framework::SetLayer(*object_.Get(), layer);
}

void SceneObjectResource::SetPosition(Vector3 position) {
    position_ = position;
    if (object_) object_->GetTransform().SetPosition(position);
}
void SceneObjectResource::SetRotation(Quaternion rotation) {
    rotation_ = rotation;
    if (object_) object_->GetTransform().SetRotation(rotation);
}
void SceneObjectResource::SetLocalPosition(Vector3 position) {
    localPosition_ = position;
    if (object_) object_->GetTransform().SetLocalPosition(position);
}
void SceneObjectResource::SetLocalScale(Vector3 scale) {
    localScale_ = scale;
    if (object_) object_->GetTransform().SetLocalScale(scale);
}

void SceneObjectResource::SetVisible(bool isVisible) {
    visible_ = isVisible;
    if (object_) object_->SetActive(isVisible);
}

void SceneObjectResource::SetParent(platform::SceneObject* parent, bool stayCurrentTransformation) {
    parent_ = parent;
    stayCurrentTransformation_ = stayCurrentTransformation;
    if (object_) Place();
}

// Needs a loaded object; callers check. Without stayCurrentTransformation_, the recorded position
// is used as a local one: (0, 0, 5) puts the object five units along its parent's z axis.
void SceneObjectResource::Place() {
    object_->SetParent(parent_.Get());
    if (stayCurrentTransformation_) return;
    platform::Transform& transform = object_->GetTransform();
    transform.SetLocalPosition(position_);
    transform.SetLocalRotation(rotation_);
    transform.SetLocalScale(localScale_);
}

void SceneObjectResource::OnLoad() {
    // If the asset isn't a scene object, the cast gives null and the resource acts as if it
    // weren't loaded.
    object_ = dynamic_cast<platform::SceneObject*>(UObject());
    if (!object_) return;
    object_->SetActive(visible_);
    framework::SetLayer(*object_.Get(), layer_);
    // An empty name means that none was set, so the object keeps its own.
    if (!Name().empty()) object_->SetName(Name());
    Place();
}

void SceneObjectResource::BeforeUnload() {
    // Passing true makes Place return right after detaching, before it would rewrite the
    // transform.
    if (object_) SetParent(nullptr, true);
}

void SceneObjectResource::OnUnload() {
    // The exchange empties the member before the loop, so code that runs during destruction can't
    // change the list being walked. Behaviours that are already gone are skipped.
    for (const auto& one : std::exchange(components_, {}))
        if (one) one->DestroyNow();
    object_ = nullptr;
}

} // namespace framework
