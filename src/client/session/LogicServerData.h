// One game server, as the login server lists it.
#pragma once

#include "protocol/Entry.h"

#include <cstdint>
#include <string>

namespace client {

struct LogicServerData {
    static constexpr int32_t FirstLogicServerID = 7001;

    int32_t ID = 0;
    protocol::LogicServerStatus State = protocol::LogicServerStatus::NewServer;
    int32_t NameID = 0;   // of a text
    int64_t PlayerID = 0; // 0: the account has no character there
    int32_t CharacterLv = 0;
    std::string NickName;

    // An unknown state is logged and treated as new.
    static LogicServerData From(const protocol::LogicServerInfo& info);

    bool IsRecommend() const { return State == protocol::LogicServerStatus::NewServer; }
    std::string Name() const;
};

struct LogicServerDataHelper {
    // Logs an error and returns an empty text for an unknown server.
    static std::string ServerName(int32_t logicServerID);
};

} // namespace client
