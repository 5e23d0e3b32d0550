// Uses the skills of a creature, and controls its combo of normal attacks.
//
//   creature->skillDevice->UseSkill(skillID);
//   creature->skillDevice->BeginAutoAttack(target);       keeps attacking until EndAutoAttack
//
// The combo uses the normal attacks in order. After the last one it continues with the cycle attack, if there is one,
// or restarts. A pause also restarts it.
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

    // Returns false if the creature isn't fighting or can't use this skill. `arg` may be null.
    bool UseSkill(int32_t skillID, const Ref<SkillArgument>& arg = {}, const Action& beforeSkillConstruct = {});
    // For players. A zero direction means the one that the player is facing.
    bool Roll(const FPVector3& direction, const Ref<SkillArgument>& arg);

    void BeginAutoAttack(const SparkTarget& target);
    void EndAutoAttack() { AutoAttackContinuously = false; } // the current attack continues
    void ResetCombo() { curNormalAttackIndex_ = 0; }
    void ResetCycle();
    bool IsAttacking() const;
    int32_t NextNormalAttack() const; // 0 if there is none
    int32_t CurNormalAttack() const;

    // Raised when the combo is back at its start.
    void AddLastAttackFinishedListener(Action listener) { onLastAttackFinished_.Add(std::move(listener)); }
    void RemoveLastAttackFinishedListener(const Action& listener) { onLastAttackFinished_.Remove(listener); }
    void ClearLastAttackFinishedListener() { onLastAttackFinished_.Clear(); }
    // Called when one attack is followed by the next. There is only one listener.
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
