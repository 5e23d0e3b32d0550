/*
 * Gathers the log in two stages: Record stores raw entries, and BuildLog turns them into text in a
 * buffer that SaveLog appends to the file. Saving does nothing until InitInputLogger has accepted
 * a name and a folder is set.
 */
#include "battle/shell/GameCoreProcessRecorder.h"

#include "base/EngineLog.h"
#include "battle/shell/GameEnvironment.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

#include <filesystem>
#include <fstream>

namespace battle {

namespace {

// The fight's id comes from the server or from a shared recording, so it isn't trusted.
bool IsFileName(std::string_view text) {
    // Dots and slashes are refused, so the id can't point to another folder.
    return std::ranges::all_of(text, [](char letter) {
        return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
               (letter >= 'A' && letter <= 'Z') || letter == '_' || letter == '-';
    });
}

std::filesystem::path PathOf(const std::string& name) {
    return Settings::Instance().InputRecordSavePath + name + ".txt";
}

} // namespace

void GameCoreProcessRecorder::InitInputLogger(const std::string& prefix, const std::string& fightID) {
    State& log = Log();
    log.isEnabled = true;
    // Cleared first, so a refused id doesn't leave the previous fight's file in use.
    log.file.clear();
    if (!IsFileName(fightID)) {
        EngineLog::Error("The action log has no file: \"" + fightID + "\" is no name for one.");
        return;
    }
    log.file = prefix + fightID;
    if (Settings::Instance().InputRecordSavePath.empty()) return; // otherwise it would be the working directory
    std::error_code error;
    // SaveLog appends, so an old file of this name must go. With the error code, a missing file
    // doesn't throw.
    std::filesystem::remove(PathOf(log.file), error);
}

// Keeps the file and the enabled flag, so InitInputLogger may come before the launch.
void GameCoreProcessRecorder::Init() {
    Log().records.clear();
    Log().buffer.clear();
}

void GameCoreProcessRecorder::UnInit() {
    Init();
    Log().file.clear();
}

void GameCoreProcessRecorder::Record(LogRecordType recordType, int32_t playerIndex, const FPVector3& arg0,
                                     const FPVector3& arg1) {
    if (GameEnvironment::Mode() != GameMode::Game) return;
    Log().records.push_back({GameTime::FrameCount(), playerIndex, recordType, arg0, arg1});
}

const std::string& GameCoreProcessRecorder::BuildLog() {
    State& log = Log();
    for (const LogRecord& record : log.records) {
        const std::string line = ToText(record);
        if (!line.empty()) log.buffer += line + "\n";
    }
    // Formatted records are dropped, so a second call doesn't repeat them.
    log.records.clear();
    return log.buffer;
}

void GameCoreProcessRecorder::SaveLog() {
    State& log = Log();
    if (log.file.empty() || Settings::Instance().InputRecordSavePath.empty()) return;
    const std::filesystem::path path = PathOf(log.file);
    std::error_code error;
    std::filesystem::create_directories(path.parent_path(), error);
    std::ofstream file(path, std::ios::binary | std::ios::app);
    // Flushing brings out write errors here. The buffer is then kept, and the next call tries
    // again.
    if (!(file << BuildLog()).flush()) {
        EngineLog::Error("The action log can't be written to " + path.string() + ".");
        return;
    }
    log.buffer.clear();
}

} // namespace battle
