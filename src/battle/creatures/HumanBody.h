// The physical presence of a creature: the body that moves and blocks, and, where one circle doesn't do, its parts.
//
// Parts follow the creature; the body is then a circle around them all, which lets others in. Some are only there to be
// hit. A creature that doesn't move can stand for an obstacle: the map has one under each of its parts.
//
//   for (Rigidbody* part : creature->humanBody->Bodies()) ...      what can be aimed at, in the order of part indexes
#pragma once

#include "battle/creatures/IHumanBodyInfo.h"
#include "engine/core/Component.h"
#include "engine/navigation/GridMap2D.h"

#include <span>
#include <vector>

namespace config {
struct Collider;
}
namespace engine {
class Body;
class Rigidbody;
enum class BlockType : int32_t;
} // namespace engine

namespace battle {

class HumanBody final : public Component, public IHumanBodyInfo {
public:
    BattleCreature* owner = nullptr;
    FP height = 2;

    bool NeedTick() const override { return false; }
    void OnInit() override;
    void OnUninit() override;

    FP Radius() const override;
    FP Height() const override { return height; }
    Maybe<IRigidbodyInfo> GetPartInfo(int32_t index) const override;

    Maybe<Rigidbody> MainRigidbody() const { return rigidbody_; }
    FP RoleScale() const { return roleScale_; }
    void SetRoleScale(FP scale) { roleScale_ = scale; }
    FP SkillScale() const; // of the skills that start from the body

    void AssembleRigidbody(const RoleDefine* role);
    void ReAssembleRigidbody();
    void ClearRigidbody(bool clearMain); // its parts, and the body itself too
    void AddScale(FP factor);            // the inverse takes it back

    void EnableCollision(bool enabled); // with the obstacles that it stands for
    void EnableRigidbody(bool enabled); // without them
    // Counted: each opening takes a closing.
    void EnableCrossBlock(BlockType blockType);
    void DisableCrossBlock(BlockType blockType);
    bool IsCrossBlockEnabled(BlockType blockType) const;
    void SetAllowOutOfBounds(bool allowed);

    // The whole body for a part that isn't there, and for -1.
    Maybe<Rigidbody> GetPartWithIndex(int32_t index) const;
    int32_t GetBodyCount() const;
    std::span<Rigidbody* const> Bodies() const; // what can be hit: its parts, or itself
    void GetRigidbodies(std::vector<Rigidbody*>& list, bool includeRoundCircle) const; // appends them
    bool IsPartOfBody(const Body* body, bool includeRoundCircle) const;
    bool IsRoundCircle(const Body* body) const; // the one around the parts

private:
    struct Obstacle {
        Rigidbody* part;
        CellCoordinate cell;
    };

    Maybe<Rigidbody> AddPart(const config::Collider& collider, bool isStatic);
    void SetMapObstacles();
    void ClearMapObstacles();
    void OnCollideWithOthers(Body* other);

    Rigidbody* rigidbody_ = nullptr;
    std::vector<Rigidbody*> subColliders_; // of actors of their own, but for the body itself
    std::vector<Obstacle> obstacles_;      // that stand on the map for them
    FP roleScale_ = 1;
};

// Marks the actor of a part.
class HumanBodyPart final : public Component {
public:
    WeakRef<HumanBody> main;

    bool NeedTick() const override { return false; }
};

} // namespace battle
