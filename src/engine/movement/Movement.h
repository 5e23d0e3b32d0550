// Components that move their actor. Skills and effects use them like this:
//
//   LinearMovement* flight = Movement::Get<LinearMovement>(actor);   the existing one, or a new one
//   flight->lookForward = true;
//   flight->Go(velocity, {}, nullptr, {});
#pragma once

#include "base/Delegate.h"
#include "engine/core/Actor.h"

namespace engine {

using base::FPVector3;

class Movement : public Component {
public:
    FP simulationSpeed = 1;
    bool autoDestroy = false; // destroys itself when it completes
    bool lookForward = false; // the actor faces its direction of movement
    int32_t type = 0;         // for callers; not used here
    base::Action onUpdate;    // after each step
    base::Action onComplete;

    // Throws NullReferenceException if the actor is being destroyed.
    template <std::derived_from<Movement> T>
    static T* Get(Actor* go) {
        T* const movement = go->GetComponent<T>();
        return movement ? movement : &*go->AddComponent<T>();
    }

    // The meaning of the arguments depends on the derived class.
    virtual void Go(const FPVector3& vector, const FPVector3& arguments, Transform* target,
                    const FPVector3& extension) = 0;
    // Sets a new direction after a bounce. Returns false if the movement can't bounce.
    virtual bool Reflect(const FPVector3& /*reflection*/) { return false; }
    // Ends the movement without raising onComplete.
    void Destroy();

    const FPVector3& Velocity() const { return velocity_; }
    void SetVelocity(const FPVector3& value, bool smooth = true);
    const FPVector3& Position() const;
    void SetPosition(const FPVector3& value);
    virtual FP AccelerationSpeed() const { return accelerationSpeed_; }
    virtual void SetAccelerationSpeed(FP value) { accelerationSpeed_ = value; }

protected:
    void TriggerUpdateEvent();
    void TriggerCompleteEvent();

private:
    FPVector3 velocity_;
    FP accelerationSpeed_;
};

// Moves straight on with constant acceleration, endlessly. Go takes the velocity.
class LinearMovement final : public Movement {
public:
    void Go(const FPVector3& velocity, const FPVector3& arguments, Transform* target,
            const FPVector3& extension) override;
    bool Reflect(const FPVector3& reflection) override;
    void SetAccelerationSpeed(FP value) override;
    void OnTick(FP deltaTime) override;

private:
    void ComputeAcceleration();

    FPVector3 deltaVelocity_; // per second
};

// Runs for a duration that is known at the start.
class FixedTimeMovement : public Movement {
public:
    void OnTick(FP deltaTime) override;

protected:
    // Sets the actor's position for the elapsed time.
    virtual void OnSimulate() = 0;
    void Start(FP totalTime);
    FP ElapsedTime() const { return t_; }

private:
    FP t_;
    FP predictionTotalTime_;
    bool simulating_ = false;
};

// Flies to a landing point on a ballistic curve. Go takes the point; its arguments select one of three modes:
//   (T, 0, 0)   T seconds, under earth's gravity
//   (T, h, 0)   T seconds, with its highest point h above the start
//   (H, g, 1)   up to the height H, with the vertical acceleration g, which is negative
class FixedTimeProjectileMovement final : public FixedTimeMovement {
public:
    void Go(const FPVector3& landing, const FPVector3& arguments, Transform* target,
            const FPVector3& extension) override;

protected:
    void OnSimulate() override;

private:
    void LaunchByFixedTime(const FPVector3& landing, FP time);
    void LaunchByBothFixedTimeAndHeight(const FPVector3& landing, FP time, FP height);
    void LaunchByFixedHeight(const FPVector3& landing, FP height, FP gravity);
    void Launch(const FPVector3& landing, FP time, FP verticalSpeed);

    FP acceleration_; // vertical
    FPVector3 p0_;
    FPVector3 v0_;
};

} // namespace engine
