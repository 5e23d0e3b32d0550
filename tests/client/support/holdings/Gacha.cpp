/*
 * Records the counters of each capsule machine and the length of the capsule history.
 */
#include "client/features/shop/gacha/GashaponModel.h"
#include "client/support/Holdings.h"
#include "framework/mvc/ModelManager.h"

namespace client {

HOLDINGS(Gacha) {
    const auto& model = *ModelManager::Instance().GetModel<GashaponModel>();
    // One text holds all counters of a machine, so a change in any of them shows the others beside
    // it.
    for (const auto& [id, pool] : model.GashaponPools)
        holdings.Add(Format("capsule machine {0}", id),
                     Format("luck {0} and {1}, {2} grand prizes, advert at {3}", pool->PullTimes_1, pool->PullTimes_2,
                            pool->GrandTimes, pool->LastTimeAdGacha));
    // Only the number of capsules is compared, not which ones they are.
    holdings.Add("capsules in the history", model.GachaHistoryList.size());
}

} // namespace client
