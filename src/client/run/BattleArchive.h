// The files that an interrupted run resumes from: its snapshots and its fight information. There is one set for each
// player, level and play mode; the next such run replaces it. All are encrypted with the fight's key.
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "battle/levels/Mode.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace config {
enum class PlayMode : int32_t;
}

namespace client {

class BattleArchive {
public:
    enum class Type : int32_t { Mode, Data, DpTask }; // Data: the run's snapshot; DpTask: its quests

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
};
BASE_ENUM(BattleArchive::Type, Mode, Data, DpTask)

} // namespace client
