// The hit areas of a skill: flat shapes on the ground that are attached to its main body while a hit window is active.
#pragma once

#include "battle/Names.h"
#include "engine/containers/ListPool.h"
#include "engine/core/Identified.h"
#include "engine/core/Transform.h"
#include "engine/physics/Shapes.h"

#include <optional>
#include <utility>
#include <variant>

namespace engine {
class Rigidbody;
}

namespace battle {

enum class ColliderShape : int32_t;
struct FrameData;

// A shape in the main body's local space.
struct Collider {
    ColliderShape shape{};
    FP size_x; // cube: width; fan: radius
    FP size_y; // fan: inner radius
    FP size_z; // cube: length; fan: angle, 0 for a full circle
    FP offset_x;
    FP offset_y;
    FP offset_z;
    FP angleOffset; // degrees

    FPVector3 Size() const { return {size_x, 1, size_z}; }
    FPVector3 Position() const { return {offset_x, offset_y, offset_z}; }
    FP Radius() const { return size_x; }
    FP InRadius() const { return size_y; }
    FP Angle() const { return size_z == 0 ? FP(360) : size_z; }
};

// A fan is represented by its full circle.
using SkillShape = std::variant<Circle, FPVector2, Obb2D>;
bool Touch(const SkillShape& a, const SkillShape& b);
AABB2D BoundsOf(const SkillShape& shape);

class SkillCollider final : public Identified {
public:
    battle::Collider collider;
    const FrameData* dependsFrame = nullptr; // the frame that opened it
    FPVector2 center;
    FPVector2 heading;
    std::optional<FPVector2> lastCollsionPos; // centre in the previous test
    bool firstFrame = false;                  // the first window, before its first test
    FP duration;                              // duration of the window in seconds

    ColliderShape Shape() const { return collider.shape; }
    Circle Cirle() const { return {center, collider.Radius()}; }
    Obb2D Box() const { return {center, collider.size_x, collider.size_z, heading}; }
    SkillShape GetShape() const;
    FP HalfWidth() const;

    // A fan starts at its anchor; a cube extends forward from it.
    void UpdatetTransform(Transform& mainBody);

private:
    // The last transform of the main body, because it rarely changes.
    bool isPlaced_ = false;
    FPVector3 position_;
    FPQuaternion rotation_;
    FPVector3 scale_;
};

// A creature hit by a collider.
struct SkillHitResult {
    BattleCreature* creature = nullptr;
    Rigidbody* rigidbody = nullptr; // its main body or one of its parts
    const SkillCollider* collider = nullptr;

    int32_t Key() const; // sort key of the hits
};

// Sorted by key. If several hits have the same key, the first one is kept.
class SkillHits {
public:
    explicit SkillHits(ListPool<SkillHitResult>& memory) : hits_(memory.Borrow()) {}

    void Add(const SkillHitResult& hit);
    bool empty() const { return hits_->empty(); }
    size_t size() const { return hits_->size(); }
    const SkillHitResult& operator[](size_t index) const { return (*hits_)[index]; }
    auto begin() const { return std::as_const(*hits_).begin(); }
    auto end() const { return std::as_const(*hits_).end(); }

private:
    ListPool<SkillHitResult>::Borrowed hits_;
};

} // namespace battle
