// Plays recorded runs: from the record folder, from a file, or from the addresses in a share code.
//
//   if (RoguelikePlaybackManager::LoadLocalRecord("7-1_0.bin") != PlayPlaybackResult::Success) ShowThatItFailed();
//
// Records of another build or configuration are refused, because they would not replay the same. Several records form a
// queue and play in order.
#pragma once

#include "base/Enum.h"
#include "base/Task.h"
#include "client/Names.h"
#include "client/run/Record.h"
#include "client/run/RunRecords.h"

#include <filesystem>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace battle {
class RGData;
}

namespace client {

enum class PlayPlaybackResult : int32_t { Success, IOError, VersionNotMatch };
BASE_ENUM(PlayPlaybackResult, Success, IOError, VersionNotMatch)

struct PlaybackData {
    std::string fightID;
    int32_t levelID = 0;
    int32_t modeID = 0;
    int64_t seed = 0;
    int64_t timestamp = 0;
    Ref<battle::Mode> mode;
    DropSet dropSet;
    Ref<battle::RGData> rgdata;
    Ref<battle::BreakPoint> breakpoint;
    std::vector<FrameData> frames;
    int32_t ABTestGroup = 0; // the configuration group that the run was played with
};

struct PlaybackShareInfo {
    std::string refName; // the source branch of the recording build
    std::string commitID;
    std::vector<std::string> url;
    BASE_RECORD(PlaybackShareInfo, refName, commitID, url)
};

class RoguelikePlaybackManager {
public:
    // Called once. True if every record arrived and the first one is playing.
    using Callback = std::function<void(bool success)>;

    // These return IOError for bytes that can't be parsed, and while another run is in progress. If one of several
    // records is refused, none is played.
    static PlayPlaybackResult LoadLocalRecord(const std::string& fileName);
    static PlayPlaybackResult LoadRecord(std::string bytes) { return LoadRecords({std::move(bytes)}); }
    static PlayPlaybackResult LoadRecords(std::vector<std::string> records);
    static bool CheckVersion(const RecordInfo& info);

    static bool IsRecordLoaded();
    static const PlaybackData& GetCurPlaybackData();
    static bool HasNext();
    static void PlayNext();
    // Drops the queue and restores the player's configuration group.
    static void Clear();

    // Both cancel a running download. A malformed share code shows a tip and doesn't call back.
    static void PlayPlaybackWithCode(const std::string& shareCode, Callback callback);
    static void PlayPlaybackWithURL(std::vector<std::string> addresses, Callback callback);
    static void CancelDownload();
    static void LoadFromLocal(const std::filesystem::path& path, const Callback& callback);
    static std::string GenShareCode(std::vector<std::string> addresses);
    static std::string PacketToJson(std::vector<std::string> addresses);
    static Task<bool> JudgeFileExist(std::string address);

    // Returns the records in a downloaded body: a zip archive of records or a single one, possibly deflated.
    static std::vector<std::string> Unpack(std::string_view body);

private:
    static PlayPlaybackResult AddPlaybackData(std::string bytes, std::vector<PlaybackData>& list);
    static Task<> DoDownload(std::vector<std::string> addresses, Callback callback);
    static void LoadGameWithPlaybackData();
};

} // namespace client
