/*
 * Runs named timers on one clock, now_, which moves forward in the input phase. A running record
 * holds the clock reading at its start and a paused one its elapsed time, so pausing and resuming
 * convert between the two. Starting or resuming a timer, or pausing a running one, also makes it
 * the current one, apart from TimeSinceEnterRoom. An application pause stops all timers, and they
 * stay so until they are resumed.
 */
#include "client/run/tracking/TimeRecorder.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/session/SessionEvents.h"
#include "framework/event/EventDispatcher.h"
#include "platform/loop/Loop.h"
#include "platform/time/Time.h"

#include <algorithm>

namespace client {

namespace {

constexpr float LongestStep = 1.0f / 3; // seconds of a frame; the battle leaves out the rest, too

} // namespace

void TimeRecorder::OnInitialize() {
    scope_.Add(EventDispatcher::Listen(EventDef::OnApplicationPause, [this](bool isPaused) {
        if (isPaused) PauseAll();
    }));
    // A frame of 2 seconds moves the clock by only a third of a second, so a stall hardly counts.
    scope_.Add(Loop::On(Phase::Input, [this] { now_ += std::min(Time::UnscaledDelta(), LongestStep); }));
}

void TimeRecorder::SetCurrentRecordKey(const std::string& key) {
    if (key == TimeRecorderKey::TimeSinceEnterRoom) return;
    if (!currentRecordKey_.empty() && currentRecordKey_ != key)
        GAME_LOG_T(LogTag::TimeRecorder, "计时器停止工作：{0}", currentRecordKey_);
    currentRecordKey_ = key;
    GAME_LOG_T(LogTag::TimeRecorder, "当前正在工作中的计时器：{0}", key);
}

void TimeRecorder::StartRecord(const std::string& key, bool removeExist, bool startNow) {
    if (records_.Contains(key) && !removeExist) return GAME_WARNING("重复创建时间记录：{0}", key);
    records_.Remove(key);
    GAME_LOG_T(LogTag::TimeRecorder, "[TimeRecorder:StartRecord] {0} : {1}", key, now_);
    SetCurrentRecordKey(key);
    // Without startNow the record is unstarted but already current, so ResumeAll starts it too.
    records_.Add(key, startNow ? Record{now_, RecordState::Running} : Record{});
}

float TimeRecorder::EndRecord(const std::string& key) {
    const Record* record = records_.Find(key);
    if (!record || !record->IsStarted()) return -1;
    const float elapsed = GetRecordTime(key);
    GAME_LOG_T(LogTag::TimeRecorder, "[TimeRecorder:EndRecord] {0} : {1}", key, elapsed);
    records_.Remove(key);
    if (key != TimeRecorderKey::TimeSinceEnterRoom) SetCurrentRecordKey("");
    return elapsed;
}

float TimeRecorder::PauseRecord(const std::string& key) {
    if (Record* record = records_.Find(key); record && record->state == RecordState::Running) {
        SetCurrentRecordKey(key);
        *record = {now_ - record->time, RecordState::Paused};
    }
    return GetRecordTime(key);
}

void TimeRecorder::ResumeRecord(const std::string& key) {
    SetCurrentRecordKey(key);
    // An unstarted timer holds -1, which max turns into a start from 0. With 30 elapsed and the
    // clock at 80, the start becomes 50, so at 85 the timer reads 35.
    if (Record* record = records_.Find(key); record && record->state == RecordState::Paused)
        *record = {now_ - std::max(0.0, record->time), RecordState::Running};
}

float TimeRecorder::GetRecordTime(const std::string& key) const {
    const Record record = records_.GetOr(key);
    return static_cast<float>(record.state == RecordState::Running ? now_ - record.time : record.time);
}

TimeRecorder::RecordState TimeRecorder::GetRecordState(const std::string& key) const {
    return records_.GetOr(key).state;
}

void TimeRecorder::PauseAll() {
    for (const auto& [key, record] : records_) PauseRecord(key);
}

void TimeRecorder::ResumeAll() {
    ResumeRecord(TimeRecorderKey::TimeSinceEnterRoom);
    // Copied because ResumeRecord assigns to currentRecordKey_, the string its key would otherwise
    // refer to.
    if (!currentRecordKey_.empty()) ResumeRecord(std::string(currentRecordKey_));
}

} // namespace client
