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
    int32_t Rank = 0; // from 1; 0: not ranked
    std::string ChosenName;
    int32_t AvatarFrameID = 0;
    int32_t Portrait = 0;
    int64_t UID = 0;
    int32_t LogicServerID = 0;
    int32_t CharacterLv = 0;
    int64_t Score = 0;

    // The player's own row shows the current name and portrait, whatever the server sent.
    std::string Name() const;
    int32_t HeadID() const;
};

// Leaves Rank to the caller.
base::Ref<RankData> ToRankData(const protocol::RankMember& member);

} // namespace client
