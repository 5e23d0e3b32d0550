/*
 * Describes a hero from config rows found by its id, whether or not the player owns it. The
 * getters look their rows up on each call: the hero row leads to the role row for the name and to
 * the skin row for the icon. They use the hero and role rows unchecked, so IsConfigured has to
 * hold before they are called.
 */
#include "client/features/heroes/roster/HeroPreviewData.h"

#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/heroes/weapons/WeaponData.h"
#include "config/DataTableManager.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

HeroPreviewData::HeroPreviewData(int32_t heroID) : IconStuff(config::GoodsType::Hero, heroID) {
    const auto hero = HeroDefine();
    if (!hero) return;
    InitWeaponBaseData = Make<WeaponBaseData>(hero->InitialWearWeaponID);
    InitSpecialSkillStone = Make<SkillStonePreview>(hero->InitialType1SkillStoneBaseID);
}

// Defined here because the header only declares the types that the two Ref members point to.
HeroPreviewData::~HeroPreviewData() = default;

Maybe<const config::HeroDefine> HeroPreviewData::HeroDefine() const {
    return config::DataTableManager::Instance().ConfigData()->GetHeroByID(ID);
}

// Needs the hero row. IsConfigured tests HeroDefine first and so never gets here without one.
Maybe<const config::RoleDefine> HeroPreviewData::HeroRoleDefine() const {
    return config::DataTableManager::Instance().ConfigData()->GetRoleByID(HeroDefine()->RoleID);
}

std::string HeroPreviewData::Name() const {
    return LocalizedStr(HeroRoleDefine()->NameText);
}

std::string HeroPreviewData::Describe() const {
    return LocalizedStr(HeroDefine()->Desc);
}

std::string HeroPreviewData::PreviewSourceName() const {
    const config::List<int32_t> skins = HeroDefine()->CanUseSkin;
    // A hero without skins, or whose first skin has no row, gives an empty name.
    const auto skin =
        skins.empty() ? nullptr : config::DataTableManager::Instance().ConfigData()->GetHeroSkinByID(skins[0]);
    return skin ? std::string(skin->Icon) : "";
}

} // namespace client
