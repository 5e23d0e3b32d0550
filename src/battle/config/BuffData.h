// The record of a buff.
#pragma once

#include "battle/config/PropertyEffect.h"
#include "battle/config/SkillTypes.h"
#include "battle/shell/ShowTypes.h"
#include "config/enums/DebuffType.h"
#include "config/enums/ElementType.h"
#include "config/enums/SkillSlot.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace battle {

// What a second buff of the same kind does.
enum class BuffOverrideRule : int32_t { OverrideDirectly, Largest, DontOverride };
BASE_ENUM(BuffOverrideRule, OverrideDirectly, Largest, DontOverride)

// What a further one does to those that are there.
enum class BuffAdditionHandle : int32_t { None, ResetFellowDuration };
BASE_ENUM(BuffAdditionHandle, None, ResetFellowDuration)

enum class BuffControlFlag : int32_t {
    ForbidMoveInput = 1,
    BreakMoveAndSkill = 2,
    ReverseDirection = 4,
    ForbidAttack = 8,
    ForbidSmash = 16,
    ForbidSpecial = 32,
    ForbidDodge = 64,
    Taunt = 128
};
BASE_ENUM(BuffControlFlag, ForbidMoveInput, BreakMoveAndSkill, ReverseDirection, ForbidAttack, ForbidSmash,
          ForbidSpecial, ForbidDodge, Taunt)

enum class BuffImmuneFlag : int32_t { BeatBack = 1, ChangingProperties = 2, Damage = 4 };
BASE_ENUM(BuffImmuneFlag, BeatBack, ChangingProperties, Damage)

enum class DamageSouceType : int32_t { Skill = 1, Effect = 2, Dot = 4 };
BASE_ENUM(DamageSouceType, Skill, Effect, Dot)

// While a buff lasts, its carrier uses the new skill wherever it would use the old one.
struct SkillModifyInfo {
    int32_t oldSkillID = 0;
    int32_t newSkillID = 0;
    static std::span<const FieldInfo> DescribeFields();
};

struct BuffData {
    int32_t id = 0;
    std::string name;
    ElementType elementType = ElementType::None;
    DebuffType debuffType = DebuffType::None;
    BuffOverrideRule buffOverrideRule = BuffOverrideRule::Largest;
    BuffAdditionHandle buffAddHandle = BuffAdditionHandle::None;
    int32_t buffControlFlag = 0;       // BuffControlFlag
    int32_t buffImmuneFlag = 0;        // BuffImmuneFlag
    int32_t buffImmuneControlFlag = 0; // BuffControlFlag
    int32_t damageSouceFlag = 0;       // DamageSouceType: what electrification feeds on
    int32_t maxAdditionCount = 1;      // the most of it on one creature
    int32_t bindTriggerFlag = 0;       // SkillMask: the skills that its triggers belong to
    int32_t bindAlterFlag = 0;         // bit (slot - 1) for each SkillSlot; below 1 all
    int32_t ignoreSkillFlag = 0;       // SkillMask: the skills that miss its carrier
    int32_t controlLevel = 0;
    int32_t immuneControlLevel = 0;      // the highest that its carrier resists
    int32_t moveCross = 0;               // MoveCrossType
    float damageElectrificationRate = 0; // share of the damage passed on
    float speed = 0;
    float addedPropertyValue = 0;
    float damageFactor = 0; // of damage over time
    float resistanceFactor = 0;
    float levitate = 0;
    float dampingInterval = 0; // seconds
    float rightProgBarUPSpeed = 1;
    float rightProgBarDownSpeed = 1;
    float roleScale = 1; // of its carrier
    BuffProgressBarType progressBarType = BuffProgressBarType::None;
    int32_t progressBarParam = 0;
    std::vector<int32_t> immuneList;     // buffs that its carrier can't get
    std::vector<int32_t> resistanceList; // buffs that its carrier resists
    std::vector<int32_t> overrideList;   // buffs that it replaces
    std::vector<int32_t> triggerList;
    std::vector<int32_t> alterList;      // alterations, of
    std::vector<int32_t> alterSkill;     // only these skills
    std::vector<int32_t> alterEffect;    // only these effects
    std::vector<int32_t> notAlterEffect; // never these effects
    std::vector<int32_t> alterBuff;      // only these buffs
    std::vector<Config::PropertyEffect> propertyEffects;
    std::vector<SkillModifyInfo> skillModifyInfos;
    std::vector<SkillModifyInfo> effectModifyInfos;
    int32_t displayID = 0; // DisplayConfig
    int32_t progressBarID = 0;
    bool ignoreFinding = false;    // behaviour trees don't find its carrier
    bool ignoreMissPrompt = false; // says nothing when a skill misses its carrier
    bool destroyWhenRoomChange = false;

    // Whether it changes how much life its carrier can have.
    bool EffectTolife() const;
    bool HasControlFlag(BuffControlFlag flag) const;
    bool HasImmuneFlag(BuffImmuneFlag flag) const;
    bool HasElectrificationSourceFlag(DamageSouceType flag) const;
    bool ImmuneControlTo(int32_t controlFlag, int32_t controlLevel) const;
    bool HasIgnoreCollisionFlag() const;
    std::vector<SkillType> GetBindTriggerSkillTypes() const;
    bool IsBindSkillAlterMatched(SkillSlot slot) const;
    bool IsBuffMatched(int32_t buffID) const;
    bool Cross(MoveCrossType type) const;

    static std::span<const FieldInfo> DescribeFields();
};
std::string ToText(const BuffData& buff);

} // namespace battle
