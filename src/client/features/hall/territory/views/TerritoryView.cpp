/*
 * Shows the territory's four slots and opens the feature behind a clicked one if its lock gate is
 * passed. TerritoryView forwards its life cycle to UI_TerritoryMain: Init sets the click handlers
 * and red dots on bind, OnShow brings the slots up to date, and UnInit drops the dots and effects
 * on unbind. A pending unlock of the achievements is played once as an animation before that slot
 * takes its real state.
 */
#include "client/features/hall/territory/views/TerritoryView.h"
#include "client/features/progress/achievements/views/AchievementMain.h"

#include "client/features/adventure/ranks/views/PublicRankCollectionView.h"
#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/hall/territory/TerritoryUnlockShow.h"
#include "client/features/heroes/collection/views/BrochureViews.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/store/views/CanteenView.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Transition.h"

namespace client {

VIEW(TerritoryView)

void TerritoryView::Show() {
    UIManager::Instance().Show<TerritoryView>();
}

void TerritoryView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Territory::UI_TerritoryMain>();
    main_->Init();
    main_->m_BtnClose->OnClick().Set(Bind<&TerritoryView::CloseSelf>(this));
}

void TerritoryView::OnUnbind() {
    main_->UnInit();
}

void TerritoryView::OnShow() {
    main_->OnShow();
}

} // namespace client

namespace platform::ui::Territory {

COMPONENT(UI_AchievementSlot)
COMPONENT(UI_CanteenSlot)
COMPONENT(UI_HandbookSlot)
COMPONENT(UI_RankSlot)
COMPONENT(UI_TerritoryMain)

using client::Feature;
using client::LockGate;
using client::UnlockManager;
namespace RPath = framework::RPath;

namespace {

// Serves the canteen and the achievements, where a refused click shows all the locked texts of the
// gate. The other two slots use the gate's own TryPass.
bool TryPassTellingAll(Feature feature) {
    const LockGate gate = LockGate::Of(feature);
    if (!gate.IsOpen()) gate.ShowAllLockedTexts();
    return gate.IsOpen();
}

} // namespace

void UI_TerritoryMain::Init() {
    m_ComCanteen->OnClick().Set([] {
        if (TryPassTellingAll(Feature::Canteen)) client::CanteenView::Show();
    });
    m_ComHandbook->OnClick().Set([] {
        if (LockGate::Of(Feature::Manual).TryPass()) client::BrochureCatalogView::Show();
    });
    m_ComAchievement->OnClick().Set([] {
        if (TryPassTellingAll(Feature::Achievement)) client::AchievementMain::Show();
    });
    m_ComRank->OnClick().Set([] {
        if (LockGate::Of(Feature::PublicRank).TryPass()) client::PublicRankCollectionView::Show();
    });
    // The bindings are held in dots_ until UnInit clears them. Each call appends two more, so Init
    // should run once for each bind.
    dots_.push_back(client::BindRedDot(RPath::HallBtnTerritory_Canteen, m_ComCanteen->m_CtrlRedDot));
    dots_.push_back(client::BindRedDot(RPath::HallBtnTerritory_Achievement, m_ComAchievement->m_CtrlRedDot));
}

void UI_TerritoryMain::UnInit() {
    dots_.clear();
    m_ComCanteen->UnloadModel();
    m_ComHandbook->UnloadModel();
    m_ComAchievement->UnloadModel();
    m_ComRank->UnloadModel();
}

void UI_TerritoryMain::OnShow() {
    const auto open = [](Feature feature) { return LockGate::Of(feature).IsOpen(); };
    m_ComCanteen->SetUnlocked(open(Feature::Canteen), "UEF_Territory_Canteen_00");
    m_ComHandbook->SetUnlocked(open(Feature::Manual), "UEF_Territory_Handbook_00");
    m_ComRank->SetUnlocked(open(Feature::PublicRank), "UEF_Territory_Rank_00");

    // A newly unlocked slot opens in front of the player.
    const auto show = client::ShowSysManager::Instance().TryGetSys<client::TerritoryUnlockShow>();
    // With nothing pending for the achievements, the slot takes its real state without an
    // animation.
    if (!show || !show->AchievementUnlocked) return RefreshAchievement();
    // The slot is first shown locked although the unlock has happened, so that the animation
    // starts from a closed slot. The effect name goes unused, as a locked slot clears its effect.
    m_ComAchievement->SetUnlocked(false, {});
    // Removed before the animation plays, so the next show doesn't repeat it.
    client::ShowSysManager::Instance().RemoveSys<client::TerritoryUnlockShow>();
    // RefreshAchievement is the callback that replaces the staged locked look with the real state
    // and its effect.
    m_ComAchievement->m_Unlock->Play(base::Bind<&UI_TerritoryMain::RefreshAchievement>(this));
}

// Hands itself to IsUnlocked as a callback, so it must bear being run more than once: each run
// asks again and sets the slot from the answer.
void UI_TerritoryMain::RefreshAchievement() {
    const LockGate gate = LockGate::Of(Feature::Achievement);
    const bool isOpen = UnlockManager::Instance().IsUnlocked(
        gate.Conditions, gate.Relation,
        {"UI_TerritoryMain.RefreshAchievement", base::Bind<&UI_TerritoryMain::RefreshAchievement>(this)}, true);
    m_ComAchievement->SetUnlocked(isOpen, "UEF_Territory_Achievement_00");
}

} // namespace platform::ui::Territory
