// The rewards for a rank in a group of the points race. The client displays them in advance and the server grants them,
// so both use these functions: single precision, evaluated from left to right.
#pragma once

#include "config/records/RacingTrophyGroupsDefine.h"

#include <cstdint>

namespace config::RaceRewards {

// Rounds halves away from zero.
inline int32_t Round(float value) {
    return static_cast<int32_t>(value < 0 ? value - 0.5f : value + 0.5f);
}

// Interpolates linearly from the first of `places` to the last. Returns 0 for a place outside.
inline int32_t OnLine(int32_t first, int32_t last, int32_t places, int32_t place) {
    if (place < 1 || place > places) return 0;
    if (place == 1) return first;
    if (place == places) return last;
    return Round(static_cast<float>(first) -
                 static_cast<float>(first - last) / static_cast<float>(places - 1) * static_cast<float>(place - 1));
}

// Returns the trophies won at the end of a round in a group of this many members. Negative if lost.
inline int32_t Trophies(const RacingTrophyGroupsDefine& group, int32_t place, int32_t members) {
    if (group.GetTrophyOtherValue2 == 0) return 0;
    const auto scaled = [&](float value) {
        return Round(value * static_cast<float>(group.GetTrophyOtherValue1 + members) /
                     static_cast<float>(group.GetTrophyOtherValue2) * static_cast<float>(group.RankingListNumberLimit));
    };
    return OnLine(scaled(group.FirstGetTrophyValue), scaled(group.LastGetTrophyValue), members, place);
}

// Returns the coins of one evening, interpolated over a full group.
inline int32_t Coins(const RacingTrophyGroupsDefine& group, int32_t place) {
    return OnLine(group.DailyBonusFirstCompeteCoinNum, group.DailyBonusLastCompeteCoinNum, group.RankingListNumberLimit,
                  place);
}

} // namespace config::RaceRewards
