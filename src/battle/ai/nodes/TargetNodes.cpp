// Nodes that select a creature's target and check the path to it.
#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/GetTargetCreatureParams.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/levels/Room.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/SparkTarget.h"
#include "battle/util/GameUtils.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"

namespace battle::nodes {

namespace {

// Serves as the search distance where the real range is tested by a filter, so that the distance
// itself excludes nobody in a room.
constexpr FP WholeRoom = 999;

// Returns the creature that forces this one to attack it, or null.
Maybe<BattleCreature> TaunterOf(const BattleCreature* creature, Target target) {
    // A taunt matters just to searches for a player or an opponent. Searches for other kinds of
    // target ignore it.
    if (target != Target::Player && target != Target::Oppsite) return nullptr;
    BattleCreature* taunter = creature->tauntCreature.Get();
    // A destroyed or dead taunter no longer counts, so the callers go back to their normal search.
    return taunter && !taunter->destroyed && !taunter->IsDead() ? taunter : nullptr;
}

// Returns true if the path to a body is free. Other creatures don't block it, walls do.
bool CanReach(const BattleCreature* creature, ReachTargetType type, FP width, FP range, const Body* target,
              int32_t layerMask) {
    if (!target) return false;
    const FPVector2 from = XZToVector2(creature->transform->Position());
    // Tells creatures from walls by shape: a circle that isn't the target is passed through, and
    // any other shape stops the path. The target itself must count as a hit, or the search could
    // never arrive at it.
    const auto isInTheWay = [&](const SceneHitResult& hit) {
        return hit.body == target || hit.body->GetShape() != Shape::Circle;
    };
    // Moves a circle along the line to the target. Its radius is half the path's width, so a width
    // of 1 gives a radius of 0.5.
    return PhysicsGraph::Instance().CanReachTarget(type, {from, width / 2}, (target->Position() - from).Normalized(),
                                                   range, target, layerMask, isInTheWay);
}

// Picks the actor's target in a fixed order: a living taunter first, then the current target while
// it may be kept, and a new search last. The result is stored in ActorData, where other nodes read
// it.
struct FindNearestTarget : CreatureNode {
    battle::Target Target = battle::Target::Player;
    int32_t RoleID = 0; // 0: any
    SkillTargetPosType TargetPosType = SkillTargetPosType::Nearest;
    int32_t SpanTime = 0; // milliseconds for which it keeps its current target
    DistanceValueType ValueType = DistanceValueType::Input;
    FP Range;
    FP Width; // width of the path that must be free
    battle::CrossType CrossType = battle::CrossType::Ground;
    bool WeaponObstacleFirst = false;
    BEHAVIOUR_NODE(FindNearestTarget, Target, RoleID, TargetPosType, SpanTime, ValueType, Range, Width, CrossType,
                   WeaponObstacleFirst)

    Status Update() override {
        if (const Maybe<BattleCreature> taunter = TaunterOf(Creature(), Target)) {
            Actor().SetTarget(taunter, 0);
            // Restarts the keeping time as well, so it is counted from the last step in which the
            // taunt was in force.
            lastSearch_ = GameTime::Time();
        } else if (!KeepsTarget()) {
            Search();
            lastSearch_ = GameTime::Time();
        }
        // A search that finds nobody sets a null target, which makes the node fail.
        return Actor().TargetCreature != nullptr;
    }

private:
    // All conditions must hold. With SpanTime = 500 the target is kept for up to 0.5 seconds after
    // the last search, but a target that becomes unavailable or too far away is replaced sooner.
    bool KeepsTarget() const {
        const ActorData& actor = Actor();
        return GameTime::Time() - lastSearch_ <= FP(SpanTime) / 1000 &&
               actor.AgentVariables.lastFoundTargetType == Target && actor.IsAvailableTarget() &&
               actor.IsAvailableDistance();
    }

    void Search() {
        BattleCreature* creature = Creature();
        // The range to use depends on ValueType, so it is worked out from the actor before the
        // filter below needs it.
        const FP range = BehaviourTreeUtil::GetRange(Actor(), ValueType, Range);
        const int32_t layerMask = GameUtils::GetLayerMask(creature, CrossType, WeaponObstacleFirst);
        GetTargetCreatureParams param{
            .source = {-1, RandomSourceType::FindNearestTarget},
            .creature = creature,
            .selfPos = creature->transform->Position(),
            .targetType = Target,
            .targetRoleID = RoleID,
            .posType = TargetPosType,
            .maxDistance = WholeRoom,
            .filter =
                [&](BattleCreature* candidate) {
                    // Drops candidates that can't be reached within the range over a free path.
                    // The lambda refers to local variables of Search, so param must not be kept
                    // beyond this call.
                    return CanReach(creature, ReachTargetType::PartlyNotBlocked, Width, range,
                                    candidate->humanBody->MainRigidbody()->body, layerMask);
                },
        };
        // GetTargetCreature fills this in with the body of the found creature that was chosen, for
        // creatures that have several.
        int32_t bodyIndex = 0;
        const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
        const Maybe<BattleCreature> found = creatures->GetTargetCreature(param, bodyIndex);
        Actor().SetTarget(found, bodyIndex);
        // A position left by an earlier node would have priority over the new target's body, as
        // SkillUse::Begin shows.
        Actor().ClearTargetPosition();
        // Shared by the actor's nodes. If another node has since searched for a different kind of
        // target, KeepsTarget sees the difference and searches again.
        Actor().AgentVariables.lastFoundTargetType = Target;
        auto* monster = dynamic_cast<MonsterCreature*>(found.Get());
        // When a player's creature picks a monster, the creature system is told as well.
        if (monster && Player()) creatures->SetMonsterAsTarget(monster, bodyIndex);
    }

    // Lies far in the past, so the first Update searches: at time 0 the elapsed time is 10000
    // seconds, well above a usual SpanTime.
    FP lastSearch_ = -10000;
};

// Aims the actor at the position of an effect. Searches are at least Span seconds apart; in
// between, the node answers from the position that the last search left.
struct FindEffect : CreatureNode {
    int32_t ID = 0;
    battle::Target EffectBelonging = battle::Target::Oppsite;
    SkillTargetPosType TargetPosType = SkillTargetPosType::Nearest;
    FP Span;                                                // seconds between searches
    DistanceValueType ValueType = DistanceValueType::Input; // only Input is supported
    FP Range;
    FP Width; // width of the path that must be free
    battle::CrossType CrossType = battle::CrossType::Ground;
    BEHAVIOUR_NODE(FindEffect, ID, EffectBelonging, TargetPosType, Span, ValueType, Range, Width, CrossType)

    Status Update() override {
        // Kept with the actor and not in this node, so all FindEffect nodes of one actor share the
        // same waiting time.
        FP& lastSearch = Actor().AgentVariables.lastFindEffectTime;
        if (GameTime::Time() - lastSearch >= Span) {
            lastSearch = GameTime::Time();
            if (!Search()) {
                // Without this, an old position would make the following Updates succeed until the
                // next search.
                Actor().ClearTargetPosition();
                return false;
            }
        }
        return Actor().TargetPosition.has_value();
    }

private:
    bool Search() {
        const FPVector3& from = Creature()->transform->Position();
        const Maybe<Skill> found = GameSystemManager::Get<SkillSubSystem>()->FindEffect(
            {-1, RandomSourceType::FindEffect}, Creature(), from, EffectBelonging, ID, TargetPosType,
            [this](Skill* effect) { return IsInSight(effect); }, Range.ToFloat());
        if (!found) return false;
        // An effect is not a creature, so the creature target is dropped and the position alone
        // remains.
        Actor().SetTarget(nullptr, 0);
        Actor().SetTargetPosition(found->transform->Position());
        return true;
    }

    // Tests whether the centre of the effect's first circle can be seen from the creature. Effects
    // without a circle are never chosen.
    bool IsInSight(const Skill* effect) const {
        Circle circle;
        if (!effect->TryGetFirstCircle(circle)) return false;
        const FPVector2 from = XZToVector2(Creature()->transform->Position());
        const FPVector2 way = circle.center - from;
        SceneHitResult hit;
        const bool isBlocked = PhysicsGraph::Instance().CircleRaycastNearest(
            from, Width / 2, way.Normalized(), Range, hit, GameUtils::GetIgnoredLayerMask(CrossType));
        // The centre must be nearer than the first obstacle, or than Range if there is none. With
        // Range = 8 and an effect 5 away, a wall hit at 4 hides it (5 < 4 is false), while without
        // a hit it is seen (5 < 8).
        return way.Length() < (isBlocked ? Distance(from, hit.point) : Range);
    }
};

// Goes from cheap to costly tests: the plain distance, then a shortcut for targets close by, and
// finally the free path and the ground under the creature.
struct IsTargetDistance : CreatureNode {
    DistanceValueType ValueType = DistanceValueType::Input;
    FP Range;
    battle::ReachTargetType ReachTargetType = battle::ReachTargetType::PartlyNotBlocked;
    FP Width; // width of the path that must be free
    battle::CrossType CrossType = battle::CrossType::Ground;
    battle::CrossType Stand = battle::CrossType::Ground; // where the creature may stand
    BEHAVIOUR_NODE(IsTargetDistance, ValueType, Range, ReachTargetType, Width, CrossType, Stand)

    Status Update() override {
        const FP range = BehaviourTreeUtil::GetRange(Actor(), ValueType, Range);
        if (!Actor().IsTargetDistance(range)) return false;
        const SparkTarget target = Actor().GetTarget();
        // Measured from the creature's centre to the edge of the target.
        const FP gap = Distance(Creature()->transform->Position(), target.GetPriorPosition()) - target.GetRadius();
        // So close that nothing needs to be checked in between. At distance 2, with a target
        // radius of 0.5 and a creature radius of 0.6, gap is 1.5 and 0.9 remains, which is below
        // 1; at distance 3 it is 1.9 and the path is tested.
        if (gap < range && gap - Creature()->humanBody->Radius() < 1) return true;
        // The creatures' layer is added so that the target's own body can be hit. CanReach passes
        // through the other circles.
        const int32_t layerMask = GameUtils::GetIgnoredLayerMask(CrossType) | 1 << LayerDef::BattleActor;
        // A target without a body fails here, so a mere position can succeed only through the
        // shortcut above.
        return CanReach(Creature(), ReachTargetType, Width, range, target.rigidbody ? target.rigidbody->body : nullptr,
                        layerMask) &&
               BehaviourTreeUtil::CanStandHere(Creature(), Stand);
    }
};

// True if the target has turned its back for several consecutive steps.
struct IsTargetFleeing : CreatureNode {
    BEHAVIOUR_NODE(IsTargetFleeing)
    void Enter() override { count_ = 0; }
    Status Update() override {
        const Maybe<BattleCreature> target = Actor().GetTargetCreature();
        if (!target) return false;
        const FPVector3 toCreature = Creature()->transform->Position() - target->transform->Position();
        // The product is negative when the target faces away: with the target at z = 5 looking
        // along +z and the creature at z = 0, it is 1 * -5. A single step of facing the creature,
        // or of standing exactly sideways, starts the count again.
        count_ = Dot(target->transform->Forward(), toCreature) < 0 ? count_ + 1 : 0;
        // Succeeds at the sixth step in a row. Until then the node stays running, and it fails
        // only if the target is gone.
        return count_ > 5 ? Status::Success : Status::Running;
    }

private:
    int32_t count_ = 0;
};

// Tests a sector around the creature. Axis turns its centre line about the vertical axis, starting
// from the creature's heading or from the world's forward direction.
struct IsTargetInFanRange : CreatureNode {
    FP Radius;
    FP Angle;                     // full angle in degrees
    FP Axis;                      // centre direction, relative to the creature's heading
    bool AbsolutionAngle = false; // relative to the world's forward direction
    BEHAVIOUR_NODE(IsTargetInFanRange, Radius, Angle, Axis, AbsolutionAngle)

    Status Update() override {
        const FPVector3 position = Creature()->transform->Position();
        const FPVector3 way = Actor().GetTarget().GetPriorPosition() - position;
        if (!Actor().IsTargetDistance(Radius) || way.Length() > Radius) return false;
        const FPVector3 forward = AbsolutionAngle ? FPVector3::Forward : Creature()->transform->Forward();
        const FP cosine = Dot(RotateY(forward, Axis).Normalized(), way.Normalized());
        // Up to 180 degrees the sector reaches at most 90 to either side, so a target behind that
        // line is outside and no angle has to be computed.
        if (Angle <= 180 && cosine < 0) return false;
        // Rounding can push the cosine slightly beyond 1, where the arc cosine is undefined, hence
        // the clamp. The angle is doubled because Angle covers both sides: with Angle = 90, a
        // target 40 degrees off is inside (80 < 90) and one 50 degrees off is outside (100).
        return AcosDegrees(Clamp(cosine, -1, 1)) * 2 < Angle;
    }
};

// The rectangle is given in world coordinates and doesn't move or turn with the creature. Its
// edges belong to it.
struct IsTargetInRectRange : CreatureNode {
    FP Left;
    FP Right;
    FP Bottom;
    FP Top;
    BEHAVIOUR_NODE(IsTargetInRectRange, Left, Right, Bottom, Top)
    Status Update() override {
        if (!Actor().HasTarget()) return false;
        const FPVector3 position = Actor().GetTarget().GetPriorPosition();
        return position.x >= Left && position.x <= Right && position.z >= Bottom && position.z <= Top;
    }
};

struct SetGatePosition : CreatureNode {
    BEHAVIOUR_NODE(SetGatePosition)
    Status Update() override {
        const Maybe<Room> room = CurrentRoom();
        if (!room) return false;
        const FPVector3 gate = room->GetGatePosition();
        Actor().SetTarget(nullptr, 0);
        // Stops 2 units short of the gate along z: a gate at z = 20 gives 18.
        Actor().SetTargetPosition(gate - FPVector3(0, 0, 2));
        return true;
    }
};

// Serves both kinds of trees: a skill's tree keeps the position in a slot, a creature's tree in
// its ActorData.
struct SetGridPosition : BattleNode {
    int32_t X = 0;
    int32_t Z = 0;
    int32_t SlotSave = 0; // for skill trees
    BEHAVIOUR_NODE(SetGridPosition, X, Z, SlotSave)
    Status Update() override {
        const FPVector3 position = CellPosition(X, Z);
        if (auto* spark = dynamic_cast<RoguelikeSparkAgent*>(agent)) {
            // A cell has no direction of its own, so the world's forward direction is saved with
            // it.
            spark->SaveSlot(SlotSave, SAgentCoordinate{position, FPVector3::Forward});
        } else if (const auto* creature = dynamic_cast<RoguelikeCreatureAgent*>(agent)) {
            // The creature target is dropped so that the cell is what the creature aims at.
            creature->ActorData->SetTarget(nullptr, 0);
            creature->ActorData->SetTargetPosition(position);
        }
        return true;
    }
};

// Sets a position around the target, within a ring and an angle range.
struct SetTargetPosition : BattleNode {
    battle::CrossType Target = battle::CrossType::Ground; // what the position may be on
    battle::FindPointTactic FindPointTactic = battle::FindPointTactic::None;
    battle::CrossType FindPointCrossType = battle::CrossType::Ground;
    bool WeaponObstacleFirst = false;
    FP Axis;
    FP Angle;
    bool AbsolutionAngle = false;
    FP InnerRadius;
    FP OutterRadius;
    bool LimitRange = false;
    int32_t SlotGet = 0; // for skill trees
    int32_t SlotSave = 0;
    BEHAVIOUR_NODE(SetTargetPosition, Target, FindPointTactic, FindPointCrossType, WeaponObstacleFirst, Axis, Angle,
                   AbsolutionAngle, InnerRadius, OutterRadius, LimitRange, SlotGet, SlotSave)

    Status Update() override {
        // A skill's tree reads and writes slots, a creature's tree reads and replaces the actor's
        // target. Any other agent fails.
        if (auto* spark = dynamic_cast<RoguelikeSparkAgent*>(agent)) return FindFor(*spark);
        const auto* creature = dynamic_cast<RoguelikeCreatureAgent*>(agent);
        return creature ? FindFor(*creature->ActorData) : Status::Failure;
    }

private:
    static constexpr RandomSource Source = {-1, RandomSourceType::SetTargetPosition};

    // Searches the ring between the two radii, limited by Axis and Angle. The body radius of `who`
    // is passed along so that its size can be considered. Use `found` only if this returns true.
    bool FindAround(const BattleCreature* who, const FPVector3& position, const FPVector3& forward,
                    FPVector3& found) const {
        return GameUtils::GetTargetPosition(Source,
                                            {.m_Target = Target,
                                             .bodyRadius = who->humanBody->Radius(),
                                             .targetPosition = position,
                                             .targetForward = forward,
                                             .m_Axis = Axis,
                                             .m_Angle = Angle,
                                             .m_InnerRadius = InnerRadius,
                                             .m_OutterRadius = OutterRadius,
                                             .m_LimitRange = LimitRange,
                                             .m_AbsolutionAngle = AbsolutionAngle},
                                            found);
    }

    // Chooses the search by tactic. None uses the ring and the angles, NotBlocked uses the ring
    // without the angles, and the remaining tactic uses neither but takes the creature's size and
    // position into account.
    bool Find(const ActorData& actor, FPVector3& found) const {
        const BattleCreature* creature = actor.Creature;
        const SparkTarget target = actor.GetTarget();
        const FPVector3 position = target.GetPriorPosition();
        if (FindPointTactic == battle::FindPointTactic::None)
            return FindAround(creature, position, target.GetPriorForward(), found);
        // Ignore creatures, because the line starts inside the target.
        const int32_t crossMask =
            GameUtils::GetLayerMask(creature, FindPointCrossType, WeaponObstacleFirst) & ~(1 << LayerDef::BattleActor);
        if (FindPointTactic == battle::FindPointTactic::NotBlocked)
            return GameUtils::FindNotBlockedPoint(Source, Target, crossMask, position, InnerRadius, OutterRadius,
                                                  found);
        return GameUtils::FindNotBlockedAndNearestPoint(Target, crossMask, position, creature->humanBody->Radius(),
                                                        creature->transform->Position(), found);
    }

    Status FindFor(ActorData& actor) const {
        FPVector3 found;
        // Find reads the current target, so it has to run before the target is cleared below. If
        // it fails, the actor keeps its target and position.
        if (!Find(actor, found)) return false;
        actor.SetTarget(nullptr, 0);
        actor.SetTargetPosition(found);
        return true;
    }

    Status FindFor(RoguelikeSparkAgent& spark) const {
        const std::optional<SAgentCoordinate> aim = CoordinateOf(spark, SlotGet);
        if (!aim) return true;
        FPVector3 found;
        if (!FindAround(spark.spark->owner, aim->position, aim->forward, found)) return false;
        // Saves the direction of the original aim with the new point. SlotSave may equal SlotGet,
        // because `aim` is a copy that has already been read.
        spark.SaveSlot(SlotSave, SAgentCoordinate{found, aim->forward});
        return true;
    }
};

// Finds a target for a skill and saves it in a slot, from which nodes such as ResetSkillTarget
// take it.
struct SkillFindTarget : SparkNode {
    battle::Target Target = battle::Target::Oppsite;
    SkillTargetPosType TargetPosType = SkillTargetPosType::Nearest;
    FP Range;
    int32_t Slot = 0;
    bool OnlySavePoint = false; // save the target's position instead of the target
    BEHAVIOUR_NODE(SkillFindTarget, Target, TargetPosType, Range, Slot, OnlySavePoint)

    Status Update() override {
        const auto* skill = dynamic_cast<const Skill*>(agent->spark.Get());
        if (!skill) return false;
        SAgentTarget found;
        // A creature that taunts the skill's owner goes first. Neither Range nor the skill's
        // ignore list is applied to it.
        found.creature = TaunterOf(skill->owner, Target).Get();
        if (!found.creature) found = Search(*skill);
        if (!found.creature) return false;
        if (OnlySavePoint) {
            // Freezes the position and direction of this moment, so later movement of the target
            // doesn't change the slot.
            Transform* body = found.Rigidbody()->transform;
            agent->SaveSlot(Slot, SAgentCoordinate{body->Position(), body->Forward()});
        } else {
            agent->SaveSlot(Slot, found);
        }
        return true;
    }

private:
    // Searches around the skill itself, which may be far from its owner, and leaves out the
    // creatures on its ignore list. If nobody is found, the creature is null and Update fails.
    SAgentTarget Search(const Skill& skill) const {
        const std::vector<BattleCreature*> ignored = skill.GetIgnoreList();
        GetTargetCreatureParams param{
            .source = {-1, RandomSourceType::SkillFindTarget, skill.DataCombineID()},
            .creature = skill.owner,
            .selfPos = skill.transform->Position(),
            .targetType = Target,
            .posType = TargetPosType,
            .ignoreList = ignored,
            .maxDistance = Range,
        };
        SAgentTarget found;
        found.creature = GameSystemManager::Get<CreatureSubSystem>()->GetTargetCreature(param, found.bodyIndex).Get();
        return found;
    }
};

} // namespace

// Registers the node types above, which are invisible outside this file. A node missing from this
// list can't be used by a tree.
void RegisterTargetNodes(Workspace& trees) {
    trees.Register<FindNearestTarget, FindEffect, IsTargetDistance, IsTargetFleeing, IsTargetInFanRange,
                   IsTargetInRectRange, SetGatePosition, SetGridPosition, SetTargetPosition, SkillFindTarget>();
}

} // namespace battle::nodes
