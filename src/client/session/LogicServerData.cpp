/*
 * Turns the protocol's server entries into the client's records and gives servers a name to show.
 * From fills a record; ServerName searches the player's server list by ID and gives an empty
 * string if there is no match.
 */
#include "client/session/LogicServerData.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/session/PlayerController.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

LogicServerData LogicServerData::From(const protocol::LogicServerInfo& info) {
    using protocol::LogicServerStatus;
    // Without a role on this server, the player's id, level and nickname come from an empty one.
    const protocol::RoleInfo& role = info.Role.OrEmpty();
    LogicServerData server{.ID = info.Id,
                           .State = info.Status,
                           .NameID = info.Name,
                           .PlayerID = role.PlayerId,
                           .CharacterLv = role.Lv,
                           .NickName = role.Nickname};
    // Any other status is logged and replaced, so State leaves here as one of these two.
    if (server.State != LogicServerStatus::NewServer && server.State != LogicServerStatus::HotServer) {
        base::EngineLog::Error("Proto.LogicServerStatus枚举定义未有GameDef.LogicServerState映射");
        server.State = LogicServerStatus::NewServer;
    }
    return server;
}

std::string LogicServerData::Name() const {
    // Server 12 with a NameID of 0 is called "12".
    return NameID > 0 ? framework::LocalizedStr(NameID) : std::to_string(ID);
}

std::string LogicServerDataHelper::ServerName(int32_t logicServerID) {
    for (const LogicServerData& server : PlayerController::Instance().AllLogicServerList()) {
        if (server.ID != logicServerID) continue;
        GAME_LOG("服务器名称:{0}", server.Name());
        return server.Name();
    }
    // 0: a player of whom only the id is known so far.
    if (logicServerID != 0) base::EngineLog::Error(base::Format("没有对应服务器名称,ServerID:{0}", logicServerID));
    return {};
}

} // namespace client
