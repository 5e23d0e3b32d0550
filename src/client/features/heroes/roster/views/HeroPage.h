// The hall's hero page: the player's heroes, the selected one as a model that turns under a drag, and three tabs with
// what the hero carries, wears and can learn. HeroPageEntries.cpp has the buttons around the model.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/hall/home/views/HallPage.h"
#include "client/features/heroes/attributes/PlayerPropertyData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/views/HeroStand.h"
#include "client/features/heroes/roster/views/HeroTab.h"
#include "client/services/FrameBatch.h"
#include "ui/Hero.h"

#include <array>
#include <vector>

namespace client {
class HeroViewUnlocker;
}

namespace platform::ui::Hero {

class UI_HeroMain : public UI_HeroMainBase, public client::HallPage {
public:
    using WndTab = client::HeroWndTab;

    void Init() override;
    void UnInit() override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const framework::ViewCmd& cmd) override;
    void OnModelChangedEvent(const framework::ModelEventArgs& args) override;
    void OnPageComing() override { Appear(); }
    void OnPageEntered(client::HallNavItem previous) override;
    void OnPageLeft() override;
    void OnHallResume() override;
    void ReturnFromRun(config::PlayMode) override;

    // Scrolls the list to the hero, without an animation.
    void LocateHero(int32_t heroID);
    // Scrolls to the hero's cell, and keeps the tutorial's marker above it from now on.
    void PinAboveHero(Element* marker, int32_t heroID);

private:
    client::HeroTab& Tab(WndTab tab) const;
    UI_BtnTab& TabButton(WndTab tab) const;
    static client::HeroViewUnlocker& Unlocker();
    static bool IsUnlocked(WndTab tab);
    // It is the hall's current page, not only in sight.
    static bool IsEntered();
    // Null without any hero.
    static client::HeroData* Selected();

    // --- the heroes
    void RefreshHeroListData();
    void HeroListItemRenderer(int index, Element* item);
    static bool HasRedDot(const client::HeroData& hero);
    void OnHeroItemClicked(int32_t heroID);
    void SwitchToHero(int32_t heroID);
    void TriggerHeroController(int32_t heroID, int32_t ctrlIdx);
    void PlacePins();

    // --- the tabs
    void RefreshTabButtons();
    void PlayUnlock(WndTab tab);
    void PlayPendingUnlocks();
    void OnTabClicked(WndTab tab);
    void SwitchTab(WndTab tab);
    void ResetCurSelectedTab();
    void RefreshTab(WndTab tab);
    void TrackEnterTab() const;
    void TrackLeaveTabs(int32_t improveLevel, bool keepsCurrent) const;

    // --- the selected hero
    void Appear();
    void RefreshHeroInfo();
    void RefreshExp(const client::HeroData& hero);
    void UpdateBtnTabRedDot();
    void RefreshAbilityTabRedDot();
    std::array<UI_ComAttr*, 3> AttributeCells() const;
    // With the hero's rating.
    void RefreshAttrPanel();
    void RefreshRating(const client::HeroData& hero);
    void RefreshHeroInfoWithTransition();
    void OnAbilityBagFocused(bool isFocused);
    bool HoldsWeapon() const;
    void ShowModel(bool takesStance);
    void PlayUpgradeShow();

    // --- HeroPageEntries.cpp
    void InitEntries();
    void RefreshEntries(const client::HeroData& hero);
    void RefreshActivateBtn(const client::HeroData& hero);
    void OnBtnActivateClicked();
    void OnSetHeroFightState();
    void RefreshBtnHeroSkin();
    void RefreshBtnHeroTest();
    void OnBtnHeroTestCall();
    void RefreshHeroStoryBtn();
    void RefreshBtnRetinue();
    void RefreshBtnRetinueRedDot();
    void OnAttrInfoDetailBtnClicked();

    std::vector<int32_t> heroIDSet_; // in the order of the list
    WndTab curSelectedWndTab_ = WndTab::Ability;
    std::array<client::PlayerPropertyData, 3> shownAttributes_;  // life, attack, armour
    std::vector<std::pair<base::WeakRef<Element>, float>> pins_; // markers, and their places in the list's content
    bool isInSight_ = false;
    bool isBagFocused_ = false;
    float contentShift_ = 0;    // what brings the tab's content back
    bool isFillingExp_ = false; // the bar is being filled to the old level's end
    client::HeroStand stand_;
    client::HostedEffect levelUpEffect_;
    client::FrameBatch refresh_{[this] { RefreshHeroInfo(); }};
    base::OwnerScope events_;
};

} // namespace platform::ui::Hero
