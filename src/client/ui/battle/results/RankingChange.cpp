/*
 * Compares a player's places on two leaderboards and takes the players they passed from the new
 * board, with the scores that board holds.
 */
#include "client/ui/battle/results/RankingChange.h"

#include <algorithm>

namespace client {

std::optional<RankingRise> FindRankingRise(int64_t playerID, const std::vector<GroupMemberInfo>& before,
                                           const std::vector<GroupMemberInfo>& after) {
    const auto oldEntry = std::ranges::find(before, playerID, &GroupMemberInfo::UID);
    const auto newEntry = std::ranges::find(after, playerID, &GroupMemberInfo::UID);
    const auto count = static_cast<int32_t>(after.size());
    // A player who isn't on a board stands just below its last place.
    const int32_t previous = (before.empty() ? count : static_cast<int32_t>(oldEntry - before.begin())) + 1;
    const int32_t current = static_cast<int32_t>(newEntry - after.begin()) + 1;
    const int32_t lastOvertaken = std::min(previous, count);
    // From place 5 to place 2, lastOvertaken is 5 and the range below holds places 3 to 5. A
    // player missing from the new board gets count + 1 as current and ends here, so newEntry can
    // be dereferenced below.
    if (current >= lastOvertaken) return std::nullopt;
    return RankingRise{.PreRanking = previous,
                       .CurRanking = current,
                       .PreScore = oldEntry == before.end() ? 0 : oldEntry->Score,
                       .Player = *newEntry,
                       .TranscendPlayers = {after.begin() + current, after.begin() + lastOvertaken}};
}

} // namespace client
