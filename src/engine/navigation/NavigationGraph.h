// The paths of a battle. Requests collected during a logic frame are searched together after it, beside the rendering,
// and are there when the next frame begins:
//
//   graph.WaitForWorkThreadDone();      first thing in a logic frame, before its inputs, and before a room changes
//   graph.Tick(dt);
//   graph.ExecuteRequests();            last, in frames in which creatures think
//
// Results don't depend on who searches (Settings::PathFindingMode), nor on how long it takes: agents learn of them only
// in WaitForWorkThreadDone, which every operation that changes an agent or the map calls first.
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

// Makes the graph search the same path many times in every frame, to see what that costs.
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

    // The map of a new room, and the physics layers that nobody walks straight through. A map too large to search is
    // refused, and the old one stays.
    void SetupMap(const base::Ref<GridMap2D>& map, int32_t defaultUnreachableLayerMask);
    GridMap2D* Map() const { return map_; }

    base::Ref<NavigationAgent> CreateAgent(DynamicBody* body);
    bool RemoveAgent(NavigationAgent* agent);

    // Changes of flags reach movers up to the size of a cell; wider ones go by the map as it was set up.
    void AddFlag(int32_t x, int32_t y, MapObstacleType flag);
    void RemoveFlag(int32_t x, int32_t y, MapObstacleType flag);
    base::Object* GetDynamicData(int32_t x, int32_t y) const { return map_->GetDynamicData(x, y); }
    void SetDynamicData(int32_t x, int32_t y, base::Object* occupant);

    bool IsMoveable(FPVector2 point, int32_t layerMask) const { return map_->IsMoveable(point, layerMask); }
    // The point itself, or the centre of a free cell near it.
    bool FindNearestPoint(FPVector2 point, FP radius, int32_t layerMask, FPVector2& nearest) const;
    // The length of the way; FP::MaxValue when there is none.
    FP ComputeDistance(FPVector2 source, FPVector2 destination, FP radius, int32_t layerMask);

    // The agent gets a straight way at once, any other with the next logic frame.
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
    std::array<base::Ref<GridMap2D>, 4> maps_; // the map and its coarse copies, for all searches
    int32_t defaultUnreachableLayerMask_ = 0;

    std::vector<base::Ref<NavigationAgent>> agents_; // null where one was removed during the tick
    bool isTicking_ = false;
    ContinualPathFindingTestData testData_;
    std::vector<SceneHitResult> hits_;

    std::vector<FindingRequest> requests_;
    std::vector<FindingRequest> finished_;
    bool isSearching_ = false; // until the agents have the results
    std::atomic<size_t> nextRequest_ = 0;
    std::vector<std::unique_ptr<AStarMap>> searches_; // one for each worker
    std::vector<std::unique_ptr<PathWorker>> workers_;
};

} // namespace engine
