// The affixes of a creature, and the alterations of its skills and buffs by these affixes and by buffs.
//
//   creature->affixeTable->AttachAffixe(TriggerSourceType::Relic, relic.UniqueID(), affixeID, true);
//
// The data wrappers of skills and buffs (buffs/BaseDataWrapper.h) use it; read altered numbers from them.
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
    std::vector<Ref<Affixe>> affixes;                  // in order of attachment

    bool NeedTick() const override { return false; }
    void OnInit() override;

    // Ignored for ghosts. The same affix can be attached several times; each one counts separately.
    Maybe<Affixe> AttachAffixe(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t affixeID,
                               bool triggerPropertyChanged);
    void DetachAffixe(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t affixeID);
    void DetachAffixe(const Ref<Affixe>& affixe);

    void AddAlterable(const IAlterable* alterable);
    void RemoveAlterable(const IAlterable* alterable);
    // For caches of altered numbers: Version changes whenever an alteration is added or removed, and IsChanging returns
    // true if a field also depends on the creature's current state.
    uint32_t Version() const { return version_; }
    bool IsChanging(FieldType fieldType) const;
    static bool IsChanging(std::span<const int32_t> alters, FieldType fieldType);

    // If a skill has a root skill, the root's slot is used. A data id of 0 stands for all.
    BattleNumbericAddition GetSkillAdditionAlter(const Skill* rootSkill, SkillSlot bind, SkillGroupType skillGroupType,
                                                 int32_t skillDataID, FieldType fieldType, int32_t relicCount,
                                                 const AlterContext& context) const;
    BattleNumbericAddition GetBuffAdditionAlter(SkillSlot bind, int32_t buffDataID, FieldType fieldType,
                                                int32_t relicCount, const AlterContext& context) const;
    // Return true if an option is overridden, and how.
    bool HasSkillToggleAlter(const Skill* rootSkill, SkillSlot bind, SkillGroupType skillGroupType, int32_t skillDataID,
                             FieldType fieldType, FieldOption option, OptionSwitch& optionSwitch) const;
    bool HasBuffToggleAlter(SkillSlot bind, int32_t buffDataID, FieldType fieldType, FieldOption option,
                            OptionSwitch& optionSwitch) const;

    static bool MatchSkillBind(const Skill* rootSkill, SkillSlot bind, const IAlterable& alterable,
                               SkillGroupType skillGroupType, int32_t skillDataID);
    static bool MatchBuffBind(SkillSlot bind, const IAlterable& alterable, int32_t buffDataID);

    // The same for a list of alterations, without checking what they apply to.
    static void ComputeAddition(BattleNumbericAddition& addition, std::span<const int32_t> alters, FieldType fieldType,
                                int32_t relicCount, const AlterContext& context);
    static bool HasToggle(std::span<const int32_t> alters, FieldType fieldType, FieldOption option,
                          OptionSwitch& optionSwitch);

private:
    // The alteration parameters of all alterables, by the altered field; most fields have none.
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
