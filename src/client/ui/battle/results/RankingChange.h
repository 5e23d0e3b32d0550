// How a trophy run moved the player on the group's leaderboard.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace client {

struct RankedPlayer {
    int64_t UID = 0;
    int32_t Score = 0;
};

struct RankingRise {
    int32_t PreRanking = 0; // places count from 1
    int32_t CurRanking = 0;
    int32_t PreScore = 0;
    RankedPlayer Player;
    std::vector<RankedPlayer> TranscendPlayers; // the overtaken players, best first
};

// Both leaderboards are in order of place. Returns nullopt unless the player has overtaken somebody.
std::optional<RankingRise> FindRankingRise(int64_t playerID, const std::vector<RankedPlayer>& before,
                                           const std::vector<RankedPlayer>& after);

} // namespace client
