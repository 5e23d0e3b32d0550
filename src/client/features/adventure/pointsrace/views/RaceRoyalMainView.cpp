/*
 * Keeps the race window in step with the stage and the player's place in the group. Showing the
 * window, model changes and two of the commands lead to Refresh, which reads the controller anew,
 * restarts the countdowns and draws either the ranked or the unranked half. The ranked half copies
 * the sorted group into members_; the virtual list's provider and renderer read that copy by
 * index, so it must be replaced before the list gets its new count. groupDataTime_ limits how
 * often a return to the window requests the group again.
 */
#include "client/features/adventure/pointsrace/views/RaceRoyalMainView.h"

#include "base/Logger.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/adventure/pointsrace/views/BattleDeployMainView.h"
#include "client/features/adventure/pointsrace/views/DailyClearViews.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalRuleMainView.h"
#include "client/features/adventure/pointsrace/views/SeasonClearViews.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/GuideEvents.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/drawshop/DrawShopEvents.h"
#include "client/features/shop/drawshop/ShopDrawController.h"
#include "client/features/shop/drawshop/ShopDrawUnlocker.h"
#include "client/features/shop/drawshop/views/ShopDrawView.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

// These are the three commands that OnCmd tells apart, so this list and its branches change
// together.
VIEW(RaceRoyalMainView, UICMD::RaceRoyalGroupDataChanged, UICMD::ShopDrawUnlockStateChanged, UICMD::RaceRoyalTimeEvent)

using UiToolkitExtension::RefreshValue;

namespace {

// Only the log line in Refresh uses this text. The first case ignores isRanked because Refresh
// never counts the player as ranked without a stage.
std::string_view StateText(RaceStage stage, bool isRanked) {
    if (stage == RaceStage::None) return "新赛段未开启";
    if (stage == RaceStage::Clearing) return isRanked ? "赛段结算中，已入榜" : "赛段结算中，未入榜";
    return isRanked ? "赛段进行中，已入榜" : "赛段进行中，未入榜";
}

} // namespace

void RaceRoyalMainView::Show() {
    UIManager::Instance().Show<RaceRoyalMainView>();
}

void RaceRoyalMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_RaceRoyalMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&RaceRoyalMainView::CloseSelf>(this));
    // Going to the preparation is tracked as leaving, before the other window opens; OnResume
    // tracks the entry again on return.
    main_->m_BtnPrepareEntry->OnClick().Set([] {
        PointsRaceController::Instance().TrackLeaveRacingTrophyUI();
        BattleDeployMainView::Show();
    });
    main_->m_BtnShopDrawEntry->OnClick().Set([] { ShopDrawView::Show(protocol::ShopDrawType::RaceRoyalShopDrawType); });
    main_->m_HeaderNoinRank->OnClick().Set([] { RaceRoyalRuleMainView::Show(RaceRoyalRuleMainView::RuleIntroTab); });
    main_->m_Header->OnClick().Set([] { RaceRoyalRuleMainView::Show(RaceRoyalRuleMainView::RuleIntroTab); });
    // This button lies inside the header, which has a click handler of its own. Without the stop,
    // the tap would go on to the header and ask for the rules tab as well.
    main_->m_Header->m_BtnMyGroupIntroViewEntry->OnClick().Set([](ui::EventContext& context) {
        context.StopPropagation();
        RaceRoyalRuleMainView::Show(RaceRoyalRuleMainView::GroupTab);
    });
    main_->m_ListRankItems->SetVirtual();
    // Reads members_ at the time of the call, not of the binding. With 12 members and 13 items,
    // indices 0 to 11 are player rows and index 12 is the closing tip.
    main_->m_ListRankItems->SetItemProvider([this](int index) -> std::string {
        return std::string(index < std::ssize(members_) ? ui::RaceRoyal::UI_ComRankItem1::URL
                                                        : ui::RaceRoyal::UI_ComRankBottomTips::URL);
    });
    main_->m_ListRankItems->SetItemRenderer(Bind<&RaceRoyalMainView::RenderRow>(this));
}

void RaceRoyalMainView::OnShow() {
    // Page 1 of the guide switches the mark on and any other page switches it off. The rows must
    // be rendered again, since RenderRow is what applies the flag.
    Shown().Add(EventDispatcher::Listen(GuideEventDef::GuideRaceRoyalDailyReward, [this](int32_t, int32_t page) {
        showsDailyRewardGuide_ = page == 1;
        main_->m_ListRankItems->RefreshVirtualList();
    }));
    PointsRaceController& race = PointsRaceController::Instance();
    race.TrackEnterRacingTrophyUI();
    // The time is noted with the request, so that a resume shortly afterwards doesn't ask again.
    groupDataTime_ = TimeUtility::GetGameTime();
    race.RequestGroupData();
    race.RequestPlayerRewardRecord();
    race.Model().CheckFightSlotInitial();
    // Draws what the model holds right now; later changes arrive through OnCmd and
    // OnModelChangedEvent.
    Refresh();
}

void RaceRoyalMainView::OnHide() {
    stageCountdown_.Cancel();
    raceCountdown_.Cancel();
    PointsRaceController::Instance().TrackLeaveRacingTrophyUI();
}

// Others race on while another window covers this one.
void RaceRoyalMainView::OnResume() {
    constexpr int64_t UpToDate = 60;
    PointsRaceController& race = PointsRaceController::Instance();
    race.TrackEnterRacingTrophyUI();
    const int64_t now = TimeUtility::GetGameTime();
    // Only a ranked player in a running race needs newer rankings, and only when the last request
    // is more than 60 seconds old: asked at 1000, a resume at 1060 does nothing and one at 1061
    // asks.
    if (race.GetCurrentRaceStage() != RaceStage::OnGoing || !race.IsInRank() || now - groupDataTime_ <= UpToDate)
        return;
    groupDataTime_ = now;
    race.RequestGroupData();
}

void RaceRoyalMainView::OnCmd(const ViewCmd& cmd) {
    // Refresh ends with the shop entry too, so the unlock command can do with that small part
    // alone.
    if (cmd.Cmd == UICMD::RaceRoyalGroupDataChanged || cmd.Cmd == UICMD::RaceRoyalTimeEvent) Refresh();
    if (cmd.Cmd == UICMD::ShopDrawUnlockStateChanged) RefreshShopDrawEntry();
}

void RaceRoyalMainView::OnModelChangedEvent(const ModelEventArgs& args) {
    if (args.EventID == ModelEvent::OnPointsRaceModelChanged) Refresh();
}

// Can run at any time while the window is shown and as often as needed: it rebuilds everything
// from the controller and keeps no state between calls except the countdowns, which it replaces.
void RaceRoyalMainView::Refresh() {
    PointsRaceController& race = PointsRaceController::Instance();
    const auto level = AdventureController::Instance().GetLevelData(race.Model().CurAdventureLevelID());
    TopBar()->InitAsToken({level->EnergyCostType(), config::Token::Gold});
    TopBar()->RefreshView();
    OpenWaitingRewards();

    const RaceStage stage = race.GetCurrentRaceStage();
    // Without a stage the player counts as unranked, whatever IsInRank says.
    const bool isRanked = stage != RaceStage::None && race.IsInRank();
    // The stage's number is used as the page, so the order of RaceStage and the pages of this
    // controller must agree.
    main_->m_CtrlRaceState->SetSelectedIndex(static_cast<int>(stage));
    // Both are cancelled first because the new stage may start neither of them: an unranked player
    // in a running race has no countdown, and an old one would go on writing to its label.
    stageCountdown_.Cancel();
    raceCountdown_.Cancel();
    // Turns the seconds that remain into the moment of the end: at game time 1000 with 90 seconds
    // left, the label counts towards 1090.
    const auto countDown = [](ui::TextField* label, int64_t seconds) {
        return Countdown::Run(label, TimeUtility::GetGameTime() + seconds, {.variable = "time"});
    };
    if (stage == RaceStage::None)
        stageCountdown_ = countDown(main_->m_TxtBeginCountDown, race.GetNextRaceStageBeginRemainTime());
    else if (stage == RaceStage::Clearing)
        stageCountdown_ = countDown(main_->m_TxtClearCountDown, race.GetCurrentClearRemainTime());
    // Depends on the rank and not on the stage, so a ranked player in the clearing stage has both
    // countdowns running.
    if (isRanked) {
        raceCountdown_ = countDown(main_->m_TxtRemainTime, race.GetCurrentRaceRemainTime());
        RefreshRanked();
    } else {
        RefreshUnranked();
    }
    GAME_LOG_T(PointsRaceHelper::LogTag, "{0}", StateText(stage, isRanked));
    RefreshShopDrawEntry();
}

void RaceRoyalMainView::OpenWaitingRewards() {
    if (UIManager::Instance().PeekUI().Get() != this) return; // the player is looking at them, or elsewhere
    const PointsRaceController& race = PointsRaceController::Instance();
    const auto& award = race.Model().GroupAward;
    // At most one window opens for each call, and the season's goes first. A daily award that has
    // to wait gets its turn in a later Refresh that finds this window on top again.
    if (race.HasSeasonClearingAward())
        SeasonClearMainView::Show();
    else if (award && award->IsRewarded)
        DailyClearMainView::ShowWithoutCloseBtn();
}

// Also the way out for RefreshRankList when the player has no place. Without a group definition
// the group's texts stay as they were, while the trophies are still updated.
void RaceRoyalMainView::RefreshUnranked() {
    const PointsRaceController& race = PointsRaceController::Instance();
    main_->m_CtrlInRank->SetSelectedIndex(0);
    if (const auto group = race.GetCurGroupDefine()) {
        RefreshValue(main_->m_TxtDesc, "num", group->RankingListNumberLimit);
        main_->m_HeaderNoinRank->m_TxtGroupTypeName->SetText(PointsRaceHelper::TypeText(group->GroupType));
        main_->m_HeaderNoinRank->m_TxtGroupClassName->SetText(PointsRaceHelper::ClassText(group->GroupClass));
    }
    UiToolkitExtension::Set(main_->m_HeaderNoinRank->m_TxtNum, race.RewardedTrophyNum());
}

void RaceRoyalMainView::RefreshRanked() {
    const PointsRaceController& race = PointsRaceController::Instance();
    // Must come before RefreshRankList, which may turn the page back to 0.
    main_->m_CtrlInRank->SetSelectedIndex(1);
    const auto header = main_->m_Header;
    header->m_LoaderRankIcon->SetUrl(PointsRaceHelper::GetRankIconUrl(race.Model().CurGroupType()));
    header->m_TxtGroupTypeName->SetText(PointsRaceHelper::TypeText(race.Model().CurGroupType()));
    header->m_TxtGroupClassName->SetText(PointsRaceHelper::ClassText(race.Model().CurGroupClass()));
    UiToolkitExtension::Set(header->m_BtnMyGroupIntroViewEntry->m_TxtNum, race.RewardedTrophyNum());
    RefreshRankList();
}

// A group that isn't full ends with a row that says so.
void RaceRoyalMainView::RefreshRankList() {
    const PointsRaceController& race = PointsRaceController::Instance();
    // Places count from 1, and 0 means that the player isn't in the list. The return then leaves
    // members_ and the list's rows untouched.
    const int32_t place = race.GetRankLvInCurrentGroup();
    if (place == 0) return RefreshUnranked();
    members_ = race.GetGroupMemberInfoSetOrderByScore();
    const auto count = static_cast<int>(members_.size());
    const auto group = race.GetCurGroupDefine();
    // The closing row appears only while the race is running: 12 members in a group for 20 give 13
    // items, but a full group, or any group in the clearing stage, gives just its members.
    const bool isOpen =
        race.GetCurrentRaceStage() == RaceStage::OnGoing && group && group->RankingListNumberLimit != count;
    main_->m_ListRankItems->SetNumItems(count + isOpen);
    // The place counts from 1 and the list's index from 0, so place 5 scrolls to index 4.
    main_->m_ListRankItems->ScrollToView(place - 1);
}

void RaceRoyalMainView::RenderRow(int index, ui::Element* item) {
    const auto row = item->As<ui::RaceRoyal::UI_ComRankItem1>();
    // The closing row isn't a UI_ComRankItem1, so the cast leaves it out. The check of the index
    // protects the access to members_.
    if (!row || index >= std::ssize(members_)) return;
    const bool isOwn = row->Refresh(index, members_[static_cast<size_t>(index)]);
    // Set on every player row, also to 0, because a virtual list reuses its rows and an earlier
    // mark would otherwise turn up at another player.
    row->m_ctrlGuideDailyReward->SetSelectedIndex(isOwn && showsDailyRewardGuide_);
}

void RaceRoyalMainView::RefreshShopDrawEntry() {
    const auto unlocker = UnlockManager::Instance().GetUnlocker<ShopDrawUnlocker>();
    // A missing unlocker counts as locked, just as missing shop data below means no red dot.
    main_->m_CtrlShopDrawUnlock->SetSelectedIndex(unlocker && unlocker->ShopDrawUnlockState);
    const auto shop = ShopDrawController::Instance().GetShopDrawData(protocol::ShopDrawType::RaceRoyalShopDrawType);
    main_->m_BtnShopDrawEntry->m_CtrlRedDot->SetSelectedIndex(shop && shop->HasAccDrawCanReward());
}

} // namespace client
