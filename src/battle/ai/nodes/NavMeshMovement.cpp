/*
 * Walks a creature to a target with its navigator. Enter finds both, prepares the walk and calls
 * Navigate for the first path; Update plans again when needed and turns the navigator's state into
 * the node's status; Exit detaches the walk and restores the rotation setting. Derived nodes
 * change the goal or the arrival distance through the virtual methods. Without a navigator, Update
 * fails and Exit has nothing to undo.
 */
#include "battle/ai/nodes/NavMeshMovement.h"

#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/CreatureNavigator.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/sparks/SparkTarget.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle::nodes {

namespace {
constexpr FP PlanInterval = 0.3;
}

NavMeshMovement::NavMeshMovement() = default;
NavMeshMovement::~NavMeshMovement() = default;

// Null if the tree isn't a creature's; Enter then finds no navigator either, and the node fails at
// its first update.
Ref<ActorData> NavMeshMovement::FindActor() {
    const auto* creature = dynamic_cast<RoguelikeCreatureAgent*>(agent);
    return creature ? creature->ActorData : nullptr;
}

void NavMeshMovement::Enter() {
    actor_ = FindActor();
    navigator_ = actor_ ? actor_->Creature->actor->GetComponent<Navigator>().Get() : nullptr;
    if (!navigator_) return;
    if (const Maybe<CreatureNavigator> walk = Creature()->CNavigator()) walk->StopNavigate();
    navigator_->SetEnabled(true);
    // Saved before the next line overwrites it, for Exit to restore.
    updatedRotation_ = navigator_->UpdateRotation();
    navigator_->SetUpdateRotation(RotateType == battle::RotateType::LookForward);
    walk_.standType = Stand;
    walk_.crossType = Cross;
    walk_.Begin(Creature(), navigator_);
    Navigate();
}

// A set position wins over the target creature. With neither, the creature's own position is
// returned, which Update treats as arrived.
FPVector3 NavMeshMovement::GetTargetPos() const {
    if (actor_->TargetPosition) return *actor_->TargetPosition;
    return actor_->TargetCreature ? actor_->TargetCreature->transform->Position() : Creature()->transform->Position();
}

bool NavMeshMovement::HasArrived() const {
    return walk_.HasArrived(actor_->GetTarget().GetRadius(), GetArrivedDistance());
}

void NavMeshMovement::Navigate() {
    SetSpeed();
    if (!UseRealtimeTargetPos || !HasArrived()) SetDest(GetTargetPos());
}

// The callback points into this node, so Exit has to clear it. It is bound before the destination
// is set, so that walk_ hears of the path found.
void NavMeshMovement::SetDest(const FPVector3& destination) {
    navigator_->SetOnFoundPath(Bind<&CreatureWalk::OnFoundPath>(&walk_));
    walk_.SetDest(destination);
}

void NavMeshMovement::SetSpeed() {
    navigator_->SetSpeed(BehaviourTreeUtil::GetMoveSpeed(Creature(), Speed));
    navigator_->SetMaxAngluarSpeed(AngularSpeed);
}

Status NavMeshMovement::Update() {
    if (!navigator_ || navigator_->destroyed) return false;
    SetSpeed();
    const FPVector3 target = GetTargetPos();
    const FPVector3 position = Creature()->transform->Position();
    // This exact match is also how MoveAway ends: it returns the creature's own position once it
    // is far enough.
    if (target == position) return true;
    // Also restart a creature that was stopped on the way, for example by a stun.
    const bool hasStopped = navigator_->BaseState() == NavigationAgent::State::Stopped;
    if ((UseRealtimeTargetPos || hasStopped) && walk_.IsStale(target, PlanInterval)) SetDest(target);
    switch (navigator_->BaseState()) {
    case NavigationAgent::State::Arrived:
        // With ArriveTargetPosToEnd the end of the path isn't enough. If the arrival distance is 1
        // and the target is now 3 away, a new walk starts.
        if (!ArriveTargetPosToEnd || Distance(target, position) <= GetArrivedDistance()) return true;
        Navigate();
        return Status::Running;
    case NavigationAgent::State::Driving:
        BehaviourTreeUtil::MoveAnim(Creature(), AnimType);
        UpdateHeading();
        return HasArrived() ? Status::Success : Status::Running;
    default: return Status::Running;
    }
}

void NavMeshMovement::UpdateHeading() const {
    CreatureWalk::UpdateHeading(Creature(), RotateType, actor_->GetTarget().GetPriorPosition(), AngularSpeed);
}

void NavMeshMovement::Exit(Status) {
    if (!navigator_) return;
    if (Settings::Instance().DebugNavigation) Creature()->doll->HidePath();
    walk_.End();
    navigator_->SetOnFoundPath(nullptr);
    // If not set, the navigator and the creature aren't stopped here and the movement may carry on
    // after the node.
    if (StopOnTaskEnd) {
        navigator_->Stop();
        Creature()->StopMove();
        Creature()->Translate({});
    }
    BehaviourTreeUtil::StopMoveAnim(Creature(), AnimType);
    navigator_->SetUpdateRotation(updatedRotation_);
    // Cleared last, since the calls above still need the navigator and, through Creature(), the
    // actor.
    navigator_ = nullptr;
    actor_ = nullptr;
}

FP MoveCloser::GetArrivedDistance() const {
    return UseNormalAttackMinDistance ? actor_->GetAttackDistance() : Distance;
}

} // namespace battle::nodes
