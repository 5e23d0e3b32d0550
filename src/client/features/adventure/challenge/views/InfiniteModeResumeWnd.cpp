/*
 * Presents the interrupted endless run of one region and lets the player resume it or give it up.
 * OnBind wires the buttons and the relic panel, then OnShow looks up the region from the window's
 * parameter and fills the level number, floors, relics and heroes from its break point. The button
 * handlers read region_ when they are tapped, so they rely on OnShow having set it. Resuming and
 * giving up are only requests to RegionController; the run itself isn't changed here.
 */
#include "client/features/adventure/challenge/views/InfiniteModeResumeWnd.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/ranks/views/RankingMainView.h"
#include "client/features/hall/help/views/HelpView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/enums/HelpType.h"
#include "config/enums/MessageType.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>
#include <tuple>

namespace client {

VIEW(InfiniteModeResumeWnd)

using battle::HeroStatus;

namespace {

std::vector<RelicData> RelicsOf(const InfBreakPoint& run) {
    std::vector<RelicData> relics;
    // The values are passed by position, so their order has to match RelicData: ID, attribute
    // type, attribute value, level.
    for (const battle::BattleRelic& relic : run.Relics)
        relics.push_back({relic.ID, relic.AttType, relic.AttValue, relic.Level});
    return relics;
}

void ShowRunHero(ui::Level::UI_HeroImageSlot& slot, const battle::BattleHero& hero) {
    // The order must match the pages of m_CtrlState, which is set by index below.
    enum { LevelPage, HealthPage, DeadPage };
    const auto data = HeroController::Instance().GetHeroData(hero.HeroID);
    slot.m_LoaderHeroIcon->SetUrl(data ? data->Icon(IconType::MiniIcon) : std::string());
    slot.m_LoaderHeroIcon->SetGreyed(hero.Status == HeroStatus::Dead);
    UiToolkitExtension::RefreshValue(slot.m_TxtLv, "lv", hero.Level);
    const battle::HeroBattleData& fight = hero.BattleData;
    // With a maximum of 1 the bar takes health as a fraction: 300 of 1200 gives 0.25. A MaxHP of 0
    // gives an empty bar instead of a division by zero.
    slot.m_BarHP->SetMax(1);
    slot.m_BarHP->SetValue(fight.MaxHP > 0 ? static_cast<double>(fight.CurHP) / static_cast<double>(fight.MaxHP) : 0);
    // A status other than NotAppeared and Dead, Substitution included, gets the health page.
    slot.m_CtrlState->SetSelectedIndex(hero.Status == HeroStatus::NotAppeared ? LevelPage
                                       : hero.Status == HeroStatus::Dead      ? DeadPage
                                                                              : HealthPage);
}

} // namespace

void InfiniteModeResumeWnd::Show(int32_t regionID) {
    UIManager::Instance().Show<InfiniteModeResumeWnd>(regionID);
}

void InfiniteModeResumeWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Level::UI_InfiniteModeResumeWnd>();
    relicInfo_.Init(*main_, main_->m_ListRelics, main_->m_RelicPopInfo, main_->m_CtrlShowRelicPopInfo);
    relicInfo_.HideOnTapIn(pane);
    main_->m_BtnClose->OnClick().Set(Bind<&InfiniteModeResumeWnd::CloseSelf>(this));
    main_->m_BtnRankEntry->OnClick().Set(Bind(this, [this] { RankingMainView::ShowInfiniteModeRank(region_->ID); }));
    main_->m_BtnPlayModeHelp->OnClick().Set([] { HelpView::Show(config::HelpType::InfiniteModeHelp); });
    main_->m_BtnGiveUp->OnClick().Set(Bind(this, [this] {
        // The tap itself gives up nothing: the request waits in the callback that is handed to the
        // message box.
        const auto giveUp = [this] {
            RegionController::Instance().RequestGiveUpInfiniteModeBreakPoint(region_->InfiniteLevelID());
        };
        MessageBoxView::Show(config::MessageType::QuitFight, Shown().Guard(giveUp), {}, std::string());
    }));
    main_->m_BtnResume->OnClick().Set(Bind(this, [this] {
        RegionController::Instance().RequestResumeInfiniteModeBreakPoint(region_->InfiniteLevelID());
    }));
}

void InfiniteModeResumeWnd::OnShow() {
    region_ = RegionController::Instance().GetRegionData(Param<int32_t>(0)).Get();
    // Both the region and its endless-mode record are used without a null check, so Show needs the
    // ID of a region that has them.
    const auto mode = RegionController::Instance().TryGetInfiniteModeData(region_->ID);
    // Without a break point an empty run stands in. It has no heroes, so RfsResumeInfo hides the
    // resume button and the remaining count.
    const InfBreakPoint run = mode->BreakPoint.value_or(InfBreakPoint());
    TopBar()->InitAsToken({config::Token::AdvancedEnergy});
    TopBar()->RefreshView();
    const LevelNumber number = AdventureController::Instance().GetLevelData(region_->InfiniteLevelID())->LevelNumInfo();
    UiToolkitExtension::RefreshValues(main_->m_TxtLevelNo, {{"regionid", number.Region}, {"levelnum", number.Level}});
    UiToolkitExtension::RefreshValue(main_->m_TxtMaxFloor, "num", mode->ReachedFloor);
    relicInfo_.FillCells(RelicsOf(run));
    RfsResumeInfo(run);
}

void InfiniteModeResumeWnd::RfsResumeInfo(const InfBreakPoint& run) {
    UiToolkitExtension::RefreshValue(main_->m_TxtCurReachedFloor, "level", run.CurFloor);
    // Resumes already used are taken off the configured limit, and the result stops at 0. With a
    // limit of 3, one resume leaves 2, while a count of 4 shows 0 rather than -1.
    const int32_t left = std::max(0, config::Global::Define()->ArchiveDataReadsMaxNum - run.ResumeCount);
    UiToolkitExtension::RefreshValue(main_->m_TxtRemainResumeTime, "remain", left);
    // A run that can't go on can only be given up, as in LoadGameWnd. Without heroes, no save of it is on this device.
    const bool isSaved = !run.Heroes.empty();
    main_->m_TxtRemainResumeTime->SetVisible(isSaved);
    // The button needs a saved run and a resume left. The count above needs only the saved run, so
    // a player who has used them all still sees the 0.
    main_->m_BtnResume->SetVisible(isSaved && left > 0);
    // Substitutes first, then the unused, the fallen and the fighting heroes.
    std::vector<battle::BattleHero> heroes = run.Heroes;
    // std::greater puts true before false and compares the flags from left to right before the
    // level. A substitute of level 5 therefore comes before a fallen hero of level 30, and within
    // a group the higher level leads. Heroes equal in all four keep the run's order, because the
    // sort is stable.
    std::ranges::stable_sort(heroes, std::greater(), [](const battle::BattleHero& hero) {
        return std::tuple(hero.Status == HeroStatus::Substitution, hero.Status == HeroStatus::NotAppeared,
                          hero.Status == HeroStatus::Dead, hero.Level);
    });
    FillList<ui::Level::UI_HeroImageSlot>(main_->m_ListHeroes, heroes, &ShowRunHero);
}

} // namespace client
