/*
 * Answers the item queries of a skin by looking up its config row by ID on each call, so no table
 * data is kept here. The texts, quality, icon and jump targets read the row directly and need a
 * skin for which IsConfigured() is true. The only state changed here is the new mark.
 */
#include "client/features/heroes/roster/HeroSkin.h"

#include "client/features/heroes/collection/BrochureController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "config/DataTableManager.h"
#include "config/records/AffixesDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

Maybe<const config::HeroSkinDefine> HeroSkin::Define() const {
    return config::DataTableManager::Instance().ConfigData()->GetHeroSkinByID(ID);
}

config::List<int32_t> HeroSkin::Affixes() const {
    return Define()->AffixesID;
}

void HeroSkin::SetNew(bool isNew) {
    // std::exchange stores the new value and returns the old one, so the request and both commands
    // go out only when the mark goes from true to false.
    const bool wasNew = std::exchange(isNew_, isNew);
    if (!wasNew || isNew) return;
    BrochureController::RequestCleanHeroSkinNewState(ID);
    SendViewCmd(UICMD::RefreshHeroInfo);
    SendViewCmd(UICMD::OnHeroSkinRedDotChanged);
}

std::string HeroSkin::Name() const {
    return LocalizedStr(Define()->NameText);
}

std::string HeroSkin::Describe() const {
    std::string text = LocalizedStr(Define()->DescText);
    // An affix id without a row is skipped and adds no empty line.
    for (const int32_t id : Affixes())
        if (const auto affix = config::DataTableManager::Instance().ConfigData()->GetAffixesByID(id))
            text += "\n" + LocalizedStr(affix->DecText);
    return text;
}

std::string HeroSkin::DetailDescribe() const {
    return LocalizedStr(Define()->TaleText);
}

config::Quality HeroSkin::Quality() const {
    return Define()->Quality;
}

std::string HeroSkin::Icon(IconType iconType) const {
    return ItemUtility::GetHeroIconURL(iconType == IconType::MiniIcon ? Define()->Icon : Define()->MediumIcon);
}

std::vector<config::UIJumpWnd> HeroSkin::UIJumpWnds() const {
    return {Define()->UIJumpWnd.begin(), Define()->UIJumpWnd.end()};
}

} // namespace client
