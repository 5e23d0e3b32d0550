// How a spark begins, and who hears of it. The one who makes a spark keeps its argument for as long as it likes.
//
//   auto argument = Make<SkillArgument>();
//   argument->target = SparkTarget(monster);
//   argument->onDestroy.Add(Bind(this, [this](Spark*) { ... }));
#pragma once

#include "base/Multicast.h"
#include "base/Value.h"
#include "base/math/FPVector2.h"
#include "battle/sparks/SparkTarget.h"
#include "engine/core/Transform.h"

#include <optional>

namespace battle {

enum class TriggerType : int32_t;

class SparkArgument : public Object {
public:
    // Where it is placed. The offsets are seen from the parent's pose.
    Ref<Transform> parentPose;
    SparkTarget target;
    std::optional<FPVector3> startOffset;
    std::optional<FPVector3> endOffset;
    std::optional<FPVector3> lookDirection;
    std::optional<FP> angleOffset; // degrees
    FPVector2 startOffsetAddition; // inner, outer
    FPVector2 endOffsetAddition;
    std::optional<FPVector3> startRandom;
    std::optional<FPVector3> endRandom;
    bool lookAtTarget = false;
    bool bornAtTargetPos = false;
    bool absoluteAngleOffset = false;
    bool insideBorder = false;

    Multicast<Spark*, TriggerType, const Value&> onTrigger; // with the trigger's record, where the type hands it on
    Multicast<> onActionComplete;                           // it has ended, before onDestroy
    Multicast<Spark*, int32_t> onAbort;                     // by which skill
    Multicast<Spark*> onDestroy;
};

} // namespace battle
