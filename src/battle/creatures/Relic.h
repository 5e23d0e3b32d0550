// A relic that a hero has equipped.
#pragma once

#include "battle/combat/Affixe.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/IEquipment.h"
#include "battle/rundata/RelicProto.h"

namespace battle {

class Relic final : public IEquipment {
public:
    const Ref<RelicProto> proto;
    const PropertyEffect effect; // the randomly chosen attribute

    Relic(Ref<RelicProto> proto, int32_t playerIndex);
    void Release();

    EquipmentType Type() const override { return EquipmentType::Relic; }
    config::Quality Quality() const { return proto->Quality(); }
    int32_t NameID() const;
    void AttachAffixes(AffixeTable& table, bool triggerPropertyChanged) override;
    void DetachAffixes(AffixeTable& table) override;
    void ApplyPropertyEffect(std::vector<PropertyEffect>& effects) override;
    void AnnulPropertyEffect(std::vector<PropertyEffect>& effects) override;
    // How often it can still help; -1 for no limit.
    int32_t TriggerCount() const;

private:
    Ref<Affixe> affixe_; // its own: copies of a relic have the same id
    const int32_t playerIndex_;
};

} // namespace battle
