// Where skills and their effects begin, and where they go.
#pragma once

#include "base/NotBuilt.h"
#include "battle/sparks/SparkArgument.h"

namespace battle {

struct SkillData;

class SkillTransformUtility {
public:
    // False, and zero, for a target without a position.
    static bool TargetPoint(SparkArgument*, const SkillData*, Transform* /*mainBody*/, FPVector3& /*outPos*/,
                            bool /*nowPos*/) {
        return NotBuilt("SkillTransformUtility.TargetPoint");
    }
};

} // namespace battle
