// After a run: what came of it is shown, behind it the hall is loaded, and the player goes there.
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

    // Some levels are told of when they are passed for the first time.
    static void TrackPassLevel(int32_t levelID);

private:
    Task<> ShowBalanceView(BalanceContext result);

    // Its windows, one after the other; the last one leads to the hall.
    std::unique_ptr<Fsm<BattleBalanceStage>> balanceViews_;
    OwnerScope visit_;
};

} // namespace client
