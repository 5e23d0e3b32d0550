// The path-finding service of a battle. Requests collected during a logic frame are searched together after it, in
// parallel with rendering, and are finished when the next frame begins:
//
//   graph.WaitForWorkThreadDone();      first thing in a logic frame, before its inputs, and before a room changes
//   graph.Tick(dt);
//   graph.ExecuteRequests();            last, in frames in which creatures think
//
// The results don't depend on the threads that search (Settings::PathFindingMode) or on their speed: agents receive
// them only in WaitForWorkThreadDone, which every operation that changes an agent or the map calls first.
#pragma once

#include "engine/core/Singleton.h"
#include "engine/navigation/GridMap2D.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/SceneHitResult.h"

#include <array>
#include <atomic>
#include <memory>
#include <vector>

namespace engine {

class AStarMap;
class PathWorker;

// A benchmark: repeats the same path request many times in every frame.
struct ContinualPathFindingTestData {
    base::Ref<NavigationAgent> agent;
    FPVector2 from;
    FPVector2 to;
    FP radius;
    int32_t count = 0;
};

class NavigationGraph final : public Singleton<NavigationGraph> {
public:
    NavigationGraph();
    ~NavigationGraph() override;

    // Sets the map of a new room, and the physics layers that block a straight path for everybody. A map that is too
    // large for a search is rejected, and the old one is kept.
    void SetupMap(const base::Ref<GridMap2D>& map, int32_t defaultUnreachableLayerMask);
    GridMap2D* Map() const { return map_; }

    base::Ref<NavigationAgent> CreateAgent(DynamicBody* body);
    bool RemoveAgent(NavigationAgent* agent);

    // Flag changes affect only movers up to the size of a cell; wider ones use the map as it was set up.
    void AddFlag(int32_t x, int32_t y, MapObstacleType flag);
    void RemoveFlag(int32_t x, int32_t y, MapObstacleType flag);
    base::Object* GetDynamicData(int32_t x, int32_t y) const { return map_->GetDynamicData(x, y); }
    void SetDynamicData(int32_t x, int32_t y, base::Object* occupant);

    bool IsMoveable(FPVector2 point, int32_t layerMask) const { return map_->IsMoveable(point, layerMask); }
    // Returns the point itself, or the centre of a free cell nearby.
    bool FindNearestPoint(FPVector2 point, FP radius, int32_t layerMask, FPVector2& nearest) const;
    // Returns the length of the path, or FP::MaxValue if there is none.
    FP ComputeDistance(FPVector2 source, FPVector2 destination, FP radius, int32_t layerMask);

    // The agent receives a straight path immediately, any other path in the next logic frame.
    void FindPathAsync(NavigationAgent* agent, FPVector2 from, FPVector2 to, FP radius, int32_t layerMask,
                       bool ignoreCorners, base::Object* dynamicInfo);

    void Tick(FP deltaTime);
    void ExecuteRequests();
    void WaitForWorkThreadDone() {
        if (isSearching_) FinishSearch();
    }

    void SetTestData(ContinualPathFindingTestData data) { testData_ = std::move(data); }

private:
    struct FindingRequest {
        base::Ref<NavigationAgent> agent;
        FPVector2 from;
        FPVector2 to;
        FP radius;
        int32_t layerMask;
        bool ignoreCorners;
        base::Ref<base::Object> dynamicInfo;
        NavigationAgent::Path result;
    };

    void DoPathFinding(AStarMap& paths);
    void JoinWorkers();
    void FinishSearch();

    base::Ref<GridMap2D> map_;
    std::array<base::Ref<GridMap2D>, 4> maps_; // the map and its low-resolution copies, shared by all searches
    int32_t defaultUnreachableLayerMask_ = 0;

    std::vector<base::Ref<NavigationAgent>> agents_; // null if removed during the tick
    bool isTicking_ = false;
    ContinualPathFindingTestData testData_;
    std::vector<SceneHitResult> hits_;

    std::vector<FindingRequest> requests_;
    std::vector<FindingRequest> finished_;
    bool isSearching_ = false; // until the agents have received the results
    std::atomic<size_t> nextRequest_ = 0;
    std::vector<std::unique_ptr<AStarMap>> searches_; // one per worker
    std::vector<std::unique_ptr<PathWorker>> workers_;
};

} // namespace engine
