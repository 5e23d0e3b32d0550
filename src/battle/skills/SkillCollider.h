// What a skill hits with: flat shapes on the ground, placed on its main body for as long as a window of its timeline is
// open.
#pragma once

#include "battle/Names.h"
#include "engine/containers/ListPool.h"
#include "engine/core/Identified.h"
#include "engine/core/Transform.h"
#include "engine/physics/Shapes.h"

#include <utility>
#include <variant>

namespace engine {
class Rigidbody;
}

namespace battle {

enum class ColliderShape : int32_t;
struct FrameData;

// The shape as it stands in the body's own space.
struct Collider {
    ColliderShape shape{};
    FP size_x; // of a cube its width, of a fan its radius
    FP size_y; // of a fan its inner radius
    FP size_z; // of a cube its length, of a fan its angle: 0 for all around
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

// A fan counts as its whole circle.
using SkillShape = std::variant<Circle, FPVector2, Obb2D>;
bool Touch(const SkillShape& a, const SkillShape& b);
AABB2D BoundsOf(const SkillShape& shape);

class SkillCollider final : public Identified {
public:
    battle::Collider collider;
    const FrameData* dependsFrame = nullptr; // that opened it
    FPVector2 center;
    FPVector2 heading;
    bool firstFrame = false; // of the first window, until it was tested once
    FP duration;             // seconds that the window is open

    ColliderShape Shape() const { return collider.shape; }
    Circle Cirle() const { return {center, collider.Radius()}; }
    Obb2D Box() const { return {center, collider.size_x, collider.size_z, heading}; }
    SkillShape GetShape() const;
    FP HalfWidth() const;

    // A fan begins at its anchor, a cube reaches forward from there.
    void UpdatetTransform(Transform& mainBody);

private:
    // Where the body was: it mostly stands still.
    bool isPlaced_ = false;
    FPVector3 position_;
    FPQuaternion rotation_;
    FPVector3 scale_;
};

// A creature that a collider touched.
struct SkillHitResult {
    BattleCreature* creature = nullptr;
    Rigidbody* rigidbody = nullptr; // its body, or a part of it
    const SkillCollider* collider = nullptr;

    int32_t Key() const; // hits are taken in this order
};

// By their keys. Of those with the same key the first one stays.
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
