// The recorder of almost all events. It appends them to a local file, one JSON object per line:
//
//   {"type":"track","event":"event_c_open_pause_ui","time":1767225600000,"app_id":"...","distinct_id":"...",
//    "account_id":"...","duration":1.5,"properties":{...}}
//
// "time" is in server milliseconds once the clock is calibrated; only timed events have a "duration", in seconds.
#pragma once

#include "base/OwnerScope.h"
#include "client/analytics/IEventRecorder.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <map>

namespace client {

class EventLogRecorder final : public IEventRecorder {
public:
    static std::filesystem::path File();

    ~EventLogRecorder() override;

    SDKChannel Channel() const override { return SDKChannel::EventLog; }
    std::string_view SDKName() const override { return "EventLog"; }
    void Init() override;
    void CalibrateTime(int64_t serverMilliseconds) override;
    void Login(const std::string& playerID) override;
    void Logout(const std::string& playerID) override;
    void OnEvent(std::string_view eventID, std::span<const base::Value> args) override;
    void UserSet(const EventProperties& data) override { Write("user_set", {}, data); }
    void UserSetOnce(const EventProperties& data) override { Write("user_set_once", {}, data); }
    void UserAdd(const EventProperties& data) override { Write("user_add", {}, data); }
    void TrackEvent(const EventRecord& record) override { Write("track", record.Name, record.Properties); }
    void StartTimeEvent(const EventRecord& record) override;

private:
    void Open();
    void SetIdentity(const std::string& accountID);
    void Write(std::string_view type, std::string_view event, const EventProperties& properties);
    void Flush();

    std::ofstream file_;
    uintmax_t fileSize_ = 0;
    std::string pending_; // this frame's lines
    std::string distinctID_;
    std::string identity_; // the JSON members that name the application and the player
    int64_t clockOffset_ = 0;
    std::map<std::string, std::chrono::steady_clock::time_point, std::less<>> startedEvents_;
    base::OwnerScope scope_;
};

} // namespace client
