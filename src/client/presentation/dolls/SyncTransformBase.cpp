/*
 * Moves a drawn object between logic positions. SetPosition and SetRotation store the drawn pose
 * as the start and the new one as the goal, and OnUpdate covers the way in one logic frame. The
 * shake lies on top: the transform holds pose plus shake, and all reading and writing here goes
 * through helpers that take it off or add it.
 */
#include "client/presentation/dolls/SyncTransformBase.h"

#include "engine/shell/GameTime.h"
#include "platform/time/Time.h"

namespace client {

namespace {

// Rounding must not cost a rendered frame.
float Progressed(float progress, float step) {
    // At 30 logic frames and 60 rendered ones a second, each step is about 0.5, so the second
    // update arrives.
    return progress + step > 0.9999f ? 1 : progress + step;
}

} // namespace

void SyncTransformBase::OnEnable() {
    positionProgress_ = rotationProgress_ = 1;
    shakeOffset_ = {};
    shakeRotation_ = {};
}

Vector3 SyncTransformBase::Masked(Vector3 position) const {
    if (positionMask_ == AllAxes) return position;
    const Vector3 drawn = Position();
    // GroundAxes is 5, bits 1 and 4, so y keeps its drawn value.
    return {positionMask_ & 1 ? position.x : drawn.x, positionMask_ & 2 ? position.y : drawn.y,
            positionMask_ & 4 ? position.z : drawn.z};
}

void SyncTransformBase::SetPosition(Vector3 position, bool smooth) {
    // Read here, where the battle's context is current.
    if (engine::GameTime::LogicFPS() > 0) logicFps_ = static_cast<float>(engine::GameTime::LogicFPS());
    // A goal that comes midway starts from the drawn point, so nothing jumps.
    oldPosition_ = Position();
    targetPosition_ = Masked(position);
    positionProgress_ = smooth ? 0 : 1;
    if (!smooth) Place(targetPosition_);
}

void SyncTransformBase::SetRotation(Quaternion rotation, bool smooth) {
    oldRotation_ = Rotation();
    targetRotation_ = rotation;
    rotationProgress_ = smooth ? 0 : 1;
    if (!smooth) Turn(rotation);
}

void SyncTransformBase::SetShake(Vector3 offset, Quaternion rotation) {
    if (offset == shakeOffset_ && rotation == shakeRotation_) return;
    // Read both before the stored shake changes, because the getters take off the old one.
    const Vector3 position = Position();
    const Quaternion turn = Rotation().Normalized();
    shakeOffset_ = offset;
    shakeRotation_ = rotation;
    Place(position);
    Turn(turn);
}

void SyncTransformBase::OnUpdate() {
    // By elapsed time, so the speed is right at any frame rate.
    const float step = Time::Delta() * logicFps_;
    if (positionProgress_ < 1) {
        positionProgress_ = Progressed(positionProgress_, step);
        Place(Masked(Vector3::Lerp(oldPosition_, targetPosition_, positionProgress_)));
    }
    if (rotationProgress_ < 1) {
        rotationProgress_ = Progressed(rotationProgress_, step);
        Turn(Quaternion::Slerp(oldRotation_, targetRotation_, rotationProgress_));
    }
}

} // namespace client
