// A creature's target, and the state that behaviour-tree nodes keep for the creature.
#pragma once

#include "base/Object.h"
#include "base/behaviour/Status.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <optional>
#include <vector>

namespace engine {
enum class BlockType : int32_t;
class Rigidbody;
} // namespace engine

namespace battle {

enum class Target : int32_t;
struct SparkTarget;

// State that tree nodes keep for their creature.
struct CreatureAgentVariables {
    int32_t useSkillCount = 0; // attack chains finished
    Target lastFoundTargetType{};
    bool skillAvailable = false;
    bool usingSkill = false;
    std::vector<BlockType> blockState; // obstacles that the creature can cross temporarily
    FP lastFindEffectTime = -10000;
};

class ActorData final : public Object {
public:
    Ref<BattleCreature> Creature;
    CreatureAgentVariables AgentVariables;
    Ref<BattleCreature> TargetCreature;
    int32_t TargetBodyIndex = 0; // index of the targeted body part
    std::optional<FPVector3> TargetPosition;

    ActorData();
    explicit ActorData(BattleCreature* creature);
    ~ActorData() override;

    SparkTarget GetTarget() const;
    Maybe<BattleCreature> GetTargetCreature() const;
    // Also sets the target position to the creature's position; null keeps the old position.
    void SetTarget(BattleCreature* creature, int32_t bodyIndex);
    void SetTargetPosition(const FPVector3& position) { TargetPosition = position; }
    void ClearTargetPosition() { TargetPosition.reset(); }
    bool HasTarget() const;
    bool IsAvailableTarget() const;

    // Returns true if the target is within the skill's range.
    bool IsDistanceAvailable(int32_t skillID, const FPVector3& target, FP radius) const;
    bool IsAvailableDistance() const; // checks the next attack and the current target
    FP GetAttackDistance() const;     // of the next attack
    bool IsTargetDistance(FP range) const;

    void PlayerAttack();
    void PlayerStopAttack();
    behaviour::Status OnUpdatePlayerAttack();
    bool IsAutoAttacking() const;
    bool CanUseSkill() const;
    bool DoesWeaponAcceptMove() const;
    bool IsLongRangeWeapon() const;
    bool IsMoving() const;
    void AddBuff(int32_t buffID, float duration);
    void RemoveBuff(int32_t buffID, int32_t count);
    void OnLastAttackFinishedListener() { AgentVariables.useSkillCount++; }
    void OnSkillDestroyed(Spark*) { AgentVariables.usingSkill = false; }
};

} // namespace battle
