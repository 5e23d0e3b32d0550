// The physics of a battle: all bodies of the room, which it moves and pushes apart once in each logic frame, and
// queries about them.
//
//   auto& physics = PhysicsGraph::Instance();
//   physics.Clear();                              for a new room: set the bounds, add its obstacles, then the walls
//   physics.SetGraphBounds(bounds);
//   physics.CreateBorderWalls(length, width);
//
//   SceneHitResult hit;
//   if (physics.CircleRaycastNearest(position, radius, direction, distance, hit, 1 << LayerDef::BattleActor)) ...
//
// Listeners and filters may run queries, and may create, move and destroy bodies.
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
    PartlyNotBlocked, // the centre or one of the sides can reach the target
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
    // Call after a body moved or grew; also adds a body back that Clear removed. With forceEmbeding, a dynamic body is
    // moved back inside the bounds, unless allowOutOfBounds is set.
    bool UpdateRectInTree(Body* body, bool forceEmbeding = false);

    // Creates two rings of walls around the room, which extends from 0 to mapLength and from 0 to mapWidth.
    void CreateBorderWalls(FP mapLength, FP mapWidth);
    void CreateWall(FP width, FP height, FPVector2 position, int32_t layer, const char* tag, BlockType blockType);
    // The following three only apply in GameMode::Game; in other modes there are no borders.
    void CheckInsideBorder(Body* body);
    void MakesurePointInsideBorder(FPVector3& pos) const;
    bool CheckPointInsideBorder(const FPVector3& pos) const;

    void Tick(FP deltaTime);
    // Returns true if either body lets the other pass.
    static bool CrossEachOther(const Body& a, const Body& b) {
        return a.CheckPushFlag(b.blockType) || b.CheckPushFlag(a.blockType);
    }
    // Returns the candidates of the last body or query; valid until the next tick.
    const std::vector<Body*>& GetRetrievedBodies() const { return candidates_.Last(); }

    // Queries append to `results` in the order of the candidates. A single result is set to zero if nothing is hit.
    // Only enabled bodies on the mask's layers count. A maxDistance of 0 means no limit.
    //
    // Returns the first hit found, which isn't necessarily the nearest.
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
    // Returns true if the target is the first body hit on the way.
    bool CanReachTarget(ReachTargetType type, const Circle& circle, FPVector2 normalizedDir, FP magnitude,
                        const Body* target, int32_t layerMask = -1, HitFilter filter = {});

    // Casts a circle that moves along dir.
    bool CircleRaycastNearest(FPVector2 position, FP radius, FPVector2 dir, FP distance, SceneHitResult& hit,
                              int32_t layerMask = -1, HitFilter filter = {});
    // Stops when the list contains maxCount hits, including those from before the call.
    void CircleRaycastAll(std::vector<SceneHitResult>& results, FPVector2 position, FP radius, FPVector2 dir,
                          FP distance, int32_t layerMask = -1, HitFilter filter = {}, int32_t maxCount = 999);
    static AABB2D GetCircleRayBounds(FP radius, FPVector2 dir, const Circle& circleA, const Circle& circleB);

    // Overlap tests. For points and circles, touching the outline doesn't count.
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
