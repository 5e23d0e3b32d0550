// The files that an interrupted run resumes from: its snapshots and its fight information. There is one set for each
// player, level and play mode; the next such run replaces it. All are encrypted with the fight's key.
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "battle/levels/Mode.h"

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace config {
enum class PlayMode : int32_t;
}

namespace client {

class BattleArchive {
public:
    // Data: the run's snapshot. DpTask: its quests. Reported: a snapshot with a paid relay or revival, from before the
    // server's answer; it counts if the server has accepted it. Result: see UnsettledResults.
    enum class Type : int32_t { Mode, Data, DpTask, Reported, Result };

    struct BattleInfo {
        std::string fightID;
        std::vector<int32_t> validFightNums; // 0 for the start, and one more for each resume
        base::Ref<battle::Mode> mode;
    };

    static std::filesystem::path ARCHIVE_PATH();
    // Names within ARCHIVE_PATH.
    static std::string GetInfoFileName(int32_t levelID, config::PlayMode playMode);
    static std::string GetArchiveFileName(int32_t levelID, config::PlayMode playMode, Type type, bool isPrivilege);

    static bool HasArchive(int32_t levelID, config::PlayMode playMode);
    // Files are replaced atomically. A failure is logged and leaves the previous file in place.
    static void SaveInfo(int32_t levelID, config::PlayMode playMode, const BattleInfo& info, const std::string& key);
    static void SaveArchiveData(int32_t levelID, config::PlayMode playMode, std::string_view data, Type type,
                                bool isPrivilege, const std::string& key);
    // Return nullopt if the file is missing, damaged or belongs to another fight.
    static std::optional<BattleInfo> LoadInfo(int32_t levelID, config::PlayMode playMode, const std::string& key);
    static std::optional<std::string> LoadArchiveData(int32_t levelID, config::PlayMode playMode, Type type,
                                                      bool isPrivilege, const std::string& key);
    // Makes the snapshot taken before the final boss the normal one. Returns false if it can't be copied.
    static bool CoverNormalArchiveByPrivilege(int32_t levelID, config::PlayMode playMode);
    // All that a run is resumed from.
    static void Remove(int32_t levelID, config::PlayMode playMode);
    static void Remove(int32_t levelID, config::PlayMode playMode, Type type);
    static std::vector<std::pair<int32_t, config::PlayMode>> WithResult();
    static std::chrono::file_clock::duration AgeOfResult(int32_t levelID, config::PlayMode playMode);
};
BASE_ENUM(BattleArchive::Type, Mode, Data, DpTask, Reported, Result)

} // namespace client
