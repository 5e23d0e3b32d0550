/*
 * Drives a body along a path as a small state machine. SetDestination requests a path,
 * OnPathFindingCompleted stores it and starts the drive, and OnTick reports it to onFoundPath
 * before MoveToTarget advances the body by one step. A timer for each leg detects a body that
 * doesn't get ahead. Calls into the body or the callback can re-enter the agent, so the state is
 * brought up to date before them.
 */
#include "engine/navigation/NavigationAgent.h"

#include "base/Logger.h"
#include "engine/core/MathExtensions.h"
#include "engine/navigation/GridMap2D.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/shell/GameTime.h"

namespace engine {

namespace {
constexpr FP TimeOut = 1.2; // factor for the expected time of a leg
constexpr int32_t MaxJumpCount = 3;
} // namespace

NavigationAgent::NavigationAgent(DynamicBody* body) : body_(body) {
    GAME_ASSERT(body != nullptr, "body mustn't be null.");
}

void NavigationAgent::SetDestination(FPVector2 dest) {
    auto& graph = NavigationGraph::Instance();
    graph.WaitForWorkThreadDone();
    if (state_ == State::FindingPath) return;
    state_ = State::FindingPath;
    // path_ stays as it is until the result arrives, so Destination() still returns the previous
    // end.
    graph.FindPathAsync(this, body_->Position(), dest, body_->Radius(), layerMask, false, nullptr);
}

void NavigationAgent::Stop() {
    NavigationGraph::Instance().WaitForWorkThreadDone();
    state_ = State::Stopped;
    velocity_ = {};
}

FP NavigationAgent::RemainingDistance() const {
    if (state_ != State::Driving || targetIndex_ >= path_.size()) return 0;
    FP distance = Distance(body_->Position(), path_[targetIndex_]);
    for (size_t i = targetIndex_ + 1; i < path_.size(); i++) distance += Distance(path_[i - 1], path_[i]);
    return distance;
}

void NavigationAgent::OnPathFindingCompleted(std::span<const FPVector2> path) {
    // Drops a result that arrives after Stop().
    if (state_ != State::FindingPath) return;
    hasFoundPath_ = true;
    path_.assign(path.begin(), path.end());
    // hasFoundPath_ is already set, so onFoundPath also hears of an empty path.
    if (path_.size() < 2) {
        state_ = State::Stopped;
        return;
    }
    // The first way point is the position at the time of the request.
    const GridMap2D* map = NavigationGraph::Instance().Map();
    // If the body has left the cell of the first way point, it drives back there first, since the
    // path is only known to be clear from that point.
    const bool isThere = map && map->WorldSpaceToCellPos(path_[0]) == map->WorldSpaceToCellPos(body_->Position());
    BeginWithIndex(isThere ? 1 : 0);
}

void NavigationAgent::BeginWithIndex(size_t startIndex) {
    state_ = State::Driving;
    targetIndex_ = startIndex;
    jumpCount_ = 0;
    timer_ = 0;
    // A leg of length 0 would otherwise time out in the first tick. The path needs at least two
    // points here.
    forecastTime_ = Max(GameTime::LogicFrameInterval(), ForecastTime(0, 1));
}

FP NavigationAgent::ForecastTime(size_t from, size_t to) const {
    // A leg of 6 units at speed 3 may take 6 / 3 * 1.2 = 2.4 seconds.
    return Distance(path_[from], path_[to]) / speed * TimeOut;
}

void NavigationAgent::OnTick(FP deltaTime) {
    // Clears the flag even without a listener, so one that is added later isn't told of an old
    // path.
    if (std::exchange(hasFoundPath_, false) && onFoundPath) {
        toldPath_ = path_;
        onFoundPath(toldPath_);
    }
    MoveToTarget(deltaTime);
}

void NavigationAgent::MoveToTarget(FP deltaTime) {
    if (state_ != State::Driving) return;
    const size_t last = path_.size() - 1;
    timer_ += deltaTime;
    if (timer_ > forecastTime_) {
        // A time-out on the last leg counts as arrival, wherever the body is. Stop() sets Stopped,
        // so Arrived must follow it.
        if (targetIndex_ == last) {
            Stop();
            state_ = State::Arrived;
            return;
        }
        // After three skips in a row, the next time-out requests a new path to the same end.
        if (jumpCount_ >= MaxJumpCount) {
            SetDestination(path_[last]);
            return;
        }
        targetIndex_++;
        jumpCount_++;
        timer_ = 0;
    }

    const FPVector2 position = body_->Position();
    const FPVector2 way = path_[targetIndex_] - position;
    const FP distance = way.Length();
    // Body listeners may set another destination, so update the position last.
    if (speed * deltaTime <= distance) {
        // The local copy keeps the direction for Turn, even if a listener calls Stop() and clears
        // velocity_.
        const FPVector2 velocity = velocity_ = way / distance * speed;
        body_->SetPosition(position + velocity * deltaTime, true);
        Turn(velocity, deltaTime);
        return;
    }
    timer_ = 0;
    jumpCount_ = 0;
    if (targetIndex_ == last) {
        Stop();
        state_ = State::Arrived;
        // Moves the index past the end, so that GetTargetDir() returns (0, 0).
        targetIndex_++;
        body_->SetPosition(position + way, true);
        return;
    }
    velocity_ = way;
    // Must precede the increment: the next leg starts at the way point just reached.
    forecastTime_ = ForecastTime(targetIndex_, targetIndex_ + 1);
    targetIndex_++;
    body_->SetPosition(position + way, true);
    Turn(way, deltaTime);
}

void NavigationAgent::Turn(FPVector2 velocity, FP deltaTime) {
    // A zero vector gives no direction to face.
    if (!updateRotation || velocity == FPVector2()) return;
    const auto rotation =
        RotateTowards(ToVector3XZ(body_->Heading()), ToVector3XZ(velocity), maxAngluarSpeed * deltaTime);
    body_->SetHeading(XZToVector2(rotation * FPVector3::Forward), true);
}

} // namespace engine
