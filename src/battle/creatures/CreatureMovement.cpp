// The movement of creatures: their own, which includes turning and the run animation, and movement by other forces.
#include "base/math/FPMath.h"
#include "base/math/FPQuaternion.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/enums/Attribute.h"
#include "config/enums/TriggerOccasion.h"
#include "engine/core/Transform.h"
#include "engine/shell/GameTime.h"

namespace battle {

namespace {

constexpr FP TurnSpeed = 600; // degrees per second

// Checks for the trigger first, so that no input is built on updates where nothing listens.
void RaiseWithTimer(BattleCreature& creature, TriggerOccasion occasion, TriggerInputParam param, FP timer) {
    if (!creature.HasTrigger(occasion)) return;
    const TriggerInput input;
    input->SetValue(param, timer);
    creature.Trigger(occasion, input);
}

} // namespace

// A zero velocity stops the creature. Otherwise TryMove decides where the velocity goes: into
// velocity_, which Step turns into running and turning, or into translateVelocity_, which only
// shifts the position.
void BattleCreature::Move(const FPVector3& velocity) {
    if (velocity == FPVector3()) {
        // Has to look at translateVelocity_ before it is cleared below: stopping during a
        // translation keeps the move time counted so far.
        if (translateVelocity_ == FPVector3()) moveTimer_ = 0;
        if (IsMoving()) OnStopMoving(true);
        velocity_ = translateVelocity_ = {};
        doll->AnimMoveSpeed(0, 1);
        return;
    }
    const TryMoveResult result = TryMove();
    // A refused move leaves both velocities as they were and only records the frame.
    if (result == TryMoveResult::CantMove || !IsRunning()) {
        blockMoveActionFrame = GameTime::FrameCount();
        return;
    }
    const FPVector3 wanted = HasAttribute(CreatureFlag::ReverseDirection) ? -velocity : velocity;
    const bool isMovedBySkill = result == TryMoveResult::AcceptMoveInput;
    if (result == TryMoveResult::AbortCurrentSkill) doll->AnimForceToMove();
    // One of the two is always zeroed, so UpdateMovement does not add the same movement twice.
    velocity_ = isMovedBySkill ? FPVector3() : wanted;
    translateVelocity_ = isMovedBySkill ? wanted : FPVector3();
    standTimer_ = 0;
    OnMoving(result);
}

// Replaces the creature's own running. The move time restarts only from rest, so going from
// running to being translated keeps counting.
void BattleCreature::Translate(const FPVector3& velocity) {
    if (velocity_ == FPVector3() && translateVelocity_ == FPVector3()) moveTimer_ = 0;
    translateVelocity_ = HasAttribute(CreatureFlag::ReverseDirection) ? -velocity : velocity;
    velocity_ = {};
}

void BattleCreature::StopMove() {
    velocity_ = translateVelocity_ = {};
    doll->AnimMoveSpeed(0, 1);
    OnStopMoving(false);
}

// Buffs have the first say; the skills are not asked once a buff forbids moving.
TryMoveResult BattleCreature::TryMove() {
    if (!GameSystemManager::Get<BuffSubSystem>()->CanMove(this)) return TryMoveResult::CantMove;
    return GameSystemManager::Get<SkillSubSystem>()->TryMove(this);
}

// The walk animation is matched to half the run speed. With a run speed of 6 and animation speeds
// of 2 and 5, the scales are 1.5 and 1.2. Both arguments are divisors and must not be zero.
void BattleCreature::SetWalkAndRunAnimationScale(FP walkAnimationSpeed, FP runAnimationSpeed) {
    const FP runSpeed = AffectedProperty().Get(Attribute::RunSpeed);
    walkAnimationScale_ = runSpeed * 0.5 / walkAnimationSpeed;
    runAnimationScale_ = runSpeed / runAnimationSpeed;
}

FP BattleCreature::GetRealTimeRunSpeed() const {
    const GeneralProperty& affected = AffectedProperty();
    return affected.Get(Attribute::RunSpeed) * affected.Get(Attribute::RunSpeedScale);
}

void BattleCreature::UpdateMovement(FP deltaTime) {
    // In other states neither the position nor the timers advance, except for creatures with the
    // Actor flag.
    if (state != CharacterState::Fighting && state != CharacterState::Knockdown && !HasAttribute(CreatureFlag::Actor))
        return;
    if (translateVelocity_ != FPVector3())
        transform->SetPosition(transform->Position() + translateVelocity_ * deltaTime, true);
    if (IsMoving()) {
        Step(deltaTime);
    } else {
        // If translateVelocity_ is set while IsMoving is false, the stand and move timers both
        // advance and both triggers can be raised in one update.
        standTimer_ += deltaTime;
        RaiseWithTimer(*this, TriggerOccasion::SelfStand, TriggerInputParam::KeepStandTimer, standTimer_);
    }
    if (IsMoving() || translateVelocity_ != FPVector3()) {
        moveTimer_ += deltaTime;
        RaiseWithTimer(*this, TriggerOccasion::SelfMove, TriggerInputParam::KeepMovingTimer, moveTimer_);
    }
}

void BattleCreature::Step(FP deltaTime) {
    const FPVector3 step = VelocityAdjust(velocity_ * deltaTime);
    transform->SetPosition(transform->Position() + FPVector3(step.x, 0, step.z), true);
    // A zero step has no direction to look in, so the creature keeps its rotation.
    if (step != FPVector3()) {
        const FPQuaternion ahead = FPQuaternion::LookRotation(step.Normalized());
        // At 600 degrees per second, an update of 0.02 seconds turns by at most 12 degrees.
        transform->SetRotation(FPQuaternion::RotateTowards(transform->Rotation(), ahead, TurnSpeed * deltaTime), true);
    }

    const GeneralProperty& affected = AffectedProperty();
    const FP scale = affected.Get(Attribute::RunSpeedScale);
    const FP runSpeed = affected.Get(Attribute::RunSpeed) * scale;
    // Uses velocity_ rather than the adjusted step, and gives 0 for a run speed of 0 instead of
    // dividing by it.
    const FP ratio = runSpeed != 0 ? velocity_.Length() / runSpeed : FP(0);
    // With scales of 1.5 for walking and 1.2 for running, a ratio of 0.5 blends to 1.35. The clamp
    // stops ratios above 1 from going past the run scale, while the doll still gets the full
    // ratio.
    doll->AnimMoveSpeed(ratio, Lerp(walkAnimationScale_, runAnimationScale_, Clamp(ratio, 0, 1)) * scale);
}

} // namespace battle
