/*
 * Implements the racing and boss rush screens and their reward windows as templates, where the
 * Zone picks the controller, the UI classes and the few branches that differ. A refresh fills the
 * level list, puts curPage_ on the stored level, and only then sets arrows and red notices, since
 * these are worked out from the list and the page. Commands rerun just the parts that they affect.
 * Choosing a page writes its level back to the controller, from where the next refill of the list
 * reads it.
 */
#include "client/features/adventure/racing/views/ZoneViews.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/ChallengeSetting.h"
#include "client/features/adventure/map/views/MatchingView.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/adventure/racing/RacingEvents.h"
#include "client/features/adventure/ranks/PublicRankHelper.h"
#include "client/features/adventure/ranks/RankEvents.h"
#include "client/features/adventure/ranks/views/PublicRankView.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/shop/drawshop/DrawShopEvents.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/run/FightRequest.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/enums/Token.h"
#include "config/enums/UIJumpWndType.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RacingGradeDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEvents.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

VIEW(RacingMainView, UICMD::RacingInfoUpdate, UICMD::RacingTaskStatusChange, UICMD::RacingLevelUnlocked,
     UICMD::RacingGradeGetReward, UICMD::PrivilegeOutOfDate)
VIEW(BossRushMainView, UICMD::RacingInfoUpdate, UICMD::RacingTaskStatusChange, UICMD::RacingLevelUnlocked,
     UICMD::RacingGradeGetReward, UICMD::PrivilegeOutOfDate, UICMD::ShopDrawDrawing, UICMD::RefreshBossRushRedPoint)
VIEW(RacingMaxRewardWnd)
VIEW(BossRushMaxRewardWnd)

namespace {

template <class Zone>
BaseRacingController& RaceOf() {
    // The result of Find is dereferenced without a check, so the controller of the mode must exist
    // before a view calls this.
    return *BaseRacingController::Find(Zone::Mode);
}

// Racing changes with the round, which the server counts from 1; boss rush has a mode for each weekday from Monday.
template <class Zone>
int32_t ModeOf(const config::LevelDefine& level) {
    const int32_t count = level.Modes.Count();
    // A level without modes gives 0, which also keeps the modulo and the index below from working
    // on an empty list.
    if (count == 0) return 0;
    if constexpr (IsBossRush<Zone>) {
        // Adding 6 modulo 7 moves the start of the week from Sunday to Monday: Sunday is (0 + 6) %
        // 7 = 6, Monday is (1 + 6) % 7 = 0.
        const int32_t sinceMonday =
            (static_cast<int32_t>(TimeUtility::ToLocalDateTime(TimeUtility::GetLogicGameTime()).DayOfWeek()) + 6) % 7;
        // With fewer than seven modes the last one serves the remaining days: with 5 modes,
        // Saturday (5) and Sunday (6) both take index 4.
        return level.Modes[std::min(sinceMonday, count - 1)];
    } else {
        // Rounds wrap around the list: with 3 modes, round 1 takes index 0 and round 4 takes 3 % 3
        // = 0 again. The max keeps a round of 0 from giving a negative index.
        return level.Modes[std::max(0, RacingController::Instance().Round() - 1) % count];
    }
}

} // namespace

// --- the screen

template <class Zone>
void ZoneMainView<Zone>::OnBind(ui::Component& pane) {
    main_ = pane.As<typename Zone::Main>();
    main_->m_BtnClose->OnClick().Set(Bind(this, [this] { CloseSelf(); }));
    main_->m_BtnTeamMatch->OnClick().Set(Bind(this, [this] {
        // The level must be startable before the matching view opens. The callback below looks the
        // item up again instead of keeping this one, because the page or the list may have changed
        // by the time it runs.
        if (const auto item = CurrentItem(); !item || !RaceOf<Zone>().CanStart(item->LevelID())) return;
        MatchingView::Show(Shown().Guard([this] {
            if (const auto item = CurrentItem()) item->OnBtnGoClicked(MaxPartners);
        }));
    }));
    main_->m_BtnRankEntry->OnClick().Set([] { PublicRankView::Show(RaceOf<Zone>().Traits().RankType); });
    main_->m_btnNext->OnClick().Set(Bind(this, [this] { Turn(1); }));
    main_->m_btnPrev->OnClick().Set(Bind(this, [this] { Turn(-1); }));
    main_->m_ListLevelItems->OnScrollEnd().Set(Bind(this, [this] { OnPageChanged(); }));
    if constexpr (IsBossRush<Zone>) {
        main_->m_BtnMaxRewardEntry->OnClick().Set([] { BossRushMaxRewardWnd::Show(); });
        main_->m_BtnBossRushShop->OnClick().Set([] {
            UiJumper::Jump(
                {.WndType = config::UIJumpWndType::ShopView, .ShopID = config::Global::Define()->BossRushShopID});
        });
    } else {
        main_->m_BtnMaxRewardEntry->OnClick().Set([] { RacingMaxRewardWnd::Show(); });
    }
}

template <class Zone>
void ZoneMainView<Zone>::OnShow() {
    TopBar()->InitAsToken({config::Token::Energy});
    TopBar()->RefreshView();
    main_->m_ctrlGuideGo->SetSelectedIndex(0);
    // The tips start hidden, and the switches that RefreshLevelItems adds show them on demand.
    main_->m_ChallengeInfo->SetVisible(false);
    if constexpr (IsBossRush<Zone>) main_->m_ModeInfo->SetVisible(false);
    Shown().Add(EventDispatcher::Listen(EventDef::PublicRankTypeUnlock,
                                        [this](config::PublicRankType) { RefreshRankEntry(); }));
    Refresh();
    // The rank entry is not part of Refresh, so it needs its own call here and the listener above
    // for later unlocks.
    RefreshRankEntry();
}

template <class Zone>
void ZoneMainView<Zone>::OnHide() {
    // The handlers behind these switches touch the tips of this screen, so they are dropped with
    // it.
    tipSwitches_.clear();
}

// The close button comes through here too. The challenge settings of the unlocked levels are
// refreshed before the base class closes the view; locked levels are skipped.
template <class Zone>
void ZoneMainView<Zone>::CloseSelf() {
    BaseRacingController& race = RaceOf<Zone>();
    for (const config::LevelDefine* level : race.AllRacingLevels())
        if (race.IsUnlocked(level->ID)) race.RefreshChallengeSetting(level->ID);
    FGUIBase::CloseSelf();
}

// A command of the other mode does no harm.
template <class Zone>
void ZoneMainView<Zone>::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RacingInfoUpdate || cmd.Cmd == UICMD::RacingLevelUnlocked) {
        // An info update or an unlock can change which levels are listed, so everything is
        // rebuilt.
        Refresh();
    } else if (cmd.Cmd == UICMD::RacingTaskStatusChange) {
        RefreshMaxRewardEntry();
        // The list is refilled before RefreshButtons runs, because refilling can move curPage_, on
        // which the arrows and notices depend.
        RefreshLevelItems();
        main_->m_ProgressInfo->Refresh();
        RefreshButtons();
    } else if (cmd.Cmd == UICMD::RacingGradeGetReward) {
        RefreshMaxRewardEntry();
        // A claimed grade leaves the levels as they are, so the list is not refilled and the page
        // stays where it is.
        main_->m_ProgressInfo->RfsCtrlComplete();
    } else if (cmd.Cmd == UICMD::PrivilegeOutOfDate) {
        RefreshPrivilege();
        RefreshLevelItems();
        RefreshButtons();
    } else if (cmd.Cmd == UICMD::RefreshBossRushRedPoint) {
        RefreshRedNotices();
    }
}

// RefreshLevelItems must come before RefreshButtons, which counts the items and reads the page
// that the former has set.
template <class Zone>
void ZoneMainView<Zone>::Refresh() {
    RefreshLevelItems();
    RefreshMaxRewardEntry();
    main_->m_ProgressInfo->Refresh();
    RefreshButtons();
    RefreshPrivilege();
}

template <class Zone>
void ZoneMainView<Zone>::RefreshLevelItems() {
    using Item = typename Zone::LevelItem;
    // The old switches are removed before the items are filled again; otherwise each refresh would
    // add another set of handlers to the same tips.
    tipSwitches_.clear();
    const BaseRacingController& race = RaceOf<Zone>();
    BaseRacingController::Levels levels;
    const BaseRacingController::Levels all = race.AllRacingLevels();
    // Availability is asked by position in the full list, so the filter has to run over that list.
    // Positions in the filtered one can differ: if level 0 is not available, level 1 becomes item
    // 0.
    for (size_t i = 0; i < all.size(); i++)
        if (race.IsLevelAvailable(static_cast<int32_t>(i))) levels.push_back(all[i]);

    const auto fill = [&](Item& item, const config::LevelDefine* level, int index) {
        const int32_t modeID = ModeOf<Zone>(*level);
        // The last argument is showScoreRate, which is off for the first page only.
        item.Refresh(*level, modeID, race.IsUnlocked(level->ID), index > 0);
        // The text comes as a function and is built when the tip is switched on, not for each item
        // during the fill.
        const auto add = [this](ui::Element* button, ui::Component* tip, ui::TextField* title, auto text) {
            const auto toggle = [=, this](bool isOn) {
                if (isOn)
                    ShowTip(tip, title, text(), *button);
                else
                    tip->SetVisible(false);
            };
            tipSwitches_.push_back(SwitchManager::Instance().Add(button, Bind(this, toggle)));
        };
        add(item.m_BtnInfo, main_->m_ChallengeInfo, main_->m_ChallengeInfo->m_title,
            [id = level->ID, challenge = level->LevelChallengeID.Get(0)] {
                return ChallengeSetting(id, challenge).Desc();
            });
        if constexpr (IsBossRush<Zone>)
            add(item.m_BtnTipsInfo, main_->m_ModeInfo, main_->m_ModeInfo->m_title, [modeID] {
                const auto mode = battle::ConfigData().GetModeByID(modeID);
                // A mode that the config does not know gives an empty tip.
                return mode ? LocalizedStr(mode->TipsText) : std::string();
            });
    };
    FillList<Item>(main_->m_ListLevelItems, levels, fill, {.url = Item::URL});
    // Needs the filled list, since it searches the items for the stored level.
    LocateDefaultPage();
}

// Returns to the level that OnPageChanged stored, so a refill does not throw the player back to
// the first page. If that level is not listed, or the list is empty, page 0 is used. The jump is
// made without the animation flag that Turn passes.
template <class Zone>
void ZoneMainView<Zone>::LocateDefaultPage() {
    const auto items = Items();
    const auto found = std::ranges::find(items, RaceOf<Zone>().ChallengedLevelID(), &Zone::LevelItem::LevelID);
    curPage_ = found == items.end() ? 0 : static_cast<int>(found - items.begin());
    main_->m_ListLevelItems->ScrollPane()->SetCurrentPageX(curPage_);
}

// Collects the cells in page order, so an index here is a page number. The pointers are borrowed
// from the list; use them at once and do not keep them across a refill.
template <class Zone>
std::vector<typename Zone::LevelItem*> ZoneMainView<Zone>::Items() const {
    std::vector<typename Zone::LevelItem*> items;
    for (const auto& child : main_->m_ListLevelItems->Children())
        items.push_back(child->template As<typename Zone::LevelItem>().Get());
    return items;
}

// Empty when curPage_ lies past the last item, as with page 0 of an empty list, so callers must
// test the result.
template <class Zone>
Maybe<typename Zone::LevelItem> ZoneMainView<Zone>::CurrentItem() const {
    const auto items = Items();
    return curPage_ < std::ssize(items) ? items[static_cast<size_t>(curPage_)] : nullptr;
}

template <class Zone>
void ZoneMainView<Zone>::Turn(int step) {
    // With 3 items the last page is 2, so a step of 1 from page 2 stays there. An empty list would
    // give -1, which the max raises to 0 to keep the clamp's bounds in order.
    const int last = std::max(0, static_cast<int>(std::ssize(Items())) - 1);
    curPage_ = std::clamp(curPage_ + step, 0, last);
    // The arrows follow the new page at once, without waiting for the scroll. The level itself is
    // stored by OnPageChanged when the scroll ends.
    RefreshButtons();
    main_->m_ListLevelItems->ScrollPane()->SetCurrentPageX(curPage_, true);
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// Serves every scroll of the list that ends, whether or not Turn began it, so the page is read
// back from the pane. The controller is told only if the level differs from the one it holds.
template <class Zone>
void ZoneMainView<Zone>::OnPageChanged() {
    curPage_ = main_->m_ListLevelItems->ScrollPane()->CurrentPageX();
    if (const auto item = CurrentItem(); item && item->LevelID() != RaceOf<Zone>().ChallengedLevelID())
        RaceOf<Zone>().SetChallengedLevelID(item->LevelID());
    RefreshButtons();
}

template <class Zone>
void ZoneMainView<Zone>::RefreshMaxRewardEntry() {
    // The bool serves as the page of the controller: 0 hides the dot and 1 shows it.
    main_->m_BtnMaxRewardEntry->m_CtrlRedDot->SetSelectedIndex(RaceOf<Zone>().HasMaxTaskCanReward());
}

template <class Zone>
void ZoneMainView<Zone>::RefreshRankEntry() {
    main_->m_CtrlShowRankEntry->SetSelectedIndex(
        PublicRankHelper::IsPublicRankTypeUnlocked(RaceOf<Zone>().Traits().RankType));
}

template <class Zone>
void ZoneMainView<Zone>::RefreshPrivilege() {
    const auto progress = main_->m_ProgressInfo;
    ShowPrivilegeLine(progress->m_CtrlHasIncreaseActivityPrivilage, progress->m_TxtIncreaseActivityPrivilageDes,
                      RaceOf<Zone>().Traits().GoalRewardIncrease);
}

template <class Zone>
void ZoneMainView<Zone>::RefreshButtons() {
    main_->m_btnPrev->SetVisible(curPage_ > 0);
    // With 3 items, page 0 shows only the next arrow and page 2 only the previous one. An empty
    // list shows neither, since 1 < 0 fails.
    main_->m_btnNext->SetVisible(curPage_ + 1 < std::ssize(Items()));
    RefreshRedNotices();
}

// At most one is lit. It leads to the nearest level that can be swept for free.
template <class Zone>
void ZoneMainView<Zone>::RefreshRedNotices() {
    const auto items = Items();
    // All marks are cleared first, so the early return below leaves none lit when no free sweep
    // remains.
    main_->m_btnNext->m_CtrlRedNotice->SetSelectedIndex(0);
    main_->m_btnPrev->m_CtrlRedNotice->SetSelectedIndex(0);
    for (auto* item : items) item->ResetMopUpRedPoint();
    if (RaceOf<Zone>().FreeMopUpRemaining() < 1) return;

    const auto canMopUp = [](const auto* item) { return item->AnyChallengeLvMopUpEnable(); };
    // The min keeps the iterator within the list. If the page is past the end, current equals end,
    // and the tests for it below guard both current + 1 and the dereference.
    const auto current = items.begin() + std::min<ptrdiff_t>(curPage_, std::ssize(items));
    // Later pages are tried first, then the current one, then earlier ones. On page 1 of 4, with
    // items 0 and 3 sweepable, only the next arrow lights up.
    if (current != items.end() && std::any_of(current + 1, items.end(), canMopUp))
        return main_->m_btnNext->m_CtrlRedNotice->SetSelectedIndex(1);
    if (current != items.end() && (*current)->TrySetMopUpRedPoint()) return;
    if (std::any_of(items.begin(), current, canMopUp)) main_->m_btnPrev->m_CtrlRedNotice->SetSelectedIndex(1);
}

// Centred above the button, within the screen.
template <class Zone>
void ZoneMainView<Zone>::ShowTip(ui::Component* tip, ui::TextField* title, const std::string& text,
                                 const ui::Element& button) {
    constexpr float Margin = 20;
    // The text is set before the width and height are read, so a tip that sizes itself to its text
    // is placed by its new size.
    title->SetText(text);
    tip->SetVisible(true);
    const auto top = button.LocalTo(main_, {button.Width() / 2, 0});
    // With a button centred at 50 and a tip 200 wide, x would be -50 and becomes 20. The inner max
    // matters when the tip is wider than the screen: std::clamp is undefined if its upper bound is
    // below the lower one.
    const float x =
        std::clamp(top.x - tip->Width() / 2, Margin, std::max(Margin, main_->Width() - tip->Width() - Margin));
    tip->SetXY(x, top.y - tip->Height());
}

// --- the rewards of the grades

template <class Zone>
void ZoneMaxRewardWnd<Zone>::OnBind(ui::Component& pane) {
    main_ = pane.As<typename Zone::RewardWnd>();
}

template <class Zone>
void ZoneMaxRewardWnd<Zone>::OnShow() {
    Shown().Add(EventDispatcher::Listen(EventDef::CustomOfTheClock, Bind(this, [this] { CloseSelf(); })));
    // The best score is written once per showing; Refresh, which also runs after a claim, leaves
    // it alone.
    UiToolkitExtension::Set(main_->m_TxtMaxScore, RaceOf<Zone>().MaxScore());
    Refresh();
}

template <class Zone>
void ZoneMaxRewardWnd<Zone>::Refresh() {
    const BaseRacingController& race = RaceOf<Zone>();
    std::vector<MaxRacingTask> tasks;
    // Both ends of the range are included, and ids without a grade are skipped. Claimed is tested
    // before claimable, so a grade that was awarded cannot be offered again.
    for (int32_t id = race.MinRacingGradeID(); id <= race.GetMaxRacingGradeIDCanPassToday(); id++)
        if (const auto grade = race.GetRacingGradeByID(id))
            tasks.push_back({.GradeID = id,
                             .Goal = grade->MaxTaskGoal,
                             .StateIdx = race.HasRacingGradeAwarded(id) ? State::Claimed
                                         : race.RacingGradeCanAward(id) ? State::Claimable
                                                                        : State::Open,
                             .Awards = StuffFactory::GenerateList(grade->MaxRewardGoodsType, grade->MaxRewardGoodsID,
                                                                  grade->MaxRewardNum)});
    // Claimable grades come first, then open ones, then claimed ones. The sort is stable, so ids
    // stay ascending within a group: 1 claimed, 2 claimable, 3 open, 4 claimable gives 2, 4, 3, 1.
    std::ranges::stable_sort(tasks, {}, [](const MaxRacingTask& task) {
        return task.StateIdx == State::Claimable ? 0 : task.StateIdx == State::Open ? 1 : 2;
    });
    // A virtual list reuses its rows for other tasks, so each fill must set every part, and the
    // click handler is replaced, not added. The handler keeps its own copy of the task because the
    // row may show another one later.
    const auto fill = [this](typename Zone::RewardRow& row, const MaxRacingTask& task) {
        GeneralStuffShow::FillRewards(row.m_ListReward, task.Awards);
        UiToolkitExtension::RefreshValue(row.m_TxtTask, "num", task.Goal);
        row.m_CtrlState->SetSelectedIndex(static_cast<int>(task.StateIdx));
        row.m_BtnAward->OnClick().Set(Bind(this, [this, task] { Claim(task); }));
    };
    FillVirtualList<typename Zone::RewardRow>(main_->m_ListTask, std::move(tasks), fill);
}

template <class Zone>
void ZoneMaxRewardWnd<Zone>::Claim(const MaxRacingTask& task) {
    // The row may be out of date or its grade still open, so the controller is asked again before
    // a request is sent.
    if (!RaceOf<Zone>().RacingGradeCanAward(task.GradeID)) return;
    // Refresh is handed to the reward display and may run much later, so it is wrapped in the
    // guard of this showing.
    const Action refresh = Shown().Guard([this] { Refresh(); });
    RaceOf<Zone>().RequestGetRacingGradeReward(
        task.GradeID, [refresh](const StuffData::Stuffs& rewards) { RewardFlow::Show(rewards, refresh); });
}

void RacingMaxRewardWnd::Show() {
    UIManager::Instance().Show<RacingMaxRewardWnd>();
}

void BossRushMaxRewardWnd::Show() {
    UIManager::Instance().Show<BossRushMaxRewardWnd>();
}

} // namespace client
