/*
 * Turns points of the battle scene into positions in a UI layer. Place reads the target's
 * position, adds the offset as turned by the camera, projects the sum through the UI root into the
 * parent's units and moves the element there. Nothing is remembered between calls, so an element
 * follows its target only while Place is called again.
 */
#include "client/ui/battle/hud/WorldAnchor.h"

#include "battle/creatures/ICreatureInfo.h"
#include "battle/creatures/IHumanBodyInfo.h"
#include "client/run/FixedPointExtension.h"
#include "engine/core/Transform.h"
#include "platform/scene/Camera.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"
#include "platform/ui/Root.h"

#include <cmath>

namespace client {

namespace {

// The second player of a duel looks the other way, and some scenes turn the camera.
Vector3 AsSeen(Vector3 offset) {
    const auto camera = Camera::Main();
    if (!camera) return offset;
    const Vector3 forward = camera->GetTransform().Forward();
    const float length = std::hypot(forward.x, forward.z);
    // A camera that looks straight up or down has no horizontal direction, and the division below
    // would fail.
    if (length == 0) return offset;
    const float x = forward.x / length, z = forward.z / length;
    // Turns the offset about the vertical axis. With the camera facing +z it stays as it is;
    // facing -z, (1, 2, 3) becomes (-1, 2, -3).
    return {offset.x * z + offset.z * x, offset.y, offset.z * z - offset.x * x};
}

} // namespace

WorldAnchor::WorldAnchor(SceneObject* target, Vector3 offset) : target_(target), offset_(offset) {}

Vector2 WorldAnchor::Project(Vector3 point, const ui::Element& layer) {
    return layer.RootToLocal(ui::Root::Inst().WorldToRoot(point));
}

Vector2 WorldAnchor::ProjectHead(const battle::ICreatureInfo& creature, const ui::Element& layer) {
    Vector3 head = FixedPointExtension::ToEngineVector3(creature.TransformInfo()->Position());
    // Without a body, the point stays at the creature's position.
    if (const auto body = creature.HumanBodyInfo()) head.y += body->Height().ToFloat();
    return Project(head, layer);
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
    // The offset is in world units and added before projecting; the shift is in layer units and
    // added after it.
    element.SetPosition(Project(*position + AsSeen(offset_), *layer) + shift);
    return true;
}

} // namespace client
