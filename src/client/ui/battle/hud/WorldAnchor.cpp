#include "client/ui/battle/hud/WorldAnchor.h"

#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"
#include "platform/ui/Root.h"

namespace client {

WorldAnchor::WorldAnchor(SceneObject* target, Vector3 offset) : target_(target), offset_(offset) {}

Vector2 WorldAnchor::Project(Vector3 point, const ui::Element& layer) {
    return layer.RootToLocal(ui::Root::Inst().WorldToRoot(point));
}

std::optional<Vector3> WorldAnchor::TargetPosition() const {
    auto* target = static_cast<SceneObject*>(target_.Get());
    if (!target || target->IsDestroyed()) return std::nullopt;
    return target->GetTransform().Position();
}

bool WorldAnchor::Place(ui::Element& element, Vector2 shift) const {
    const std::optional<Vector3> position = TargetPosition();
    const ui::Component* layer = element.Parent();
    if (!position || !layer) return false;
    element.SetPosition(Project(*position + offset_, *layer) + shift);
    return true;
}

} // namespace client
