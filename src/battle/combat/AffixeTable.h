// The affixes of a creature, and what they and its altering buffs make of the numbers of its skills and buffs.
//
//   creature->affixeTable->AttachAffixe(TriggerSourceType::Relic, relic.UniqueID(), affixeID, true);
//
// The wrappers of skills and buffs (buffs/BaseDataWrapper.h) ask it for corrections: who needs a corrected number asks
// them.
#pragma once

#include "base/OrderedMap.h"
#include "battle/combat/Affixe.h"
#include "battle/combat/BattleNumbericAddition.h"
#include "engine/core/Component.h"

#include <span>
#include <vector>

namespace config {
enum class FieldOption : int32_t;
enum class FieldType : int32_t;
enum class OptionSwitch : int32_t;
struct AlterParam;
} // namespace config

namespace battle {

enum class SkillGroupType : int32_t;
struct AlterContext;

class AffixeTable final : public Component {
public:
    BattleCreature* owner = nullptr;
    std::vector<BindedPropertyEffect> propertyEffects; // of all affixes
    std::vector<Ref<Affixe>> affixes;                  // in the order in which they came

    bool NeedTick() const override { return false; }
    void OnInit() override;

    // A ghost keeps what it has. The same affix may come several times, each is one of its own.
    void AttachAffixe(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t affixeID,
                      bool triggerPropertyChanged);
    void DetachAffixe(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t affixeID);
    int32_t GetTriggerCount(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t affixeID) const;

    void AddAlterable(const IAlterable* alterable);
    void RemoveAlterable(const IAlterable* alterable);
    // For those who keep corrected numbers: another one whenever an alteration came or went; and whether a number also
    // depends on what the creature has by now.
    uint32_t Version() const { return version_; }
    bool IsChanging(FieldType fieldType) const;
    static bool IsChanging(std::span<const int32_t> alters, FieldType fieldType);

    // Of a skill with a root the root's slot counts. A data id of 0 stands for all.
    BattleNumbericAddition GetSkillAdditionAlter(const Skill* rootSkill, SkillSlot bind, SkillGroupType skillGroupType,
                                                 int32_t skillDataID, FieldType fieldType, int32_t relicCount,
                                                 const AlterContext& context) const;
    BattleNumbericAddition GetBuffAdditionAlter(SkillSlot bind, int32_t buffDataID, FieldType fieldType,
                                                int32_t relicCount, const AlterContext& context) const;
    // Whether an option is switched, and how.
    bool HasSkillToggleAlter(const Skill* rootSkill, SkillSlot bind, SkillGroupType skillGroupType, int32_t skillDataID,
                             FieldType fieldType, FieldOption option, OptionSwitch& optionSwitch) const;
    bool HasBuffToggleAlter(SkillSlot bind, int32_t buffDataID, FieldType fieldType, FieldOption option,
                            OptionSwitch& optionSwitch) const;

    static bool MatchSkillBind(const Skill* rootSkill, SkillSlot bind, const IAlterable& alterable,
                               SkillGroupType skillGroupType, int32_t skillDataID);
    static bool MatchBuffBind(SkillSlot bind, const IAlterable& alterable, int32_t buffDataID);

    // The same for a list of alterations, whatever they are bound to.
    static void ComputeAddition(BattleNumbericAddition& addition, std::span<const int32_t> alters, FieldType fieldType,
                                int32_t relicCount, const AlterContext& context);
    static bool HasToggle(std::span<const int32_t> alters, FieldType fieldType, FieldOption option,
                          OptionSwitch& optionSwitch);

private:
    Maybe<Affixe> Find(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t affixeID) const;

    // The parameters of all alterables, by the field that they alter: most fields have none.
    struct Alteration {
        const IAlterable* alterable;
        const AlterParam* param;
    };
    template <class Match>
    BattleNumbericAddition Sum(FieldType fieldType, int32_t relicCount, const AlterContext& context,
                               Match matches) const;
    template <class Match>
    bool FindToggle(FieldType fieldType, FieldOption option, OptionSwitch& optionSwitch, Match matches) const;

    OrderedMap<FieldType, std::vector<Alteration>> alterations_;
    uint32_t version_ = 0;
};

} // namespace battle
