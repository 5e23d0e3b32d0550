// Connects the analytics hub to one analytics service. Operations that a service lacks do nothing.
#pragma once

#include "base/Value.h"
#include "client/analytics/EventRecord.h"

namespace client {

class IEventRecorder {
public:
    virtual ~IEventRecorder() = default;

    virtual SDKChannel Channel() const = 0;
    virtual std::string_view SDKName() const = 0;
    virtual void Init() {}
    virtual void CalibrateTime(int64_t /* serverMilliseconds */) {}
    virtual void Login(const std::string& /* playerID */) {}
    virtual void Logout(const std::string& /* playerID */) {}
    virtual void OnEvent(std::string_view /* eventID */, std::span<const base::Value> /* args */) {}
    virtual void UserSet(const EventProperties&) {}
    virtual void UserSetOnce(const EventProperties&) {}
    virtual void UserAdd(const EventProperties&) {}
    virtual void TrackEvent(const EventRecord& record) = 0;
    // The next event of this name carries the time that has passed.
    virtual void StartTimeEvent(const EventRecord&) {}
};

// A recorder that also accepts events which aren't in the event table.
class ISimpleEventLogger {
public:
    virtual ~ISimpleEventLogger() = default;
    virtual void LogEvent(std::string_view eventName, const EventProperties& values) = 0;
};

} // namespace client
