// A point of view that a CameraBrain can show. The one that was enabled last is live.
//
//   VirtualCamera& closeUp = SceneObject::Create("CloseUp").Add<VirtualCamera>();
//   closeUp.settings.FollowOffset = {0, 4, -6};
//   closeUp.SetTarget(&keeper);
#pragma once

#include "platform/math/VectorFields.h"
#include "platform/scene/SceneObject.h"

#include <optional>

namespace platform {

struct CameraView {
    Vector3 position;
    Quaternion rotation;
    float fieldOfView = 40;
};

class VirtualCamera final : public Behaviour {
public:
    struct Settings {
        float FieldOfView = 40; // vertical, in degrees
        Vector3 TargetOffset;   // from the target to the point that it looks at
        Vector3 FollowOffset;   // from that point to the camera
        float Damping = 0;      // how fast it catches up with the target, per second; 0: at once
        BASE_RECORD(Settings, FieldOfView, TargetOffset, FollowOffset, Damping)
    } settings;

    // It follows and looks at the target. Without one it sees what its own transform faces.
    void SetTarget(SceneObject* target);
    // Skips the damping once.
    void SnapToTarget() { tracked_.reset(); }
    // Moves on by that many seconds. For the brain.
    CameraView Advance(float seconds);

    // The running camera that was enabled last, or null.
    static VirtualCamera* Top();

private:
    void OnEnable() override;
    void OnDisable() override;

    WeakRef<SceneObject> target_;
    std::optional<Vector3> tracked_;
};

} // namespace platform
