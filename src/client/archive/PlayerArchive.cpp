#include "client/archive/PlayerArchive.h"

#include "base/Database.h"
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/archive/Archive.h"
#include "client/session/PlayerController.h"
#include "client/utility/Utility.h"
#include "framework/common/PathUtils.h"

#include <cctype>
#include <vector>

namespace client {

namespace {

namespace fs = std::filesystem;

// How older versions named the folder. Other letters than these could have named another path.
std::string OldFolderOf(std::string_view accountId) {
    std::string name = "account_";
    for (const unsigned char letter : accountId)
        name += std::isalnum(letter) || letter == '-' || letter == '_' ? std::string(1, static_cast<char>(letter))
                                                                       : Format("%{0:X2}", int32_t{letter});
    return name;
}

// Adds the entries of one archive to another. Where both have one, that of the file written last counts. An interrupted
// merge can be repeated.
void MergeArchive(const fs::path& from, const fs::path& to) {
    std::error_code none;
    const bool isNewer = fs::last_write_time(from, none) > fs::last_write_time(to, none);
    Database all(to);
    all.Run("attach ? as old", from.string());
    all.InTransaction([&] {
        for (const auto& table : all.Query("select name from old.sqlite_master where type = 'table'")) {
            const std::string name = '"' + table.Text(0) + '"';
            all.Run("create table if not exists main." + name + " (Key TEXT PRIMARY KEY, Value TEXT)");
            all.Run(std::string("insert or ") + (isNewer ? "replace" : "ignore") + " into main." + name +
                    " select Key, Value from old." + name);
        }
    });
}

// Renames the folder of an older version. It is also there if an older version was used again meanwhile: then its
// archives are added to those of the new folder.
void MoveOldFolder(const fs::path& from, const fs::path& to) {
    if (!fs::exists(to)) return fs::rename(from, to);
    std::vector<fs::path> files;
    for (const auto& file : fs::directory_iterator(from)) files.push_back(file.path());
    for (const fs::path& file : files) {
        const fs::path moved = to / file.filename();
        if (file.extension() == ".db") {
            MergeArchive(file, moved);
            // The journals go first: one without its file would be taken for that of a later file.
            for (const char* journal : {"-wal", "-shm", "-journal", ""}) fs::remove(file.string() + journal);
        } else if (file.filename().string().find(".damaged") != std::string::npos && !fs::exists(moved)) {
            fs::rename(file, moved);
        }
    }
    std::error_code none;
    fs::remove(from, none); // unless anything is left
}

} // namespace

fs::path PlayerArchiveFile() {
    const PlayerController& player = PlayerController::Instance();
    const fs::path accounts = PathUtils::PersistentPath() / "account";
    const fs::path old = accounts / OldFolderOf(player.AccountId);
    fs::path folder = accounts / ("account_" + UserUtility::PublicId(player.AccountId));
    std::error_code error;
    if (fs::exists(old, error)) {
        try {
            MoveOldFolder(old, folder);
        } catch (const std::exception& failure) { // the next login tries again
            EngineLog::Warning(Format("The account's old folder can't be moved: {0}", std::string(failure.what())));
            if (!fs::exists(folder, error)) folder = old;
        }
    }
    return folder / Format("player_{0}.db", player.PlayerID);
}

void PlayerLoader::InitDatabase() {
    ArchiveLoader::InitDatabase();
    PlayerController& player = PlayerController::Instance();
    const auto stored = Archive::LoadValue<int64_t>("PlayerData", "RegisterTime", ArchiveType::Player);
    player.IsFirstTimeLogin = stored != 0 && stored != player.RegisterTime;
    if (player.IsFirstTimeLogin) ClearDataBase();
    Archive::SaveValue(player.RegisterTime, "PlayerData", "RegisterTime", ArchiveType::Player);
}

void PlayerLoader::ClearDataBase() {
    for (const std::string_view table : ArchiveTableName::All) {
        try {
            if (ExistTable(table)) DeleteTable(table);
        } catch (const Exception& error) {
            GAME_WARNING("删除本地存档数据时发生错误，{0} \n {1}", table, std::string(error.what()));
        }
    }
}

} // namespace client
