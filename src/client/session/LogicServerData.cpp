#include "client/session/LogicServerData.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

LogicServerData LogicServerData::From(const protocol::LogicServerInfo& info) {
    using protocol::LogicServerStatus;
    const protocol::RoleInfo& role = info.Role.OrEmpty();
    LogicServerData server{.ID = info.Id,
                           .State = info.Status,
                           .NameID = info.Name,
                           .PlayerID = role.PlayerId,
                           .CharacterLv = role.Lv,
                           .NickName = role.Nickname};
    if (server.State != LogicServerStatus::NewServer && server.State != LogicServerStatus::HotServer) {
        base::EngineLog::Error(base::Format("The server {0} is in an unknown state: {1}", info.Id, info.Status));
        server.State = LogicServerStatus::NewServer;
    }
    return server;
}

std::string LogicServerData::Name() const {
    return NameID > 0 ? framework::LocalizedStr(NameID) : std::to_string(ID);
}

} // namespace client
