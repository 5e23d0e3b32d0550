// Writes down the runs of a player on his own, so that they can be played back: how the run began, and each input with
// its logic frame. Inputs are kept until the next flush, of which there are a few in each room.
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
    std::vector<std::string> downloadURL; // none for a file of this device
    std::string fileName;
    std::string levelInfo; // the level's name
    std::string startTime;
    std::string battleTime;
    int64_t seconds = 0; // since 1970, when it began
    std::vector<int32_t> presentedHerosID;
};

class RoguelikeRecorder {
public:
    using Callback = std::function<void(bool isRecording)>;

    // Without a snapshot the run is a fresh one.
    static void RecordInitData(const std::string& fightID, const battle::Mode& mode, const DropSet& dropSet,
                               const battle::BreakPoint* breakpoint, const battle::RGData& rgdata, int64_t seed,
                               const Callback& callback);
    static void RecordInput(uint64_t frame, battle::GameInputType inputType, const battle::InputArguments& arguments);
    // What can't be written is logged, and tried again with the next flush.
    static void FlushDataAndFrames(const battle::BattleKeyData& keyData, bool closeRecording);
    // Nothing while there is no folder. The latest come first; files that are none are left out.
    static std::optional<std::vector<RecordFileInfo>> GetFileList();
    static std::filesystem::path GetRecordPath(const std::string& name);
    static void Reset();

private:
    static constexpr size_t MAX_RECORD_NUMS = 30;

    static void LimitRecordNums();
};

} // namespace client
