// Keeps an actor at a place beside another one.
#pragma once

#include "base/NotBuilt.h"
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
    void Follow(Transform* target, const FPVector3& positionOffset, FP /*angleOffset*/, const FPVector3& /*localScale*/,
                FP /*radius*/, FP /*angularVelocity*/, FollowLookDir) {
        NotBuilt("FollowTransform.Follow");
        transform->SetPosition(target->TransformPoint(positionOffset));
    }
};

} // namespace battle
