#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/support/Holdings.h"

namespace client {

// The state of the round is only kept up to date while somebody looks at the race.
HOLDINGS(PointsRace) {
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    holdings.Add("trophies", race.RewardTrophyNum);
    holdings.Add("most trophies", race.HistoryMaxTrophyNum);
    holdings.Add("best race score", race.HistoryMaxScore);
    // Until the player chooses, the hero who is out fights in the first slot.
    for (const FightSlot slot : {FightSlot::Backup, FightSlot::Boss})
        holdings.Add(Format("race hero {0}", slot), race.HeroFightConfigDic.GetOr(slot));
}

} // namespace client
