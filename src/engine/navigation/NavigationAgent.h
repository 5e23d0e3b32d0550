// Walks a body along paths: asks for one, drives from way point to way point, turns the body, leaves out way points
// that it doesn't reach in time, and asks again when that goes on.
//
//   Ref<NavigationAgent> agent = NavigationGraph::Instance().CreateAgent(body);
//   agent->speed = 3;
//   agent->SetDestination(target);
//
// A path arrives at the latest with the next logic frame, and `onFoundPath` is called in that frame; a path without
// points means that there is no way.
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

    // The body has to stay for as long as the agent: a Navigator's does.
    explicit NavigationAgent(DynamicBody* body);

    bool enabled = true; // else it stands still
    bool volume = true;  // for those who derive from Navigator
    bool updateRotation = true;
    int32_t layerMask = -1;  // the obstacles of the grid map that it crosses
    FP speed = 1;            // units a second
    FP maxAngluarSpeed = 20; // degrees a second
    base::Delegate<void(const Path&)> onFoundPath;

    // Does nothing while a path is being searched.
    void SetDestination(FPVector2 dest);
    void Stop();

    State GetState() const { return state_; }
    FPVector2 Velocity() const { return velocity_; }
    const Path& GetPath() const { return path_; }
    // The last way point; (0, 0) without a path.
    FPVector2 Destination() const { return path_.empty() ? FPVector2() : path_.back(); }
    // The way point that it is heading for.
    FPVector2 GetTargetDir() const { return targetIndex_ < path_.size() ? path_[targetIndex_] : FPVector2(); }
    // Along the path; 0 unless it is driving.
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
    FP timer_;                  // spent on the way to the target
    FP forecastTime_;           // allowed for it
    int32_t jumpCount_ = 0;     // way points left out in a row
    bool hasFoundPath_ = false; // and nobody was told yet
    Path toldPath_;             // who is told may ask for another one
};

} // namespace engine
