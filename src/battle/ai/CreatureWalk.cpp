/*
 * Keeps a creature's walk consistent from the request of a path to its end. SetDest picks a nearby
 * point where the creature may stop, opens the allowed obstacles and starts the search;
 * OnFoundPath retries if that found nothing. The owner then polls IsStale and HasArrived, and must
 * call End, or the creature keeps its ability to cross obstacles.
 */
#include "battle/ai/CreatureWalk.h"

#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/util/GameUtils.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Navigator.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

void CreatureWalk::Begin(BattleCreature* creature, Navigator* navigator) {
    creature_ = creature;
    navigator_ = navigator;
}

bool CreatureWalk::SetDest(const FPVector3& destination) {
    FPVector2 nearest;
    // On failure nothing has changed yet, so an earlier path and its crossing stay in force.
    if (!NavigationGraph::Instance().FindNearestPoint(XZToVector2(destination), creature_->humanBody->Radius(),
                                                      GameUtils::GetNavLayerMask(standType), nearest))
        return false;
    startTime_ = GameTime::Time();
    navigator_->SetEnabled(true);
    // Undoes the crossing of the previous SetDest first, so that repeated calls don't pile up in
    // blockState_.
    BehaviourTreeUtil::DisableBlocking(creature_, blockState_);
    navigator_->SetLayerMask(BehaviourTreeUtil::SetCrossState(creature_, blockState_, crossType));
    destination_ = destination;
    navigator_->SetDestination(nearest);
    return true;
}

void CreatureWalk::OnFoundPath(const NavigationAgent::Path& path) {
    if (!path.empty()) {
        if (Settings::Instance().DebugNavigation) creature_->doll->ShowPath(path, navigator_->Volume());
        return;
    }
    if (!navigator_->Volume()) return;
    // A second empty result then returns above, which prevents endless retries.
    navigator_->SetVolume(false);
    SetDest(destination_);
}

bool CreatureWalk::IsStale(const FPVector3& targetPos, FP planInterval) const {
    // The distance is squared: a target that moved 0.6 gives 0.36 and counts as still, one that
    // moved 0.8 gives 0.64. The move matters only with less than 3 left to go; farther away the
    // interval suffices.
    const bool hasMoved = SqrDistance(XZToVector2(targetPos), navigator_->Destination()) > 0.5;
    return (hasMoved && navigator_->RemainingDistance() < 3) || GameTime::Time() - startTime_ > planInterval;
}

bool CreatureWalk::HasArrived(FP targetRadius, FP arrivedDistance) const {
    const NavigationAgent::State state = navigator_->BaseState();
    if (state != NavigationAgent::State::Driving && state != NavigationAgent::State::Arrived) return false;
    if (navigator_->RemainingDistance() - targetRadius > arrivedDistance) return false;
    // A creature in range but above an obstacle isn't there yet and walks on.
    return BehaviourTreeUtil::CanStandHere(creature_, standType);
}

void CreatureWalk::End() {
    BehaviourTreeUtil::DisableBlocking(creature_, blockState_);
}

void CreatureWalk::UpdateHeading(BattleCreature* creature, RotateType rotateType, const FPVector3& target,
                                 FP angularSpeed) {
    if (rotateType != RotateType::LookAtTarget) return;
    Transform* transform = creature->transform;
    const FPVector3 direction = target - transform->Position();
    if (direction == FPVector3()) return;
    transform->SetRotation(RotateTowards(transform->Forward(), direction, angularSpeed * GameTime::DeltaTime()), true);
}

} // namespace battle
