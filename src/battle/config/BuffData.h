// The configuration record of a buff.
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

// What happens when a creature has the maximum number of this buff.
enum class BuffOverrideRule : int32_t { OverrideDirectly, Largest, DontOverride };
BASE_ENUM(BuffOverrideRule, OverrideDirectly, Largest, DontOverride)

// What a new buff does to existing ones of the same kind.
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

// While the buff lasts, its owner uses the new skill instead of the old one.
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
    int32_t damageSouceFlag = 0;       // DamageSouceType: the damage that triggers electrification
    int32_t maxAdditionCount = 1;      // maximum number on one creature
    int32_t bindTriggerFlag = 0;       // SkillMask: the skills that its triggers apply to
    int32_t bindAlterFlag = 0;         // bit (slot - 1) for each SkillSlot; 0 or negative for all
    int32_t ignoreSkillFlag = 0;       // SkillMask: the skills that miss its owner
    int32_t controlLevel = 0;
    int32_t immuneControlLevel = 0;      // highest control level that its owner resists
    int32_t moveCross = 0;               // MoveCrossType
    float damageElectrificationRate = 0; // fraction of the damage that is passed on
    float speed = 0;
    float addedPropertyValue = 0;
    float damageFactor = 0; // of damage over time
    float resistanceFactor = 0;
    float levitate = 0;
    float dampingInterval = 0; // seconds
    float rightProgBarUPSpeed = 1;
    float rightProgBarDownSpeed = 1;
    float roleScale = 1; // of its owner
    BuffProgressBarType progressBarType = BuffProgressBarType::None;
    int32_t progressBarParam = 0;
    std::vector<int32_t> immuneList;     // buffs that its owner is immune to
    std::vector<int32_t> resistanceList; // buffs that are weaker on its owner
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
    bool ignoreFinding = false;    // behaviour trees don't find its owner
    bool ignoreMissPrompt = false; // no "miss" text when a skill misses its owner
    bool destroyWhenRoomChange = false;

    // Returns true if it changes the owner's maximum life.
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
