// Keeps a UI element over a point of the battle scene.
//
//   anchor_ = WorldAnchor(doll->HPRoot(), {0, 0.4f, 0});
//   anchor_.Place(*bar);          in Phase::Layout, after the scene and the camera have moved
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "platform/math/Vector2.h"
#include "platform/math/Vector3.h"

#include <optional>

namespace battle {
class ICreatureInfo;
}
namespace platform {
class SceneObject;
}
namespace platform::ui {
class Element;
}

namespace client {

class WorldAnchor {
public:
    WorldAnchor() = default;
    // The offset's z points away from the camera, and x to its right.
    WorldAnchor(SceneObject* target, Vector3 offset);

    // Projects a world point into the local units of `layer`.
    static Vector2 Project(Vector3 point, const platform::ui::Element& layer);
    static Vector2 ProjectHead(const battle::ICreatureInfo& creature, const platform::ui::Element& layer);

    // Without the offset. Nullopt once the target is destroyed.
    std::optional<Vector3> TargetPosition() const;
    // Returns false, and leaves the element where it is, if the target is destroyed or the element has no parent.
    bool Place(platform::ui::Element& element, Vector2 shift = {}) const;

private:
    WeakRef<Object> target_; // a SceneObject
    Vector3 offset_;
};

} // namespace client
