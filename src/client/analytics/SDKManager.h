// The analytics hub: hands each event to the recorders of its channel, and reports first-only events once per
// installation. Features normally use the generated EventTracker instead:
//
//   EventTracker::TrackOpenPauseUI(lifeRate);           client/analytics/EventTracker.h
#pragma once

#include "client/analytics/IEventRecorder.h"
#include "engine/core/Singleton.h"

#include <memory>

namespace client {

class SDKManager final : public engine::Singleton<SDKManager, engine::InClient> {
public:
    void AddEventRecorder(std::shared_ptr<IEventRecorder> recorder);
    // Returns the first recorder of this type, or null.
    template <class T>
    T* TryGetEventRecorder() const {
        for (const auto& recorder : eventRecorderList_)
            if (T* found = dynamic_cast<T*>(recorder.get())) return found;
        return nullptr;
    }

    // These reach every recorder, whatever its channel.
    void CalibrateTime(int64_t serverMilliseconds);
    void Login(const std::string& playerID);
    void Logout(const std::string& playerID);
    void OnEvent(std::string_view eventID, std::span<const base::Value> args = {});
    void UserSet(const EventProperties& data);
    void UserSetOnce(const EventProperties& data);
    void UserAdd(const EventProperties& data);

    void TrackEvent(const EventRecord& record);
    void StartTimeEvent(const EventRecord& record);
    // An event that isn't in the event table; only an ISimpleEventLogger receives it.
    void LogEvent(SDKChannel channel, std::string_view eventName, const EventProperties& values,
                  bool isOnlyRecordFirst);

    static bool HasEventDataTracked(std::string_view eventName);
    static void SetEventDataTracked(std::string_view eventName, bool tracked);

private:
    template <class Send>
    void Deliver(std::string_view operation, const EventDefinition& event, Send send);

    std::vector<std::shared_ptr<IEventRecorder>> eventRecorderList_;
};

} // namespace client
