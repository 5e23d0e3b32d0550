// The steps of the settlement, in order. A step that has nothing to show passes on at once.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "framework/stage/Fsm.h"

namespace client {

class BattleBalanceStage;

class BalanceState : public FsmState<BattleBalanceStage> {
protected:
    // A callback that goes on to the state `Next`, unless this state has been left by then.
    template <class Next>
    Action GoOnTo() {
        return Bind(this, [this] {
            if (GetFsm().CurrentState() == this) GetFsm().template ChangeState<Next>();
        });
    }
};

class ScoreBalanceState final : public BalanceState {
    void OnEnter() override;
};

class LevelRewardState final : public BalanceState {
    void OnEnter() override;
};

class EnergyReturnState final : public BalanceState {
    void OnEnter() override;
};

class RankingChangeState final : public BalanceState {
    void OnEnter() override;
};

// Stops the machine. The score screen stays open, and leads to the hall.
class PiggyBankProgressState final : public BalanceState {
    void OnEnter() override;
};

} // namespace client
