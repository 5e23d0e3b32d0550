/*
 * Records how many boxes were opened and which rewards for opening them were claimed.
 */
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/shop/drawshop/ShopDrawController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(DrawShop) {
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    holdings.Add("boxes opened", ShopDrawController::Instance().GetTotalDrawTimes());
    // This count comes from the race's model and the one above from ShopDrawController, so either
    // can differ alone.
    holdings.Add("boxes opened towards a reward", race.TotalDrawTimes);
    for (const auto& [step, isClaimed] : race.DrawRewardStates)
        if (isClaimed) holdings.Add(Format("reward for many boxes {0}", step), "claimed");
}

} // namespace client
