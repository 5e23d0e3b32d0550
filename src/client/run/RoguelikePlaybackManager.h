// Plays recorded runs: of this device, from a file, or from addresses that somebody shared.
//
//   if (RoguelikePlaybackManager::LoadLocalRecord("7-1_0.bin") != PlayPlaybackResult::Success) ShowThatItFailed();
//
// Records that another build or configuration made are refused: they would go another way. Several play one after the
// other.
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
    int32_t ABTestGroup = 0; // of the configuration that it was played with
};

struct PlaybackShareInfo {
    std::string refName; // of the build that the records are of
    std::string commitID;
    std::vector<std::string> url;
    BASE_RECORD(PlaybackShareInfo, refName, commitID, url)
};

class RoguelikePlaybackManager {
public:
    using Callback = std::function<void(bool isPlaying)>;

    // Bytes that are no record give IOError.
    static PlayPlaybackResult LoadLocalRecord(const std::string& fileName);
    static PlayPlaybackResult LoadRecord(std::string bytes) { return LoadRecords({std::move(bytes)}); }
    static PlayPlaybackResult LoadRecords(std::vector<std::string> records);
    static PlayPlaybackResult AddPlaybackData(std::string bytes);
    static bool CheckVersion(const RecordInfo& info);

    static bool IsRecordLoaded();
    static const PlaybackData& GetCurPlaybackData();
    static bool HasNext();
    static void PlayNext();
    static void Clear();

    // Each ends the download before it.
    static void PlayPlaybackWithCode(const std::string& shareCode, Callback callback);
    static void PlayPlaybackWithURL(std::vector<std::string> addresses, Callback callback);
    static void LoadFromLocal(const std::filesystem::path& path, const Callback& callback);
    static std::string GenShareCode(std::vector<std::string> addresses);

    // The records in a downloaded body: packed ones, one after the other.
    static std::vector<std::string> Unpack(std::string_view body);

private:
    static Task<> DoDownload(std::vector<std::string> addresses, Callback callback);
    static void LoadGameWithPlaybackData();
};

} // namespace client
