/*
 * Records the active battle pass with its level, experience, bought tiers and waiting rewards, and
 * adds nothing if no pass is active.
 */
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(BattlePass) {
    const Ref<BattlePassData> data = BattlePassController::Instance().ActiveBattlePassData();
    if (!data) return;
    const ActivityModuleBattlePass& pass = *data->BattlePassModule;
    holdings.Add("pass level", pass.PassLevel());
    holdings.Add("pass experience", pass.PassExp());
    for (const PassTier tier : PassTiers) {
        holdings.Add(Format("pass tier {0}", tier), pass.IsPurchased(tier));
        // Indexes start at 0 and stay below the level: at level 3 the rewards 0, 1 and 2 are asked
        // for in each tier.
        for (int32_t index = 0; index < pass.PassLevel(); index++)
            if (pass.CanReceiveReward(index, tier)) holdings.Add(Format("pass reward {0} {1}", tier, index), "waits");
    }
    holdings.Add("extra pass reward", pass.CanReceiveExtraReward());
}

} // namespace client
