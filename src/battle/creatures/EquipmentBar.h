// What a hero wears: the skills of its slots, and relics. What they give comes and goes with them: affixes, properties,
// buffs, the way it walks, and its behaviour tree.
#pragma once

#include "battle/config/PropertyEffect.h"
#include "battle/creatures/IEquipment.h"
#include "engine/core/Component.h"

#include <map>
#include <vector>

namespace battle {

class HeroSkill;
class Relic;

class EquipmentBar final : public Component {
public:
    PlayerCreature* owner = nullptr;
    std::vector<PropertyEffect> propertyEffects;
    std::vector<Ref<Relic>> relics; // in the order in which they came

    EquipmentBar();
    ~EquipmentBar() override;
    bool NeedTick() const override { return false; }
    void OnInit() override;

    int32_t PlayerIndex() const; // -1 in previews
    void InitWithClient(RGPlayer& client);
    // In place of what is in its slot.
    void AttachSkill(const Ref<SkillProto>& skillProto, bool updateIcon, bool triggerPropertyChanged,
                     bool triggerWeaponChanged);
    void DetachSkill(EquipmentType type);
    void DetachSkill(SkillSlot slot) { DetachSkill(EquipmentUtility::GetEquipmentType(slot)); }
    Maybe<HeroSkill> GetAttachedSkill(SkillSlot slot) const;
    void AttachRelic(const Ref<RelicProto>& relicProto, bool triggerPropertyChanged);
    void DetachRelic(const RelicProto* relicProto); // this very record
    void ApplyAnimator();                           // as its weapon has it
    void ChangeAI();                                // likewise

private:
    std::map<EquipmentType, Ref<HeroSkill>> equips_;
};

} // namespace battle
