// The pieces that the hero page and its windows are made of.
#pragma once

#include "base/Subscription.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/items/cards/CardParts.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoleDefine.h"
#include "ui/Hero.h"

#include <vector>

namespace client {

// "a", "a, b", "a, b, c" as the player's language joins names.
std::string JoinNames(const std::vector<std::string>& names);
template <NamedEnum E>
std::string JoinNames(config::List<E> members) {
    std::vector<std::string> names;
    for (const E member : members) names.push_back(DisplayTextOf(member));
    return JoinNames(names);
}

// Fills the list with what the hero is good at. A tap on a label opens its description while the handles are kept.
[[nodiscard]] std::vector<Subscription> ShowCapabilities(ui::List& list, const config::HeroDefine& hero);
// Fills a hero's entry in a list, except for its selection and red dot.
template <class Item>
void ShowHeroItem(Item& item, int32_t heroID) {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID);
    if (!hero) return;
    const std::string icon = hero->Icon(IconType::MediumIcon);
    const std::string name = LocalizedStr(hero->HeroRoleCfg()->NameText);
    item.m_LoaderIcon->SetUrl(icon);
    item.m_LoaderIcon2->m_LoaderIcon->SetUrl(icon);
    item.m_TxtName1->SetText(name);
    item.m_TxtName2->SetText(name);
    SelectPage(item.m_CtrlElementType, hero->HeroCfg()->Element);
    SelectPage(item.m_CtrlActiveState, hero->IsActivated());
    SelectPage(item.m_LoaderIcon2->m_CtrlActiveState, hero->IsActivated());
    SelectPage(item.m_CtrlFightState, hero->ActiveState == HeroActiveState::Fight);
}
void ShowTalentIcon(ui::Hero::UI_ComTalentEntryIcon& icon, const config::HeroDefine& hero, bool isEntry);

} // namespace client

namespace platform::ui::Hero {

// A hero in the page's list. The selection and the red dot are the list owner's.
class UI_HeroItem : public UI_HeroItemBase {
public:
    int32_t CurHeroID = 0;
    void Refresh(int32_t heroID);
};

class UI_IconSkillStoneCom : public UI_IconSkillStoneComBase {
public:
    void Refresh(const client::SkillStone& stone);
};

// A stone slot. The selection and the red dot are its owner's.
class UI_SkillStoneCom : public UI_SkillStoneComBase {
public:
    int64_t StoneUID = 0;
    void Refresh(int64_t stoneUID);
    void Refresh(const client::SkillStone& stone);
};

// Tells about the selected hero before the player owns them.
class UI_IntroView : public UI_IntroViewBase {
public:
    void Refresh(int32_t heroID);

private:
    std::vector<base::Subscription> labels_;
};

} // namespace platform::ui::Hero
