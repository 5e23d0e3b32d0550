#include "client/ui/battle/results/ScoreFactory.h"

#include "base/NotBuilt.h"

namespace client {

std::optional<SettlementScore> ScoreFactory::Get(config::PlayMode playMode) {
    // Racing and boss rush give all four values, DailyTopScore being the model's MaxScoreToday. The points race gives
    // only the two of perception.
    SettlementScore score;
    switch (playMode) {
    case config::PlayMode::Racing: base::NotBuilt("RacingController.SettlementPerceptionValue"); break;
    case config::PlayMode::BossRush: base::NotBuilt("BossRushController.SettlementPerceptionValue"); break;
    case config::PlayMode::Trophy: base::NotBuilt("PointsRaceController.SettlementPerceptionValue"); break;
    default: return std::nullopt;
    }
    return score;
}

} // namespace client
