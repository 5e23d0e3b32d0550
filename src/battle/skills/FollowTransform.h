// Keeps an actor at an offset from another one, or lets it circle around it.
//
//   FollowTransform::Get(*actor)->Follow(owner->transform, {0, 1, 0}, 0, FPVector3::One, 0, 0,
//                                        FollowLookDir::FollowRotation);
#pragma once

#include "base/math/FPVector3.h"
#include "battle/Names.h"
#include "battle/config/SkillTypes.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"

namespace battle {

class FollowTransform final : public Component {
public:
    static Maybe<FollowTransform> Get(Actor& actor) {
        const Maybe<FollowTransform> there = actor.GetComponent<FollowTransform>();
        return there ? there : actor.AddComponent<FollowTransform>();
    }

    // The offset is relative to the target. With a radius and an angular velocity (degrees per second), the actor moves
    // to that distance and then circles. `dir` determines where it looks.
    void Follow(Transform* target, const FPVector3& positionOffset, FP angleOffset, const FPVector3& localScale,
                FP radius, FP angularVelocity, FollowLookDir dir);
    void Unfollow() { target_ = nullptr; }

    void OnTick(FP deltaTime) override;

private:
    void Approach(FP deltaTime);
    void Circle(FP deltaTime);
    FPQuaternion TargetRotation() const;

    Ref<Transform> target_;
    FPVector3 positionOffset_; // while circling: horizontal offset from the target
    FP angleOffset_;
    FP radius_;
    FP angularVelocity_;
    FP initHeight_; // height of the circle
    FollowLookDir followLookDir_{};
    bool isCircling_ = false; // if false, it is still moving to the circle
};

} // namespace battle
