// How a trophy run moved the player on the group's leaderboard.
#pragma once

#include "client/features/adventure/pointsrace/GroupMemberInfo.h"

#include <optional>
#include <vector>

namespace client {

struct RankingRise {
    int32_t PreRanking = 0; // places count from 1
    int32_t CurRanking = 0;
    int32_t PreScore = 0;
    GroupMemberInfo Player;
    std::vector<GroupMemberInfo> TranscendPlayers; // the overtaken players, best first
};

// Both leaderboards are in order of place. Returns nullopt unless the player has overtaken somebody.
std::optional<RankingRise> FindRankingRise(int64_t playerID, const std::vector<GroupMemberInfo>& before,
                                           const std::vector<GroupMemberInfo>& after);

} // namespace client
