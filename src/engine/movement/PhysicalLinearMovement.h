// Moves a creature straight to a point with collisions: past, against or through other creatures, along or off walls,
// and never to a place where it can't stand.
//
//   auto* run = Movement::Get<PhysicalLinearMovement>(actor);
//   run->SetMovingData(steps);                               optional: sections with their own speeds
//   run->Go(point, {keepsSpeed, dataSpeed, seconds}, nullptr, {bounces, 0, 0});
//   run->CollisionSolution = ActorCollisionSolution::Push;
//   run->Flush();                                            before another movement replaces it
//
// A run that an obstacle shortens still takes its whole time, unless keepsSpeed is 1. onComplete isn't raised.
#pragma once

#include "base/Enum.h"
#include "base/Multicast.h"
#include "engine/movement/Movement.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/SceneHitResult.h"
#include "engine/shell/MovingData.h"

#include <vector>

namespace engine {

class ICreature;

// What happens on contact with another creature.
enum class ActorCollisionSolution : int32_t { Ignore, Stop, Push, Penetrate };
BASE_ENUM(ActorCollisionSolution, Ignore, Stop, Push, Penetrate)

class PhysicalLinearMovement final : public Movement {
public:
    using Requires = RequireComponent<DynamicRigidbody, ICreature>;

    ActorCollisionSolution CollisionSolution = ActorCollisionSolution::Ignore;
    base::Multicast<> onApplyAvoid; // the next section makes the creature invulnerable, or ends that
    base::Multicast<> onAnnulAvoid;

    void SetMovingData(std::vector<MovingData> data);
    void Go(const FPVector3& vector, const FPVector3& arguments, Transform* target,
            const FPVector3& extension) override;
    // Advances by two frames at once, then moves the creature off a cell on which it may not stand.
    void Flush();

    void OnInit() override;
    void OnTick(FP deltaTime) override { Simulate(deltaTime, 0); }

private:
    enum class Block { NoBlock, HitObstacleDirectly, ThroughLowerObstacleAndHitHigher, MoveToCellWhichNotStandable };
    struct Reach {
        Block block = Block::NoBlock;
        FPVector2 point;
        FPVector2 normal;
    };
    struct Step {
        FPVector3 way;
        FP length; // the distance that it counts as
    };

    FPVector2 Place() const;
    FP GetSumTime(const FPVector3& arguments) const;
    Reach GetReachableTargetPos(FPVector2 origin, FPVector2 direction, FP distance);
    bool TrackBack(FPVector2 origin, FPVector2 from, FPVector2& place);
    bool CastAgainstObstacles(FPVector2 origin, FPVector2 direction, FP distance, SceneHitResult& hit) const;
    bool IsAnythingAt(FPVector2 place, FP radius, int32_t layerMask, HitFilter filter = {});

    void Simulate(FP time, int32_t depth);
    void UpdateSpeed();
    void Move(FP time, Step step, int32_t depth);
    bool DetectCreatures(FP time, const Step& step);
    bool PushOn(Rigidbody& other, const FPVector3& way);
    void PushFirst(Rigidbody& other, FP time);
    FPVector3 PushedTo(const Rigidbody& other, const FPVector3& way) const;
    bool DetectEnvironment(FP time, Step& step, int32_t depth);
    void Bounce(FPVector2 way, FPVector2 normal, FP distance);

    bool Cross(int32_t kind) const;
    bool IsStandable(FPVector2 place) const;
    int32_t GetStandObstacleLayerMask() const;
    int32_t GetMovingObstacleLayerMask() const;

    base::Maybe<ICreature> creature_;
    base::Maybe<DynamicRigidbody> body_;
    FP totalDistance_;
    FP movedDistance_;
    bool simulating_ = false;
    bool bounce_ = false;
    FPVector3 originVelocity_; // of the run, or of its current section
    int32_t lastContactID_ = 0;
    FPVector3 arguments_;
    FPVector3 extension_;
    FP originTotalDistance_; // to the requested point
    FP lastBounceDistance_;  // distance left after a bounce at the end
    FPVector2 bounceNormal_;
    std::vector<MovingData> movingData_;
    std::vector<FP> stepDistance_; // distance from the start at which each section ends
    size_t stepIndex_ = 0;
    std::vector<SceneHitResult> hits_;
};

} // namespace engine
