/*
 * Answers a creature's questions about its target and passes its attack and buff orders on. The
 * target is a creature with a body part, a stored position, or both; GetTarget joins them into the
 * SparkTarget that the range and attack methods use. Range checks and skill permission come from
 * the skill and buff systems, attacks go to the creature's skillDevice, and buffs are changed by
 * messages.
 */
#include "battle/ai/ActorData.h"

#include "battle/buffs/BuffSubSystem.h"
#include "battle/config/SkillTypes.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/SparkTarget.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"

namespace battle {

using behaviour::Status;

ActorData::ActorData() = default;
// Apart from CanUseSkill and IsMoving, the methods that use Creature expect it to be set.
ActorData::ActorData(BattleCreature* creature) : Creature(creature) {}
ActorData::~ActorData() = default;

SparkTarget ActorData::GetTarget() const {
    SparkTarget target(TargetCreature.Get());
    // The body part is looked up anew on each call, while the position below is the stored one and
    // may lag behind a moving target.
    if (TargetCreature && TargetCreature->humanBody)
        target.rigidbody = TargetCreature->humanBody->GetPartWithIndex(TargetBodyIndex).Get();
    target.position = TargetPosition;
    return target;
}

Maybe<BattleCreature> ActorData::GetTargetCreature() const {
    return TargetCreature;
}

void ActorData::SetTarget(BattleCreature* creature, int32_t bodyIndex) {
    TargetCreature = creature;
    TargetBodyIndex = bodyIndex;
    // A snapshot, not updated when the creature moves. After SetTarget(nullptr, 0) an earlier
    // position remains, so HasTarget can still be true.
    if (creature) TargetPosition = creature->transform->Position();
}

bool ActorData::HasTarget() const {
    // Tests whether a position is stored, not its value: the origin counts as a target.
    return TargetCreature || TargetPosition;
}
bool ActorData::IsAvailableTarget() const {
    return TargetCreature && TargetCreature->CanBeFoundToAttack();
}

bool ActorData::IsDistanceAvailable(int32_t skillID, const FPVector3& target, FP radius) const {
    return GameSystemManager::Get<SkillSubSystem>()->IsDistanceAvaibleByRadius(
        Creature, skillID, Creature->transform->Position(), target, radius);
}
bool ActorData::IsAvailableDistance() const {
    // Measures to the creature's own position and body radius; the targeted body part plays no
    // role here, unlike in PlayerAttack.
    return TargetCreature && IsDistanceAvailable(Creature->NextNormalAttack(), TargetCreature->transform->Position(),
                                                 TargetCreature->humanBody->Radius());
}
FP ActorData::GetAttackDistance() const {
    return GameSystemManager::Get<SkillSubSystem>()->GetSkillDistance(Creature, Creature->NextNormalAttack());
}
bool ActorData::IsTargetDistance(FP range) const {
    const SparkTarget target = GetTarget();
    const FP distance = Distance(Creature->transform->Position(), target.GetPriorPosition());
    // Measures to the target's edge: at distance 5 with radius 1, a range of 4.5 is enough, but a
    // range of exactly 4 is not.
    return distance - target.GetRadius() < range;
}

void ActorData::PlayerAttack() {
    const SparkTarget target = GetTarget();
    if (IsAvailableTarget() &&
        IsDistanceAvailable(Creature->NextNormalAttack(), target.GetPriorPosition(), target.GetRadius()))
        Creature->skillDevice->BeginAutoAttack(target);
    else
        Creature->skillDevice->EndAutoAttack();
}

void ActorData::PlayerStopAttack() {
    Creature->skillDevice->EndAutoAttack();
}

// Never reports success: it keeps running while the target can be attacked and the auto attack
// continues, then ends the attack and fails.
Status ActorData::OnUpdatePlayerAttack() {
    if (IsAvailableTarget() && Creature->skillDevice->AutoAttackContinuously) return Status::Running;
    Creature->skillDevice->EndAutoAttack();
    return Status::Failure;
}

bool ActorData::IsAutoAttacking() const {
    return Creature->skillDevice->AutoAttackContinuously || Creature->skillDevice->IsAttacking();
}
bool ActorData::CanUseSkill() const {
    return Creature && GameSystemManager::Get<BuffSubSystem>()->CanUseSkill(Creature, SkillType::Normal);
}
bool ActorData::DoesWeaponAcceptMove() const {
    return Creature->DoesWeaponAcceptMove();
}
bool ActorData::IsLongRangeWeapon() const {
    const auto* player = dynamic_cast<const PlayerCreature*>(Creature.Get());
    // A ghost counts as short-range whatever its attack distance is.
    if (player && player->IsGhost()) return false;
    return GetAttackDistance() > 6;
}
bool ActorData::IsMoving() const {
    return Creature && Creature->IsMoving();
}

void ActorData::AddBuff(int32_t buffID, float duration) {
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, Creature, Creature, nullptr, buffID, duration);
}
void ActorData::RemoveBuff(int32_t buffID, int32_t count) {
    // Sends one message per removal; a count of zero or less sends none.
    for (int32_t i = 0; i < count; i++)
        GameSystemManager::SendMessage(GameEventDef::RemoveBuff, Creature, buffID, 1, false);
}

} // namespace battle
