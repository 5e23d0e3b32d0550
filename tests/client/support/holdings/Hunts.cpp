/*
 * Records how many of each monster the catching activity's controller lists, zero counts included.
 */
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(Hunts) {
    for (const Ref<Monster>& monster : CatchMonsterActivityController::Instance().GetMonsters())
        holdings.Add(Format("monster {0}", monster->ID), monster->Num);
}

} // namespace client
