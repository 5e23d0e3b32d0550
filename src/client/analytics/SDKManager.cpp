/*
 * Passes analytics calls on to the registered recorders, in the order in which they were added.
 * User and session calls simply loop over the whole list. Events go through Deliver, which picks
 * recorders by channel and holds back first-only events that were already reported. The flags for
 * those live in the EventTrackData archive, which is saved after every change, so they outlast the
 * session.
 */
#include "client/analytics/SDKManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/archive/EventTrackData.h"
#include "client/debug/LogTag.h"

#include <algorithm>

namespace client {

void SDKManager::AddEventRecorder(std::shared_ptr<IEventRecorder> recorder) {
    // Compares pointers, so this rejects the same object added twice but not a second recorder of
    // the same type. The rejected one isn't initialized again.
    if (std::ranges::find(eventRecorderList_, recorder) != eventRecorderList_.end())
        return EngineLog::Error("重复的SDK: " + std::string(recorder->SDKName()));
    // Init runs before the recorder joins the list, so no event can reach it through the hub
    // uninitialized.
    recorder->Init();
    eventRecorderList_.push_back(std::move(recorder));
}

void SDKManager::CalibrateTime(int64_t serverMilliseconds) {
    for (const auto& recorder : eventRecorderList_) recorder->CalibrateTime(serverMilliseconds);
}

void SDKManager::Login(const std::string& playerID) {
    for (const auto& recorder : eventRecorderList_) recorder->Login(playerID);
}

void SDKManager::Logout(const std::string& playerID) {
    for (const auto& recorder : eventRecorderList_) recorder->Logout(playerID);
}

void SDKManager::OnEvent(std::string_view eventID, std::span<const Value> args) {
    for (const auto& recorder : eventRecorderList_) recorder->OnEvent(eventID, args);
}

void SDKManager::UserSet(const EventProperties& data) {
    for (const auto& recorder : eventRecorderList_) recorder->UserSet(data);
}

void SDKManager::UserSetOnce(const EventProperties& data) {
    for (const auto& recorder : eventRecorderList_) recorder->UserSetOnce(data);
}

void SDKManager::UserAdd(const EventProperties& data) {
    for (const auto& recorder : eventRecorderList_) recorder->UserAdd(data);
}

// Shared path of the three event operations; `send` is called once for each recorder that has a
// channel bit in common with the event. For a first-only event, the first call sends and stores
// the flag, and the second logs a note and returns before the loop. The flag is keyed by the event
// name alone.
template <class Send>
void SDKManager::Deliver(std::string_view operation, const EventDefinition& event, Send send) {
    if (event.isOnlyRecordFirst && HasEventDataTracked(event.name))
        return GAME_LOG_T(LogTag::SDKEvent, "[{0}] {1} 被标记为首次上报，且已上报过", operation, event.name);
    for (const auto& recorder : eventRecorderList_)
        if (HaveCommonBit(recorder->Channel(), event.channel)) send(*recorder);
    if (!event.isOnlyRecordFirst) return;
    GAME_LOG_T(LogTag::SDKEvent, "[{0}] {1} 被标记为首次上报，第一次上报", operation, event.name);
    // Set after the loop, and only for first-only events, so ordinary events never touch the
    // archive.
    SetEventDataTracked(event.name, true);
}

void SDKManager::TrackEvent(const EventRecord& record) {
    Deliver("TrackEvent", {record.Name, record.Channel, record.IsOnlyRecordFirst},
            [&](IEventRecorder& recorder) { recorder.TrackEvent(record); });
}

void SDKManager::StartTimeEvent(const EventRecord& record) {
    Deliver("StartTimeEvent", {record.Name, record.Channel, record.IsOnlyRecordFirst},
            [&](IEventRecorder& recorder) { recorder.StartTimeEvent(record); });
}

void SDKManager::LogEvent(SDKChannel channel, std::string_view eventName, const EventProperties& values,
                          bool isOnlyRecordFirst) {
    Deliver("LogEvent", {eventName, channel, isOnlyRecordFirst}, [&](IEventRecorder& recorder) {
        // The two interfaces are unrelated, so the cast asks the actual object whether it
        // implements both. A recorder on the right channel that doesn't is skipped.
        if (auto* logger = dynamic_cast<ISimpleEventLogger*>(&recorder)) logger->LogEvent(eventName, values);
    });
}

bool SDKManager::HasEventDataTracked(std::string_view eventName) {
    const auto& flags = EventTrackData::Instance().FirstTrackFlags;
    const auto* flag = flags.Find(std::string(eventName));
    // A name without an entry counts as not yet tracked.
    return flag && *flag;
}

void SDKManager::SetEventDataTracked(std::string_view eventName, bool tracked) {
    EventTrackData& data = EventTrackData::Instance();
    // Creates the entry if the name is new. The change must come before Save, which writes this
    // object.
    data.FirstTrackFlags[std::string(eventName)] = tracked;
    GAME_LOG_T(LogTag::SDKEvent, "[Save] 保存SDK记录数据, EventTrackData: {0}", data.ToString());
    Archive::Save(data);
}

} // namespace client
