// What an interrupted run resumes from: its snapshots, and which fight it was. One set of files for each player, level
// and play mode; the next such run replaces it. All are encrypted with the fight's key.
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
    enum class Type : int32_t { Mode, Data, DpTask }; // the run's snapshot, and that of its quests

    struct BattleInfo {
        std::string fightID;
        std::vector<int32_t> validFightNums; // 0 for the start, and one for each time that it was resumed
        base::Ref<battle::Mode> mode;
    };

    static std::filesystem::path ARCHIVE_PATH();
    static std::string GetInfoFileName(int32_t levelID, config::PlayMode playMode);
    static std::string GetArchiveFileName(int32_t levelID, config::PlayMode playMode, Type type, bool isPrivilege);

    static bool HasArchive(int32_t levelID, config::PlayMode playMode);
    // What can't be written is logged, and the file before it stays.
    static void SaveInfo(int32_t levelID, config::PlayMode playMode, const BattleInfo& info, const std::string& key);
    static void SaveArchiveData(int32_t levelID, config::PlayMode playMode, std::string_view data, Type type,
                                bool isPrivilege, const std::string& key);
    // Nothing for a file that is missing, damaged, or of another fight.
    static std::optional<BattleInfo> LoadInfo(int32_t levelID, config::PlayMode playMode, const std::string& key);
    static std::optional<std::string> LoadArchiveData(int32_t levelID, config::PlayMode playMode, Type type,
                                                      bool isPrivilege, const std::string& key);
    // The run goes on before the final boss. False when there is no such snapshot.
    static bool CoverNormalArchiveByPrivilege(int32_t levelID, config::PlayMode playMode);
};
BASE_ENUM(BattleArchive::Type, Mode, Data, DpTask)

} // namespace client
