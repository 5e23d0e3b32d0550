// Components that carry their actor along a way. Skills and effects drive one at a time:
//
//   LinearMovement* flight = Movement::Get<LinearMovement>(actor);   the one that is there, or a new one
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
    bool autoDestroy = false; // goes when it has ended
    bool lookForward = false; // the actor faces where it goes
    int32_t type = 0;         // for its users
    base::Action onUpdate;    // after each step
    base::Action onComplete;

    // An actor that is being destroyed takes no new one: NullReferenceException.
    template <std::derived_from<Movement> T>
    static T* Get(Actor* go) {
        T* const movement = go->GetComponent<T>();
        return movement ? movement : &*go->AddComponent<T>();
    }

    // What the arguments mean is up to the kind.
    virtual void Go(const FPVector3& vector, const FPVector3& arguments, Transform* target,
                    const FPVector3& extension) = 0;
    // Takes a new direction after a bounce; false when the kind can't.
    virtual bool Reflect(const FPVector3& /*reflection*/) { return false; }
    // Ends it at once, without onComplete.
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

// Straight on, faster and faster, without end. Go takes the velocity.
class LinearMovement final : public Movement {
public:
    void Go(const FPVector3& velocity, const FPVector3& arguments, Transform* target,
            const FPVector3& extension) override;
    bool Reflect(const FPVector3& reflection) override;
    void SetAccelerationSpeed(FP value) override;
    void OnTick(FP deltaTime) override;

private:
    void ComputeAcceleration();

    FPVector3 deltaVelocity_; // in a second
};

// Runs for a time that is known when it begins.
class FixedTimeMovement : public Movement {
public:
    void OnTick(FP deltaTime) override;

protected:
    // Puts the actor where it is at the elapsed time.
    virtual void OnSimulate() = 0;
    void Start(FP totalTime);
    FP ElapsedTime() const { return t_; }

private:
    FP t_;
    FP predictionTotalTime_;
    bool simulating_ = false;
};

// Flies to a landing point as if thrown. Go takes the point, and one of three kinds of throw by its arguments:
//   (T, 0, 0)   T seconds, under earth's gravity
//   (T, h, 0)   T seconds, rising h above the start
//   (H, g, 1)   up to the height H, under the vertical acceleration g, which is negative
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
