// Named stopwatches for the phases of a room. They measure real time in seconds, without that in which the computer
// slept; -1 stands for a timer that doesn't exist or has never been started. One timer is the current one, which
// ResumeAll brings back.
#pragma once

#include "base/OrderedMap.h"
#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/common/MonoSingleton.h"

#include <string>

namespace client {

// The level records store times under these texts.
namespace TimeRecorderKey {

inline constexpr const char* AppRunningTime = "TimeRecorderKey.AppRunningTime";
inline constexpr const char* RoomFightTime = "TimeRecorderKey.RoomFightTime";
inline constexpr const char* HangOutShopTime = "TimeRecorderKey.HangOutShopTime";
inline constexpr const char* EventInteractTime = "TimeRecorderKey.EventInteractTime";
inline constexpr const char* TimeSinceEnterRoom = "TimeRecorderKey.TimeSinceEnterRoom"; // never the current one

} // namespace TimeRecorderKey

class TimeRecorder final : public MonoSingleton<TimeRecorder> {
public:
    enum class RecordState { Running, Paused };

    // Without startNow the timer starts with the next resume.
    void StartRecord(const std::string& key, bool removeExist, bool startNow);
    // These three return the elapsed time.
    float EndRecord(const std::string& key);
    float PauseRecord(const std::string& key);
    float GetRecordTime(const std::string& key) const;
    void ResumeRecord(const std::string& key);
    RecordState GetRecordState(const std::string& key) const;

    void PauseAll();
    void ResumeAll();
    void Clear() { records_.Clear(); }

    const std::string& CurrentRecordKey() const { return currentRecordKey_; }
    void SetCurrentRecordKey(const std::string& key);

private:
    struct Record {
        double time = -1; // running: the clock reading at its start; paused: the elapsed time
        RecordState state = RecordState::Paused;

        bool IsStarted() const { return state == RecordState::Running || time >= 0; }
    };

    void OnInitialize() override;
    void OnUninitialize() override { scope_.End(); }

    double now_ = 0;
    OrderedMap<std::string, Record> records_;
    std::string currentRecordKey_;
    OwnerScope scope_;
};

} // namespace client
