// The launch parameters and events of a spark. The caller may keep the argument.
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
    // Positioning. Offsets are relative to parentPose.
    Ref<Transform> parentPose;
    SparkTarget target;
    std::optional<FPVector3> startOffset;
    std::optional<FPVector3> endOffset;
    std::optional<FPVector3> lookDirection;
    std::optional<FP> angleOffset; // degrees
    FPVector2 startOffsetAddition; // inner and outer
    FPVector2 endOffsetAddition;
    std::optional<FPVector3> startRandom;
    std::optional<FPVector3> endRandom;
    bool lookAtTarget = false;
    bool bornAtTargetPos = false;
    bool absoluteAngleOffset = false;
    bool insideBorder = false;

    Multicast<Spark*, TriggerType, const Value&> onTrigger; // with the trigger's record, for types that pass it on
    Multicast<> onActionComplete;                           // the action has ended; raised before onDestroy
    Multicast<Spark*, int32_t> onAbort;                     // with the id of the skill that aborted it
    Multicast<Spark*> onDestroy;
};

} // namespace battle
