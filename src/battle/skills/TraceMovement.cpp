/*
 * Steers a moving object toward a transform or a position by turning its velocity a little in each
 * tick. Go sets the speed and the target, and OnTick asks FindAim where to head, which may select
 * a new target first. The velocity carries the current direction from tick to tick.
 * SetFollowUpTrace is only needed if new targets are to be selected.
 */
#include "battle/skills/TraceMovement.h"

#include "battle/config/SkillTypes.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/GetTargetCreatureParams.h"
#include "battle/sparks/Spark.h"
#include "battle/util/GameUtils.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/shell/GameTime.h"

namespace battle {

TraceMovement::TraceMovement() = default;
TraceMovement::~TraceMovement() = default;

// The spark must not be null unless the mode is None, since FindNextTarget reads its owner and
// position.
TraceMovement* TraceMovement::SetFollowUpTrace(Spark* spark, FollowUpTrace followUpTrace) {
    selfSpark_ = spark;
    followUpTrace_ = followUpTrace;
    return this;
}

void TraceMovement::Go(const FPVector3&, const FPVector3& arguments, Transform* target, const FPVector3& extension) {
    // Never zero, because OnTick takes the current direction from the velocity.
    forwardSpeed_ = Max(0.001, arguments.z);
    turnSpeed_ = arguments.x;
    fixedRotate_ = arguments.y == 1;
    if (!fixedRotate_ && target) {
        target_ = target;
        targetCreature_ = target->actor->GetComponent<BattleCreature>().Get();
    } else if (!fixedRotate_) {
        targetPosition_ = extension;
    }
    // Starts along the object's own direction, not toward the target.
    SetVelocity(transform->Forward() * forwardSpeed_);
    liveTime_ = 0;
}

bool TraceMovement::Reflect(const FPVector3& reflection) {
    // Only the direction changes. The target stays, so the next tick starts turning back to it.
    SetVelocity(reflection.Normalized() * Velocity().Length());
    return true;
}

bool TraceMovement::FindNextTarget() {
    GetTargetCreatureParams param{.source = {-1, RandomSourceType::TraceMovement},
                                  .creature = selfSpark_->owner,
                                  .selfPos = selfSpark_->transform->Position(),
                                  .targetType = Target::Oppsite,
                                  .posType = GameUtils::ToTargetPosType(followUpTrace_),
                                  .maxDistance = 999};
    int32_t bodyIndex = 0;
    const Maybe<BattleCreature> found =
        GameSystemManager::Get<CreatureSubSystem>()->GetTargetCreature(param, bodyIndex);
    // The old target stays, so the next tick searches again.
    if (!found) return false;
    targetCreature_ = found.Get();
    target_ = found->transform;
    return true;
}

TraceMovement::Aim TraceMovement::FindAim(FPVector3& aim) {
    const bool isDead = targetCreature_ && targetCreature_->IsDead();
    if (followUpTrace_ != FollowUpTrace::None) {
        // A missing creature also starts a search, so a launch at a mere position goes for a
        // creature if one is found.
        if ((isDead || !targetCreature_) && !FindNextTarget()) return Aim::Straight;
    } else if (isDead) {
        return Aim::Straight;
    }
    aim = target_ ? target_->Position() : targetPosition_;
    return target_ || aim != InvalidPos ? Aim::Found : Aim::None;
}

void TraceMovement::Step(FP deltaTime) {
    transform->SetPosition(Position() + Velocity() * simulationSpeed * deltaTime, true);
}

void TraceMovement::OnTick(FP deltaTime) {
    liveTime_ += deltaTime;
    const FP turn = turnSpeed_ * GameTime::DeltaTime();
    FPVector3 direction;
    if (fixedRotate_) {
        direction = RotateY(Velocity(), turn);
    } else {
        FPVector3 aim;
        switch (FindAim(aim)) {
        // Without any aim, it stays where it is.
        case Aim::None: return;
        case Aim::Straight: return Step(deltaTime);
        case Aim::Found: break;
        }
        // Height is ignored, so it steers horizontally.
        const FPVector3 wanted = IgnoreY(aim - Position()).Normalized() * forwardSpeed_;
        direction = RotateTowards(Velocity(), wanted, turn) * FPVector3::Forward;
    }
    // Computed from the initial speed each time, so nothing accumulates: a speed of 10 and an
    // acceleration of 4 give 18 after 2 seconds.
    SetVelocity(direction.Normalized() * (forwardSpeed_ + 0.5 * AccelerationSpeed() * liveTime_ * liveTime_));
    Step(deltaTime);
    TriggerUpdateEvent();
}

} // namespace battle
