/*
 * Places the actor relative to a target on each tick. Without a radius or an angular velocity it
 * copies the target's place and rotation plus offsets; otherwise it first moves in or out to the
 * radius and then circles. positionOffset_ changes its meaning on the way: it is in the target's
 * space until the circle is reached, and a horizontal world offset afterwards.
 */
#include "battle/skills/FollowTransform.h"

#include "engine/core/MathExtensions.h"

namespace battle {

FPQuaternion FollowTransform::TargetRotation() const {
    return target_->Rotation() * FPQuaternion::Euler(0, angleOffset_, 0);
}

void FollowTransform::Follow(Transform* target, const FPVector3& positionOffset, FP angleOffset,
                             const FPVector3& localScale, FP radius, FP angularVelocity, FollowLookDir dir) {
    target_ = target;
    positionOffset_ = positionOffset;
    angleOffset_ = angleOffset;
    radius_ = radius;
    angularVelocity_ = angularVelocity;
    followLookDir_ = dir;
    isCircling_ = false;
    transform->SetLocalScale(localScale);
    transform->SetPosition(target->TransformPoint(positionOffset));
    transform->SetRotation(TargetRotation());
}

void FollowTransform::OnTick(FP deltaTime) {
    if (!target_) return;
    if (angularVelocity_ == 0 || radius_ == 0) {
        transform->SetPosition(target_->TransformPoint(positionOffset_), true);
        transform->SetRotation(TargetRotation(), true);
    } else if (isCircling_) {
        Circle(deltaTime);
    } else {
        Approach(deltaTime);
    }
}

// Moves at the speed of the later circling.
void FollowTransform::Approach(FP deltaTime) {
    FPVector3 offset = IgnoreY(transform->Position() - target_->Position());
    // Right above or below the target the offset has no direction, so the target's forward serves
    // as one.
    if (offset == FPVector3::Zero) offset = target_->Forward();
    const FP distance = offset.Length();
    const FPVector3 direction = offset.Normalized();
    const int32_t side = Sign(radius_ - distance);
    const FP step = side * radius_ * Abs(angularVelocity_) * (FP::Pi / 180) * deltaTime;
    transform->SetPosition(transform->Position() + direction * step, true);
    // Goes on until a step crosses the radius. With radius 2 from distance 3, side is -1, and
    // circling starts once the new distance is below 2.
    if (Sign(distance + step - radius_) != side) return;
    isCircling_ = true;
    initHeight_ = transform->Position().y;
    positionOffset_ = direction * radius_;
}

void FollowTransform::Circle(FP deltaTime) {
    positionOffset_ = RotateY(positionOffset_, angularVelocity_ * deltaTime);
    // The height stays that of the arrival, even if the target moves up or down.
    transform->SetPosition(IgnoreY(target_->Position()) + FPVector3(0, initHeight_, 0) + positionOffset_, true);
    switch (followLookDir_) {
    case FollowLookDir::FollowRotation: transform->SetForward(target_->Forward()); break;
    case FollowLookDir::Tagent: transform->SetForward(Cross(FPVector3::Up, positionOffset_).Normalized()); break;
    case FollowLookDir::Normal: transform->SetForward(positionOffset_.Normalized()); break;
    }
}

} // namespace battle
