/*
 * Keeps at most one skill per equipment type and a list of relics, and carries their effects over
 * to the owning hero through its affix table, buffs and change notifications. InitWithClient
 * replays the run's data through the same attach methods that later changes use. The weapon has
 * extra steps: its models, animator and behaviour tree also follow it. The animation speeds and
 * the tree are chosen by the main weapon recorded in the client, while the animator comes from the
 * skill attached here. OnInit must have set the owner before any of this.
 */
#include "battle/creatures/EquipmentBar.h"

#include "battle/combat/AffixeTable.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/HeroSkill.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/Relic.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/ICharacterDoll.h"
#include "config/Global.h"
#include "config/enums/AnimatorType.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/RelicDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "config/records/WeaponDefine.h"
#include "engine/core/Actor.h"
#include "engine/shell/Settings.h"

#include <algorithm>

namespace battle {

namespace {
// Read in both directions by the two lookups below, so each slot and each type may occur once.
// Anything not listed maps to None.
constexpr std::pair<SkillSlot, EquipmentType> SlotTypes[] = {
    {SkillSlot::Attack, EquipmentType::Weapon},
    {SkillSlot::Smash, EquipmentType::Magic},
    {SkillSlot::Special, EquipmentType::SuperMagic},
    {SkillSlot::Dodge, EquipmentType::Boot},
};

// Returns the index for the hero's weapon lists; -1 without a weapon that the hero can use.
int32_t WeaponIndex(const HeroDefine* hero, const WeaponDefine* weapon) {
    return hero && weapon ? hero->WearWeaponType.IndexOf(weapon->WeaponType) : -1;
}
} // namespace

EquipmentType EquipmentUtility::GetEquipmentType(SkillSlot slot) {
    for (const auto& [one, type] : SlotTypes)
        if (one == slot) return type;
    return EquipmentType::None;
}
SkillSlot EquipmentUtility::GetSkillSlotType(EquipmentType type) {
    for (const auto& [slot, one] : SlotTypes)
        if (one == type) return slot;
    return SkillSlot::None;
}

EquipmentBar::EquipmentBar() = default;
EquipmentBar::~EquipmentBar() = default;

void EquipmentBar::OnInit() {
    Component::OnInit();
    owner = actor->GetComponent<PlayerCreature>();
}

int32_t EquipmentBar::PlayerIndex() const {
    return owner->PlayerIndex();
}

void EquipmentBar::InitWithClient(RGPlayer& client) {
    // Both loops walk copies of the client's containers, so changes to the originals while items
    // are attached can't invalidate the iteration.
    if (const auto* skills = client.GetSkills())
        for (const auto& [slot, skill] : std::map(*skills))
            if (skill && skill->Cfg) AttachSkill(skill, true, false, true);
    for (const Ref<RelicProto>& relic : std::vector(client.Relics)) AttachRelic(relic, false);
    ApplyAnimator();
}

void EquipmentBar::AttachSkill(const Ref<SkillProto>& skillProto, bool updateIcon, bool triggerPropertyChanged,
                               bool triggerWeaponChanged) {
    const SkillSlot slot = skillProto->Slot;
    const Ref<HeroSkill> skill = Make<HeroSkill>(skillProto, skillProto->Cfg);
    // The old skill has to go before the new one's affixes are attached, since both use the same
    // key in equips_. HideWeapons comes first because it reads the slot from the entry that
    // DetachSkill erases.
    if (const auto worn = equips_.find(skill->Type()); worn != equips_.end()) {
        owner->HideWeapons(worn->second->proto->Slot);
        DetachSkill(skill->Type());
    }
    skill->AttachAffixes(*owner->affixeTable, triggerPropertyChanged);
    equips_[skill->Type()] = skill;
    if (triggerPropertyChanged) owner->TriggerPropertyChanged(true);
    if (triggerWeaponChanged) owner->TriggerWeaponChanged(slot, updateIcon);
    // Only the attack slot has weapon models to show and a say in the behaviour tree. The other
    // slots are finished here.
    if (slot != SkillSlot::Attack) return;
    owner->ShowWeapons(slot);
    ChangeAI();
}

void EquipmentBar::DetachSkill(EquipmentType type) {
    if (const auto worn = equips_.find(type); worn != equips_.end()) {
        worn->second->DetachAffixes(*owner->affixeTable);
        equips_.erase(worn);
        owner->TriggerPropertyChanged(true);
    }
    // For the weapon type these steps run even if nothing was worn. As the entry is already
    // erased, ApplyAnimator finds no attack skill and switches to the default animator, unless the
    // hero is a ghost.
    if (type != EquipmentType::Weapon) return;
    owner->HideWeapons(SkillSlot::Attack);
    ApplyAnimator();
}

Maybe<HeroSkill> EquipmentBar::GetAttachedSkill(SkillSlot slot) const {
    const auto worn = equips_.find(EquipmentUtility::GetEquipmentType(slot));
    return worn == equips_.end() ? nullptr : worn->second.Get();
}

void EquipmentBar::AttachRelic(const Ref<RelicProto>& relicProto, bool triggerPropertyChanged) {
    const Ref<Relic> relic = Make<Relic>(relicProto, PlayerIndex());
    relic->AttachAffixes(*owner->affixeTable, triggerPropertyChanged);
    relic->ApplyPropertyEffect(propertyEffects);
    relics.push_back(relic);
    for (const int32_t buffID : relicProto->Cfg()->Buff)
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, owner, owner, nullptr, buffID,
                                       CommonDef::BUFF_MAX_DURATION);
    if (triggerPropertyChanged) owner->TriggerPropertyChanged(true);
    // Raised last, when the relic is listed and its affixes and property effects are applied, so
    // that reacting triggers meet the finished state.
    owner->Trigger(TriggerOccasion::GetRelic);
}

void EquipmentBar::DetachRelic(const RelicProto* relicProto) {
    const auto found =
        std::ranges::find_if(relics, [=](const Ref<Relic>& relic) { return relic->proto == relicProto; });
    if (found == relics.end()) return;
    // This reference keeps the relic alive after it is erased from the list. The steps below still
    // need it, down to the buff IDs read from its config.
    const Ref<Relic> relic = *found;
    relics.erase(found);
    relic->DetachAffixes(*owner->affixeTable);
    relic->AnnulPropertyEffect(propertyEffects);
    relic->Release();
    owner->TriggerPropertyChanged(true);
    for (const int32_t buffID : relic->proto->Cfg()->Buff)
        GameSystemManager::SendMessage(GameEventDef::RemoveBuff, owner, buffID, 1, true);
}

void EquipmentBar::ApplyAnimator() {
    const Maybe<const HeroDefine> hero = ConfigData().GetHeroByID(owner->client->HeroID);
    const Maybe<const WeaponDefine> weapon =
        ConfigData().GetWeaponByID(owner->client->CurrentHero->EquipedMainWeaponID);
    // The index of the weapon's type in WearWeaponType selects the speeds: a type at position 2
    // uses WalkAnimationSpeed[2]. Without a weapon the first entry applies. A weapon that the hero
    // can't use gives -1, which leaves the current scales unchanged.
    const int32_t index = weapon ? WeaponIndex(hero, weapon) : 0;
    if (hero && index >= 0 && index < hero->WalkAnimationSpeed.Count() && index < hero->RunAnimationSpeed.Count())
        owner->SetWalkAndRunAnimationScale(hero->WalkAnimationSpeed[index], hero->RunAnimationSpeed[index]);
    if (owner->IsGhost()) return;
    const Maybe<HeroSkill> attack = GetAttachedSkill(SkillSlot::Attack);
    owner->doll->SwitchAnimator(attack ? attack->skillCfg->Animator : AnimatorType::Default);
}

void EquipmentBar::ChangeAI() {
    if (!Settings::Instance().PlayerBehavior || !owner->client) return;
    const RGData& run = *RGDataManager::Instance().RGData;
    // This mode uses one fixed tree, whatever the hero and weapon.
    if (run.GetPlayMode() == PlayMode::Catch) {
        owner->AssembleAI(Global::Define()->CatchMonsterPlayerBehaviorTree);
        return;
    }
    const Maybe<const HeroDefine> hero = ConfigData().GetHeroByID(owner->client->HeroID);
    const int32_t index =
        WeaponIndex(hero, ConfigData().GetWeaponByID(owner->client->CurrentHero->EquipedMainWeaponID));
    // Unlike in ApplyAnimator, a missing weapon also gives -1 here, so the hero keeps its present
    // tree.
    if (index < 0) return;
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    // Automatic combat counts like a computer-controlled player. Both take the tree from the
    // computer's list, at the same weapon index.
    const bool byComputer = owner->client->ControlByAI || (racing && racing->IsAutoCombat());
    owner->AssembleAI((byComputer ? hero->BehaviorTree_Computer : hero->BehaviorTree_Play).Get(index));
}

} // namespace battle
