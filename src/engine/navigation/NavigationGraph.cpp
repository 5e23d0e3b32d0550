/*
 * Collects the path requests of a frame, lets one or more searches work through them, and hands
 * the results to the agents at a fixed point. FindPathAsync answers unobstructed requests at once
 * and queues the others; ExecuteRequests starts the searches, and FinishSearch, reached through
 * WaitForWorkThreadDone, joins them and delivers. While a search runs, the workers use the map and
 * the request list without a lock, so the methods here that change either wait first.
 */
#include "engine/navigation/NavigationGraph.h"

#include "base/Logger.h"
#include "engine/navigation/AStarMap.h"
#include "engine/navigation/PathWorker.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameUtils.h"
#include "engine/shell/Settings.h"

#include <algorithm>
#include <array>
#include <thread>

namespace engine {

NavigationGraph::NavigationGraph() = default;
NavigationGraph::~NavigationGraph() = default;

void NavigationGraph::SetupMap(const base::Ref<GridMap2D>& map, int32_t defaultUnreachableLayerMask) {
    WaitForWorkThreadDone();
    GAME_LOG("[PathFinding] ProcessorCount:{0}", std::thread::hardware_concurrency());
    auto maps = map->Downsampling();
    // The new search is built before any member changes: if its construction throws, the old map
    // and searches stay usable. The searches of further workers belong to the old map, so they are
    // dropped here and created again in ExecuteRequests.
    auto search = std::make_unique<AStarMap>(maps);
    searches_.clear();
    searches_.push_back(std::move(search));
    maps_ = std::move(maps);
    map_ = map;
    defaultUnreachableLayerMask_ = defaultUnreachableLayerMask;
}

base::Ref<NavigationAgent> NavigationGraph::CreateAgent(DynamicBody* body) {
    return agents_.emplace_back(base::Make<NavigationAgent>(body));
}

bool NavigationGraph::RemoveAgent(NavigationAgent* agent) {
    const auto found = std::find(agents_.begin(), agents_.end(), agent);
    if (!agent || found == agents_.end()) return false;
    // Tick walks the list by index, so an erase during it would shift the later agents and one
    // would miss its turn.
    if (isTicking_)
        *found = nullptr;
    else
        agents_.erase(found);
    return true;
}

void NavigationGraph::AddFlag(int32_t x, int32_t y, MapObstacleType flag) {
    WaitForWorkThreadDone();
    map_->AddFlag(x, y, flag);
}

void NavigationGraph::RemoveFlag(int32_t x, int32_t y, MapObstacleType flag) {
    WaitForWorkThreadDone();
    map_->RemoveFlag(x, y, flag);
}

void NavigationGraph::SetDynamicData(int32_t x, int32_t y, base::Object* occupant) {
    WaitForWorkThreadDone();
    map_->SetDynamicData(x, y, occupant);
}

bool NavigationGraph::FindNearestPoint(FPVector2 point, FP, int32_t layerMask, FPVector2& nearest) const {
    return GameUtils::FindMoveablePoint(map_, point, false, layerMask, nearest);
}

FP NavigationGraph::ComputeDistance(FPVector2 source, FPVector2 destination, FP radius, int32_t layerMask) {
    if (searches_.empty()) return FP::MaxValue;
    JoinWorkers(); // they use the same search; their results stay pending
    const auto path = searches_[0]->FindPath(source, destination, radius, layerMask, false, nullptr);
    if (path.empty()) return FP::MaxValue;
    // A path with a single point has the length 0; (0,0), (3,0), (3,4) gives 3 + 4 = 7.
    FP length = 0;
    for (size_t i = 1; i < path.size(); i++) length += Distance(path[i - 1], path[i]);
    return length;
}

void NavigationGraph::FindPathAsync(NavigationAgent* agent, FPVector2 from, FPVector2 to, FP radius, int32_t layerMask,
                                    bool ignoreCorners, base::Object* dynamicInfo) {
    WaitForWorkThreadDone();
    const FPVector2 way = to - from;
    hits_.clear();
    PhysicsGraph::Instance().CircleRaycastAll(hits_, from, radius, way.Normalized(), way.Length(),
                                              defaultUnreachableLayerMask_, {}, 1);
    // Nothing is in the way, so the path is just the two end points. A queued request holds a
    // reference, so an agent removed meanwhile still exists when its result arrives.
    if (hits_.empty())
        agent->OnPathFindingCompleted(std::array{from, to});
    else
        requests_.push_back({agent, from, to, radius, layerMask, ignoreCorners, dynamicInfo, {}});
}

void NavigationGraph::Tick(FP deltaTime) {
    isTicking_ = true;
    const size_t count = agents_.size(); // new agents start with the next frame
    // The local reference keeps an agent alive if it is removed in its own OnTick, and stays valid
    // when CreateAgent makes the vector grow.
    for (size_t i = 0; i < count; i++)
        if (const base::Ref<NavigationAgent> agent = agents_[i]; agent && agent->enabled) agent->OnTick(deltaTime);
    isTicking_ = false;
    std::erase(agents_, nullptr);

    for (int32_t i = 0; i < testData_.count; i++)
        FindPathAsync(testData_.agent, testData_.from, testData_.to, testData_.radius, -1, false, nullptr);
}

void NavigationGraph::ExecuteRequests() {
    WaitForWorkThreadDone();
    if (requests_.empty()) return;
    // Set before the map check: without a map nothing is searched, but the next
    // WaitForWorkThreadDone still delivers the empty results.
    isSearching_ = true;
    nextRequest_ = 0;
    if (!map_) return; // all requests get an empty path

    constexpr size_t mostWorkers = 16;
    const PathFindingMode mode = Settings::Instance().PathFindingMode;
    // hardware_concurrency may return 0, which the clamp turns into 1; 32 becomes 16.
    const size_t workers = mode == PathFindingMode::MainThread ? 0
                           : mode == PathFindingMode::SingleWorkThread
                               ? 1
                               : std::clamp<size_t>(std::thread::hardware_concurrency(), 1, mostWorkers);
    while (searches_.size() < workers) searches_.push_back(std::make_unique<AStarMap>(maps_));
    while (workers_.size() < workers) workers_.push_back(std::make_unique<PathWorker>());
    // SetupMap has already created the first search, so it exists even with 0 workers.
    if (workers == 0) DoPathFinding(*searches_[0]);
    for (size_t i = 0; i < workers; i++) workers_[i]->Start([this, i] { DoPathFinding(*searches_[i]); });
}

// The searches are independent, so any worker can take any request.
void NavigationGraph::DoPathFinding(AStarMap& paths) {
    const base::Profiler::Sample sample("DoPathFinding");
    // The atomic counter gives each index to one worker. With 3 requests and 2 workers, they take
    // 0, 1 and 2 between them, then draw 3 and 4 and stop.
    for (size_t i; (i = nextRequest_++) < requests_.size();) {
        FindingRequest& request = requests_[i];
        request.result = paths.FindPath(request.from, request.to, request.radius, request.layerMask,
                                        request.ignoreCorners, request.dynamicInfo);
    }
}

void NavigationGraph::JoinWorkers() {
    for (const auto& worker : workers_) worker->Wait();
}

void NavigationGraph::FinishSearch() {
    JoinWorkers();
    // Cleared before the callbacks, because an agent that calls FindPathAsync from its callback
    // would otherwise enter FinishSearch again.
    isSearching_ = false;
    // After the swap requests_ is empty, and new requests from the callbacks go there without
    // disturbing the loop over finished_.
    finished_.swap(requests_);
    // If an agent has several requests, the last one is used.
    for (size_t i = finished_.size(); i > 0; i--)
        finished_[i - 1].agent->OnPathFindingCompleted(finished_[i - 1].result);
    finished_.clear();
}

} // namespace engine
