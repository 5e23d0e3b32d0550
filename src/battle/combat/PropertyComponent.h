// Computes a creature's properties: the base properties, changed by buffs, affixes and equipment.
//
//   creature->property->GetAffectedProperty().Get(Attribute::Attack)
//   creature->property->GetAffectedProperty(SkillSlot::Smash).Get(...)     also changes for smash skills only
//
// The results are computed on demand and cached until BattleCreature::TriggerPropertyChanged.
#pragma once

#include "battle/combat/GeneralProperty.h"
#include "engine/core/Component.h"

#include <array>
#include <vector>

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

struct PropertyEffect;

class PropertyComponent final : public Component {
public:
    Ref<GeneralProperty> baseProperty; // set right after the component was added

    bool NeedTick() const override { return false; }
    void OnInit() override;
    void OnUninit() override;

    // Returns the cached properties with the current life and rage. Don't modify them or keep them across a property
    // change.
    GeneralProperty& GetAffectedProperty(SkillSlot bind = {});
    // Returns new properties that the caller owns, without writing to the action log.
    Ref<GeneralProperty> GetNewProperty(SkillSlot bind = {});
    void ComputeProperty(SkillSlot bind, GeneralProperty& target);

private:
    static constexpr size_t SlotCount = 8;
    void OnPropertyChanged(BattleCreature* creature);

    BattleCreature* owner_ = nullptr;
    std::array<Ref<GeneralProperty>, SlotCount> computedProperty_; // by SkillSlot
    uint32_t computedPropertyFlags_ = 0;                           // bit set if the slot is up to date
    std::vector<PropertyEffect> effects_;                          // reused to avoid allocations
};

} // namespace battle
