// Moves a body along paths: requests a path, drives from way point to way point, turns the body, skips way points that
// it doesn't reach in time, and requests a new path after too many skips.
//
//   Ref<NavigationAgent> agent = NavigationGraph::Instance().CreateAgent(body);
//   agent->speed = 3;
//   agent->SetDestination(target);
//
// A path arrives in the next logic frame at the latest, and `onFoundPath` is called in that frame. An empty path means
// that the destination can't be reached.
#pragma once

#include "base/Delegate.h"
#include "engine/core/Identified.h"
#include "engine/physics/Body.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

class NavigationAgent final : public Identified {
public:
    using Path = std::vector<FPVector2>;
    enum class State : int32_t { Stopped, FindingPath, Driving, Arrived };

    // The body must outlive the agent, as a Navigator's body does.
    explicit NavigationAgent(DynamicBody* body);

    bool enabled = true; // if false, the agent stands still
    bool volume = true;  // for classes derived from Navigator
    bool updateRotation = true;
    int32_t layerMask = -1;  // the obstacles that it can cross, as in GridMap2D
    FP speed = 1;            // units per second
    FP maxAngluarSpeed = 20; // degrees per second
    base::Delegate<void(const Path&)> onFoundPath;

    // Ignored while a path is being searched.
    void SetDestination(FPVector2 dest);
    void Stop();

    State GetState() const { return state_; }
    FPVector2 Velocity() const { return velocity_; }
    const Path& GetPath() const { return path_; }
    // Returns the last way point, or (0, 0) without a path.
    FPVector2 Destination() const { return path_.empty() ? FPVector2() : path_.back(); }
    // Returns the way point that the agent is heading for.
    FPVector2 GetTargetDir() const { return targetIndex_ < path_.size() ? path_[targetIndex_] : FPVector2(); }
    // The length of the remaining path; 0 unless the agent is driving.
    FP RemainingDistance() const;

private:
    friend class NavigationGraph;

    void OnPathFindingCompleted(std::span<const FPVector2> path);
    void BeginWithIndex(size_t startIndex);
    void OnTick(FP deltaTime);
    void MoveToTarget(FP deltaTime);
    void Turn(FPVector2 velocity, FP deltaTime);
    FP ForecastTime(size_t from, size_t to) const;

    base::Maybe<DynamicBody> body_;
    State state_ = State::Stopped;
    FPVector2 velocity_;
    Path path_;
    size_t targetIndex_ = 0;
    FP timer_;                  // time spent on the current leg
    FP forecastTime_;           // time expected for it
    int32_t jumpCount_ = 0;     // way points skipped in a row
    bool hasFoundPath_ = false; // onFoundPath hasn't been called yet
    Path toldPath_;             // a copy for onFoundPath, whose callback may request another path
};

} // namespace engine
