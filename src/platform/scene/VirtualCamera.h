// A viewpoint that a CameraBrain can show. The most recently enabled one is live.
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
        Vector3 TargetOffset;   // from the target to the point that the camera looks at
        Vector3 FollowOffset;   // from that point to the camera
        float Damping = 0;      // how quickly it follows the target, per second; 0: immediately
        BASE_RECORD(Settings, FieldOfView, TargetOffset, FollowOffset, Damping)
    } settings;

    // The camera follows the target and looks at it. Without a target it uses its own transform.
    void SetTarget(SceneObject* target);
    // Skips the damping once.
    void SnapToTarget() { tracked_.reset(); }
    // Advances by that many seconds and returns the new view. Called by the brain.
    CameraView Advance(float seconds);

    // Returns the most recently enabled running camera, or null.
    static VirtualCamera* Top();

private:
    void OnEnable() override;
    void OnDisable() override;

    WeakRef<SceneObject> target_;
    std::optional<Vector3> tracked_;
};

} // namespace platform
