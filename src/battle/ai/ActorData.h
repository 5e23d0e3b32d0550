// A creature as its tree directs it: whom or what it aims at, and what the tree's nodes do with it.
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

// What nodes note on their creature.
struct CreatureAgentVariables {
    int32_t useSkillCount = 0; // attack chains finished
    Target lastFoundTargetType{};
    bool skillAvailable = false;
    bool usingSkill = false;
    std::vector<BlockType> blockState; // what the creature crosses for the time being
    FP lastFindEffectTime = -10000;
};

class ActorData final : public Object {
public:
    Ref<BattleCreature> Creature;
    CreatureAgentVariables AgentVariables;
    Ref<BattleCreature> TargetCreature;
    int32_t TargetBodyIndex = 0; // the part of its body
    std::optional<FPVector3> TargetPosition;

    ActorData();
    explicit ActorData(BattleCreature* creature);
    ~ActorData() override;

    SparkTarget GetTarget() const;
    Maybe<BattleCreature> GetTargetCreature() const;
    // Its place becomes the target position; none leaves the one that is there.
    void SetTarget(BattleCreature* creature, int32_t bodyIndex);
    void SetTargetPosition(const FPVector3& position) { TargetPosition = position; }
    void ClearTargetPosition() { TargetPosition.reset(); }
    bool HasTarget() const;
    bool IsAvailableTarget() const;

    // Whether a skill reaches that far.
    bool IsDistanceAvailable(int32_t skillID, const FPVector3& target, FP radius) const;
    bool IsAvailableDistance() const; // the next attack, the target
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
