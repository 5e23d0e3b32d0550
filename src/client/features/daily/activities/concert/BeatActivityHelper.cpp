// Fills the home page of a concert: one region at a time, with the way into its run.
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/daily/activities/concert/BeatActivityController.h"
#include "client/features/daily/activities/concert/BeatActivityLobbyView.h"
#include "client/features/daily/activities/concert/BeatActivityModuleView.h"
#include "client/features/daily/activities/concert/BeatActivityTransitionController.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/TransitionView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/ui/common/WindowEvents.h"
#include "config/enums/QuestState.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/BeatRegionDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeEventController.h"
#include "platform/ui/Button.h"
#include "platform/ui/Transition.h"
#include "ui/ActivityView.h"

#include <algorithm>

namespace client {

using UiToolkitExtension::Set;

// Fill draws the whole page from curSelectIndex_ and the saved data. Taps on the arrows change the
// index through Select and then refresh, so no part of the page is updated alone. The order within
// a filling matters for the quests: the bars start from what was last seen, and only afterwards is
// the new state saved.
class BeatActivityHelper final : public ActivityWndHelperOf<BeatActivityData> {
public:
    BeatActivityHelper(ui::Component& com, BeatActivityData& data);

private:
    using HomepageQuest = BeatActivityData::HomepageQuest;

    void OnCmd(const ViewCmd& cmd) override;
    void OnDispose() override { pulse_.Clear(); }
    void Fill() override;
    void FillArrows();
    void FillLobbyButton(ui::Component& button);
    void FillGoButton(ui::Component& button);
    void FillLockDes(ui::Component& com);
    void FillQuestTip(ui::Component& tip, const HomepageQuest& entry);
    void FillQuestBar(ui::Component& bar, const QuestData& quest);
    void OpenQuests(const ActivityModuleQuest& module) const;

    int32_t ScheduleID() const { return Data().ScheduleData->ScheduleID; }
    const std::vector<BeatRegion>& Regions() const { return Data().BeatModule->BeatRegions(); }
    // The index is checked by at(), which throws if it is out of range. Select keeps it in range.
    const BeatRegion& CurSelectRegion() const { return Regions().at(static_cast<size_t>(curSelectIndex_)); }
    void Select(int32_t index);
    bool IsNew(int32_t index) const;
    // Both are needed: a region may be enterable while the module itself is no longer active.
    bool IsPlayable() const { return CurSelectRegion().Enterable() && Data().BeatModule->IsActive(); }
    void RequestStartFight();

    // Counts from 0, unlike BeatRegion::Index, which counts from 1. Changed only by Select.
    int32_t curSelectIndex_ = 0;
    // Emptied and filled again by each Fill, and emptied on disposal.
    BeatPulse pulse_;
};
ACTIVITY_WND_HELPER(BeatActivityHelper)

BeatActivityHelper::BeatActivityHelper(ui::Component& com, BeatActivityData& data)
    : ActivityWndHelperOf(com, data), pulse_(data.ScheduleData->ScheduleID) {
    const int32_t last = static_cast<int32_t>(Regions().size()) - 1;
    // Opens at the region played last. The number of regions may have shrunk since it was saved: a
    // saved 6 with five regions becomes 4. The clamp needs at least one region, or its upper bound
    // would be -1.
    Select(std::clamp(BeatActivityController::Instance().GetOrAddSaveData(ScheduleID())->LastTimePlayedLevelIndex, 0,
                      last));
    if (const auto info = com.GetChild("BtnInfo"))
        Scope().Add(SwitchManager::Instance().Add(
            info, [page = Ref<ui::Component>(&com)](bool isOn) { TrySelectPage(*page, "CtrlShowTip", isOn); }));
}

void BeatActivityHelper::OnCmd(const ViewCmd& cmd) {
    // A completion that was held back while the screen was covered is shown by this refresh; see
    // FillQuestTip.
    if (cmd.Cmd == UICMD::TransitionViewPlayOver) Refresh();
}

// --- the regions

void BeatActivityHelper::Select(int32_t index) {
    // An index past either end changes nothing, so the arrows can pass their step without a check.
    if (index < 0 || index >= std::ssize(Regions())) return;
    curSelectIndex_ = index;
    // Selecting counts as looking, whether or not the region can be entered. The constructor
    // selects too, so the region shown first is marked as well.
    BeatActivityController::Instance().SaveBeatActivityWatchedRegionIndex(ScheduleID(), index);
}

bool BeatActivityHelper::IsNew(int32_t index) const {
    return !BeatActivityController::Instance().GetOrAddSaveData(ScheduleID())->LevelIndexSet.contains(index);
}

// Tells the player on which side unseen regions lie. At index 2 of five, with 1, 2 and 3 seen,
// region 0 marks the previous arrow, and region 4 marks the next one only if it can be entered.
void BeatActivityHelper::FillArrows() {
    bool isEarlierNew = false;
    bool isLaterNew = false;
    for (int32_t i = 0; i < std::ssize(Regions()); i++) {
        if (i < curSelectIndex_) isEarlierNew |= IsNew(i);
        if (i > curSelectIndex_) isLaterNew |= IsNew(i) && Regions()[static_cast<size_t>(i)].Enterable();
    }
    // Makes the filler for one arrow. The step is captured by value because the tap comes long
    // after this call has returned.
    const auto arrow = [this](int32_t step) {
        return [this, step](ui::Component& button) {
            pulse_.Add(button.GetChild<ui::Component>("ComRedPoint").Get());
            button.OnClick().Set(Scope().Guard([this, step](ui::EventContext&) {
                Select(curSelectIndex_ + step);
                Refresh();
            }));
        };
    };
    FillChildren(Com(), {{"previousBtn", arrow(-1)}, {"nextBtn", arrow(1)}});
    if (const auto previous = Com().GetChild<ui::Component>("previousBtn"))
        TrySelectPage(*previous, "CtrlShowNew", isEarlierNew);
    // This controller runs the other way round from the one of the previous button: it gets true
    // when there is nothing new.
    if (const auto next = Com().GetChild<ui::Component>("nextBtn")) TrySelectPage(*next, "ctrlIsNew", !isLaterNew);
    TrySelectPage(Com(), "CtrlHasPrevRegion", curSelectIndex_ > 0);
    TrySelectPage(Com(), "CtrlHasNextRegion", curSelectIndex_ + 1 < std::ssize(Regions()));
}

void BeatActivityHelper::FillGoButton(ui::Component& button) {
    const auto fillCost = [](ui::ActivityView::UI_ComConsume& row, const Ref<StuffData>& cost) {
        row.m_Icon->SetUrl(cost->Icon(IconType::MediumIcon));
        Set(row.m_TxtNum, cost->Num);
        // The answer serves as the page index: 0 for too few, 1 for enough.
        row.m_CtrlEnough->SetSelectedIndex(SettlementController::Instance().IsEnough(*cost));
    };
    // The list has a single row, the ticket of the selected region.
    FillChildren(button, {{"ListConsume", [&](ui::List& list) {
                               FillList<ui::ActivityView::UI_ComConsume>(
                                   &list, std::vector{CurSelectRegion().EnterLevelCostStuff()}, fillCost);
                           }}});
    // Page 0 is the playable one, hence the negation.
    TrySelectPage(button, "CtrlEnterable", !IsPlayable());
    button.SetGreyed(!IsPlayable());
    // The handler is set for a greyed button too. RequestStartFight turns such a tap away.
    button.OnClick().Set(Scope().Guard([this](ui::EventContext&) { RequestStartFight(); }));
}

void BeatActivityHelper::RequestStartFight() {
    // Checked again at the tap, since the activity may have ended after the page was filled.
    if (!IsPlayable()) return;
    // Without enough tickets no fight is requested and nothing is saved. The message leads to the
    // daily quests instead. It keeps only the schedule id, so it does not depend on this helper
    // still being there.
    if (!SettlementController::Instance().IsEnough(*CurSelectRegion().EnterLevelCostStuff()))
        return MessageBoxView::Show(config::MessageType::BeatActivityFightCostNotEnough, [schedule = ScheduleID()] {
            BeatActivityModuleView::Show(schedule, BeatModuleType::DailyQuest);
        });
    AdventureController::Instance().RequestStartFight(CurSelectRegion().Define->LevelID);
    // The constructor reads this index to open the page at the same region next time.
    BeatActivityController::Instance().SaveBeatActivityLastTimePlayedRegion(ScheduleID(), curSelectIndex_);
}

void BeatActivityHelper::FillLockDes(ui::Component& com) {
    using enum BeatRegion::EnterFailReason;
    const BeatRegion& region = CurSelectRegion();
    const BeatRegion::EnterFailReason reason = region.WhyNotEnterable();
    if (reason == None) return;
    // None has returned above, so Time (1) gives page 0 and Condition (2) gives page 1.
    TrySelectPage(com, "CtrlType", static_cast<int>(reason) - 1);
    const auto countDown = [&](ui::TextField& text) {
        // Runs on later ticks, so it holds its own reference to the label. The region is not
        // copied: it refers to the element in the module's list.
        const auto show = [this, &region, label = Ref<ui::TextField>(&text)] {
            // Once the region opens, more than this text changes: the state of the page, the go
            // button and the beat. So the whole page is refreshed.
            if (region.Enterable()) return Refresh();
            UiToolkitExtension::RefreshValue(label, "Time", region.GetTimeLockDes());
        };
        // Sets the text at once, so that it does not wait for the timer.
        UiToolkitExtension::RefreshValue(&text, "Time", region.GetTimeLockDes());
        Filled().Add(TimeEventController::Every(1, show));
    };
    if (reason == Time)
        FillChildren(com, {{"TxtTime", countDown}});
    else
        FillChildren(com, {{"TxtCondition", [&](ui::TextField& text) { Set(&text, region.GetConditionLockDes()); }}});
}

// --- the quests

void BeatActivityHelper::OpenQuests(const ActivityModuleQuest& module) const {
    // Compared by address, not by content. Daily quests and quests for playing share one page, so
    // only QuestModule1 has to be told apart.
    const bool isForPlayingWell = Data().QuestModule1.Get() == &module;
    BeatActivityModuleView::Show(ScheduleID(),
                                 isForPlayingWell ? BeatModuleType::RewardQuest : BeatModuleType::DailyQuest);
}

void BeatActivityHelper::FillQuestTip(ui::Component& tip, const HomepageQuest& entry) {
    auto& concerts = BeatActivityController::Instance();
    const Ref<QuestData>& quest = entry.Quest;
    const StuffData::Stuffs rewards = quest->GetRewards();
    const bool isComplete = quest->State() == config::QuestState::Complete;
    // True only for a completion the player has not been shown since the last refresh of its
    // module.
    const bool isShownNow = isComplete && !concerts.IsQuestPlayedTransition(ScheduleID(), quest->ID);
    // Exit is asked only if there is a completion to show.
    const bool waits = isShownNow && TransitionView::Exit(); // Refresh follows when the screen is uncovered
    FillChildren(tip, {{"TxtTitle", [&](ui::TextField& text) { Set(&text, quest->GetDesc(true)); }},
                       {"ComReward",
                        [&](ui::Component& cell) {
                            ActivityRefreshHelper::RefreshAsRewardCom(
                                cell, rewards.empty() ? nullptr : rewards.front().Get());
                        }},
                       {"BarExp", [&](ui::Component& bar) { FillQuestBar(bar, *quest); }},
                       {"LoaderIcon", [&](ui::Loader& icon) { icon.SetUrl(quest->QuestIcon()); }}});
    // While the completion waits, the tip keeps its incomplete look, so that the change is seen
    // when the screen is free.
    TrySelectPage(tip, "CtrlState", isComplete && !waits);
    TrySelectPage(tip, "CtrlType", static_cast<int>(entry.Type));
    // Has to follow the filling above. FillQuestBar asks whether the completion was shown, and if
    // it were marked earlier, the bar would start full instead of moving. A waiting completion is
    // not marked, so the next refresh can still play it.
    if (isShownNow && !waits) {
        if (const auto complete = tip.GetTransition("Complete")) complete->Play();
        concerts.SaveBeatActivityPlayedCompleteTransitionQuestID(ScheduleID(), *entry.Module, quest->ID);
    }
    // Also after the filling, because the bar starts from the progress saved before.
    if (!isComplete) concerts.SaveBeatActivityViewedProgressQuestID(ScheduleID(), quest->ID, quest->Process);
    tip.OnClick().Set(Scope().Guard([this, quest, module = entry.Module, isComplete](ui::EventContext& tap) {
        // A tap on the reward shows only the reward and neither claims the quest nor opens a page.
        if (GeneralStuffShow::HasShownReward(tap)) return;
        if (!isComplete) return OpenQuests(*module);
        ActivityRefreshHelper::ClaimQuest(*quest);
    }));
}

// Moves the bar from the progress last seen to the present one. With a target of 10, 3 seen and 7
// reached, it starts at 3 and takes a second to get to 7. If the completion was already shown, it
// stands at 10 without moving.
void BeatActivityHelper::FillQuestBar(ui::Component& bar, const QuestData& quest) {
    auto& concerts = BeatActivityController::Instance();
    const int32_t target = QuestDisplay::TargetOf(quest);
    const bool wasShown = concerts.IsQuestPlayedTransition(ScheduleID(), quest.ID);
    const int32_t seen = concerts.GetOrAddSaveData(ScheduleID())->LastTimeViewedQuestProgress.GetOr(quest.ID);
    FillChildren(bar, {{"CurExp", [&](ui::ProgressBar& current) {
                            constexpr float Seconds = 1;
                            current.SetMax(target);
                            current.SetValue(wasShown ? target : seen);
                            if (!wasShown) current.TweenValue(QuestDisplay::ProgressOf(quest), Seconds);
                        }}});
}

// --- the page

void BeatActivityHelper::FillLobbyButton(ui::Component& button) {
    pulse_.Add(button.GetChild<ui::Component>("ComRedPoint").Get());
    TrySelectPage(button, "CtrlType", 0);
    TrySelectPage(button, "CtrlRedPoint", Data().RedPointState());
    // Captures the id alone, so the handler needs nothing of this helper.
    button.OnClick().Set([schedule = ScheduleID()] { BeatActivityLobbyView::Show(schedule); });
}

void BeatActivityHelper::Fill() {
    const BeatRegion& region = CurSelectRegion();
    const config::ActivityScheduleDefine& schedule = Data().ScheduleData->ScheduleDefine;
    const std::vector<HomepageQuest> quests = Data().HomepageQuestDataList();
    // An empty name sets an empty address, so the picture of the region shown before does not
    // stay.
    const auto showPicture = [](std::string_view name) {
        return [name](ui::Loader& loader) { loader.SetUrl(name.empty() ? "" : UiFormatExtension::IconUrl(name)); };
    };
    const auto showQuest = [&](size_t index) {
        return [&, index](ui::Component& tip) {
            // The count is tested because there may be fewer quests than the two tips.
            if (index < quests.size()) FillQuestTip(tip, quests[index]);
        };
    };
    auto& beat = BeatActivityTransitionController::Instance();
    // The beat follows the selected region: it stands still on a locked one and goes on when the
    // player turns to an open one.
    if (CurSelectRegion().Enterable())
        beat.UnFreezeByScheduleID(ScheduleID());
    else
        beat.FreezeByScheduleID(ScheduleID());
    TrySelectPage(Com(), "CtrlState", !region.Enterable());
    // The pages go by the number of quests, from 0 to 2.
    TrySelectPage(Com(), "CtrlShowQuestTipCount", static_cast<int>(quests.size()));
    // Must come before FillArrows and FillLobbyButton, which add their red points again. Cleared
    // later, those would be lost; not cleared, the ones from earlier fillings would pile up.
    pulse_.Clear();
    pulse_.Add(&Com());
    FillArrows();
    FillChildren(
        Com(),
        {{"Topbar", [&](ui::General::UI_TopBarCom& bar) { bar.RefreshView(Data().GetTopBarStuffList()); }},
         {"LoaderRegionPic", showPicture(region.Define->RegionPic)},
         {"LoaderNum", showPicture(region.Define->RegionNum)},
         {"TxtRegionName", [&](ui::TextField& text) { Set(&text, region.NameText()); }},
         {"BtnGoBeat", [&](ui::Component& button) { FillGoButton(button); }},
         {"TxtTitle", [&](ui::TextField& text) { Set(&text, LocalizedStr(schedule.NameText)); }},
         {"ComBeatQuest1", showQuest(0)},
         {"ComBeatQuest2", showQuest(1)},
         {"ComLockDes", [&](ui::Component& com) { FillLockDes(com); }},
         {"Time",
          [&](ui::Component& time) { ActivityRefreshHelper::RefreshAsTime(time, *Data().BeatModule, Filled()); }},
         {"ComLobby", [&](ui::Component& button) { FillLobbyButton(button); }},
         {"ComTip", [&](ui::Component& tip) {
              FillChildren(tip, {{"desc", [&](ui::TextField& text) { Set(&text, LocalizedStr(schedule.DecText)); }}});
          }}});
}

} // namespace client
