// The way to every skill that a creature uses, and the chain of its normal attacks.
//
//   creature->skillDevice->UseSkill(skillID);
//   creature->skillDevice->BeginAutoAttack(target);       attack after attack, until EndAutoAttack
//
// The chain takes the normal attacks in turn. With a cycle attack it goes on with that one, else from the start, and a
// pause takes it back there.
#pragma once

#include "base/Multicast.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"
#include "engine/core/Component.h"

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

enum class SkillType : int32_t;
struct SparkTarget;

class CreatureSkill final : public Component {
public:
    static constexpr int32_t LOOP_INDEX = INT32_MAX;

    bool AutoAttackContinuously = false;

    CreatureSkill();
    ~CreatureSkill() override;
    void OnInit() override;
    void OnTick(FP deltaTime) override;
    void OnUninit() override;

    // False while the creature doesn't fight or may not use such a skill. `arg` may be none.
    bool UseSkill(int32_t skillID, const Ref<SkillArgument>& arg = {}, const Action& beforeSkillConstruct = {});
    // Of players: where it looks for a direction of no length.
    bool Roll(const FPVector3& direction, const Ref<SkillArgument>& arg);

    void BeginAutoAttack(const SparkTarget& target);
    void EndAutoAttack() { AutoAttackContinuously = false; } // the attack that runs goes on
    void ResetCombo() { curNormalAttackIndex_ = 0; }
    void ResetCycle();
    bool IsAttacking() const;
    int32_t NextNormalAttack() const; // 0 for none
    int32_t CurNormalAttack() const;

    // When the chain is back at its start.
    void AddLastAttackFinishedListener(Action listener) { onLastAttackFinished_.Add(std::move(listener)); }
    void RemoveLastAttackFinishedListener(const Action& listener) { onLastAttackFinished_.Remove(listener); }
    void ClearLastAttackFinishedListener() { onLastAttackFinished_.Clear(); }
    // When one attack hands over to the next. There is one listener.
    void SetAttackFinishedListener(Action listener) { onAttackFinished_ = std::move(listener); }

private:
    void OnWeaponChanged(SkillSlot slot, bool updateIcon);
    void ShowForbidden(SkillType type);
    bool IsInReach(const SparkTarget& target) const;
    void AttackTarget(const SparkTarget& target);
    void ToNextAttack();

    BattleCreature* owner_ = nullptr;
    FP attackTimer_;
    int32_t curNormalAttackIndex_ = 0; // or LOOP_INDEX
    Ref<Skill> curNormalAttack_;
    bool startingReset_ = false;
    bool hasWeapon_ = false;
    Multicast<> onLastAttackFinished_;
    Action onAttackFinished_;
};

} // namespace battle
