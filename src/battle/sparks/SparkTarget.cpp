/*
 * Resolves a target to a position, direction and radius. The getters ask the body first, then the
 * creature, so a target with either one follows its movement, and a stored position only counts
 * without both. The constructors, assignments and destructor are defined here, where the creature
 * and body types are complete.
 */
#include "battle/sparks/SparkTarget.h"

#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/HumanBody.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"

namespace battle {

SparkTarget::SparkTarget() = default;
SparkTarget::SparkTarget(BattleCreature* creature, Rigidbody* rigidbody, std::optional<FPVector3> position)
    : creature(creature), rigidbody(rigidbody), position(position) {}
SparkTarget::SparkTarget(const FPVector3& position) : position(position) {}
SparkTarget::SparkTarget(const SparkTarget&) = default;
SparkTarget::SparkTarget(SparkTarget&&) noexcept = default;
SparkTarget& SparkTarget::operator=(const SparkTarget&) = default;
SparkTarget& SparkTarget::operator=(SparkTarget&&) noexcept = default;
SparkTarget::~SparkTarget() = default;

FPVector3 SparkTarget::GetPriorPosition() const {
    if (rigidbody) return rigidbody->transform->Position();
    if (creature) return creature->transform->Position();
    return position.value_or(FPVector3());
}

// A bare position has no direction of its own, so the fixed forward axis is returned.
FPVector3 SparkTarget::GetPriorForward() const {
    if (rigidbody) return rigidbody->transform->Forward();
    if (creature) return creature->transform->Forward();
    return FPVector3::Forward;
}

// A body gives its own radius, a creature that of its human body, and a bare position is a point.
FP SparkTarget::GetRadius() const {
    if (rigidbody) return rigidbody->Radius();
    if (creature) return creature->humanBody->Radius();
    return 0;
}

} // namespace battle
