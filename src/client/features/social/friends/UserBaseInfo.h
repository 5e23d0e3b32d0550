// The public data of one player. Two records with the same id are the same player.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <string>

namespace protocol {
struct PlayerInfo;
}

namespace client {

struct UserBaseInfo final : base::Object {
    int64_t UID = 0;
    int32_t LogicServerID = 0;
    int32_t CharacterLv = 0;
    int32_t HeadID = 0;
    int32_t AvatarFrameID = 0;
    std::string ChosenName; // may be empty; show Name()
    bool IsOnline = false;
    int64_t LastLoginTimestamp = 0;
    bool IsUnlockPrivateChat = false;
    int32_t HighestLevelID = 1;
    int32_t HighestLevelFloor = 1;

    // The default name if the player has chosen none.
    std::string Name() const;

    friend bool operator==(const UserBaseInfo& a, const UserBaseInfo& b) { return a.UID == b.UID; }
};

base::Ref<UserBaseInfo> ToUserBaseInfo(const protocol::PlayerInfo& player);

} // namespace client
