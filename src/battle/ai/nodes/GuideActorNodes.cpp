// Nodes for the actors of a story, selected by nickname. In a creature's tree, the actor is the creature itself.
#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/nodes/NavMeshMovement.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/ai/nodes/SkillUse.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/GetTargetCreatureParams.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/SubSystems.h"
#include "battle/skills/ConstantSpeedRotate.h"
#include "battle/sparks/SparkTarget.h"
#include "battle/util/GameUtils.h"
#include "engine/core/Actor.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/shell/GameTime.h"

#include <algorithm>
#include <charconv>

namespace battle::nodes {

namespace {

// Search radius that ActorFindTarget passes as maxDistance, large enough that distance hardly
// limits which creature a story can select.
constexpr FP Everywhere = 999;

// Base of the nodes that act on all actors with a nickname. The name is resolved on each call and
// nothing is cached here, so actors that were created or renamed since the last run are taken into
// account. Nodes that need the same actors over several updates keep their own list from Enter to
// Exit.
struct ActorNode : BattleNode {
    std::string NickName;

protected:
    using Actors = std::vector<Ref<BattleCreature>>;

    // Returns a copy of the matches, held by Refs. A caller can therefore kill, destroy or rename
    // actors while it walks the list. The result is empty if nobody has the nickname, and each
    // node decides whether that is a failure.
    Actors FindActors() const {
        const std::vector<BattleCreature*> found = BehaviourTreeUtil::GetActors(*agent, NickName);
        return Actors(found.begin(), found.end());
    }
    // The target and target position stored in this data connect the nodes: ActorFindTarget writes
    // them, and ActorRotateTo hands the same data to the rotation.
    Ref<ActorData> DataOf(BattleCreature* creature) const { return ActorDataOf(*agent, creature); }
};

// Creating, removing and renaming actors.

struct CreateActor : ActorNode {
    int32_t RoleID = 0;
    int32_t WeaponID = 0;
    ActorGroup Group = ActorGroup::Ownsides;
    CreateActorSpace Space = CreateActorSpace::Room;
    // Read according to Space: an offset in the hero's own axes for Player, otherwise a position
    // on the map.
    std::string Coord;
    FP Angle; // degrees
    bool CrossObstacles = false;
    bool EanbleBehavior = false; // if false, only the story controls it
    BEHAVIOUR_NODE(CreateActor, NickName, RoleID, WeaponID, Group, Space, Coord, Angle, CrossObstacles, EanbleBehavior)

    Status Update() override {
        // The actor gets the monster level of the current level, or 1 if there is no level
        // subsystem.
        const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
        const FPVector3 position = FindPosition();
        const Maybe<BattleCreature> actor =
            Creatures().CreateActor(NickName, RoleID, WeaponID, level ? level->MonsterLv : 1, position,
                                    FPQuaternion::Euler(0, Angle, 0), Group);
        // Creation can fail, so this test has to come before the attributes are set.
        if (!actor) return false;
        BehaviourTreeUtil::InitActorAttributes(actor, position, CrossObstacles);
        if (EanbleBehavior) return true;
        // Without EanbleBehavior the actor gets both the ForbidAI flag and a disabled tree, so
        // that it does not act by itself while story nodes move it.
        actor->AddAttribute(CreatureFlag::ForbidAI);
        actor->EnableBehaviorTree(false);
        return true;
    }

private:
    FPVector3 FindPosition() const {
        const FPVector2 coord = BehaviourTreeUtil::ParseCoord(Coord);
        const Maybe<PlayerCreature> me = Creatures().playerManager->Leader();
        // TransformPoint applies the hero's position and rotation, so the coord turns with the
        // hero: (0, 2) is a point two units in front. If there is no hero, Player space falls back
        // to a map position, like the other spaces.
        if (Space == CreateActorSpace::Player && me) return me->transform->TransformPoint(ToVector3XZ(coord));
        return PlaceOnMap(coord);
    }
};

// Treats actors by their state: a living one is killed, while one that is already dead is
// destroyed directly. Removing a living actor from the scene is therefore not immediate.
struct DestroyActor : ActorNode {
    BEHAVIOUR_NODE(DestroyActor, NickName)
    Status Update() override {
        const Actors actors = FindActors();
        for (const Ref<BattleCreature>& actor : actors) {
            if (actor->IsDead())
                Creatures().DestroyCreature(actor, true);
            else
                actor->Kill(false);
        }
        // Fails if nobody had the nickname, so a tree can react to a missing actor.
        return !actors.empty();
    }
};

// Gives all matching actors a new nickname. Nodes that run afterwards must use NewNickName,
// because they look the actors up again. The list is taken before the first change, so renaming
// does not affect which actors are visited.
struct ModifyActorsName : ActorNode {
    std::string NewNickName;
    BEHAVIOUR_NODE(ModifyActorsName, NickName, NewNickName)
    Status Update() override {
        const Actors actors = FindActors();
        for (const Ref<BattleCreature>& actor : actors) {
            actor->actorNickName = NewNickName;
            // The flag marks the creature as an actor, whatever it was before the renaming.
            actor->AddAttribute(CreatureFlag::Actor);
            // A disabled main rigidbody is taken as the sign of a hidden body, so a creature that
            // was hidden appears when it gets its role. A visible body is left as it is.
            if (!actor->humanBody->MainRigidbody()->Enabled()) actor->ShowBody(true);
        }
        return !actors.empty();
    }
};

// Assembles the tree called TreeName for all matching actors. The node fails if nobody matches;
// the result of the assembly is not checked.
struct ActorSwitchAI : ActorNode {
    std::string TreeName;
    BEHAVIOUR_NODE(ActorSwitchAI, NickName, TreeName)
    Status Update() override {
        const Actors actors = FindActors();
        for (const Ref<BattleCreature>& actor : actors) actor->AssembleAI(TreeName);
        return !actors.empty();
    }
};

// Actions.

struct ActorPlayAnim : ActorNode {
    std::string AnimName;
    FP Speed = 1;
    int32_t AnimOrder = 0; // only used by the tree editor
    BEHAVIOUR_NODE(ActorPlayAnim, NickName, AnimName, Speed, AnimOrder)

    void Enter() override {
        // All matching actors start the animation, but the node later watches just one of them.
        for (const Ref<BattleCreature>& actor : FindActors()) actor->PlayAction(AnimName, Speed, 0.1);
        // The first match decides when the node ends. The others may still be playing then, for
        // instance if they started in a different state.
        first_ = Creatures().GetActorFirstlyMatched(NickName).Get();
    }
    Status Update() override {
        // This also covers a nickname without a match: there is nothing to wait for, so the story
        // goes on.
        if (!first_ || first_->destroyed) return true; // its animation won't end any more
        // Any change of state ends the wait, so an animation that is interrupted by another action
        // counts as finished too.
        return first_->IsInAnimState(AnimName) ? Status::Running : Status::Success;
    }
    // Releases the creature, so that the node does not hold on to it between two runs.
    void Exit(Status) override { first_ = nullptr; }

private:
    Ref<BattleCreature> first_;
};

struct ActorPlayDisplay : ActorNode {
    int32_t DisplayID = 0;
    int32_t Duration = 0; // milliseconds
    BEHAVIOUR_NODE(ActorPlayDisplay, NickName, DisplayID, Duration)
    Status Update() override {
        const Actors actors = FindActors();
        // Duration becomes an FP before the division, which keeps the fraction: 1500 milliseconds
        // are sent as 1.5 seconds, not as 1.
        for (const Ref<BattleCreature>& actor : actors)
            GameSystemManager::SendMessage(GameEventDef::CreateDisplay, actor, DisplayID, FP(Duration) / 1000);
        return !actors.empty();
    }
};
struct ActorStopDisplay : ActorNode {
    int32_t DisplayID = 0;
    BEHAVIOUR_NODE(ActorStopDisplay, NickName, DisplayID)
    Status Update() override {
        for (const Ref<BattleCreature>& actor : FindActors())
            GameSystemManager::SendMessage(GameEventDef::RemoveDisplay, actor, DisplayID);
        // Succeeds even if nobody matches, unlike ActorPlayDisplay: without an actor there is no
        // display left to remove.
        return true;
    }
};

// All actors get the same target, selected for the first one.
struct ActorFindTarget : ActorNode {
    battle::Target Target = battle::Target::Player;
    // Used if Target is Actor. X and Y below are the cell used if Target is Position; for other
    // kinds of target, all three are ignored.
    std::string TargetNickName;
    int32_t X = 0;
    int32_t Y = 0;
    BEHAVIOUR_NODE(ActorFindTarget, NickName, Target, TargetNickName, X, Y)

    Status Update() override {
        const Actors actors = FindActors();
        if (actors.empty()) return false;
        Ref<BattleCreature> first = Creatures().GetActorFirstlyMatched(NickName).Get();
        if (!first) first = actors[0]; // all actors are still appearing
        // Filled in by the search among creatures. It stays 0 for a named actor or a position.
        int32_t bodyIndex = 0;
        const Ref<BattleCreature> target = FindCreature(first, bodyIndex);
        for (const Ref<BattleCreature>& actor : actors) {
            const Ref<ActorData> data = DataOf(actor);
            // The order matters. The position of an earlier run is cleared first, so that it
            // cannot outlive a change to a creature target. A new position is set last, so that
            // neither of the calls before it can undo it.
            data->ClearTargetPosition();
            data->SetTarget(target, bodyIndex);
            if (Target == battle::Target::Position) data->SetTargetPosition(CellPosition(X, Y));
        }
        // All actors received the same target, so the data of the first one answers for all. The
        // node fails if the search found nothing.
        return DataOf(first)->HasTarget();
    }

private:
    // Returns null for a position, the first match for a nickname, and otherwise the result of a
    // search around the seeker. A null result is still handed to SetTarget, which replaces the
    // target of an earlier run.
    Ref<BattleCreature> FindCreature(BattleCreature* seeker, int32_t& bodyIndex) const {
        if (Target == battle::Target::Position) return nullptr;
        if (Target == battle::Target::Actor) return Creatures().GetActorFirstlyMatched(TargetNickName).Get();
        GetTargetCreatureParams param{.source = {-1, RandomSourceType::ActorFindTarget},
                                      .creature = seeker,
                                      .selfPos = seeker->transform->Position(),
                                      .targetType = Target,
                                      .maxDistance = Everywhere};
        return Creatures().GetTargetCreature(param, bodyIndex).Get();
    }
};

struct ActorAttackOffset : ActorNode {
    int32_t SkillSlot = 0; // index among its skills
    bool UserTargetTransform = false;
    std::string TargetNickName;
    std::string Coord; // used without a target; empty: straight ahead
    BEHAVIOUR_NODE(ActorAttackOffset, NickName, SkillSlot, UserTargetTransform, TargetNickName, Coord)

    void Enter() override {
        // Null if no nickname is given, but also if nobody has it. In both cases the actors attack
        // a place instead.
        const Ref<BattleCreature> target =
            TargetNickName.empty() ? nullptr : Creatures().GetActorFirstlyMatched(TargetNickName).Get();
        for (const Ref<BattleCreature>& actor : FindActors()) {
            const Ref<ActorData> data = DataOf(actor);
            data->SetTarget(target, 0);
            // Without a target creature there must be a position, because the next line turns the
            // actor towards whichever of the two the data holds.
            if (!target) data->SetTargetPosition(FindPlace(actor));
            // The actor is turned before the skill begins, so that the skill starts in the right
            // direction.
            actor->transform->LookAt(data->GetTarget().GetPriorPosition());
            skills_.emplace_back().Begin(data, SkillSlot, UserTargetTransform);
        }
    }
    Status Update() override {
        // Nobody matched in Enter, so there is no skill to wait for.
        if (skills_.empty()) return false;
        // The slowest skill decides: with three actors, the node goes on until the third skill has
        // stopped too.
        return std::ranges::any_of(skills_, &SkillUse::IsRunning) ? Status::Running : Status::Success;
    }
    // Ends all skills, including those that still run if the node is left early. The list must be
    // emptied because Enter appends to it.
    void Exit(Status) override {
        for (SkillUse& skill : skills_) skill.End();
        skills_.clear();
    }

private:
    FPVector3 FindPlace(BattleCreature* actor) const {
        if (!Coord.empty()) return PlaceOnMap(BehaviourTreeUtil::ParseCoord(Coord));
        // One unit ahead of the actor, so that looking at this place leaves its heading unchanged.
        return actor->transform->Position() + actor->transform->Forward();
    }
    std::vector<SkillUse> skills_;
};

// Movement.

struct ActorMove : ActorNode {
    // A comma tells the two forms apart: "12,8" is a position and "90" is an angle. The angle is
    // measured from the world's forward axis, not from the actor's heading.
    std::string Direction; // a map position, or an angle in degrees
    FP Speed = 1;
    bool SpeedAffectedByRoleProp = false; // if true, Speed is a multiple of the actor's speed
    int32_t Duration = 0;                 // milliseconds
    MoveAnimType AnimType = MoveAnimType::Run;
    std::string AnimName;
    bool Loop = false; // only used by the tree editor
    BEHAVIOUR_NODE(ActorMove, NickName, Direction, Speed, SpeedAffectedByRoleProp, Duration, AnimType, AnimName, Loop)

    void Enter() override {
        start_ = GameTime::Time();
        actors_ = FindActors();
        // Runs parallel to actors_: entry i holds the obstacles of actor i. Both lists must keep
        // the same size and order until Exit.
        blocks_.assign(actors_.size(), {});
        for (size_t i = 0; i < actors_.size(); i++) {
            BattleCreature* actor = actors_[i];
            BehaviourTreeUtil::MoveAnim(actor, AnimType, AnimName);
            // An actor that already moves without collision needs no exemption. Its entry in
            // blocks_ stays empty, and Exit passes the empty list on.
            if (!actor->HasAttribute(CreatureFlag::ActorWithoutCollision))
                BehaviourTreeUtil::SetCrossState(actor, blocks_[i], CrossType::Border);
            actor->humanBody->SetAllowOutOfBounds(true);
        }
    }
    Status Update() override {
        if (actors_.empty()) return false;
        // Only the time ends this movement; ActorMoveToTarget is the node that stops at a
        // position. With a Duration of 0, the first update succeeds without moving anyone.
        if (GameTime::Time() - start_ >= FP(Duration) / 1000) return true;
        for (const Ref<BattleCreature>& actor : actors_) {
            // Read again on each update, so a change of the actor's own speed takes effect during
            // the walk. A Speed of 1.5 and a run speed of 4 give 6.
            const FP speed = SpeedAffectedByRoleProp ? Speed * actor->GetRealTimeRunSpeed() : Speed;
            // The direction is also found anew, so an actor that was pushed aside heads for the
            // position again.
            actor->Translate(FindDirection(actor) * speed);
        }
        return Status::Running;
    }
    // Undoes Enter actor by actor: the obstacles block again, the animation ends and the movement
    // stops.
    void Exit(Status) override {
        for (size_t i = 0; i < actors_.size(); i++) {
            BehaviourTreeUtil::DisableBlocking(actors_[i], blocks_[i]);
            BehaviourTreeUtil::StopMoveAnim(actors_[i], AnimType);
            actors_[i]->StopMove();
        }
        actors_.clear();
    }

private:
    FPVector3 FindDirection(const BattleCreature* actor) const {
        if (Direction.find(',') != std::string::npos) {
            const FPVector3 way = PlaceOnMap(BehaviourTreeUtil::ParseCoord(Direction)) - actor->transform->Position();
            // The height is dropped before normalizing, so that a slope or step does not reduce
            // the speed on the ground. From (1, 0, 1) to (4, 0, 5) the way is (3, 0, 4), which
            // gives the direction (0.6, 0, 0.8).
            return FPVector3(way.x, 0, way.z).Normalized();
        }
        // from_chars leaves the value untouched if the text is not a number, so the actor then
        // walks along the world's forward axis. It also ignores the locale: the decimal separator
        // is a point.
        float degrees = 0;
        std::from_chars(Direction.data(), Direction.data() + Direction.size(), degrees);
        return RotateY(FPVector3::Forward, degrees);
    }

    Actors actors_;
    std::vector<std::vector<BlockType>> blocks_; // the obstacles that each actor can cross temporarily
    FP start_;
};

// Moves straight to a position, with a given speed or duration.
struct ActorMoveToTarget : ActorNode {
    std::string Coord;
    // The actor stops this far before Coord, on the straight line to it.
    FP StopDistance;
    // Decides how ParamValue is read: as a speed or as the time for the whole way.
    MoveFunctionParamType FuncParamType = MoveFunctionParamType::Speed;
    FP ParamValue = 1; // units per second, or milliseconds
    MoveAnimType AnimType = MoveAnimType::Run;
    std::string AnimName;
    bool Loop = false; // only used by the tree editor
    BEHAVIOUR_NODE(ActorMoveToTarget, NickName, Coord, StopDistance, FuncParamType, ParamValue, AnimType, AnimName,
                   Loop)

    void Enter() override {
        const FPVector3 goal = PlaceOnMap(BehaviourTreeUtil::ParseCoord(Coord));
        for (const Ref<BattleCreature>& actor : FindActors()) {
            const FPVector3 way = goal - actor->transform->Position();
            // An actor that is already nearer than StopDistance gets a length of 0 and stays where
            // it is, instead of walking backwards.
            const FP length = Max(0, way.Length() - StopDistance);
            const bool isTime = FuncParamType == MoveFunctionParamType::Time;
            // Whichever value is given, the other is derived from it. With 10 units to go and a
            // StopDistance of 2, the length is 8: 4000 milliseconds give a speed of 2, and a speed
            // of 4 gives 2 seconds.
            const FP speed = isTime ? length / (ParamValue / 1000) : ParamValue;
            // The test avoids a division by zero. A duration of 0 lets the first update finish the
            // walk.
            const FP duration = speed > 0 ? length / speed : 0;
            walks_.push_back(
                {actor, actor->transform->Position() + way.Normalized() * length, speed, GameTime::Time() + duration});
            BehaviourTreeUtil::MoveAnim(actor, AnimType, AnimName);
        }
    }
    Status Update() override {
        bool isDone = true;
        // The &= calls Step for all walks even after one of them is unfinished; a short-circuiting
        // && would make the remaining actors wait. Actors that have arrived are stepped again,
        // which keeps them on their goal until the last one is there. Without any walk, the node
        // succeeds at once.
        for (Walk& walk : walks_) isDone &= Step(walk);
        return isDone ? Status::Success : Status::Running;
    }
    void Exit(Status) override {
        for (const Walk& walk : walks_) {
            BehaviourTreeUtil::StopMoveAnim(walk.actor, AnimType);
            walk.actor->StopMove();
        }
        walks_.clear();
    }

private:
    struct Walk {
        Ref<BattleCreature> actor;
        FPVector3 goal;
        FP speed;
        FP end; // expected arrival; the movement ends then even if the actor was blocked
    };

    // Moves one actor for one update and returns true once it is at its goal.
    static bool Step(const Walk& walk) {
        Transform* transform = walk.actor->transform;
        const FPVector3 way = walk.goal - transform->Position();
        // Walks on while more than one update's distance is left. At a speed of 3 and an update of
        // 0.02 seconds, the last 0.06 units are covered by setting the position, so the actor does
        // not overshoot and turn back.
        if (GameTime::Time() < walk.end && way.Length() > walk.speed * GameTime::AIDeltaTime()) {
            walk.actor->Translate(way.Normalized() * walk.speed);
            return false;
        }
        // A zero movement replaces that of the last update. Then the actor is put exactly on its
        // goal, even if something blocked it on the way.
        walk.actor->Translate({});
        transform->SetPosition(walk.goal, true);
        return true;
    }

    std::vector<Walk> walks_;
};

// Uses the path finding of MoveCloser for an actor of the story: FindActor replaces the creature
// that moves. If several actors share the nickname, only the first match walks.
struct ActorMoveCloser : MoveCloser {
    std::string NickName;
    BEHAVIOUR_NODE_OF(ActorMoveCloser, MoveCloser, NickName)

    void Enter() override {
        MoveCloser::Enter();
        // Counts as the first sign of driving, so the actor has the full patience to find a path
        // and set off.
        lastDriving_ = GameTime::Time();
    }
    // Never fails, so that the story continues even if there is no path or the actor dies.
    Status Update() override {
        constexpr FP patience = 3;
        // Has to come before MoveCloser::Update, so that the base class does not work with a
        // destroyed navigator.
        if (navigator_ && navigator_->destroyed) return true;
        const Status status = MoveCloser::Update();
        if (status != Status::Running) return status;
        if (navigator_->BaseState() == NavigationAgent::State::Driving) lastDriving_ = GameTime::Time();
        // The waiting time restarts whenever the actor is driving. If it last drove at second 10
        // and then stands still, the node succeeds just after second 13.
        return GameTime::Time() - lastDriving_ > patience ? Status::Success : Status::Running;
    }

protected:
    // Null if nobody has the nickname.
    Ref<ActorData> FindActor() override {
        const Maybe<BattleCreature> actor = Creatures().GetActorFirstlyMatched(NickName);
        return actor ? ActorDataOf(*agent, actor) : nullptr;
    }

private:
    FP lastDriving_; // or the start time
};

// Rotation.

struct ActorRotateTo : ActorNode {
    FP Speed = 360; // degrees per second
    FP Offset;      // degrees, relative to the target's direction
    bool UseRealtimePosition = true;
    BEHAVIOUR_NODE(ActorRotateTo, NickName, Speed, Offset, UseRealtimePosition)
    Status Update() override {
        bool isDone = true;
        for (const Ref<BattleCreature>& actor : FindActors()) {
            // The direction comes from the actor's data, so a target has to be chosen beforehand,
            // for example by ActorFindTarget. Actors are looked up on each update, and those that
            // already face the right way are checked again.
            const Status status = BehaviourTreeUtil::RotateTo(*DataOf(actor), Speed, Offset, UseRealtimePosition);
            // One failure ends the node immediately; actors further down the list are not turned
            // in this update.
            if (status == Status::Failure) return status;
            isDone &= status == Status::Success;
        }
        return isDone ? Status::Success : Status::Running;
    }
};

// Base of the nodes that turn actors for a fixed time. The turning itself is done by a
// ConstantSpeedRotate component on each actor; the node starts it, waits and removes it. A derived
// Enter must set start_ and call Turn for its actors.
struct TurningNode : ActorNode {
    int32_t Duration = 0; // milliseconds

protected:
    // A targetAngle of -1 means that there is no final angle.
    void Turn(BattleCreature* actor, FP speed, int32_t targetAngle) {
        // An actor that was just destroyed has no components any more.
        if (const auto rotate = ConstantSpeedRotate::Get(actor->actor))
            rotate->Go(speed, FP(Duration) / 1000, targetAngle);
        // Kept so that Exit reaches the same actors, even if their nickname changes during the
        // turn.
        actors_.emplace_back(actor);
    }

    Status Update() override {
        // The comparison is strict, so the node outlasts the time given to the component and does
        // not remove it before its last step.
        return GameTime::Time() - start_ > FP(Duration) / 1000 ? Status::Success : Status::Running;
    }
    Actors actors_;
    FP start_;

private:
    void Exit(Status) override {
        // Removing the component also stops a turn that is cut short because the node is left
        // early.
        for (const Ref<BattleCreature>& actor : actors_) actor->actor->DestroyComponent<ConstantSpeedRotate>();
        actors_.clear();
    }
};
// Turns without a final angle, so the result depends on the start: a Speed of 90 for 2000
// milliseconds turns by 180 degrees. If nobody matches, the node still waits for its Duration.
struct ActorRotate : TurningNode {
    FP Speed = 90; // degrees per second
    BEHAVIOUR_NODE(ActorRotate, NickName, Speed, Duration)
    void Enter() override {
        start_ = GameTime::Time();
        for (const Ref<BattleCreature>& actor : FindActors()) Turn(actor, Speed, -1);
    }
};
// Turns each actor to the same heading within Duration, whatever its start. Actors that have
// further to go turn faster, so all arrive together.
struct ActorRotateToTargetAngle : TurningNode {
    static constexpr FP FacingTolerance = 0.1; // degrees; needed because headings read from rotations are inexact
    int32_t TargetAngle = 0;
    bool IsAnticlockwise = false;
    BEHAVIOUR_NODE(ActorRotateToTargetAngle, NickName, TargetAngle, IsAnticlockwise, Duration)
    void Enter() override {
        start_ = GameTime::Time();
        for (const Ref<BattleCreature>& actor : FindActors()) {
            const FPVector3 forward = actor->transform->Forward();
            // The clockwise way to the target. The remainder keeps its sign, so a negative one is
            // moved into the range from 0 to 360: from a heading of 350 to a target of 90, -260
            // becomes 100.
            FP way = (TargetAngle - GetClockAngle(forward.x, forward.z)) % 360;
            if (way < 0) way += 360;
            // Without this, an actor that already faces the target could make almost a full
            // circle: a way of 359.95 clockwise, or of 0.05 turned into -359.95 anticlockwise.
            if (way < FacingTolerance || way > 360 - FacingTolerance) way = 0;
            // The same target reached the other way round: 100 degrees clockwise become -260. A
            // way of 0 is excepted, since it would become a full turn.
            if (IsAnticlockwise && way != 0) way -= 360;
            // The speed spreads the way over the Duration: 100 degrees in 500 milliseconds are 200
            // degrees per second. The target angle is passed as well, so that the turn has a
            // definite end.
            Turn(actor, way / (FP(Duration) / 1000), TargetAngle);
        }
    }
    // Fails if nobody matched, instead of waiting for the Duration as ActorRotate does.
    Status Update() override { return actors_.empty() ? Status::Failure : TurningNode::Update(); }
};

} // namespace

// The way in from outside, since the nodes are in an unnamed namespace. A new node has to be added
// to this list; the bases ActorNode and TurningNode are left out because trees do not use them
// directly.
void RegisterGuideActorNodes(Workspace& trees) {
    trees.Register<CreateActor, DestroyActor, ModifyActorsName, ActorSwitchAI, ActorPlayAnim, ActorPlayDisplay,
                   ActorStopDisplay, ActorFindTarget, ActorAttackOffset, ActorMove, ActorMoveToTarget, ActorMoveCloser,
                   ActorRotateTo, ActorRotate, ActorRotateToTargetAngle>();
}

} // namespace battle::nodes
