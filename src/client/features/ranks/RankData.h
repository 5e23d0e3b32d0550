// One row of a leaderboard.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <string>

namespace protocol {
struct RankMember;
}

namespace client {

struct RankData final : base::Object {
    int32_t Rank = 0; // from 1
    std::string Name;
    int32_t AvatarFrameID = 0;
    int32_t HeadID = 0;
    int64_t UID = 0;
    int32_t LogicServerID = 0;
    int32_t CharacterLv = 0;
    int64_t Score = 0;
};

// Leaves Rank to the caller.
base::Ref<RankData> ToRankData(const protocol::RankMember& member);

} // namespace client
