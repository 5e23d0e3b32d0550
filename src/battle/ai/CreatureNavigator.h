// Moves a player's hero to a target that may move, and reports the result.
//
//   navigator->arrivedDistance = 0.1;
//   navigator->onStateChanged = Bind<&Keeper::OnWalk>(this);
//   navigator->Navigate(target);
//
// On arrival, onStateChanged reports Failed and then Success; if the walk is stopped or there is no path, only Failed.
#pragma once

#include "base/Delegate.h"
#include "base/Enum.h"
#include "battle/ai/CreatureWalk.h"
#include "battle/sparks/SparkTarget.h"
#include "engine/movement/Navigator.h"

namespace battle {

enum class ExecuteState : int32_t { Invalid, Running, Failed, Success };
BASE_ENUM(ExecuteState, Invalid, Running, Failed, Success)

class CreatureNavigator final : public Navigator {
public:
    RotateType rotateType = RotateType::LookForward;
    MoveAnimType moveAnimType = MoveAnimType::Run;
    CrossType standType = CrossType::Ground; // where the hero may stop
    CrossType crossType = CrossType::Ground; // what the hero can cross on the way
    FP arrivedDistance = 1;
    FP speedMultiple = 1;
    bool useRealtimeTargetPos = true; // follow the target
    Delegate<void(BattleCreature*, ExecuteState)> onStateChanged;

    ExecuteState GetExecuteState() const { return executeState_; }
    void SetExecuteState(ExecuteState state); // raises onStateChanged if it differs
    void Navigate(const SparkTarget& target);
    void StopNavigate();
    void Stop() override;

    // Requests a path to the position, or to one nearby. Returns false if there is none.
    bool SetDest(const FPVector3& destination);
    FPVector3 GetTargetPos() const;
    // Returns true if the hero is close enough and can stand there.
    bool HasArrived();
    // Turns to the target if rotateType is LookAtTarget.
    void UpdateHeading();

    bool NeedTick() const override { return true; }
    void OnInit() override;
    void OnTick(FP deltaTime) override;

private:
    void OnFoundPath(const NavigationAgent::Path& path);
    void Arrive();
    void Drive();

    BattleCreature* creature_ = nullptr;
    SparkTarget target_;
    CreatureWalk walk_;
    FP lastDrivingTime_; // or when the walk started
    ExecuteState executeState_ = ExecuteState::Invalid;
};

} // namespace battle
