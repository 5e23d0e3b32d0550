// The physics of a battle: all bodies of the room, moved and pushed apart once in each logic frame, and what can be
// asked about them.
//
//   auto& physics = PhysicsGraph::Instance();
//   physics.Clear();                              a new room: its bounds, its obstacles, then the walls around it
//   physics.SetGraphBounds(bounds);
//   physics.CreateBorderWalls(length, width);
//
//   SceneHitResult hit;
//   if (physics.CircleRaycastNearest(position, radius, direction, distance, hit, 1 << LayerDef::BattleActor)) ...
//
// Listeners and filters may ask again, and may create, move and destroy bodies.
#pragma once

#include "base/Enum.h"
#include "engine/containers/ListPool.h"
#include "engine/containers/QuadTree.h"
#include "engine/core/Singleton.h"
#include "engine/physics/SceneHitResult.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

enum class ReachTargetType : int32_t {
    PartlyNotBlocked, // by the centre or a side
    FullyNotBlocked,
};
BASE_ENUM(ReachTargetType, PartlyNotBlocked, FullyNotBlocked)

class PhysicsGraph final : public Singleton<PhysicsGraph> {
public:
    PhysicsGraph();

    const QuadTree<Body*>& Bodies() const { return bodies_; }
    const AABB2D& Bounds() const { return bodies_.Bounds(); }
    void SetGraphBounds(const AABB2D& bounds);
    void Clear();
    base::Ref<StaticBody> CreateStatic(Shape shape);
    base::Ref<DynamicBody> CreateDynamic(Shape shape);
    void Destroy(Body* body);
    // After a body moved or grew; also brings one back that Clear took out. With forceEmbeding, a dynamic body is put
    // back inside the bounds if it may not leave.
    bool UpdateRectInTree(Body* body, bool forceEmbeding = false);

    // Two rings of boxes around the room, which is 0 to mapLength by 0 to mapWidth. They fill the graph's bounds.
    void CreateBorderWalls(FP mapLength, FP mapWidth);
    void CreateWall(FP width, FP height, FPVector2 position, int32_t layer, const char* tag, BlockType blockType);
    // What follows applies to runs only: elsewhere nothing holds anybody.
    void CheckInsideBorder(Body* body);
    void MakesurePointInsideBorder(FPVector3& pos) const;
    bool CheckPointInsideBorder(const FPVector3& pos) const;

    void Tick(FP deltaTime);
    // Whether one of them lets the other pass.
    static bool CrossEachOther(const Body& a, const Body& b) {
        return a.CheckPushFlag(b.blockType) || b.CheckPushFlag(a.blockType);
    }
    // The candidates of the last body or query, until the next tick.
    const std::vector<Body*>& GetRetrievedBodies() const { return candidates_.Last(); }

    // Queries append to `results`, in the order of the candidates. A hit that is found alone is set, or all zero when
    // there is none. Only enabled bodies on the mask's layers count. A maxDistance of 0 sets no limit.
    //
    // The first hit found, which needn't be the nearest.
    bool Raycast(const Ray2D& ray, RaycastRequirement requirement, FP maxDistance, SceneHitResult& result,
                 int32_t layerMask = -1);
    static bool Raycast(const Ray2D& ray, Body* body, RaycastRequirement requirement, FP maxDistance,
                        SceneHitResult& result);
    void RaycastAll(std::vector<SceneHitResult>& results, const Ray2D& ray, RaycastRequirement requirement,
                    FP maxDistance, int32_t layerMask = -1);
    bool RaycastNearestOfAll(const Ray2D& ray, RaycastRequirement requirement, SceneHitResult& result,
                             int32_t layerMask = -1, HitFilter filter = {});
    static bool GetNearest(FPVector2 center, const std::vector<SceneHitResult>& results, SceneHitResult& nearestHit,
                           HitFilter filter = {});
    // Whether the target is the first thing met on the way.
    bool CanReachTarget(ReachTargetType type, const Circle& circle, FPVector2 normalizedDir, FP magnitude,
                        const Body* target, int32_t layerMask = -1, HitFilter filter = {});

    // A circle that moves along dir.
    bool CircleRaycastNearest(FPVector2 position, FP radius, FPVector2 dir, FP distance, SceneHitResult& hit,
                              int32_t layerMask = -1, HitFilter filter = {});
    // Stops when the list holds maxCount hits, those it had before included.
    void CircleRaycastAll(std::vector<SceneHitResult>& results, FPVector2 position, FP radius, FPVector2 dir,
                          FP distance, int32_t layerMask = -1, HitFilter filter = {}, int32_t maxCount = 999);
    static AABB2D GetCircleRayBounds(FP radius, FPVector2 dir, const Circle& circleA, const Circle& circleB);

    // Overlaps; the outlines don't count for points and circles.
    void PointTestAll(std::vector<SceneHitResult>& results, FPVector2 point, int32_t layerMask = -1);
    static bool PointTest(FPVector2 point, Body* body, SceneHitResult& result);
    void BoxTestAll(std::vector<SceneHitResult>& results, FPVector2 position, FP width, FP height, FPVector2 heading,
                    int32_t layerMask = -1);
    static bool BoxTest(const Obb2D& obb, Body* body, SceneHitResult& result);
    void CircleTestAll(std::vector<SceneHitResult>& results, FPVector2 position, FP radius, int32_t layerMask = -1,
                       HitFilter filter = {});
    static bool CircleTest(const Circle& circle, Body* body, SceneHitResult& result);

private:
    struct Border {
        FP left, right, top, bottom;
    };

    template <class T>
    base::Ref<T> Create(Shape shape);
    void Move(FP deltaTime);
    void Separate(Body& body, Body& other);
    bool MarkHandled(size_t mover, const Body& other);

    QuadTree<Body*> bodies_;
    Border range_;
    std::vector<base::Ref<Body>> gone_; // destroyed since the last tick
    std::vector<Body*> list_;
    std::vector<DynamicBody*> moving_;
    std::vector<uint64_t> handled_; // a bit for each pair of moving bodies
    ListPool<Body*> candidates_;
    ListPool<SceneHitResult> hits_;
};

} // namespace engine
