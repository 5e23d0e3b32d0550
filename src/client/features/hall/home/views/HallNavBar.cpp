/*
 * Drives the hall's five navigation buttons: it forwards taps, shows which page is selected, and
 * draws locks and red dots. A tap changes nothing here; it goes to the onClick callback, and the
 * owner answers with Select. The NavLocks table ties a page to the gate that TryPass asks and to
 * the unlock show that RefreshLocks waits for and OnOpenedByPlayer skips.
 */
#include "client/features/hall/home/views/HallNavBar.h"

#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Button.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace client {

namespace {

// In the order of HallNavItem.
constexpr std::string_view NavButtonNames[] = {"BtnShopView", "BtnHero", "BtnAdventure", "BtnRacing",
                                               "BtnPublicTalent"};

// The adventure page is always open.
struct NavLock {
    HallNavItem page;
    // The gate decides whether the page may be opened; the show below affects just how the button
    // looks.
    Feature feature;
    UnlockFeature show;
};
constexpr NavLock NavLocks[] = {
    {HallNavItem::Shop, Feature::Shop, UnlockFeature::Shop},
    {HallNavItem::Hero, Feature::HeroTab, UnlockFeature::HeroPage},
    {HallNavItem::Challenge, Feature::Challenge, UnlockFeature::ChallengePage},
    {HallNavItem::PublicTalent, Feature::PublicTalent, UnlockFeature::PublicTalent},
};

} // namespace

HallNavBar::HallNavBar(ui::Component& hall, const std::function<void(HallNavItem)>& onClick) : hall_(hall) {
    for (int i = 0; i < std::ssize(NavButtonNames); i++) {
        const auto page = static_cast<HallNavItem>(i);
        // Select alone sets the selected state. If the button changed itself, a tap on a locked
        // page would leave it looking selected.
        ButtonOf(page).SetChangeStateOnClick(false);
        ButtonOf(page).OnClick().Set([onClick, page] { onClick(page); });
    }
    // On this button alone, page 1 means unlocked.
    ButtonOf(HallNavItem::Adventure).GetController("CtrlIsUnlock")->SetSelectedIndex(1);
    scope_.Add(BindRedDot(RPath::Shop, ButtonOf(HallNavItem::Shop).GetController("CtrlRedDot")));
    scope_.Add(BindRedDot(RPath::HallHeroBtn, ButtonOf(HallNavItem::Hero).GetController("CtrlNew")));
    scope_.Add(BindRedDot(RPath::HallChallengeBtn, ButtonOf(HallNavItem::Challenge).GetController("CtrlRedDot")));
    scope_.Add(BindRedDot(RPath::PublicTalent, ButtonOf(HallNavItem::PublicTalent).GetController("CtrlRedPoint")));
}

ui::Button& HallNavBar::ButtonOf(HallNavItem page) const {
    return *hall_.GetChild<ui::Button>(NavButtonNames[static_cast<size_t>(page)]);
}

// A page without a row in NavLocks passes only if it is the adventure page, so a new page is
// refused until it gets a row.
bool HallNavBar::TryPass(HallNavItem page) {
    const auto lock = std::ranges::find(NavLocks, page, &NavLock::page);
    return lock == std::end(NavLocks) ? page == HallNavItem::Adventure : LockGate::Of(lock->feature).TryPass();
}

void HallNavBar::RefreshLocks() {
    for (const NavLock& lock : NavLocks) {
        const ui::Button& button = ButtonOf(lock.page);
        // PlayUnlock holds the button on its locked page during this transition and switches it at
        // the end. Setting the page here would cut into that.
        if (button.GetTransition("Unlock")->IsPlaying()) continue;
        const bool looksLocked = !LockGate::Of(lock.feature).IsOpen() ||
                                 NewFeatureUnlockController::Instance().GetWaitingPlayingUnlockFeature(lock.show);
        // For the buttons in NavLocks, true becomes page 1, locked, and false page 0, unlocked.
        button.GetController("CtrlIsUnlock")->SetSelectedIndex(looksLocked);
    }
}

void HallNavBar::OnOpenedByPlayer(HallNavItem page) {
    const auto lock = std::ranges::find(NavLocks, page, &NavLock::page);
    if (lock != std::end(NavLocks)) NewFeatureUnlockController::Instance().SkipWaitingShow(lock->show);
}

void HallNavBar::Select(HallNavItem page) {
    for (int i = 0; i < std::ssize(NavButtonNames); i++) {
        ui::Button& button = ButtonOf(static_cast<HallNavItem>(i));
        const bool isSelected = static_cast<HallNavItem>(i) == page;
        // The press animation belongs to a change of selection; selecting the same page again does
        // not replay it.
        if (isSelected && !button.IsSelected()) button.GetTransition("ClickDown")->Play();
        button.SetSelected(isSelected);
    }
}

void HallNavBar::PlayUnlock(HallNavItem page) {
    // The callback below keeps its own Ref to the controller, so it needs nothing from this bar
    // when the transition ends.
    const Ref<ui::Controller> lock = ButtonOf(page).GetController("CtrlIsUnlock").Get();
    lock->SetSelectedIndex(1);
    ButtonOf(page).GetTransition("Unlock")->Play([lock] { lock->SetSelectedIndex(0); });
}

Vector2 HallNavBar::PositionOf(HallNavItem page) const {
    const ui::Button& button = ButtonOf(page);
    // The button's selected and normal looks have separate children, so the position depends on
    // the current selection.
    return button.GetChild(button.IsSelected() ? "down" : "up")->GetMiddlePos();
}

} // namespace client
