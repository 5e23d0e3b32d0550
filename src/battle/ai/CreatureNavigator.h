// Walks a player's hero to a target that may move, and tells how that ends.
//
//   navigator->arrivedDistance = 0.1;
//   navigator->onStateChanged = Bind<&Keeper::OnWalk>(this);
//   navigator->Navigate(target);
//
// A walk that arrives is told as Failed and then as Success; one that is stopped, or finds no way, only as Failed.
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
    CrossType standType = CrossType::Ground; // where it may stop
    CrossType crossType = CrossType::Ground; // what it may cross on its way
    FP arrivedDistance = 1;
    FP speedMultiple = 1;
    bool useRealtimeTargetPos = true; // follow the target
    Delegate<void(BattleCreature*, ExecuteState)> onStateChanged;

    ExecuteState GetExecuteState() const { return executeState_; }
    void SetExecuteState(ExecuteState state); // a change is told
    void Navigate(const SparkTarget& target);
    void StopNavigate();
    void Stop() override;

    // Plans a way to the place, or to one near it; false when there is none.
    bool SetDest(const FPVector3& destination);
    FPVector3 GetTargetPos() const;
    // Near enough, and on ground that it can stand on.
    bool HasArrived();
    // Turns to the target, with RotateType::LookAtTarget.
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
    FP lastDrivingTime_; // or when the walk began
    ExecuteState executeState_ = ExecuteState::Invalid;
};

} // namespace battle
