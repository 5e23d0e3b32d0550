/*
 * Turns the offsets of a launch argument into world positions and directions. Offsets are relative
 * to the pose chosen by ParentPose. Random offsets are drawn on first use and kept in the
 * argument, so repeated calls agree and the start and target points can share one. The finished
 * points then pass through the border check if the argument asks for it.
 */
#include "battle/skills/SkillTransformUtility.h"

#include "battle/config/SkillData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/sparks/SparkArgument.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/PhysicsGraph.h"

namespace battle {

namespace {

// Rotates an offset by the pose's horizontal direction.
FPVector3 InHeading(Transform& pose, const FPVector3& offset) {
    // A level pose keeps its full rotation. A tilted one only contributes its horizontal
    // direction, so the offset doesn't tilt with it. A vertical one has no horizontal direction to
    // look along, so its own rotation is used.
    const FPVector3 forward = pose.Forward();
    const FPVector3 flat = IgnoreY(forward);
    const bool isStraight = flat == forward || flat == FPVector3::Zero;
    const FPQuaternion rotation = isStraight ? pose.Rotation() : FPQuaternion::LookRotation(flat);
    // The translation is zero, so this returns an offset to be added to a point, scaled by the
    // pose.
    return TransformPoint(FPMatrix4x4::TRS({}, rotation, pose.LocalScale()), offset);
}

void KeepInside(const SparkArgument& argument, FPVector3& point) {
    if (argument.insideBorder && GameEnvironment::Mode() == GameMode::Game)
        PhysicsGraph::Instance().MakesurePointInsideBorder(point);
}

// The first caller determines the random offset.
const FPVector3& Scatter(std::optional<FPVector3>& known, const RandomSource& source, const FPVector3& around,
                         FPVector2 range) {
    if (!known) {
        FPVector3 offset;
        // The result is ignored on purpose of the fallback: if no attempt succeeds, the offset of
        // the last one is used.
        SkillTransformUtility::TryRandomInBorder(source, around, range, offset);
        known = offset;
    }
    return *known;
}

} // namespace

FPVector3 SkillTransformUtility::ComputeRandomOffset(const RandomSource& source, FPVector2 range) {
    const FP x = RandomExtensions::Random(source, -1, 1);
    const FP z = RandomExtensions::Random(source, -1, 1);
    // The direction is normalized first, so only this value sets the length: a direction of (0.6,
    // 0, 0.8) and a distance of 5 give (3, 0, 4).
    const FP distance = RandomExtensions::Random(source, range.x, range.y);
    return FPVector3(x, 0, z).Normalized() * distance;
}

bool SkillTransformUtility::TryRandomInBorder(const RandomSource& source, const FPVector3& basePos,
                                              FPVector2 randomRange, FPVector3& result) {
    const bool hasBorder = GameEnvironment::Mode() == GameMode::Game;
    for (int32_t attempt = 0; attempt < 3; attempt++) {
        result = ComputeRandomOffset(source, randomRange);
        // Without a border no attempt counts as a success, so three offsets are drawn, the third
        // stays in the result and false is returned.
        if (hasBorder && PhysicsGraph::Instance().CheckPointInsideBorder(basePos + result)) return true;
    }
    return false;
}

Transform* SkillTransformUtility::ParentPose(const SparkArgument& argument, Transform* mainBody) {
    if (argument.parentPose) return argument.parentPose;
    // With the identity, offsets are in world coordinates.
    return mainBody ? mainBody : Transform::Identity();
}

FPVector3 SkillTransformUtility::StartPoint(const RandomSource& source, SparkArgument& argument, Transform* mainBody,
                                            const BattleCreature& owner) {
    FPVector3 point;
    const SparkTarget& target = argument.target;
    if (argument.bornAtTargetPos && target.IsAvailable()) {
        point = target.position ? *target.position : target.rigidbody->transform->Position();
        if (argument.startOffset)
            point += owner.transform->TransformPoint(*argument.startOffset) - owner.transform->Position();
        // Uses the end offset's random value, not the start's, so a skill born at its target and
        // its TargetPoint get the same scatter.
        point += Scatter(argument.endRandom, source, point, argument.endOffsetAddition);
    } else if (argument.startOffset) {
        point = ParentPose(argument, mainBody)->TransformPoint(*argument.startOffset);
        point += Scatter(argument.startRandom, source, point, argument.startOffsetAddition);
    } else if (mainBody) {
        point = mainBody->Position();
    }
    KeepInside(argument, point);
    return point;
}

bool SkillTransformUtility::BornPoint(const SparkArgument& argument, Transform* mainBody, const BattleCreature& owner,
                                      FPVector3& outPos) {
    // The position comes from the owner, but the direction and scale of the offset come from the
    // parent pose.
    outPos = owner.transform->Position();
    if (!argument.endOffset) return false;
    outPos += InHeading(*ParentPose(argument, mainBody), *argument.endOffset);
    KeepInside(argument, outPos);
    return true;
}

bool SkillTransformUtility::TargetPoint(SparkArgument* argument, const SkillData* skillData, Transform* mainBody,
                                        FPVector3& outPos, bool nowPos) {
    outPos = {};
    if (!argument || !argument->target.position) return false;
    const SparkTarget& target = argument->target;
    // Otherwise the position stored at launch is used, even if the target has moved since.
    const bool follows = nowPos || (skillData && skillData->locateTarget == LocateTarget::ParentPosition);
    outPos = target.rigidbody && follows ? target.rigidbody->transform->Position() : *target.position;
    if (argument->endOffset) outPos += InHeading(*ParentPose(*argument, mainBody), *argument->endOffset);
    const RandomSource source{-1, RandomSourceType::Skill, skillData ? skillData->DataCombineID() : 0};
    outPos += Scatter(argument->endRandom, source, outPos, argument->endOffsetAddition);
    KeepInside(*argument, outPos);
    return true;
}

FPVector3 SkillTransformUtility::ApplyAngleOffset(const SparkArgument& argument, Transform* mainBody,
                                                  const FPVector3& direction) {
    if (!argument.angleOffset) return direction;
    if (argument.absoluteAngleOffset) {
        const SinCos turn = SinCosDegrees(*argument.angleOffset);
        // The angle counts from the world's Z axis: 0 gives (0, 0, 1) and 90 gives (1, 0, 0),
        // times the old length.
        return FPVector3(turn.sin, 0, turn.cos) * direction.Length();
    }
    const FPVector3 forward = IgnoreY(ParentPose(argument, mainBody)->Forward());
    // Turns by the angle, then by the parent's heading. With a heading of 90 degrees, an angle of
    // 30 turns (0, 0, 1) to 120 degrees, about (0.87, 0, -0.5).
    return FPQuaternion::LookRotation(forward) * (FPQuaternion::Euler(0, *argument.angleOffset, 0) * direction);
}

} // namespace battle
