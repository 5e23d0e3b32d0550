/*
 * Lists the stored sign-in total and a claimed entry for each day in the reward state, or nothing
 * while the controller has no data.
 */
#include "client/features/daily/dailysign/DailySignController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(SignIns) {
    if (const Ref<DailySignClientData> signs = DailySignController::Instance().Data()) {
        holdings.Add("daily sign-ins", signs->SignTimes);
        for (const int32_t day : signs->RewardState) holdings.Add(Format("daily sign-in {0}", day), "claimed");
    }
}

} // namespace client
