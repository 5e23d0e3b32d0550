/*
 * Refresh binds the item to a quest, ends the running countdown and writes the text. It then
 * either plays the effect, whose hooks show the outcome at the end, or sets the state page at once
 * and subscribes to the quest events. The listeners compare an event's id with the quest held at
 * that moment, so one set of subscriptions serves a pooled item through all its tasks. The room
 * variant writes the text again with a room count, or starts a countdown that lives in timeLimit_.
 */
#include "client/ui/battle/hud/DPTaskItem.h"

#include "client/features/progress/quests/QuestController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/ui/battle/hud/QuestProgressText.h"
#include "config/enums/QuestConditionType.h"
#include "config/enums/QuestState.h"
#include "config/records/QuestCondition.h"
#include "config/records/QuestDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/time/Waits.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_DPTaskItem)

namespace {

enum TaskPage { TaskRunning, TaskCompleted, TaskFailed };

// The run's own list comes first; the controller is asked only if the id is not in it.
Ref<client::QuestData> FindRunQuest(int32_t id) {
    for (const Ref<client::QuestData>& quest : client::RogueLikeGame::Instance().GetDpQuestList())
        if (quest->ID == id) return quest;
    return Ref<client::QuestData>(client::QuestController::Instance().GetQuestData(id));
}

// Relies on the order of the enum: each state after Process counts as done.
bool IsTaskDone(const client::QuestData& quest) {
    return quest.State() > config::QuestState::Process;
}

std::string TaskDescription(const client::QuestData& quest) {
    return quest.QuestCfg() ? framework::LocalizedStr(quest.QuestCfg()->DecText) : "";
}

// Shrinks the hundredths of "(00:23:37)", which would look like 23 minutes otherwise.
std::string WithSmallHundredths(const std::string& time) {
    // In "(00:23:37)" the last colon is at index 6, so "(00:23" stays, ":37" goes between the tags
    // and ")" follows. The text must contain a colon, because substr throws if rfind finds none.
    const size_t hundredths = time.rfind(':');
    return time.substr(0, hundredths) + "[size=16]" + time.substr(hundredths, 3) + "[/size]" +
           time.substr(hundredths + 3);
}

// The callback is emptied before it runs, so it can set a new one for later without having it
// wiped afterwards.
void CallOnce(Action& callback) {
    if (const Action call = std::exchange(callback, {})) call();
}

} // namespace

void UI_DPTaskItem::Dispose() {
    // The countdown and the listeners write to the child controls, so both end before the base
    // disposes of them.
    timeLimit_.End();
    listeners_.End();
    UI_DPTaskItemBase::Dispose();
}

// The effect path returns early: both callbacks stay in place for its hooks, and a first
// subscription waits for a refresh without the effect.
void UI_DPTaskItem::Refresh(int32_t questID, bool playEffect) {
    if (IsDisposed()) return;
    // The countdown reads questData_ on each pass, so it has to end before the quest is exchanged.
    timeLimit_.End();
    m_CtrlShowTime->SetSelectedIndex(0);
    questData_ = FindRunQuest(questID);
    RfsProgress();
    if (playEffect) return PlayEffect();
    m_in->Stop(); // a pooled item may still be playing for another task
    NextDpShow = DisappearAll = {};
    RfsCtrlIsCompleted();
    // Registering again on a later refresh would run each reaction twice for one event.
    if (!std::exchange(isRegistered_, true)) Subscribe();
}

void UI_DPTaskItem::RefreshForCurRoomType(int32_t questID) {
    Refresh(questID, false);
    if (!IsDisposed()) RfsCurRoomProgress();
}

void UI_DPTaskItem::PlayEffect() {
    // The running page stays up while the item slides in, even if the quest is already done or
    // failed; the "End" hook turns it.
    m_CtrlIsCompleted->SetSelectedIndex(TaskRunning);
    m_in->SetHook("NextShow", [this] { CallOnce(NextDpShow); });
    m_in->SetHook("End", [this] { ShowOutcome(); });
    m_in->SetHook("DisappearAll", [this] { CallOnce(DisappearAll); });
    m_in->Play();
}

// Completion wins over failure, and a task that is neither keeps the running page.
void UI_DPTaskItem::ShowOutcome() {
    if (IsTaskDone(*questData_)) {
        m_light->Play();
        m_CtrlIsCompleted->SetSelectedIndex(TaskCompleted);
    } else if (questData_->IsFail) {
        m_CtrlIsCompleted->SetSelectedIndex(TaskFailed);
    }
    m_TxtDesc->SetStrikethrough(questData_->IsFail);
}

void UI_DPTaskItem::Subscribe() {
    namespace EventDef = framework::EventDef;
    const auto listen = [this](const auto& event, Action react) {
        listeners_.Add(framework::EventDispatcher::Listen(event, [this, react](int32_t id) {
            if (Parent() && IsVisible() && id == questData_->ID) react();
        }));
    };
    // A plain refresh has emptied both callbacks before this can run, so the replayed effect calls
    // nobody unless new ones were set since.
    const Action show = [this] { Refresh(questData_->ID, true); };
    listen(EventDef::DpProgressCountChanged, [this] { OnDpProgressCountChanged(); });
    listen(EventDef::DpTaskComplete, show);
    listen(EventDef::DpTaskFail, show);
    listen(EventDef::DpTaskChanged, [this] { RfsProgress(); });
}

void UI_DPTaskItem::OnDpProgressCountChanged() {
    if (client::QuestDataHelper::IsDpQuestInvalid(*questData_)) return;
    if (client::QuestDataHelper::IsDpCurRoomTypeQuest(*questData_))
        RfsCurRoomProgress();
    else
        RfsProgress();
}

void UI_DPTaskItem::RfsCtrlIsCompleted() {
    const auto define = questData_->QuestCfg();
    // A quest also counts as completed once its count is reached, even if its state has not moved
    // on: 3 of 3 closes it. Without a config record only the state decides.
    const bool isOpen = !IsTaskDone(*questData_) && (!define || questData_->Process < define->CompleteQuestCondition);
    m_CtrlIsCompleted->SetSelectedIndex(!isOpen ? TaskCompleted : questData_->IsFail ? TaskFailed : TaskRunning);
}

void UI_DPTaskItem::RfsProgress() {
    m_TxtDesc->SetStrikethrough(questData_->IsFail);
    m_TxtDesc->SetText(TaskDescription(*questData_) + client::QuestProgressText::OfTask(*questData_));
}

void UI_DPTaskItem::RfsCurRoomProgress() {
    std::string text = TaskDescription(*questData_);
    const auto condition = client::QuestDataHelper::IsDpCurRoomTypeQuest(*questData_);
    // An invalid quest, or one without a room condition, shows its bare description.
    if (condition && !client::QuestDataHelper::IsDpQuestInvalid(*questData_)) {
        timeLimit_.End();
        if (condition->InputValue1 == config::QuestConditionType::RoomFightTime)
            timeLimit_.Run(RunTimeLimit(*condition));
        else
            text += client::QuestProgressText::OfRoomCount(*questData_, *condition);
    }
    m_TxtDesc->SetText(text);
}

base::Task<> UI_DPTaskItem::RunTimeLimit(const config::QuestCondition& limit) {
    m_CtrlShowTime->SetSelectedIndex(1);
    while (Parent() && !questData_->IsFail && !IsTaskDone(*questData_)) {
        const float left = client::QuestProgressText::RoomTimeLeft(limit);
        m_TxtTime->SetText(" " + WithSmallHundredths(client::QuestProgressText::OfTime(left)));
        // The text is written before this check, so the finished time is still shown when the loop
        // ends.
        if (left == 0) break;
        co_await Seconds(0.001f); // the next frame in which game time passes
    }
}

} // namespace platform::ui::BattleInside
