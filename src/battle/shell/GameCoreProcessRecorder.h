// The action log: every random draw and every event of a battle, with its frame. The log of a run and that of its
// playback are files that can be compared line by line; the first that differs shows where they part.
//
//   GameCoreProcessRecorder::RecordAction(LogRecordType::GenCreature, playerIndex, {roleID, 0, 0});
//
// It costs one test while it is off, and no text is made before SaveLog.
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
    // Begins a file of this name, and recording.
    static void InitInputLogger(const std::string& prefix, const std::string& fightID);
    // For a new battle, and at its end.
    static void Init();
    static void UnInit();
    static void EnableLog() { Log().isEnabled = true; }
    static void DisableLog() { Log().isEnabled = false; }
    static bool IsLogEnabled() { return Log().isEnabled; }
    // Keeps the log silent until the end of a block, for what isn't part of the battle.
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
    // A short text in place of the numbers.
    static void RecordText(LogRecordType recordType, int32_t playerIndex, std::string_view text) {
        if (!Log().isEnabled) [[likely]]
            return;
        FPVector3 first, second;
        LogRecord::ConvertText(text, first, second);
        Record(recordType, playerIndex, first, second);
    }

    // Appends what is new to the file.
    static void SaveLog();
    // What SaveLog hasn't written yet, a line for each record.
    static const std::string& BuildLog();

private:
    struct State {
        std::string file; // its name, without the ending; empty while there is none
        bool isEnabled = false;
        std::vector<LogRecord> records; // not yet in the buffer
        std::string buffer;
    };
    static State& Log() { return Context::Local<State>(); }
    static void Record(LogRecordType recordType, int32_t playerIndex, const FPVector3& arg0, const FPVector3& arg1);
};

} // namespace battle
