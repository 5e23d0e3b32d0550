// The action log: every random draw and every event of a battle, with its frame. To find a desync, compare the logs of
// a run and of its playback: it started at the first line that differs.
//
//   GameCoreProcessRecorder::RecordAction(LogRecordType::GenCreature, playerIndex, {roleID, 0, 0});
//
// While disabled, it costs one branch per call. Text is only formatted in SaveLog.
#pragma once

#include "base/Context.h"
#include "battle/shell/LogRecord.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace battle {

class GameCoreProcessRecorder {
public:
    // Creates a file with this name and starts recording.
    static void InitInputLogger(const std::string& prefix, const std::string& fightID);
    // Called at the start and end of a battle.
    static void Init();
    static void UnInit();
    static void EnableLog() { Log().isEnabled = true; }
    static void DisableLog() { Log().isEnabled = false; }
    static bool IsLogEnabled() { return Log().isEnabled; }
    // Disables the log until the end of the block, for code that isn't part of the battle.
    class Pause {
    public:
        Pause() : wasEnabled_(std::exchange(Log().isEnabled, false)) {}
        ~Pause() { Log().isEnabled = wasEnabled_; }
        Pause(const Pause&) = delete;
        Pause& operator=(const Pause&) = delete;

    private:
        const bool wasEnabled_;
    };

    static void RecordAction(LogRecordType recordType, int32_t playerIndex, const FPVector3& arg0 = {},
                             const FPVector3& arg1 = {}) {
        if (Log().isEnabled) [[unlikely]]
            Record(recordType, playerIndex, arg0, arg1);
    }
    // Records a short text instead of the numbers.
    static void RecordText(LogRecordType recordType, int32_t playerIndex, std::string_view text) {
        if (!Log().isEnabled) [[likely]]
            return;
        FPVector3 first, second;
        LogRecord::ConvertText(text, first, second);
        Record(recordType, playerIndex, first, second);
    }

    // Appends new records to the file.
    static void SaveLog();
    // Returns the records that SaveLog hasn't written yet, one per line.
    static const std::string& BuildLog();

private:
    struct State {
        std::string file; // without extension; empty if there is no file
        bool isEnabled = false;
        std::vector<LogRecord> records; // not formatted yet
        std::string buffer;
    };
    static State& Log() { return Context::Local<State>(); }
    static void Record(LogRecordType recordType, int32_t playerIndex, const FPVector3& arg0, const FPVector3& arg1);
};

} // namespace battle
