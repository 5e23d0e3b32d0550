/*
 * Collects the settlement values of the last run from the controller that keeps them: a racing
 * controller if one is found for the mode, otherwise the points race for Trophy, otherwise
 * nothing. Reading consumes the values except DailyTopScore, so a caller has to keep the result,
 * because a second call returns zeros.
 */
#include "client/ui/battle/results/ScoreFactory.h"

#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/racing/BaseRacingController.h"

#include <utility>

namespace client {

std::optional<SettlementScore> ScoreFactory::Get(config::PlayMode playMode) {
    if (const auto race = BaseRacingController::Find(playMode))
        return SettlementScore{.SettlementPerceptionValue = std::exchange(race->SettlementPerceptionValue, 0),
                               .SettlementPerceptionExtraRate = std::exchange(race->SettlementPerceptionExtraRate, 0),
                               .TopState = std::exchange(race->TopState, 0),
                               .DailyTopScore = race->MaxScoreToday()};
    if (playMode != config::PlayMode::Trophy) return std::nullopt;
    PointsRaceController& race = PointsRaceController::Instance();
    // The points race fills two values here, so TopState and DailyTopScore stay 0.
    return SettlementScore{.SettlementPerceptionValue = std::exchange(race.SettlementPerceptionValue, 0),
                           .SettlementPerceptionExtraRate = std::exchange(race.SettlementPerceptionExtraRate, 0)};
}

} // namespace client
