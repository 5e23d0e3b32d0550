// The target of a spark, a walk or a creature: a creature, a part of its body, or a position.
#pragma once

#include "base/Object.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <optional>

namespace engine {
class Rigidbody;
}

namespace battle {

struct SparkTarget {
    Ref<BattleCreature> creature;
    Ref<Rigidbody> rigidbody;
    std::optional<FPVector3> position;

    SparkTarget();
    explicit SparkTarget(BattleCreature* creature, Rigidbody* rigidbody = nullptr,
                         std::optional<FPVector3> position = {});
    explicit SparkTarget(const FPVector3& position);
    SparkTarget(const SparkTarget& other);
    SparkTarget(SparkTarget&& other) noexcept;
    SparkTarget& operator=(const SparkTarget& other);
    SparkTarget& operator=(SparkTarget&& other) noexcept;
    ~SparkTarget();

    // A creature without a body isn't sufficient.
    bool IsAvailable() const { return rigidbody || position; }
    // Returns the current position of the body, else of the creature, else the target position, else zero.
    FPVector3 GetPriorPosition() const;
    FPVector3 GetPriorForward() const;
    FP GetRadius() const;
};

} // namespace battle
