// When a group races: each entry of its row is a round that repeats every week, followed by its settlement. Weekdays
// and times of day are those of the game's zone. The server's own times, which PointsRaceModel holds, come first.
#pragma once

#include "base/Enum.h"
#include "client/Names.h"

#include <vector>

namespace config {
struct RacingTrophyGroupsDefine;
}

namespace client {

enum class RaceStage : int32_t { None, OnGoing, Clearing };
BASE_ENUM(RaceStage, None, OnGoing, Clearing)

class WeekPlan {
public:
    explicit WeekPlan(const config::RacingTrophyGroupsDefine& raceDef);

    RaceStage GetCurrentRaceStage() const;
    // All spans are in seconds. 0 outside a round and its settlement.
    int64_t GetCurrentRaceStageRemainTime() const;
    // 0 at the moment of a start, and if the group never races.
    int64_t GetNextRaceStageBeginRemainTime() const;
    // Until coins are paid, which happens every day. 0 if the row has no valid time for it.
    int64_t GetCurrentGroupDailyBonusRemainTime() const;

    std::string ToString() const;

private:
    // Times are in seconds since Sunday, 0:00.
    struct Schedule {
        int64_t BeginTime;
        int64_t EndTime;
        RaceStage Stage;

        bool IsInRange(int64_t now) const;
    };

    std::vector<Schedule> schedules_;
    std::optional<int32_t> dailyBonusTime_;
};

} // namespace client
