#include "client/app/Restart.h"

#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "client/app/LaunchStage.h"
#include "client/archive/ArchiveManager.h"
#include "client/archive/SqlManagerBase.h"
#include "network/NetManager.h"
#include "platform/files/Preferences.h"

namespace client {

void Restart() {
    ArchiveManager::Instance().UpdateSaver(); // nothing that was saved is lost
    ArchiveManager::Instance().Restart();
    network::NetManager::Stop();
    // Also out of the launch stage itself, where a failed start is tried again.
    StageManager::Instance().ChangeStage<LaunchStage>();
}

void ClearPlayerData() {
    Restart();
    NotBuilt("ChatController.CloseDb");
    Preferences::DeleteAll();
    for (const auto& store : ArchiveManager::Instance().GetOperators(ArchiveType::Player)) store->CloseConnection();
    ArchiveManager::DeleteAllAccountDB();
    ArchiveManager::DeleteAllChatMsg();
    if (Logger::Inst) Logger::Inst->Log("删除成功");
}

} // namespace client
