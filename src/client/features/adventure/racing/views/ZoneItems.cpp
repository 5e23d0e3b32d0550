/*
 * Fills the widgets of the racing and boss rush screens: the level cards, the day's score tasks
 * and the progress bar above them. The code is written once as templates over a zone type, which
 * supplies the widget classes, and Race picks the controller to ask. A level card changes the
 * chosen challenge in the controller's data and then redraws itself from it. The progress view
 * compares today's best score with the one shown last, and either animates the difference or draws
 * the final state at once. Callbacks that may come late go through a scope, which is ended on
 * disposal.
 */
#include "client/features/adventure/racing/views/ZoneItems.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/ChallengeSetting.h"
#include "client/features/adventure/map/views/MopUpView.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/adventure/racing/RacingEvents.h"
#include "client/features/daily/activities/increase/IncreaseActivityController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/JackpotController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DefineExtensions.h"
#include "config/enums/MessageType.h"
#include "config/enums/RefreshType.h"
#include "config/records/BossRushScoreChallengeDefine.h"
#include "config/records/GeneralRewardWndDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/BaseController.h"
#include "framework/time/TimeUtility.h"
#include "platform/time/Waits.h"
#include "platform/ui/Completion.h"
#include "ui/Challenge.h"

#include <algorithm>
#include <cmath>

namespace platform::ui::ZoneRacing {
COMPONENT(UI_LevelItem)
COMPONENT(UI_TaskDetail)
COMPONENT(UI_ProgressInfo)
} // namespace platform::ui::ZoneRacing

namespace platform::ui::ZoneBossRush {
COMPONENT(UI_LevelItem)
COMPONENT(UI_TaskDetail)
COMPONENT(UI_ProgressInfo)
} // namespace platform::ui::ZoneBossRush

namespace client {

namespace {

// The return type differs between the zones, so code that calls a method of just one controller
// must sit under if constexpr.
template <class Zone>
auto& Race() {
    if constexpr (IsBossRush<Zone>)
        return BossRushController::Instance();
    else
        return RacingController::Instance();
}

// In whole percent, of the number as the table shows it: 1.005 is 101.
std::string ScoreRateText(config::List<float> rates) {
    if (rates.empty()) return "";
    const int32_t worldLv = CharacterController::Instance().WorldLv();
    // World level 1 reads the first rate, and a world level beyond the list reads the last one.
    const float rate = rates[std::clamp(worldLv - 1, 0, rates.Count() - 1)];
    // As a float, 1.005 lies slightly below its printed value, and times 100 it would round to
    // 100. Rounding to millionths first gives 1005000; adding 5000 and dividing by 10000 gives
    // 101.
    const int64_t percent = (std::llround(static_cast<double>(rate) * 1e6) + 5000) / 10'000;
    return percent == 0 ? "" : std::to_string(percent);
}

// Empty when all rows are open.
std::string ScoreChallengeLockText(int32_t levelID, int32_t abovePP) {
    // Finds the row with the lowest PPmax above abovePP. With limits 10, 20 and 30 and abovePP 10,
    // that is the row with 20.
    const config::BossRushScoreChallengeDefine* next = nullptr;
    for (const config::BossRushScoreChallengeDefine& row : battle::ConfigData().BossRushScoreChallenge)
        if (row.LevelID == levelID && row.PPmax > abovePP && (!next || row.PPmax < next->PPmax)) next = &row;
    if (!next) return "";
    // Receives the index of the condition that isn't met, which also selects its text. It starts
    // at -1 so that an index that was not set gives an empty text.
    int32_t unmet = -1;
    const bool isOpen =
        UnlockManager::IsUnlockedWithIndex(next->UnlockCondition, next->UnlockConditionOperation, unmet);
    return isOpen || unmet < 0 || unmet >= next->UnlockConditionText.Count()
               ? ""
               : LocalizedStr(next->UnlockConditionText[unmet]);
}

} // namespace

void ShowPrivilegeLine(ui::Controller* state, ui::TextField* text, config::Privilege privilege) {
    const PrivilegeManager& privileges = PrivilegeManager::Instance();
    const bool isOn = privileges.ContainPrivilege(privilege);
    // Page 1 shows the line and page 0 hides it, so the text can stay as it is when the privilege
    // is missing.
    state->SetSelectedIndex(isOn);
    if (!isOn) return;
    UiToolkitExtension::Set(text,
                            IncreaseActivityController::Instance().GetIncreaseActivityPrivilegeTypeDes(privilege));
    // Comes after the text is set, since it fills the variable in that text. A value of 0.2 is
    // shown as 20.
    UiToolkitExtension::RefreshValue(text, "rate", privileges.GetPrivilegeValue(privilege) * 100);
}

// --- levels

template <class Zone>
void ZoneLevelItem<Zone>::Init() {
    // The energy cost may become affordable, or stop being so, while the card is on screen.
    scope_.Add(EventDispatcher::Listen(EventDef::OnTokenChanged, [this] { RefreshEnergyCostState(); }));
    // The list is emptied first, so that it holds just the two buttons added below, in that order.
    this->m_ListBtn->RemoveChildrenToPool();
    m_BtnGo = this->m_ListBtn->AddItemFromPool(Zone::GoButton::URL)->template As<typename Zone::GoButton>();
    m_BtnMopup = this->m_ListBtn->AddItemFromPool(Zone::MopUpButton::URL)->template As<typename Zone::MopUpButton>();
    m_BtnGo->OnClick().Set(Bind(this, [this] { OnBtnGoClicked(); }));
    m_BtnMopup->OnClick().Set(Bind(this, [this] { OnBtnMopUpClicked(); }));
    this->m_BtnAdd->OnClick().Set(Bind(this, [this] { ChangeChallenge(1); }));
    this->m_BtnReduce->OnClick().Set(Bind(this, [this] { ChangeChallenge(-1); }));
}

template <class Zone>
void ZoneLevelItem<Zone>::Dispose() {
    // Ends the token listener, which captures this, before the base class disposes of the widget.
    scope_.End();
    Zone::LevelItemBase::Dispose();
}

template <class Zone>
void ZoneLevelItem<Zone>::Refresh(const config::LevelDefine& level, int32_t modeID, bool isUnlocked,
                                  bool showScoreRate) {
    // A level ID of 0 marks a card that hasn't been set up. The test must come before levelID_ is
    // assigned, or the buttons would never be created.
    if (levelID_ == 0) Init();
    levelID_ = level.ID;
    modeID_ = modeID;
    const auto mode = battle::ConfigData().GetModeByID(modeID);
    UiToolkitExtension::RefreshValues(this->m_TxtName, {{"grade", LocalizedStr(level.NameText)},
                                                        {"name", mode ? LocalizedStr(mode->NameText) : std::string()}});
    const std::string picture = mode ? ui::Package::ItemUrl(Zone::Package, mode->Image) : std::string();
    if (!picture.empty()) this->m_LoaderIcon->SetUrl(picture); // else the layout's
    this->m_CtrlShowScoreRate->SetSelectedIndexSilently(showScoreRate);
    UiToolkitExtension::RefreshValue(this->m_TxtScoreRate, "value", ScoreRateText(level.ScoreRate));
    RefreshLock(level, isUnlocked);
    const auto line =
        this->m_ComIncreaseAcivityPrivilageDes->template As<ui::Challenge::UI_ComIncreaseActivityPrivilageDes>();
    ShowPrivilegeLine(line->m_CtrlHasIncreaseActivityPrivilage, line->m_TxtIncreaseActivityPrivilageDes,
                      Race<Zone>().Traits().OutputIncrease);
    if constexpr (IsBossRush<Zone>) this->m_ctrlTipsIcon->SetSelectedIndexSilently(mode && mode->TipsText.ID != 0);
}

// An unlocked level gets its challenge controls and rewards, and a locked one the reasons why it
// is closed. The locked path leaves rewards, cost and buttons untouched.
template <class Zone>
void ZoneLevelItem<Zone>::RefreshLock(const config::LevelDefine& level, bool isUnlocked) {
    this->m_ctrlLock->SetSelectedIndexSilently(isUnlocked);
    if (isUnlocked) {
        RefreshSetChallenge(level);
        return RefreshChallengeInfo();
    }
    // Conditions and their texts are matched by index. There is room for two texts: of three unmet
    // conditions, the first two are shown.
    std::vector<std::string> unmet;
    for (int32_t i = 0; i < level.UnlockCondition.Count(); i++)
        if (!UnlockManager::IsUnlocked(level.UnlockCondition[i]))
            unmet.push_back(LocalizedStr(level.UnlockConditionText.Get(i)));
    this->m_CtrlLockConditionNum->SetSelectedIndexSilently(unmet.size() > 1);
    this->m_TxtLock->SetText(unmet.empty() ? "" : unmet[0]);
    this->m_TxtLock1->SetText(unmet.size() > 1 ? unmet[1] : "");
}

template <class Zone>
void ZoneLevelItem<Zone>::RefreshSetChallenge(const config::LevelDefine& level) {
    if constexpr (IsBossRush<Zone>) {
        // The values are page indexes of m_CtrlSetChallenge, so their order must match the layout.
        enum { Open, FirstLevel, Locked };
        BossRushController& race = Race<Zone>();
        const auto levels = race.AllRacingLevels();
        const bool isFirst = std::ranges::none_of(levels, [&](const auto* other) { return other->ID < level.ID; });
        // A level with no open challenge gets its own page if it has the lowest ID of the race,
        // and that page has no unlock text.
        const int page = race.GetUnlockChallengeLevelMax(level.ID) >= 1 ? Open : isFirst ? FirstLevel : Locked;
        this->m_CtrlSetChallenge->SetSelectedIndexSilently(page);
        // INT32_MIN makes the search start from the level's lowest row.
        this->m_TxtChallengeUnlockDesc->SetText(page == Locked ? ScoreChallengeLockText(level.ID, INT32_MIN) : "");
    } else {
        // Racing shows the control if the challenge has a row with pressure and the world level
        // allows at least level 1.
        const int32_t challengeID = Race<Zone>().GetChallengeItemData(level.ID).ID;
        const bool hasChallenge = std::ranges::any_of(
            battle::ConfigData().LevelChallenge,
            [&](const config::LevelChallengeDefine& row) { return row.ID == challengeID && row.PP != 0; });
        this->m_CtrlSetChallenge->SetSelectedIndexSilently(hasChallenge &&
                                                           Race<Zone>().ChallengeLevelCap(level.ID) > 0);
    }
}

template <class Zone>
ui::TextField* ZoneLevelItem<Zone>::GradeText() const {
    if constexpr (IsBossRush<Zone>)
        return this->m_TxtLevelGrade1;
    else
        return this->m_TxtLevelGrade0;
}

// Redraws what depends on the chosen challenge level. It reads levelID_, which Refresh must have
// set, and runs again after each change of the level.
template <class Zone>
void ZoneLevelItem<Zone>::RefreshChallengeInfo() {
    const ChallengeItemData& item = Race<Zone>().GetChallengeItemData(levelID_);
    const auto first = battle::ConfigData().GetLevelChallenge1(item.ID, 1);
    int32_t highest = first ? config::LevelChallengeExtension::GetMaxLevel(*first) : 0;
    // Boss rush uses the highest level that can ever open, not the one open now. The add button
    // thus stays enabled at the current cap, and a tap there can explain what is missing. With 3
    // open now and 5 in the end, it is disabled at 5. Racing stops at its present cap.
    if constexpr (IsBossRush<Zone>)
        highest = std::min(highest, Race<Zone>().GetBossRushChallengeLevelMax(levelID_));
    else
        highest = std::min(highest, Race<Zone>().ChallengeLevelCap(levelID_));
    UiToolkitExtension::RefreshValue(GradeText(), "value", item.Level);
    this->m_TxtChallengeName->SetText(ChallengeSetting(levelID_, item.ID).Name());
    this->m_TxtChallengeName->SetGreyed(item.Level == 0);

    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID_);
    GeneralStuffShow::FillRewards(this->m_ListReward,
                                  JackpotController::Instance().GetShowDropStuffProtoList(level->GetJackpotIDs()));
    this->m_ListReward->ScrollPane()->SetClickWhileScrolling(true);
    m_BtnGo->m_TxtEnergyCost->SetText(std::to_string(level->ActualEnergyCost()));
    RefreshEnergyCostState();
    this->m_BtnAdd->SetEnabled(item.Level < highest);
    this->m_BtnReduce->SetEnabled(item.Level > 0);
    m_BtnMopup->SetVisible(Race<Zone>().MopUpEnable(levelID_));
}

template <class Zone>
void ZoneLevelItem<Zone>::RefreshEnergyCostState() {
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID_);
    m_BtnGo->m_CtrlCostEnough->SetSelectedIndexSilently(
        TokenController::Instance().IsTokenEnough(level->EnergyCostType(), level->ActualEnergyCost()));
}

template <class Zone>
void ZoneLevelItem<Zone>::ChangeChallenge(int32_t step) {
    // A reference into the controller's data, so changing the level here changes the choice that
    // StartFight and MopUpEnable work with.
    ChallengeItemData& item = Race<Zone>().GetChallengeItemData(levelID_);
    if (item.Level + step < 0) return;
    // Checks the cap that applies now, which in boss rush can be lower than the one that disables
    // the button.
    if (step > 0 && item.Level + step > Race<Zone>().ChallengeLevelCap(levelID_)) return ShowNextChallengeUnlockDesc();
    item.Level += step;
    // The controller takes in the new level before the card is redrawn from it.
    Race<Zone>().RefreshChallengeSetting(levelID_);
    RefreshChallengeInfo();
    // The chosen level decides which button carries the notice, so the screen has to place it
    // again.
    if constexpr (IsBossRush<Zone>) framework::SendViewCmd(UICMD::RefreshBossRushRedPoint);
}

// Tells what opens the next boss rush row above the pressure already open. In racing it does
// nothing.
template <class Zone>
void ZoneLevelItem<Zone>::ShowNextChallengeUnlockDesc() {
    if constexpr (IsBossRush<Zone>) {
        const std::string text = ScoreChallengeLockText(levelID_, Race<Zone>().GetUnlockChallengePPMax(levelID_));
        if (!text.empty()) MessageBoxView::ShowTips(text);
    }
}

template <class Zone>
void ZoneLevelItem<Zone>::OnBtnGoClicked(int32_t partners) {
    Race<Zone>().StartFight(levelID_, modeID_, partners);
}

template <class Zone>
void ZoneLevelItem<Zone>::OnBtnMopUpClicked() {
    // Asked again at the tap, because the button's visibility dates from the last redraw.
    if (!Race<Zone>().MopUpEnable(levelID_)) return MessageBoxView::ShowTips(config::MessageType::CantMopUp);
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID_);
    // The callback copies both IDs and doesn't hold the card, so it keeps its target if the card
    // shows another level by then.
    MopUpView::Show(Zone::Mode, StuffFactory::GenerateToken(level->EnergyCostType(), level->ActualEnergyCost()),
                    [id = levelID_, mode = modeID_](int32_t count) { Race<Zone>().RequestMopUp(count, id, mode); });
}

template <class Zone>
bool ZoneLevelItem<Zone>::AnyChallengeLvMopUpEnable() const {
    // Boss rush asks whether some challenge level could be mopped up, whichever is chosen now.
    // Racing judges the chosen one.
    if constexpr (IsBossRush<Zone>) {
        const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID_);
        return level->IsUnlocked() && level->IsPassed && level->PassedMaxPP >= 0 &&
               Race<Zone>().GetUnlockChallengeLevelMax(levelID_) >= 1;
    } else {
        return Race<Zone>().MopUpEnable(levelID_);
    }
}

// Clears the notices that TrySetMopUpRedPoint may have lit. That method doesn't clear old ones
// itself, so this must run before it when the notice may move.
template <class Zone>
void ZoneLevelItem<Zone>::ResetMopUpRedPoint() {
    m_BtnMopup->m_CtrlShowRedNotice->SetSelectedIndexSilently(0);
    if constexpr (IsBossRush<Zone>) {
        this->m_BtnAdd->m_CtrlShowRedNotice->SetSelectedIndexSilently(0);
        this->m_BtnReduce->m_CtrlShowRedNotice->SetSelectedIndexSilently(0);
    }
}

template <class Zone>
bool ZoneLevelItem<Zone>::TrySetMopUpRedPoint() {
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID_);
    if (!level->IsUnlocked() || !level->IsPassed) return false;
    // Returns true so that it can end a condition: the notice is lit just when the tests before it
    // hold, and the caller learns whether one was lit.
    const auto light = [](ui::Controller* notice) {
        notice->SetSelectedIndexSilently(1);
        return true;
    };
    if constexpr (IsBossRush<Zone>) {
        const int32_t chosen = Race<Zone>().GetChallengeItemData(levelID_).Level;
        // The notice leads the player to the highest level that can be mopped up. With PassedMaxPP
        // 4 and level 5 open, a choice of 2 lights the add button, 4 the mop-up button, and 5 the
        // reduce button. Testing add first matters, since mop-up is possible at 2 as well.
        if (chosen < std::min(level->PassedMaxPP, Race<Zone>().GetUnlockChallengeLevelMax(levelID_)))
            return light(this->m_BtnAdd->m_CtrlShowRedNotice);
        if (Race<Zone>().MopUpEnable(levelID_)) return light(m_BtnMopup->m_CtrlShowRedNotice);
        return chosen > 0 && level->PassedMaxPP >= 0 && light(this->m_BtnReduce->m_CtrlShowRedNotice);
    } else {
        return Race<Zone>().MopUpEnable(levelID_) && light(m_BtnMopup->m_CtrlShowRedNotice);
    }
}

// --- tasks of the day

template <class Zone>
void ZoneTaskItem<Zone>::Refresh(const MinRacingTask& task) {
    task_ = task;
    // The widgets are reused, so an animation of an earlier status may still be running. It is
    // stopped and its changes undone before the new status is drawn.
    const auto end = [](ui::Transition& transition) {
        if (!transition.IsPlaying()) return;
        transition.Stop();
        transition.RecoverStateFromRestoreTargetState();
    };
    // Both transitions are ended where they no longer fit before a new one starts, so the undoing
    // can't spoil the new animation.
    if (task.Status != RacingTaskStatus::Finished) end(*this->m_Reward);
    if (task.Status != RacingTaskStatus::Doing) end(*this->m_Show);
    if (task.Status == RacingTaskStatus::Finished) this->m_Reward->PlayLoop();
    if (task.Status == RacingTaskStatus::Doing) this->m_Show->Play();
    this->m_ctrlState->SetSelectedIndex(static_cast<int>(task.Status));
    // A tap belongs to the whole task.
    GeneralStuffShow::RefreshAsReward(this->m_icon, task_.Reward, {.clickable = false});
    UiToolkitExtension::Set(this->m_score, task.Goal);
    this->OnClick().Set(Bind(this, [this] { OnRewardItemClicked(); }));
    this->m_Guide1->TrySetHook("UIChanged", [] { GuideManager::Trigger(GuideOccasion::UIChanged); });
}

template <class Zone>
void ZoneTaskItem<Zone>::OnRewardItemClicked() {
    // A task that isn't reached yet shows the details of its reward instead of claiming it.
    if (task_.Status == RacingTaskStatus::Doing) return GeneralStuffShow::GeneralClickCallBack(task_.Reward);
    if (task_.Status == RacingTaskStatus::Awarded) return;
    const auto onGranted = [this, goal = task_.Goal](const StuffData::Stuffs& rewards) {
        // Set before the reward window opens, so that another tap doesn't claim the task again.
        task_.Status = RacingTaskStatus::Awarded;
        this->m_ctrlState->SetSelectedIndex(static_cast<int>(task_.Status));
        // Guarded separately, because the window may call it after this reply has been handled.
        // Refresh assigns its argument to task_, so it gets a copy.
        const Action refresh = scope_.Guard([this] { Refresh(MinRacingTask(task_)); });
        const auto window = battle::ConfigData().GetGeneralRewardWndByType(config::GeneralRewardWnd::RacingTask);
        // Without a row for this kind of window, the default window is used and the goal isn't
        // mentioned.
        if (!window) return GeneralRewardView::Show(config::GeneralRewardWnd::Default, rewards, refresh);
        GeneralRewardView::DirectShow(rewards, framework::LocalizedFormatStr(window->Title, goal),
                                      LocalizedStr(window->Content), window->Frame, refresh);
    };
    Race<Zone>().RequestGetMinTaskReward(task_.Index, scope_.Guard(onGranted));
}

template <class Zone>
void ZoneProgress<Zone>::Dispose() {
    // The animation and the countdown work on this widget's children, so both end before the base
    // class disposes of them.
    animation_.End();
    countdown_.Cancel();
    Zone::ProgressBase::Dispose();
}

template <class Zone>
void ZoneProgress<Zone>::Refresh() {
    BaseRacingController& race = Race<Zone>();
    race.TryToShowDelayRewards();
    // Must come before the test of m_ctrlComplete below, which reads the page set here.
    RfsCtrlComplete();
    // Stops an earlier run, whose steps would otherwise overwrite the state drawn below.
    animation_.End();
    // Animates if the best score has risen since it was last shown and the day's tasks aren't
    // complete.
    if (this->m_ctrlComplete->SelectedIndex() == 0 && race.LastMaxScoreToday < race.MaxScoreToday())
        animation_.Run(RfsTasksByTweenAnim());
    else
        RfsTasks();
    // The countdown gets a point in game time, so the time left until the refresh is added to the
    // present time.
    const int64_t nextDay =
        TimeUtility::GetGameTime() + TimeUtility::GetNextRefreshTimeDiffByRefreshType(config::RefreshType::Daily_4);
    countdown_ = Countdown::Run(this->m_TxtRfsCountDown, nextDay, {.variable = "0"});
    UiToolkitExtension::Set(this->m_TxtMaxScore, race.MaxScoreToday());
}

template <class Zone>
void ZoneProgress<Zone>::RfsCtrlComplete() {
    const BaseRacingController& race = Race<Zone>();
    // Complete means that the tasks are finished and also claimed: one unclaimed reward keeps page
    // 0.
    this->m_ctrlComplete->SetSelectedIndex(race.IsAllMinTasksFinishedToday() && !race.HasMinTaskCanReward());
}

template <class Zone>
void ZoneProgress<Zone>::ShowTasks(const BaseRacingController::Tasks& tasks) {
    size_t i = 0;
    // There are three slots; those without a task are hidden.
    for (typename Zone::Task* item : {this->m_task0.Get(), this->m_task1.Get(), this->m_task2.Get()}) {
        item->SetVisible(i < tasks.size());
        if (i < tasks.size()) item->Refresh(tasks[i]);
        i++;
    }
}

// Draws the final state without animation, and also closes the animated path, so both end in the
// same picture.
template <class Zone>
void ZoneProgress<Zone>::RfsTasks() {
    const auto tasks = Race<Zone>().GetPresentTasksByMaxScoreToday();
    ShowTasks(tasks);
    this->m_progressBar->SetMax(1);
    this->m_progressBar->SetValue(GetProgressValue(tasks, Race<Zone>().MaxScoreToday()));
}

// From the score that was shown last to today's best. Each task that the bar passes turns to reached.
template <class Zone>
Task<> ZoneProgress<Zone>::RfsTasksByTweenAnim() {
    constexpr float Seconds = 0.5f;
    BaseRacingController& race = Race<Zone>();
    // Shared with the step callback, which goes on after this coroutine has returned. The tasks
    // are those of the old score, so the bar starts from the picture the player saw last.
    const auto tasks = std::make_shared<BaseRacingController::Tasks>(race.GetPresentTasks(race.LastMaxScoreToday));
    ShowTasks(*tasks);
    this->m_progressBar->SetMax(1);
    this->m_progressBar->SetValue(GetProgressValue(*tasks, race.LastMaxScoreToday));
    if constexpr (!IsBossRush<Zone>) co_await Frames(5);
    // The bar's value is compared with the end of each task's share: with three tasks, these are
    // 1/3, 2/3 and 1. One call turns at most one task, and a task still left at the end is put
    // right by RfsTasks.
    const auto step = [this, tasks](double value) {
        for (size_t i = 0; i < tasks->size(); i++) {
            MinRacingTask& task = (*tasks)[i];
            const double share = static_cast<double>(i + 1) / static_cast<double>(tasks->size());
            if (task.Status != RacingTaskStatus::Doing || value < share) continue;
            task.Status = RacingTaskStatus::Finished;
            return ShowTasks(*tasks);
        }
    };
    const float target = GetProgressValue(*tasks, race.MaxScoreToday());
    this->m_progressBar->TweenValue(target, Seconds, animation_.Guard(step), animation_.Guard([this] { RfsTasks(); }));
    // Noted once the tween has been started. If the run ends during the wait above, the old score
    // stays and the next Refresh can animate again.
    race.LastMaxScoreToday = race.MaxScoreToday();
    co_return;
}

// Each task has the same share of the bar, however far apart their goals are.
template <class Zone>
float ZoneProgress<Zone>::GetProgressValue(const BaseRacingController::Tasks& tasks, int32_t score) {
    if (tasks.empty()) return 0;
    // The bounds are 0, the goals and one value past the last goal, so reached + 1 is a valid
    // index even when the last goal is passed. The goals must be in ascending order.
    std::vector<int32_t> bounds{0};
    for (const MinRacingTask& task : tasks) bounds.push_back(task.Goal);
    bounds.push_back(bounds.back() + 1);
    const auto reached = static_cast<size_t>(
        std::ranges::count_if(tasks, [score](const MinRacingTask& task) { return task.Goal <= score; }));
    const auto count = static_cast<float>(tasks.size());
    // At least 1, so that the division below is defined.
    const auto length = static_cast<float>(std::max(1, bounds[reached + 1] - bounds[reached]));
    const float part = static_cast<float>(score - bounds[reached]) / length;
    // With goals 100, 300 and 600 and score 200, one goal is reached and half the way to the next
    // is done: (1 + 0.5) / 3 = 0.5. A score above 600 goes past 1 and is clamped.
    return std::clamp((static_cast<float>(reached) + part) / count, 0.0f, 1.0f);
}

// The member templates are defined in this source file, so other files can link just the zones
// instantiated here. A new zone needs its own three lines.
template class ZoneLevelItem<RacingZone>;
template class ZoneTaskItem<RacingZone>;
template class ZoneProgress<RacingZone>;
template class ZoneLevelItem<BossRushZone>;
template class ZoneTaskItem<BossRushZone>;
template class ZoneProgress<BossRushZone>;

} // namespace client
