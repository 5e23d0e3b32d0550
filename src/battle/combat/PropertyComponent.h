// What a creature's properties come to: its base set, changed by its buffs, affixes and equipment.
//
//   creature->property->GetAffectedProperty().Get(Attribute::Attack)
//   creature->property->GetAffectedProperty(SkillSlot::Smash).Get(...)     with what only counts for smash skills
//
// The sets are computed when they are asked for, and kept until BattleCreature::TriggerPropertyChanged.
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

    // The component's own set: only to be read, and not to be kept over a change of properties. Its life and rage are
    // those of this moment.
    GeneralProperty& GetAffectedProperty(SkillSlot bind = {});
    // A set for the caller. The action log keeps silent about it.
    Ref<GeneralProperty> GetNewProperty(SkillSlot bind = {});
    void ComputeProperty(SkillSlot bind, GeneralProperty& target);

private:
    static constexpr size_t SlotCount = 8;
    void OnPropertyChanged(BattleCreature* creature);

    BattleCreature* owner_ = nullptr;
    std::array<Ref<GeneralProperty>, SlotCount> computedProperty_; // by SkillSlot
    uint32_t computedPropertyFlags_ = 0;                           // a bit for each that is up to date
    std::vector<PropertyEffect> effects_;                          // its room is kept
};

} // namespace battle
