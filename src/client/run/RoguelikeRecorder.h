// Records single-player runs for playback: the starting state, and each input with its logic frame. Inputs stay in
// memory until the next flush, which happens about once a room.
//
//   RoguelikeRecorder::RecordInitData(fightID, mode, dropSet, snapshot, run, seed, callback);
//   RoguelikeRecorder::RecordInput(frame, inputType, arguments);
//   RoguelikeRecorder::FlushDataAndFrames(GameCoreFacade::Level.GetKeyData(), false);
#pragma once

#include "client/run/Record.h"
#include "client/run/RunRecords.h"

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace battle {
class RGData;
struct BattleKeyData;
} // namespace battle

namespace client {

struct RecordFileInfo {
    std::vector<std::string> downloadURL; // empty for a local file
    std::string fileName;
    std::string levelInfo; // the level's name
    std::string startTime;
    std::string battleTime;
    int64_t seconds = 0; // the start, in seconds since 1970
    std::vector<int32_t> presentedHerosID;
};

class RoguelikeRecorder {
public:
    using Callback = std::function<void(bool isRecording)>;

    // `breakpoint` is null for a fresh run.
    static void RecordInitData(const std::string& fightID, const battle::Mode& mode, const DropSet& dropSet,
                               const battle::BreakPoint* breakpoint, const battle::RGData& rgdata, int64_t seed,
                               const Callback& callback);
    static void RecordInput(uint64_t frame, battle::GameInputType inputType, const battle::InputArguments& arguments);
    // A failed write is logged; its inputs are written with the next flush.
    static void FlushDataAndFrames(const battle::BattleKeyData& keyData, bool closeRecording);
    // Newest first, without files that are too short. Returns nullopt if the folder is missing.
    static std::optional<std::vector<RecordFileInfo>> GetFileList();
    static std::filesystem::path GetRecordPath(const std::string& name);
    static void Reset();

private:
    static constexpr size_t MAX_RECORD_NUMS = 30;

    static void LimitRecordNums();
};

} // namespace client
