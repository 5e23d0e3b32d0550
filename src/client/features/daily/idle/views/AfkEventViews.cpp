/*
 * Draws the window of the current idle event and turns its buttons into fights and requests; a
 * second, short-lived window plays the animation that announces an event. The event itself belongs
 * to AfkEventController: Refresh reads it there and writes texts, rewards, buttons, controllers
 * and countdowns. Refresh runs again when a reply has been applied or a countdown ends, so a
 * change must reach the controller before the window is redrawn. An event that is no longer
 * running stays readable until the window hides and is then dropped from the controller.
 */
#include "client/features/daily/idle/views/AfkEventViews.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/daily/idle/views/MainCells.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/Requests.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/ui/common/WindowEvents.h"
#include "config/enums/MessageType.h"
#include "config/records/AfkAutoCombatEventDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEventController.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace client {

class AfkMainView;
class BlurEffectView;

VIEW(AfkEventView, UICMD::RefreshBlurWnd)
VIEW(AfkEventAnimWnd)

using State = AfkEventData;

namespace {

// Pages of an event's buttons.
enum EventButton { ExploreOn, FightAgain, Preparing, FightNow, LeaveIt, LeaveItForGood };

// Asked anew on each use, because replies and OnHide change or clear the event between calls. The
// result is empty when there is no event, so callers test it first.
Maybe<AfkEventData> CurrentEvent() {
    return AfkEventController::Instance().Data();
}

// The old handler is cleared even when no new one is given. Otherwise a button that moves to the
// Preparing page, which passes an empty action, would still do what its former page did.
void SetEventButton(ui::AfkSystem::UI_BtnAfkEvent& button, EventButton page, Action onClick) {
    button.m_CtrlState->SetSelectedIndex(page);
    button.OnClick().Clear();
    if (onClick) button.OnClick().Set(std::move(onClick));
}

} // namespace

AfkEventView::AfkEventView() : requests_(std::make_unique<Requests>()) {}
AfkEventView::~AfkEventView() = default;

// Opens nothing when there is no event, so callers needn't ask first.
void AfkEventView::Show() {
    if (CurrentEvent()) UIManager::Instance().Show<AfkEventView>();
}

void AfkEventView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::AfkSystem::UI_AfkEventWnd>();
    main_->m_BtnClose->OnClick().Set(Bind<&AfkEventView::CloseSelf>(this));
    // Both buttons only change pages of the tip. OnShow puts the pages back to tip shown, details
    // hidden, so what the player chose here lasts for one showing.
    main_->m_Tip->m_BtnDetail->OnClick().Set(
        Bind(this, [this] { main_->m_Tip->m_CtrlShowDetail->SetSelectedIndex(1); }));
    main_->m_Tip->m_BtnClose->OnClick().Set(Bind(this, [this] { main_->m_CtrlShowTip->SetSelectedIndex(0); }));
}

void AfkEventView::OnShow() {
    // The blur is renewed by command when the opening transition has ended. Other views that
    // listen for RefreshBlurWnd, such as AfkMainView, renew theirs as well.
    main_->m_show->Play(Shown().Guard([] { AfkController::Instance().SendCmd(UICMD::RefreshBlurWnd); }));
    // Needs no announcement afterwards.
    if (AfkEventController& events = AfkEventController::Instance(); !events.HasShowedAfkEvent()) {
        // The mark is set before the command goes out, so a listener already finds the event
        // shown. AfkMainView::TryTriggerEvent tests the same mark and then skips the announcement.
        events.SetAfkDataShowed();
        events.SendCmd(UICMD::AFKEventStateChange);
    }
    main_->m_CtrlShowTip->SetSelectedIndex(1);
    main_->m_Tip->m_CtrlShowDetail->SetSelectedIndex(0);
    Refresh();
    // A running event without fights left is given up without the question that AbandonEvent asks.
    // Refresh has filled the window by then, and the reply redraws it with the outcome.
    if (const auto event = CurrentEvent(); event && event->Status == State::Running && event->RemainingFights() <= 0)
        RequestAbandonEvent();
}

void AfkEventView::OnHide() {
    // Assigning an empty subscription ends each timer, so none of them writes into the window or
    // calls Refresh while it is hidden.
    for (Subscription* timer : {&waiting_, &nextEvent_, &dots_}) *timer = {};
    effect_.Clear();
    // A running event is kept for the next opening. One that has ended is dropped only here, so
    // that its result can be read for as long as the window is up.
    if (const auto event = CurrentEvent(); event && event->Status != State::Running)
        AfkEventController::Instance().ClearAfkData();
}

void AfkEventView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::RefreshBlurWnd) return;
    UIManager::Instance().Close<BlurEffectView>();
    TryShowBlur();
}

// The next event is fetched while the window closes, so that a refusal can't keep it open.
void AfkEventView::CloseSelf() {
    const auto event = CurrentEvent();
    // Worked out before closing, since OnHide clears an event that has ended and the question
    // could no longer be answered afterwards.
    const bool isNextDue = event && event->Status != State::Running && event->IsRefreshImmediately();
    FGUIBase::CloseSelf();
    if (isNextDue)
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAutoCombatEvent);
}

void AfkEventView::Refresh() {
    const auto event = CurrentEvent();
    if (!event) return;
    using namespace UiToolkitExtension;
    Set(main_->m_TxtTitle, event->Title());
    Set(main_->m_TxtDesc, event->Desc());
    Set(main_->m_TxtTextSuccesOrFail, event->EndText());
    main_->m_LoaderDecPic->SetUrl(UiFormatExtension::IconUrl(event->DescPic()));
    RefreshRewardList(*event);
    RefreshButton(*event);
    // The count never shows below zero: a remainder of -1 appears as 0. OnShow tests the unclamped
    // value.
    RefreshValue(main_->m_TxtRemainCount, "count", std::max(0, event->RemainingFights()));
    RefreshValue(main_->m_TxtExpectTime, "time", TimeFormulateHelper::TimeFormulate1(event->Define.ConsumeTime));
    // The states are bit flags, so one mask covers both hard states in which a fight can be
    // started. In the others the effect is removed, which matters when a redraw follows a change
    // of state.
    if (event->CurrentEventState() & (State::ProcessHard | State::RetryHard))
        effect_.Loop(main_->m_Fx, "UEF_AfkEvent_00");
    else
        effect_.Clear();
    ui::AfkSystem::RefreshEventTip(*main_->m_Tip);
    RefreshController(*event);
    RefreshCountdowns(*event);
}

// The rewards aren't stored in the event but gathered from the progress quests of its level. An
// unknown level gives an empty list, and a quest without data is passed over.
void AfkEventView::RefreshRewardList(const AfkEventData& event) {
    struct Reward {
        Ref<StuffData> stuff;
        bool isRewarded;
    };
    std::vector<Reward> rewards;
    const auto level = battle::ConfigData().GetLevelByID(event.LevelID());
    for (const int32_t questID : level ? level->ProgressQuestID : config::List<int32_t>())
        if (const auto quest = QuestController::Instance().GetQuestData(questID))
            for (const Ref<StuffData>& stuff : quest->GetRewards())
                rewards.push_back({stuff, quest->State() == config::QuestState::Rewarded});
    // false sorts before true, so rewards still to be won come first, and the stable sort keeps
    // the quest order within both halves. With A received and B and C open, the list reads B, C,
    // A.
    std::ranges::stable_sort(rewards, {}, &Reward::isRewarded);
    main_->m_ComEventReward->m_CtrlDifficulty->SetSelectedIndex(event.IsHard);
    FillList<ui::Element>(main_->m_ComEventReward->m_ListReward, rewards,
                          [](ui::Element& cell, const Reward& reward) {
                              GeneralStuffShow::RefreshAsReward(&cell, reward.stuff.Get(),
                                                                {.isReceived = reward.isRewarded});
                          },
                          {.url = GeneralStuffShow::GetRewardComponentURL()});
}

// The first fight has a single button, m_BtnEvent1_1, while retrying, waiting and continuing use
// the pair m_BtnEvent1 and m_BtnEvent2. RefreshController switches between the two layouts by the
// same states, so a new state has to be added in both methods.
void AfkEventView::RefreshButton(const AfkEventData& event) {
    const Action fight = Bind<&AfkEventView::StartAFKLevel>(this);
    const Action abandon = Bind<&AfkEventView::AbandonEvent>(this);
    // Dropped before the state is looked at, so the dots stop once the waiting is over and a
    // redraw during the wait doesn't leave the old timer running.
    dots_ = {};
    switch (event.CurrentEventState()) {
    case State::ProcessEasy:
    case State::ProcessHard: SetEventButton(*main_->m_BtnEvent1_1, FightNow, fight); break;
    case State::RetryEasy:
    case State::RetryHard:
        SetEventButton(*main_->m_BtnEvent1, FightAgain, fight);
        SetEventButton(*main_->m_BtnEvent2, LeaveIt, abandon);
        break;
    case State::StartHard:
        SetEventButton(*main_->m_BtnEvent1, ExploreOn, Bind<&AfkEventView::ContinueHardLevel>(this));
        SetEventButton(*main_->m_BtnEvent2, LeaveItForGood, abandon);
        break;
    case State::WaitingHard: {
        SetEventButton(*main_->m_BtnEvent1, Preparing, {});
        SetEventButton(*main_->m_BtnEvent2, LeaveItForGood, abandon);
        // One dot more every half second, up to five.
        const auto step = [this, count = 0]() mutable {
            // The remainder makes count run 1, 2, 3, 4, 5, 0 and round again, so five dots are
            // followed by a step with none.
            count = (count + 1) % 6;
            UiToolkitExtension::RefreshValue(main_->m_BtnEvent1->m_TxtState2, "dots",
                                             std::string(static_cast<size_t>(count), '.'));
        };
        // The first tick comes only after half a second; until then the text must not keep dots
        // from an earlier run.
        UiToolkitExtension::RefreshValue(main_->m_BtnEvent1->m_TxtState2, "dots", std::string());
        dots_ = TimeEventController::Every(0.5f, Bind(this, step));
        break;
    }
    default: break;
    }
}

void AfkEventView::RefreshCountdowns(const AfkEventData& event) {
    const State::EventState state = event.CurrentEventState();
    const Action refresh = Bind<&AfkEventView::Refresh>(this);
    // Both are dropped before either is started, so a redraw leaves no countdown of an earlier
    // state. When one ends it calls Refresh, which reads the state again and sets up whatever that
    // needs.
    waiting_ = {};
    nextEvent_ = {};
    if (state == State::WaitingHard)
        waiting_ =
            Countdown::Run(main_->m_TxtRemainTime, event.HardLevelTime(), {.variable = "time", .onEnd = refresh});
    if (state & (State::Success | State::Fail))
        nextEvent_ = Countdown::Run(main_->m_TxtNextRefreshTime, event.NextRefreshTime(),
                                    {.variable = "time", .onEnd = refresh});
}

void AfkEventView::RefreshController(const AfkEventData& event) {
    const State::EventState state = event.CurrentEventState();
    const auto isAny = [state](int states) { return (state & states) != 0; };
    // Page 0 is for the two easy states alone. The others, success and failure among them, get
    // page 1.
    main_->m_CtrlDifficulty->SetSelectedIndex(!isAny(State::ProcessEasy | State::RetryEasy));
    main_->m_CtrlButtonState->SetSelectedIndex(!isAny(State::ProcessEasy | State::ProcessHard));
    main_->m_CtrlState->SetSelectedIndex(state == State::Success ? 1 : state == State::Fail ? 2 : 0);
    main_->m_CtrlRefreshType->SetSelectedIndex(event.IsRefreshImmediately());
    // The hard states are tested before the number of fights. With FightCount 2, a retry gives
    // page 1, but WaitingHard still gives 2; a retry with FightCount 0 gives 0.
    main_->m_CtrlRemainType->SetSelectedIndex(state == State::WaitingHard ? 2
                                              : state == State::StartHard ? 3
                                              : event.FightCount > 0      ? 1
                                                                          : 0);
}

// --- what the player can do

void AfkEventView::StartAFKLevel() {
    // A negative LevelIndex means no level can be looked up, so nothing is started. The event's
    // own seed goes along with the request.
    if (const auto event = CurrentEvent(); event && event->LevelIndex >= 0)
        AdventureController::Instance().RequestStartFight(event->LevelID(), event->RandomSeed);
}

void AfkEventView::ContinueHardLevel() {
    const auto apply = [this](const auto& reply) {
        // A refusal, or a reply without an event, leaves the controller and the window as they
        // are. Otherwise the controller is updated first, because Refresh reads from there.
        if (!reply || !reply->AutoCombatEvent) return;
        AfkEventController::Instance().RefreshAfkEventData(*reply->AutoCombatEvent);
        Refresh();
    };
    requests_->Ask<protocol::MessageID::AutoCombatNextLevel>({}, apply, {.failureLog = "请求继续探索事件失败"});
}

void AfkEventView::AbandonEvent() {
    // Only the confirmed answer reaches RequestAbandonEvent. OnShow calls that method directly
    // when no fights are left.
    MessageBoxView::Show(config::MessageType::AbandonAfkEvent, Shown().Guard([this] { RequestAbandonEvent(); }));
}

void AfkEventView::RequestAbandonEvent() {
    const auto apply = [this](const auto& reply) {
        if (!reply) return;
        // The event is given up locally only after the request has succeeded, so a refused one can
        // be tried again.
        AfkEventController::Instance().GiveUp();
        Refresh();
    };
    requests_->Ask<protocol::MessageID::AutoCombatGiveUp>({}, apply, {.failureLog = "放弃自动派遣战斗失败"});
}

// --- the animation

void AfkEventAnimWnd::Show(Action onShowEnd) {
    // The action travels as the window's first parameter; OnShow takes it back with
    // Param<Action>(0).
    UIManager::Instance().Show<AfkEventAnimWnd>(std::move(onShowEnd));
}

void AfkEventAnimWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::AfkSystem::UI_AfkEventAnimWnd>();
}

void AfkEventAnimWnd::OnShow() {
    // Without the main view there is no scene to announce the event in. The window then closes
    // without calling onShowEnd, so the event isn't marked as shown and can be announced later.
    if (!UIManager::Instance().IsOpen<AfkMainView>()) return CloseSelf();
    main_->m_CtrlShowAFKEventAnim->SetSelectedIndex(1);
    // The action is copied into the callback when the animation starts. It can therefore still be
    // called after CloseSelf, when this window is already on its way out.
    main_->m_EventAnim->m_show->Play(Shown().Guard([this, onShowEnd = Param<Action>(0)] {
        main_->m_CtrlShowAFKEventAnim->SetSelectedIndex(0);
        CloseSelf();
        if (onShowEnd) onShowEnd();
    }));
}

} // namespace client
