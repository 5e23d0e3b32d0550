/*
 * Fills the reusable pieces of the hero page from config rows, hero data and skill stones. The
 * free functions do the shared work, such as joining names, listing capabilities and drawing the
 * talent icon, and the components' Refresh methods call them or set widgets directly. Most pieces
 * get an id and look the data up on each Refresh. Without data a hero piece keeps what it showed,
 * while a stone slot turns to its empty page.
 */
#include "client/features/heroes/roster/views/HeroParts.h"

#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoleDefine.h"
#include "platform/ui/Completion.h"

namespace client {

std::string JoinNames(const std::vector<std::string>& names) {
    if (names.empty()) return {};
    // Joins from the back, since the pattern takes two strings at a time: for a, b, c it starts
    // with c, then puts b before it, then a before that result. The index is lowered inside the
    // test, so a single name skips the loop. An empty vector must have returned by now, as back()
    // needs an element.
    std::string joined = names.back();
    for (size_t i = names.size() - 1; i-- > 0;)
        joined = LocalizedFormatStr(config::Global::Define()->DelimiterPattern, names[i], joined);
    return joined;
}

std::vector<Subscription> ShowCapabilities(ui::List& list, const config::HeroDefine& hero) {
    using Row = ui::Hero::UI_ComCapability;
    std::vector<Subscription> toggles;
    // The index is the position in CapabilityLabelType and picks icon, name and text from the same
    // position of the other columns, so the columns have to run in parallel.
    const auto fill = [&](Row& row, int32_t type, int index) {
        SelectPage(row.m_CtrlCapabilityLabel, type);
        SelectPage(row.m_CtrlShowTips, 0);
        row.m_LoaderIcon->SetUrl(UiFormatExtension::IconUrl(hero.CapabilityLabelIcon.Get(index)));
        row.m_title->SetText(LocalizedStr(hero.CapabilityLabelName.Get(index)));
        row.m_desc->SetText(LocalizedStr(hero.CapabilityLabelTxt.Get(index)));
        toggles.push_back(SwitchManager::Instance().Add(
            row.m_LoaderIcon, Bind(&row, [&row](bool isOn) { SelectPage(row.m_CtrlShowTips, isOn); })));
    };
    FillList<Row>(&list, hero.CapabilityLabelType, fill, {.url = Row::URL});
    return toggles;
}

void ShowTalentIcon(ui::Hero::UI_ComTalentEntryIcon& icon, const config::HeroDefine& hero, bool isEntry) {
    SelectPage(icon.m_CtrlIconType, isEntry);
    SelectPage(icon.m_CtrlElementType, hero.Element);
    icon.m_LoadarIcon->SetUrl(UiFormatExtension::IconUrl(hero.TalentSetIcon));
}

} // namespace client

namespace platform::ui::Hero {

using namespace client;

COMPONENT(UI_HeroItem)
COMPONENT(UI_IconSkillStoneCom)
COMPONENT(UI_SkillStoneCom)
COMPONENT(UI_IntroView)

void UI_HeroItem::Refresh(int32_t heroID) {
    CurHeroID = heroID;
    ShowHeroItem(*this, heroID);
}

void UI_IconSkillStoneCom::Refresh(const SkillStone& stone) {
    SelectPage(m_CtrlShowS, stone.ShowMorphS());
    ShowSkillIcon(*m_LoaderIcon, stone.Icon(IconType::MediumIcon));
    SelectPage(m_CtrlAscendQuality, stone.Quality());
    SelectPage(m_CtrlShowAscendLv, stone.AscendLevel() > 0);
    UiToolkitExtension::RefreshValue(m_TxtAscendLv, "level", stone.AscendLevel());
    UiToolkitExtension::RefreshValue(m_TxtEnhanceLv, "lv", stone.EnhanceLv);
}

void UI_SkillStoneCom::Refresh(int64_t stoneUID) {
    StoneUID = stoneUID;
    const auto stone = SkillStoneController::Instance().GetSkillStone(stoneUID);
    SelectPage(m_CtrlEmpty, !stone);
    if (stone) m_StoneCom->Refresh(*stone);
}

// For a stone that the caller has at hand. StoneUID and the empty page stay as they were.
void UI_SkillStoneCom::Refresh(const SkillStone& stone) {
    m_StoneCom->Refresh(stone);
}

void UI_IntroView::Refresh(int32_t heroID) {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID);
    if (!hero) return;
    const config::HeroDefine& row = *hero->HeroCfg();
    UiToolkitExtension::RefreshValue(m_TxtUseWeapon, "Weapon", JoinNames(row.WearWeaponType));
    UiToolkitExtension::RefreshValue(m_TxtUseSkillStone, "SkillStone", JoinNames(row.WearSkillStoneElementType));
    m_TxtDescribe->SetText(hero->Describe());
    // Held in a member because the taps end with their handles; assigning the new ones lets go of
    // those for the hero shown before.
    labels_ = ShowCapabilities(*m_ListCapabilityLabels, row);
    m_ComTxtJobDes->m_TxtJobDes->m_TxtJobDes->SetText(LocalizedStr(row.JobText));
    // Back to the top, or a text scrolled down for one hero would leave the next hero's text
    // starting halfway.
    if (const auto scroll = m_ComTxtJobDes->m_TxtJobDes->ScrollPane()) scroll->SetPosY(0);
    m_ComTxtJobDes->m_ComIntroTalent->m_Name->SetText(LocalizedStr(row.TalentSetName));
    ShowTalentIcon(*m_ComTxtJobDes->m_ComIntroTalent->m_Icon, row, false);
    HeroController::Instance().TrackEnterAttributeUI(heroID, hero->Level);
}

} // namespace platform::ui::Hero
