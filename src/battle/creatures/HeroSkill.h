// A skill in one of a hero's slots, from a weapon or a stone.
#pragma once

#include "battle/combat/CombatDesc.h"
#include "battle/creatures/IEquipment.h"
#include "battle/rundata/SkillProto.h"

#include <optional>
#include <string_view>

namespace battle {

class HeroSkill final : public IEquipment {
public:
    const Ref<SkillProto> proto;
    const SkillCollectionDefine* const skillCfg;
    std::optional<BattleAdditionItem> skillCorrection; // an additional damage correction

    HeroSkill(Ref<SkillProto> proto, const SkillCollectionDefine* skillCfg);

    EquipmentType Type() const override { return EquipmentUtility::GetEquipmentType(proto->Slot); }
    std::string_view EquipModelName() const; // the model nodes that it shows on the hero
    void AttachAffixes(AffixeTable& table, bool triggerPropertyChanged) override;
    void DetachAffixes(AffixeTable& table) override;
    void ApplyPropertyEffect(std::vector<PropertyEffect>&) override {}
    void AnnulPropertyEffect(std::vector<PropertyEffect>&) override {}

private:
    template <class Call>
    void ForEachAffixe(Call call) const;
};

} // namespace battle
