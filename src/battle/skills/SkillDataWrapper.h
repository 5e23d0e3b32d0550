// The numbers and options of a skill, including alterations by the owner's affixes and buffs and by the skill's own.
//
//   const FP factor = skill->data->DamageFactor();
//   if (skill->data->HasAffectTarget(SkillAffectTarget::OppsiteSkill)) ...
//
// Alterations apply immediately, except for sizes, durations and the number of scans, which are fixed when the skill
// starts. Without an owner, nothing is altered.
#pragma once

#include "battle/buffs/BaseDataWrapper.h"
#include "battle/combat/BattleNumbericAddition.h"
#include "battle/config/SkillData.h"

#include <array>
#include <vector>

namespace config {
enum class FieldOption : int32_t;
enum class FieldType : int32_t;
enum class SkillSlot : int32_t;
} // namespace config

namespace battle {

class SkillDataWrapper final : public BaseDataWrapper {
public:
    const SkillData* const rawData;
    SkillSlot bindSlot{}; // the slot whose alterations apply

    // `rootSkill` is the skill that started the chain; null if the skill isn't running.
    SkillDataWrapper(const Skill* rootSkill, BattleCreature* owner, const SkillData* data);
    void ComputeInitValue(); // call when the slot is known
    void SetDamageFactorMultiple(FP value) { damageFactorMultiple_ = value; }

    // Unaltered values.
    int32_t DataID() const { return rawData->id; }
    SkillType Type() const { return rawData->type; }
    bool IsMoves() const { return rawData->IsMoves(); }
    battle::MotionBaseOn MotionBaseOn() const;
    SkillMask Mask() const;

    // Altered numbers.
    FP DamageFactor() const;
    FP AngerAdd() const;
    FPVector3 Velocity() const;
    FP CrossNum() const;           // maximum number of targets
    FP MoveCollisionCount() const; // maximum number of contact hits on the same creature
    FP UseCount() const;           // charges
    FP HealFactor() const;
    int32_t AlterID() const;
    FP TriggerFactor() const;
    FP PowerAlongTime() const;
    FP CritFactor() const;
    FP RotateSpeed() const;
    // For any other number of the record.
    FP Corrected(FP recordValue, FieldType fieldType) const;
    FP ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const;

    // Fixed when the skill started.
    FP InitiativeScanCount() const { return initiativeScanCount_; }
    FP ComputeCollectionRange(FP base, bool onlyEffectUse) const {
        return (onlyEffectUse ? collectionRangeOnlyEffect_ : collectionRange_).Apply(base);
    }
    FP ComputeEffectDuration(FP base) const { return effectDuration_.Apply(base); }
    FP Duration() const { return ComputeEffectDuration(rawData->duration); }

    // Options that alterations can change.
    bool MoveInput() const; // the joystick moves the user
    bool ReflectOnHitWall() const;
    bool SkillCross(MoveCrossType type) const;
    bool EffectCross(EffectMoveCrossType type) const;
    bool HasAffectTarget(SkillAffectTarget target) const;
    bool HasCritCondition(CritCondition condition) const;
    bool HasCritParam(MonsterRank rank) const;

    // Return true if the target is on that side and the skill affects that side.
    bool IsOppsite(const BattleCreature& owner, const BattleCreature& target) const;
    bool IsOwnSide(const BattleCreature& owner, const BattleCreature& target) const;
    bool CanHurtThisActor(const BattleCreature* owner, const BattleCreature* actor) const;
    config::ElementType ElementType() const; // for attacks: that of the player's weapon

    // Returns what a creature's affixes add to a number of a skill that isn't running.
    static BattleNumbericAddition GetBaseAddition(const BattleCreature& owner, SkillGroupType, int32_t skillDataID,
                                                  SkillSlot bind, FieldType fieldType, int32_t relicCount);

private:
    BattleNumbericAddition ComputeAddition(FieldType fieldType, const AlterContext& context) const;
    bool ToggleValue(bool value, FieldType fieldType, FieldOption option) const;
    void ForgetOutdated() const;

    BattleCreature* const owner_;
    const Skill* const rootSkill_;
    // Cache of additions since the last change of alterations, because many numbers are read in every frame.
    struct Kept {
        FieldType fieldType;
        BattleNumbericAddition addition;
    };
    mutable std::array<Kept, 12> kept_; // enough for the numbers of one skill
    mutable size_t keptCount_ = 0;
    mutable int32_t affectTarget_ = 0; // SkillAffectTarget
    mutable uint64_t keptVersion_ = UINT64_MAX;

    FP damageFactorMultiple_ = 1;
    FP initiativeScanCount_;
    BattleNumbericAddition collectionRangeOnlyEffect_;
    BattleNumbericAddition collectionRange_;
    BattleNumbericAddition effectDuration_;
};

} // namespace battle
