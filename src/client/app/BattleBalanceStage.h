// The stage after a run: shows its results while the hall loads behind them, then enters the hall.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/ui/battle/results/BalanceContext.h"
#include "framework/stage/StageManager.h"

#include <cstdint>
#include <memory>

namespace client {

class BattleBalanceStage final : public StageBase {
public:
    void OnInit(Fsm<StageManager>& stages) override;
    void OnEnter() override;
    void OnExit() override;
    std::string Name() const override;

    // Reports the first pass of certain levels to analytics.
    static void TrackPassLevel(int32_t levelID);

private:
    Task<> ShowBalanceView(BalanceContext result);

    // Shows the settlement windows in order. The first one, the score, stays open below the others and leads to the
    // hall.
    std::unique_ptr<Fsm<BattleBalanceStage>> balanceViews_;
    OwnerScope visit_;
};

} // namespace client
