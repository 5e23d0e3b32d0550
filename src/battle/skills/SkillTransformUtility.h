// Computes the start and target positions of skills and their effects. Random offsets are drawn once per launch and
// stored in the argument.
//
// `mainBody` belongs to the skill, its parent or its owner, depending on the caller; it may be null.
#pragma once

#include "base/math/FPVector2.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"

namespace engine {
class Transform;
}

namespace battle {

class SparkArgument;
struct RandomSource;
struct SkillData;

class SkillTransformUtility {
public:
    static FPVector3 StartPoint(const RandomSource& source, SparkArgument& argument, Transform* mainBody,
                                const BattleCreature& owner);
    // Applies the end offset to the owner's position. Without an offset, returns false and the owner's position.
    static bool BornPoint(const SparkArgument& argument, Transform* mainBody, const BattleCreature& owner,
                          FPVector3& outPos);
    // Returns false and zero if the target has no position. nowPos uses the target's current position.
    static bool TargetPoint(SparkArgument* argument, const SkillData* skillData, Transform* mainBody, FPVector3& outPos,
                            bool nowPos);
    // Returns the transform that offsets are relative to.
    static Transform* ParentPose(const SparkArgument& argument, Transform* mainBody);
    // Rotates a direction by the argument's angle offset.
    static FPVector3 ApplyAngleOffset(const SparkArgument& argument, Transform* mainBody, const FPVector3& direction);

    // Returns a random offset with a length in the range. During a run it makes up to three attempts to stay inside the
    // room; returns false if all fail.
    static bool TryRandomInBorder(const RandomSource& source, const FPVector3& basePos, FPVector2 randomRange,
                                  FPVector3& result);
    static FPVector3 ComputeRandomOffset(const RandomSource& source, FPVector2 range);
};

} // namespace battle
