// Where skills and their effects begin, and where they go. Some places have a chance in them: it is drawn once for a
// launch, and kept in its argument.
//
// The main body is that of the skill, of its parent or of its owner, whatever the caller means; it may be none.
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
    // The end offset, from where the owner is. False, and the owner's place, without one.
    static bool BornPoint(const SparkArgument& argument, Transform* mainBody, const BattleCreature& owner,
                          FPVector3& outPos);
    // False, and zero, for a target without a position. With nowPos it is where the target is by now.
    static bool TargetPoint(SparkArgument* argument, const SkillData* skillData, Transform* mainBody, FPVector3& outPos,
                            bool nowPos);
    // What offsets are seen from.
    static Transform* ParentPose(const SparkArgument& argument, Transform* mainBody);
    // The direction, turned as the launch asks for.
    static FPVector3 ApplyAngleOffset(const SparkArgument& argument, Transform* mainBody, const FPVector3& direction);

    // An offset in any direction, of a length in the range. In a run it is tried up to three times to stay inside the
    // room; false when it didn't.
    static bool TryRandomInBorder(const RandomSource& source, const FPVector3& basePos, FPVector2 randomRange,
                                  FPVector3& result);
    static FPVector3 ComputeRandomOffset(const RandomSource& source, FPVector2 range);
};

} // namespace battle
