/*
 * Ties a skill of the run to its config and passes the affixes of both to the affix table.
 * Attaching and detaching go through the same enumeration.
 */
#include "battle/creatures/HeroSkill.h"

#include "base/Logger.h"
#include "battle/combat/AffixeTable.h"
#include "battle/creatures/TriggerSourceType.h"
#include "config/records/SkillCollectionDefine.h"

namespace battle {

HeroSkill::HeroSkill(Ref<SkillProto> skillProto, const SkillCollectionDefine* cfg)
    : proto(std::move(skillProto)), skillCfg(cfg) {
    GAME_ASSERT(proto != nullptr, "WeaponProto mustn't be null!");
}

std::string_view HeroSkill::EquipModelName() const {
    return skillCfg->EquipModel;
}

template <class Call>
void HeroSkill::ForEachAffixe(Call call) const {
    // The config's core affixes come first. In the skill's own list, 0 marks an empty entry and is
    // skipped. That list must not change while the skill is attached, or detaching would miss
    // affixes or name others.
    for (const int32_t affixe : skillCfg->CoreAffix) call(affixe);
    for (const int32_t affixe : proto->Affixs)
        if (affixe != 0) call(affixe);
}

void HeroSkill::AttachAffixes(AffixeTable& table, bool triggerPropertyChanged) {
    ForEachAffixe([&](int32_t affixe) {
        table.AttachAffixe(TriggerSourceType::Weapon, skillCfg->ID, affixe, triggerPropertyChanged);
    });
}
void HeroSkill::DetachAffixes(AffixeTable& table) {
    ForEachAffixe([&](int32_t affixe) { table.DetachAffixe(TriggerSourceType::Weapon, skillCfg->ID, affixe); });
}

} // namespace battle
