// Follows a target with a limited turning speed. The arguments of Go are the turning speed in degrees per second, 1 to
// always turn at that speed, and the speed; then a transform to follow, or a position as extension.
//
// If the target dies, it continues straight or selects a new one.
#pragma once

#include "battle/Names.h"
#include "engine/movement/Movement.h"

namespace battle {

enum class FollowUpTrace : int32_t;

class TraceMovement final : public Movement {
public:
    static constexpr FPVector3 InvalidPos{0, 0, 999}; // no position

    TraceMovement();
    ~TraceMovement() override;

    // How to select the spark's next target.
    TraceMovement* SetFollowUpTrace(Spark* spark, FollowUpTrace followUpTrace);
    void Go(const FPVector3& vector, const FPVector3& arguments, Transform* target,
            const FPVector3& extension) override;
    bool Reflect(const FPVector3& reflection) override;
    void OnTick(FP deltaTime) override;

private:
    enum class Aim { None, Straight, Found };

    Aim FindAim(FPVector3& aim);
    bool FindNextTarget();
    void Step(FP deltaTime);

    Ref<BattleCreature> targetCreature_;
    Ref<Transform> target_;
    FPVector3 targetPosition_ = InvalidPos;
    FP forwardSpeed_;
    FP turnSpeed_;
    FP liveTime_;
    FollowUpTrace followUpTrace_{};
    Spark* selfSpark_ = nullptr; // on the same actor
    bool fixedRotate_ = false;
};

} // namespace battle
