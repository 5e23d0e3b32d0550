// Flies after a target and turns towards it as fast as it can. Go takes as arguments how many degrees it turns in a
// second, 1 to turn at that rate all the time, and its speed; then a transform to chase, or a place as extension.
//
// When its target is dead it flies on, or looks for another one.
#pragma once

#include "battle/Names.h"
#include "engine/movement/Movement.h"

namespace battle {

enum class FollowUpTrace : int32_t;

class TraceMovement final : public Movement {
public:
    static constexpr FPVector3 InvalidPos{0, 0, 999}; // no place

    TraceMovement();
    ~TraceMovement() override;

    // Whom the spark that moves chases next.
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
    Spark* selfSpark_ = nullptr; // of the same actor
    bool fixedRotate_ = false;
};

} // namespace battle
