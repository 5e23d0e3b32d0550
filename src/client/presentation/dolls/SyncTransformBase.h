// Carries its object smoothly from one logic position to the next: each new position or rotation is reached one logic
// frame after it was set, starting from where the object is drawn.
#pragma once

#include "client/Names.h"
#include "platform/scene/SceneObject.h"

namespace client {

class SyncTransformBase final : public Behaviour {
public:
    // The axes of a position that are taken; the others stay as drawn.
    static constexpr int32_t NoAxes = 0;
    static constexpr int32_t GroundAxes = 5; // x and z
    static constexpr int32_t AllAxes = 7;
    void SetMask(int32_t mask) { positionMask_ = mask; }

    void SetPosition(Vector3 position, bool smooth);
    void SetRotation(Quaternion rotation, bool smooth);

    // As drawn, without the shake.
    Vector3 Position() const { return GetTransform().Position() - shakeOffset_; }
    Quaternion Rotation() const { return GetTransform().Rotation() * shakeRotation_.Inverse(); }
    // Moves it on all axes, and leaves a running interpolation alone.
    void Place(Vector3 position) { GetTransform().SetPosition(position + shakeOffset_); }
    // Replaces the offset that is added to the drawn pose.
    void SetShake(Vector3 offset, Quaternion rotation);

private:
    void OnEnable() override;
    void OnUpdate() override;
    Vector3 Masked(Vector3 position) const;
    void Turn(Quaternion rotation) { GetTransform().SetRotation(rotation * shakeRotation_); }

    int32_t positionMask_ = AllAxes;
    float logicFps_ = 30;
    Vector3 oldPosition_;
    Vector3 targetPosition_;
    Quaternion oldRotation_;
    Quaternion targetRotation_;
    float positionProgress_ = 1; // in logic frames; 1: arrived
    float rotationProgress_ = 1;
    Vector3 shakeOffset_;
    Quaternion shakeRotation_;
};

} // namespace client
