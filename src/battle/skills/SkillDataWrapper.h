// The numbers and options of a skill, with all that changes them: the affixes and altering buffs of its owner, and the
// alterations that it was given itself.
//
//   const FP factor = skill->data->DamageFactor();
//   if (skill->data->HasAffectTarget(SkillAffectTarget::OppsiteSkill)) ...
//
// An alteration counts from the moment it comes, except for sizes, durations and the number of scans: those stay as
// they are when the skill begins. Without an owner nothing is changed.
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
    SkillSlot bindSlot{}; // whose alterations count

    // The root is the skill that all began with, or none for one that isn't used.
    SkillDataWrapper(const Skill* rootSkill, BattleCreature* owner, const SkillData* data);
    void ComputeInitValue(); // once the slot is settled
    void SetDamageFactorMultiple(FP value) { damageFactorMultiple_ = value; }

    // As the record has it.
    int32_t DataID() const { return rawData->id; }
    SkillType Type() const { return rawData->type; }
    bool IsMoves() const { return rawData->IsMoves(); }
    battle::MotionBaseOn MotionBaseOn() const;
    SkillMask Mask() const;

    // Corrected numbers.
    FP DamageFactor() const;
    FP AngerAdd() const;
    FPVector3 Velocity() const;
    FP CrossNum() const;           // how many it may affect
    FP MoveCollisionCount() const; // how often it may hit the same creature by contact
    FP UseCount() const;           // charges
    FP HealFactor() const;
    int32_t AlterID() const;
    FP TriggerFactor() const;
    FP PowerAlongTime() const;
    FP CritFactor() const;
    FP RotateSpeed() const;
    // Any other number of the record.
    FP Corrected(FP recordValue, FieldType fieldType) const;
    FP ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const;

    // As they were when the skill began.
    FP InitiativeScanCount() const { return initiativeScanCount_; }
    FP ComputeCollectionRange(FP base, bool onlyEffectUse) const {
        return (onlyEffectUse ? collectionRangeOnlyEffect_ : collectionRange_).Apply(base);
    }
    FP ComputeEffectDuration(FP base) const { return effectDuration_.Apply(base); }
    FP Duration() const { return ComputeEffectDuration(rawData->duration); }

    // Options that alterations switch.
    bool MoveInput() const; // the joystick moves its user
    bool ReflectOnHitWall() const;
    bool SkillCross(MoveCrossType type) const;
    bool EffectCross(EffectMoveCrossType type) const;
    bool HasAffectTarget(SkillAffectTarget target) const;
    bool HasCritCondition(CritCondition condition) const;
    bool HasCritParam(MonsterRank rank) const;

    // Whether the target is of that side, and the skill is for it.
    bool IsOppsite(const BattleCreature& owner, const BattleCreature& target) const;
    bool IsOwnSide(const BattleCreature& owner, const BattleCreature& target) const;
    bool CanHurtThisActor(const BattleCreature* owner, const BattleCreature* actor) const;
    config::ElementType ElementType() const; // attacks have that of the player's weapon

    // What a creature's affixes add to a number of skills that don't run.
    static BattleNumbericAddition GetBaseAddition(const BattleCreature& owner, SkillGroupType, int32_t skillDataID,
                                                  SkillSlot bind, FieldType fieldType, int32_t relicCount);

private:
    BattleNumbericAddition ComputeAddition(FieldType fieldType, const AlterContext& context) const;
    bool ToggleValue(bool value, FieldType fieldType, FieldOption option) const;
    void ForgetOutdated() const;

    BattleCreature* const owner_;
    const Skill* const rootSkill_;
    // What was asked for since an alteration last came or went: many numbers are, in every frame.
    struct Kept {
        FieldType fieldType;
        BattleNumbericAddition addition;
    };
    mutable std::array<Kept, 12> kept_; // as many as one skill is asked for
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
