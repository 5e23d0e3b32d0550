#include "client/archive/PlayerArchive.h"

#include "base/Logger.h"
#include "client/archive/Archive.h"
#include "client/session/PlayerController.h"
#include "framework/common/PathUtils.h"

#include <cctype>

namespace client {

namespace {

// Escapes the account id, which comes from a server, so that it can't name another path. Different ids stay different.
std::string FolderOf(std::string_view accountId) {
    std::string name = "account_";
    for (const unsigned char letter : accountId)
        name += std::isalnum(letter) || letter == '-' || letter == '_' ? std::string(1, static_cast<char>(letter))
                                                                       : Format("%{0:X2}", int32_t{letter});
    return name;
}

} // namespace

std::filesystem::path PlayerArchiveFile() {
    const PlayerController& player = PlayerController::Instance();
    return PathUtils::PersistentPath() / "account" / FolderOf(player.AccountId) /
           Format("player_{0}.db", player.PlayerID);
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
