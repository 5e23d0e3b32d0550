/*
 * Walks a hero to a fixed or moving target and tells a listener how it went. Navigate stores the
 * target, asks for a path and sets the state to Running; in that state, each tick sets the speed,
 * renews a stale path and then drives on, arrives or gives up. CreatureWalk handles the path and
 * the crossing of obstacles, while this class adds the state, the animation and the time limit.
 * OnInit must run before Navigate, as it supplies the creature that both use.
 */
#include "battle/ai/CreatureNavigator.h"

#include "base/Logger.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/creatures/BattleCreature.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/shell/GameTime.h"

namespace battle {

namespace {
constexpr FP PlanInterval = 1;
constexpr FP Patience = 3; // seconds without a path before giving up
} // namespace

void CreatureNavigator::OnInit() {
    Navigator::OnInit();
    creature_ = actor->GetComponent<BattleCreature>();
    walk_.Begin(creature_, this);
    SetMaxAngluarSpeed(1440);
}

void CreatureNavigator::SetExecuteState(ExecuteState state) {
    if (state == executeState_) return;
    executeState_ = state;
    if (onStateChanged) onStateChanged(creature_, state);
}

void CreatureNavigator::Navigate(const SparkTarget& target) {
    target_ = target;
    lastDrivingTime_ = GameTime::Time();
    SetEnabled(true);
    const bool isFollowing = useRealtimeTargetPos && target_.rigidbody;
    // When following a target that is already in range, no path is needed; a later tick requests
    // one if it goes stale.
    if (!isFollowing || !HasArrived()) SetDest(GetTargetPos());
    SetExecuteState(ExecuteState::Running);
}

bool CreatureNavigator::SetDest(const FPVector3& destination) {
    walk_.standType = standType;
    walk_.crossType = crossType;
    SetOnFoundPath(Bind<&CreatureNavigator::OnFoundPath>(this));
    return walk_.SetDest(destination);
}

void CreatureNavigator::OnFoundPath(const NavigationAgent::Path& path) {
    // If the walk has ended in the meantime, a late result must not start a new search.
    if (executeState_ != ExecuteState::Running) return;
    walk_.OnFoundPath(path);
    if (BaseState() == NavigationAgent::State::Driving && HasArrived()) Stop();
}

void CreatureNavigator::OnTick(FP deltaTime) {
    Navigator::OnTick(deltaTime);
    if (executeState_ != ExecuteState::Running) return;
    SetSpeed(BehaviourTreeUtil::GetMoveSpeed(creature_, speedMultiple));
    const FPVector3 targetPos = GetTargetPos();
    if (targetPos == transform->Position()) {
        SetExecuteState(ExecuteState::Success);
        StopNavigate();
        return;
    }
    if (useRealtimeTargetPos && walk_.IsStale(targetPos, PlanInterval)) SetDest(targetPos);
    switch (BaseState()) {
    case NavigationAgent::State::Arrived: Arrive(); break;
    case NavigationAgent::State::Driving: Drive(); break;
    default:
        // Navigate and Drive set this time. If a walk starts at 10 s and never drives, the first
        // tick after 13 s ends it as Failed.
        if (GameTime::Time() - lastDrivingTime_ > Patience) StopNavigate();
    }
}

void CreatureNavigator::Drive() {
    lastDrivingTime_ = GameTime::Time();
    BehaviourTreeUtil::MoveAnim(creature_, moveAnimType);
    UpdateHeading();
    if (HasArrived()) Arrive();
}

void CreatureNavigator::Arrive() {
    // The stop comes first because it only halts the creature and its animation while the state is
    // Running.
    StopNavigate();
    SetExecuteState(ExecuteState::Success);
}

void CreatureNavigator::StopNavigate() {
    // The qualified call skips this class's own Stop, which would set Invalid and so hide that the
    // walk was Running.
    Navigator::Stop();
    walk_.End();
    SetEnabled(false);
    if (executeState_ != ExecuteState::Running) {
        SetExecuteState(ExecuteState::Invalid);
        return;
    }
    SetExecuteState(ExecuteState::Failed);
    creature_->StopMove();
    creature_->Translate({});
    BehaviourTreeUtil::StopMoveAnim(creature_, moveAnimType);
}

void CreatureNavigator::Stop() {
    Navigator::Stop();
    SetExecuteState(ExecuteState::Invalid);
}

FPVector3 CreatureNavigator::GetTargetPos() const {
    if (useRealtimeTargetPos && target_.rigidbody) return target_.rigidbody->transform->Position();
    if (target_.position) return *target_.position;
    GAME_ERROR("invalid target pos. agent:{0}", creature_->ClassName());
    return transform->Position();
}

bool CreatureNavigator::HasArrived() {
    walk_.standType = standType;
    const FP targetRadius = useRealtimeTargetPos && target_.rigidbody ? target_.rigidbody->Radius() : 0;
    return walk_.HasArrived(targetRadius, arrivedDistance);
}

void CreatureNavigator::UpdateHeading() {
    CreatureWalk::UpdateHeading(creature_, rotateType, GetTargetPos(), MaxAngluarSpeed());
}

} // namespace battle
