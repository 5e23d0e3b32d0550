/*
 * Keeps the one idle event that the server last sent and turns its raw numbers into a state, texts
 * and deadlines. A game-data refresh reaches RefreshAfkEventData, which joins the message with its
 * config row in a new AfkEventData and, during the preparations, sets a timer for their end. The
 * state is worked out from the fields and the clock at each call, so it is never stored. Between
 * refreshes, UpdateData and GiveUp change the same object in place. AFKEventStateChange goes out
 * after the model has been written, so listeners read the new values.
 */
#include "client/features/daily/idle/AfkEvent.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/NamedSteps.h"
#include "config/Global.h"
#include "config/enums/RefreshType.h"
#include "config/records/AfkAutoCombatEventDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Request.h"
#include "protocol/Types.h"

#include <algorithm>
#include <limits>

namespace client {

MODEL(AfkEventModel)
CONTROLLER(AfkEventController)

NAMED_STEP_WITH(AfkEventController, RefreshAfkEventData, protocol::RefreshGameDataS2C) {
    // A refresh without an event leaves the current one as it is.
    if (data.AutoCombatEvent) AfkEventController::Instance().RefreshAfkEventData(*data.AutoCombatEvent);
}

using protocol::AutoCombatDifficulty;

// --- one event

AfkEventData::AfkEventData(const config::AfkAutoCombatEventDefine& define, const protocol::AutoCombatEvent& data)
    : Define(define),
      EventID(data.Id),
      IsHard(data.Difficulty == AutoCombatDifficulty::Hard),
      FightCount(data.FightTimes),
      EventStartTimestamp(data.RefreshTime),
      LevelIndex((IsHard ? define.HardLevelID : define.EasyLevelID).IndexOf(data.LevelId)),
      StartHardLevelTimestamp(data.StartTime),
      Status(data.Status),
      RandomSeed(data.RandSeed) {
    SyncProgressQuest();
}

// The order of the checks matters: a finished event ignores its difficulty, and a start time of 0
// has to be caught before the clock is asked, or 0 + ConsumeTime would count as long past. With a
// start at 1000 and a ConsumeTime of 600, the state is WaitingHard up to 1599 and ProcessHard or
// RetryHard from 1600 on.
AfkEventData::EventState AfkEventData::CurrentEventState() const {
    if (Status == Succeeded) return Success;
    if (Status != Running) return Fail;
    if (!IsHard) return FightCount == 0 ? ProcessEasy : RetryEasy;
    if (StartHardLevelTimestamp == 0) return StartHard;
    if (TimeController::Instance().GetGameTime() < HardLevelTime()) return WaitingHard;
    return FightCount == 0 ? ProcessHard : RetryHard;
}

std::string AfkEventData::Title() const {
    const EventState state = CurrentEventState();
    // The states are single bits, so one mask can test for several of them.
    const auto& texts = state & (Success | Fail) ? Define.FinalDecTitle
                        : IsHard                 ? Define.HardDecTitle
                                                 : Define.EasyDecTitle;
    return LocalizedStr(texts.Get(LevelIndex));
}

std::string AfkEventData::Desc() const {
    switch (CurrentEventState()) {
    case ProcessEasy: return LocalizedStr(Define.EasyDecTextEnd.Get(LevelIndex));
    case RetryEasy: return LocalizedStr(Define.EasyDecTextRetry.Get(LevelIndex));
    case StartHard:
    case WaitingHard: return LocalizedStr(Define.HardDecTextStart.Get(LevelIndex));
    case ProcessHard: return LocalizedStr(Define.HardDecTextEnd.Get(LevelIndex));
    case RetryHard: return LocalizedStr(Define.HardDecTextRetry.Get(LevelIndex));
    default: return EndText();
    }
}

std::string AfkEventData::EndText() const {
    return LocalizedStr((Status == Succeeded ? Define.DecTextSuccess : Define.DecTextFail).Get(LevelIndex));
}
std::string AfkEventData::DescPic() const {
    return std::string(Define.DecPic.Get(LevelIndex));
}
// Once the event is over, this gives the easy level, even if the hard fight ended it. One
// LevelIndex serves both lists, so a row's easy and hard levels have to stand in the same order.
int32_t AfkEventData::LevelID() const {
    return (IsHard && Status == Running ? Define.HardLevelID : Define.EasyLevelID).Get(LevelIndex);
}
// Counts the retries after the first fight: a limit of 2 allows three fights in all.
int32_t AfkEventData::MaxRetryCount() const {
    return IsHard && Status == Running ? Define.HardRetryLimit : Define.EasyRetryLimit;
}
int64_t AfkEventData::HardLevelTime() const {
    return StartHardLevelTimestamp + Define.ConsumeTime;
}

// Takes the earliest of the configured refreshes after the event's start. Without any configured
// type the result is the largest int64, so IsRefreshImmediately stays false.
int64_t AfkEventData::NextRefreshTime() const {
    using enum config::RefreshType;
    int64_t earliest = std::numeric_limits<int64_t>::max();
    for (const config::RefreshType type : config::Global::Define()->AutoCombatEventRefreshType) {
        // Weeks and months begin at the hour in which the game's day does. Their answer is in logic time.
        const bool isClock = type == Hourly || type == Daily_4 || type == Daily_18;
        // With a PassDayTiming of 4, a weekly or monthly answer moves by 14400 seconds.
        const int64_t shift = isClock ? 0 : int64_t{TimeController::Instance().PassDayTiming()} * 3600;
        const int64_t next = TimeUtility::GetNextRefreshTimeByRefreshTypeAndTime(type, EventStartTimestamp);
        earliest = std::min(earliest, next + shift);
    }
    return earliest;
}

bool AfkEventData::IsRefreshImmediately() const {
    return TimeController::Instance().GetGameTime() >= NextRefreshTime();
}

// Covers the levels of both difficulties, not just the current one. It runs from the constructor,
// so each accepted refresh asks again. Levels without a config row are skipped.
void AfkEventData::SyncProgressQuest() const {
    QuestController::IDs quests;
    for (const auto* levels : {&Define.EasyLevelID, &Define.HardLevelID})
        for (const int32_t levelID : *levels)
            if (const auto level = battle::ConfigData().GetLevelByID(levelID))
                quests.insert(quests.end(), level->ProgressQuestID.begin(), level->ProgressQuestID.end());
    if (!quests.empty()) QuestController::Instance().RequestSyncQuest(quests);
}

// --- the current event

void AfkEventModel::ArchiveFields(ArchiveWalk& walk) {
    // Table, key and type have to match those in SetAfkDataShowed, or the saved mark won't be
    // found again. The event itself isn't archived, as the server sends it.
    walk.Object(AfkEventShowData, "AfkEventShowData", ArchiveTableName::AfkModel, ArchiveType::Player);
}

bool AfkEventController::HasAfkEvent() const {
    return Data() && Data()->Status == AfkEventData::Running;
}

// The start time is compared as well as the id, so the same event coming round again counts as
// unseen. HasAfkEvent goes first because the comparison dereferences Data().
bool AfkEventController::HasShowedAfkEvent() const {
    return !HasAfkEvent() || model_->AfkEventShowData ==
                                 AfkEventModel::AfkEventShowTriggerData{Data()->EventID, Data()->EventStartTimestamp};
}

bool AfkEventController::HasAfkEventRedPoint() const {
    return Data() && Data()->CurrentEventState() & (AfkEventData::ProcessEasy | AfkEventData::RetryEasy |
                                                    AfkEventData::StartHard | AfkEventData::ProcessHard);
}

void AfkEventController::SetAfkDataShowed() {
    if (!Data()) return;
    model_->AfkEventShowData = {Data()->EventID, Data()->EventStartTimestamp};
    Archive::SaveObject(model_->AfkEventShowData, ArchiveTableName::AfkModel, "AfkEventShowData", ArchiveType::Player);
}

void AfkEventController::ClearAfkData() {
    model_->AfkEventShowData = {};
    model_->Data = nullptr;
    SendCmd(UICMD::AFKEventStateChange);
}

// An id that the config doesn't know leaves the former event in place. AfkEventData keeps a
// reference to the row, not a copy.
void AfkEventController::RefreshAfkEventData(const protocol::AutoCombatEvent& resultAutoCombatEvent) {
    const auto define = battle::ConfigData().GetAfkAutoCombatEventByID(resultAutoCombatEvent.Id);
    if (!define) return;
    model_->Data = Make<AfkEventData>(*define, resultAutoCombatEvent);
    preparations_ = {};
    // The timer changes no data: by then the clock alone has moved the state on, and the views
    // only need to be told to look again.
    if (Data()->CurrentEventState() == AfkEventData::WaitingHard)
        preparations_ = TimeEventController::At(Data()->HardLevelTime(),
                                                Bind(this, [this] { SendCmd(UICMD::AFKEventStateChange); }));
    SendCmd(UICMD::AFKEventStateChange);
}

void AfkEventController::UpdateData(bool passedLevel) {
    const auto data = Data();
    if (!data) return;
    if (passedLevel) {
        data->FightCount = 0;
        // IsHard still tells which fight was won, so it must be read before the next line sets it.
        // Winning the easy fight leaves the event running and moves it to the hard one.
        if (data->IsHard) data->Status = AfkEventData::Succeeded;
        data->IsHard = true;
    } else {
        data->FightCount++;
        // With a limit of 2, the first two defeats leave a retry and the third (2 < 3) fails the
        // event.
        if (data->MaxRetryCount() < data->FightCount) data->Status = AfkEventData::Failed;
    }
    SendCmd(UICMD::AFKEventStateChange);
}

// Marks only the client's copy; no request is sent from here.
void AfkEventController::GiveUp() {
    if (!Data()) return;
    Data()->Status = AfkEventData::Failed;
    SendCmd(UICMD::AFKEventStateChange);
}

} // namespace client
