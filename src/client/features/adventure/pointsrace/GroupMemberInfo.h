// A row of the group's ranking: a player, or a robot that fills the group.
#pragma once

#include "client/Names.h"

#include <cstdint>
#include <string>

namespace protocol {
struct GroupMemberInfo;
}

namespace client {

struct GroupMemberInfo {
    int64_t UID = 0; // of a robot: its negative id in the table
    int32_t Score = 0;
    int64_t Timestamp = 0; // when the score was reached
    int32_t HeadID = 0;
    int32_t AvatarFrameID = 0;
    bool IsFake = false;
    int32_t PlayerLogicServerID = 0;
    int32_t PlayerCharacterLv = 0;
    std::string PlayerName = {};

    static GroupMemberInfo From(const protocol::GroupMemberInfo& info);

    // Robots are said to be on the first server.
    std::string ServerName() const;
    int32_t CharacterLv() const;
    std::string Name() const;
    std::string HeadIcon() const;

private:
    int32_t RobotID() const { return static_cast<int32_t>(UID < 0 ? -UID : UID); }
};

} // namespace client
