// A hero's equipment: the skills in its slots, and its relics. Equipping an item applies its affixes, properties,
// buffs, movement style and behaviour tree; removing it reverts them.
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
    std::vector<Ref<Relic>> relics; // in order of attachment

    EquipmentBar();
    ~EquipmentBar() override;
    bool NeedTick() const override { return false; }
    void OnInit() override;

    int32_t PlayerIndex() const; // -1 in previews
    void InitWithClient(RGPlayer& client);
    // Replaces the skill in the same slot.
    void AttachSkill(const Ref<SkillProto>& skillProto, bool updateIcon, bool triggerPropertyChanged,
                     bool triggerWeaponChanged);
    void DetachSkill(EquipmentType type);
    void DetachSkill(SkillSlot slot) { DetachSkill(EquipmentUtility::GetEquipmentType(slot)); }
    Maybe<HeroSkill> GetAttachedSkill(SkillSlot slot) const;
    void AttachRelic(const Ref<RelicProto>& relicProto, bool triggerPropertyChanged);
    void DetachRelic(const RelicProto* relicProto); // removes exactly this object
    void ApplyAnimator();                           // sets the weapon's animator
    void ChangeAI();                                // sets the weapon's behaviour tree

private:
    std::map<EquipmentType, Ref<HeroSkill>> equips_;
};

} // namespace battle
