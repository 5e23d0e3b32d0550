/*
 * Gives a skill in the attack slot the name and icon of the hero's main weapon, and other skills
 * those of their own config.
 */
#include "client/ui/battle/SkillLook.h"

#include "battle/rundata/HeroProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/SkillProto.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/SkillCollectionDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

Ref<Weapon> CarriedWeapon() {
    const battle::HeroProto& hero = *battle::RGDataManager::Instance().MyOwnPlayer()->CurrentHero;
    const auto proto = hero.GetWeaponProto(hero.EquipedMainWeaponID);
    if (!proto) return nullptr;
    return Make<Weapon>(proto->WeaponID, 0, proto->StrengthenLv, proto->AscendLv, proto->MorphLv, false, false);
}

SkillLook SkillLook::Of(const battle::SkillProto& skill) {
    // Other slots don't look the weapon up. An attack without a weapon gets null here and falls
    // back to the skill's own look.
    const Ref<Weapon> weapon = skill.Slot == config::SkillSlot::Attack ? CarriedWeapon() : nullptr;
    if (weapon) return {weapon->Name(), weapon->Icon(IconType::MediumIcon)};
    return {LocalizedStr(skill.Cfg->Name), UiFormatExtension::IconUrl(skill.Cfg->Icon)};
}

} // namespace client
