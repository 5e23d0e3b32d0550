// The movement of skills. The meaning of a record's values depends on the type of movement.
#include "battle/combat/AlterContext.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/skills/FollowTransform.h"
#include "battle/skills/SinMovement.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillTransformUtility.h"
#include "battle/skills/TraceMovement.h"
#include "battle/util/GameUtils.h"
#include "config/enums/FieldType.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"

namespace battle {

namespace {

constexpr FP ThrowWithoutTarget = 6; // distance in front of the owner
// Scales the second argument of a throw whose record is based on speed; see the Cast case for a
// worked number.
constexpr FP ThrowGravity = 250;

} // namespace

// Replaces the current movement with the one that the record asks for. Each case either creates a
// movement, which the shared code after the switch starts with direction, arguments, target and
// extension, or leaves it null; the skill is then only turned and, unless it follows something,
// placed.
void Skill::SetMovement(bool resetStartPos, bool vectorToTarget, bool inverseDir) {
    if (HasMovement()) movement->Destroy();
    movement = nullptr;

    SkillArgument& launch = Launch();
    const SkillData& record = *data->rawData;
    const RandomSource source{owner->PlayerIndex(), RandomSourceType::SkillSetMovement, DataCombineID()};
    const FPVector3 start =
        resetStartPos ? SkillTransformUtility::StartPoint(source, launch, MainBody(), *owner) : transform->Position();
    const std::optional<FPVector3>& place = launch.target.position;
    // A zero vector has no direction to look in, for instance when the target stands exactly on
    // the start point, so the old rotation is kept.
    const auto lookAt = [this](const FPVector3& direction) {
        if (direction != FPVector3::Zero) transform->SetRotation(FPQuaternion::LookRotation(direction));
    };
    // This turn has to come before the switch, because several cases read transform->Forward().
    if (launch.lookAtTarget && place) lookAt(*place - start);

    // The axes are not plain coordinates. In a Linear skill that extends, y is the acceleration
    // and the length of x and z is the speed, so {3, 2, 4} flies at 5 and accelerates by 2.
    FPVector3 velocity = data->Velocity();
    velocity.x = data->Corrected(velocity.x, FieldType::S_N_MovementSpeedX);
    velocity.y = data->Corrected(velocity.y, FieldType::S_N_MovementSpeedY);
    velocity.z = data->Corrected(velocity.z, FieldType::S_N_MovementSpeedZ);

    FPVector3 direction;
    FPVector3 arguments;
    FPVector3 extension;
    Transform* target = nullptr;
    const bool isFollowing =
        record.motionType == MotionType::FollowOwner || record.motionType == MotionType::FollowTarget;
    const FPVector3 followOffset = launch.startOffset.value_or(FPVector3::Zero);
    switch (record.motionType) {
    case MotionType::None: break;
    case MotionType::Linear: {
        const FPVector3 flat = IgnoreY(velocity);
        switch (record.locateTarget) {
        case LocateTarget::Extends:
        case LocateTarget::ExtendsAndReposition:
            direction = vectorToTarget ? transform->Forward() * flat.Length()
                                       : SkillTransformUtility::ApplyAngleOffset(launch, MainBody(), flat);
            // inverseDir counts only together with vectorToTarget; a direction taken from the
            // angle offset is never turned round here.
            if (vectorToTarget && inverseDir) direction = -direction;
            break;
        case LocateTarget::Nearest:
        case LocateTarget::Farest:
        case LocateTarget::Random:
            direction = place ? (*place - start).Normalized() * flat.Length() : transform->Forward();
            break;
        case LocateTarget::ParentPosition: break;
        }
        movement = Movement::Get<LinearMovement>(actor);
        movement->SetAccelerationSpeed(velocity.y);
        break;
    }
    case MotionType::Cast: {
        // For a throw, direction holds the point to land on, not a heading.
        if (!SkillTransformUtility::TargetPoint(&launch, &record, MainBody(), direction, false))
            direction = owner->transform->Position() + owner->transform->Forward() * ThrowWithoutTarget;
        arguments = velocity;
        if (data->MotionBaseOn() == MotionBaseOn::Speed) {
            // Only the horizontal distance counts. With velocity.z 2 and a target 8 away, the
            // second argument is -(2 * 250) / (8 + 2) = -50. A farther target makes it smaller,
            // and the added 2 keeps the divisor above zero at distance 0.
            const FP distance = IgnoreY(direction - start).Length();
            arguments = {velocity.y, -(velocity.z * ThrowGravity) / (distance + 2), -1};
        }
        movement = Movement::Get<FixedTimeProjectileMovement>(actor);
        break;
    }
    // SetFollow creates no Movement, so a following skill takes the path for a null movement after
    // the switch.
    case MotionType::FollowOwner: SetFollow(owner->transform, followOffset, velocity); break;
    case MotionType::FollowTarget:
        // With a rigidbody the skill stays attached to it. With only a point it is placed there
        // once and follows nothing.
        if (launch.target.rigidbody) {
            FollowTarget(launch.target.creature);
            SetFollow(launch.target.rigidbody->transform, followOffset, velocity);
        } else if (place) {
            transform->SetPosition(*place + followOffset);
            transform->SetRotation(FPQuaternion::Euler(0, launch.angleOffset.value_or(0), 0));
        }
        break;
    case MotionType::Trace: {
        const Ref<Rigidbody>& body = launch.target.rigidbody;
        // Without a body, a point or a follow-up trace there is nothing to steer towards, so the
        // skill flies straight instead.
        if (launch.overrideTraceByLinear || (!body && !place && record.followUpTrace == FollowUpTrace::None)) {
            direction = LinearMove(velocity);
            break;
        }
        direction = AimFlight(velocity, vectorToTarget, inverseDir);
        movement = Movement::Get<TraceMovement>(actor)->SetFollowUpTrace(this, record.followUpTrace);
        movement->SetAccelerationSpeed(velocity.y);
        arguments = velocity;
        // A body is passed as a transform, so its position can still be read during the flight. A
        // fixed point goes into extension, where InvalidPos marks that there is none.
        if (body)
            target = body->transform;
        else
            extension = place.value_or(TraceMovement::InvalidPos);
        break;
    }
    // Uses the same movement class as Trace, but passes neither a target nor a point to it.
    case MotionType::Curve:
        if (launch.overrideTraceByLinear) {
            direction = LinearMove(velocity);
            break;
        }
        direction = AimFlight(velocity, vectorToTarget, inverseDir);
        movement = Movement::Get<TraceMovement>(actor);
        movement->SetAccelerationSpeed(velocity.y);
        arguments = {velocity.x, 1, velocity.z};
        break;
    case MotionType::Sin:
        direction = AimFlight(velocity, vectorToTarget, inverseDir);
        movement = Movement::Get<SinMovement>(actor);
        // velocity.z serves twice: as the length of the direction from AimFlight and as the
        // simulation speed.
        movement->simulationSpeed = velocity.z;
        arguments = {velocity.x, velocity.y, 0};
        break;
    }

    if (movement) {
        movement->lookForward = true;
        movement->SetPosition(start);
        movement->Go(direction, arguments, target, extension);
        movement->onComplete = Bind<&Skill::OnMovementComplete>(this);
        return;
    }
    // With lookAtTarget the rotation from the start of this method is kept; otherwise the launch
    // angle decides, flattened to the ground plane.
    if (!launch.lookAtTarget)
        transform->SetForward(
            IgnoreY(SkillTransformUtility::ApplyAngleOffset(launch, MainBody(), FPVector3::Forward)).Normalized());
    // The following cases do their own placing, which the start point would overwrite.
    if (!isFollowing) transform->SetPosition(SkillTransformUtility::StartPoint(source, launch, MainBody(), *owner));
}

// Rotates the body to its start direction.
FPVector3 Skill::AimFlight(const FPVector3& velocity, bool vectorToTarget, bool inverseDir) {
    // Computed before the body turns, since ApplyAngleOffset is given that same body.
    // vectorToTarget and inverseDir change only where the body faces, not the returned direction.
    const FPVector3 direction = SkillTransformUtility::ApplyAngleOffset(Launch(), MainBody(), {0, 0, velocity.z});
    MainBody()->SetForward(vectorToTarget ? transform->Forward() : direction);
    if (vectorToTarget && inverseDir) MainBody()->SetForward(-MainBody()->Forward());
    return direction;
}

FPVector3 Skill::LinearMove(const FPVector3& velocity) {
    movement = Movement::Get<LinearMovement>(actor);
    movement->SetAccelerationSpeed(velocity.y);
    if (Launch().angleOffset) return SkillTransformUtility::ApplyAngleOffset(Launch(), MainBody(), {0, 0, velocity.z});
    return transform->Forward() * velocity.z;
}

void Skill::SetFollow(Transform* target, const FPVector3& startPoint, const FPVector3& velocity) {
    FollowTransform::Get(*actor)->Follow(target, startPoint, Launch().angleOffset.value_or(0),
                                         FPVector3::One * display->EffectScale(), velocity.y, velocity.z,
                                         data->rawData->followLookDir);
}

// Ends the skill when this creature dies.
void Skill::FollowTarget(BattleCreature* target) {
    // Unsubscribing first means that the death of an earlier target can no longer end this skill.
    // Passing null only stops the watching.
    if (followingTarget_) followingTarget_->onDieEvent.Remove(Bind<&Skill::OnTargetDied>(this));
    followingTarget_ = target;
    if (target) target->onDieEvent.Add(Bind<&Skill::OnTargetDied>(this));
}
void Skill::OnTargetDied(BattleCreature*) {
    if (data->rawData->motionType == MotionType::FollowTarget) DestroySelf(false);
}
void Skill::OnMovementComplete() {
    // Arriving doesn't end a skill whose behavior is still running.
    if (IsBehaviorDown()) DestroySelf(false);
}

// This is the straight distance from initPosition_, not the length of the path: 3 along x and 4
// along z give 5, and a skill that has come back gives 0.
FP Skill::ComputeDisplacement() const {
    return Distance(initPosition_, MainBody()->Position());
}

// Moves the owner out of obstacles that it could cross during the skill.
void Skill::MakesureCurrentCellStandable() {
    // Owners without a config and those with a static body are never pushed, and neither is anyone
    // outside GameMode::Game.
    if (GameEnvironment::Mode() != GameMode::Game || !owner->externalCfg || owner->externalCfg->IsStaticBody) return;
    const Maybe<GridMap2D> map = NavigationGraph::Instance().Map();
    if (!map) return;
    const FPVector2 place = XZToVector2(owner->transform->Position());
    if (map->IsMoveable(place, -1)) return;
    // If no free point is found, the owner stays where it is.
    if (FPVector2 free;
        GameUtils::FindMoveablePoint(map, place, true, GameUtils::GetNavLayerMask(CrossType::Ground), free))
        owner->transform->SetPosition(ToVector3XZ(free));
}

} // namespace battle
