// The physical body of a creature: the main body that moves and blocks, and parts if one circle isn't sufficient.
//
// The parts follow the creature; the main body is then a circle around them that others can enter. Some parts can only
// be hit. A static creature can be an obstacle: the map then has one under each of its parts.
//
//   for (Rigidbody* part : creature->humanBody->Bodies()) ...      the possible targets, by part index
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
    FP SkillScale() const; // for skills that start from the body

    void AssembleRigidbody(const RoleDefine* role);
    void ReAssembleRigidbody();
    void ClearRigidbody(bool clearMain); // clears the parts, optionally also the main body
    void AddScale(FP factor);            // revert with the inverse factor

    void EnableCollision(bool enabled); // including its map obstacles
    void EnableRigidbody(bool enabled); // without its map obstacles
    // Reference-counted: each Enable needs a Disable.
    void EnableCrossBlock(BlockType blockType);
    void DisableCrossBlock(BlockType blockType);
    bool IsCrossBlockEnabled(BlockType blockType) const;
    void SetAllowOutOfBounds(bool allowed);

    // Returns the main body for -1 and for an unknown index.
    Maybe<Rigidbody> GetPartWithIndex(int32_t index) const;
    int32_t GetBodyCount() const;
    std::span<Rigidbody* const> Bodies() const; // the bodies that can be hit: the parts, or the main body
    void GetRigidbodies(std::vector<Rigidbody*>& list, bool includeRoundCircle) const; // appends to the list
    bool IsPartOfBody(const Body* body, bool includeRoundCircle) const;
    bool IsRoundCircle(const Body* body) const; // the circle around the parts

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
    std::vector<Rigidbody*> subColliders_; // on separate actors, except the main body
    std::vector<Obstacle> obstacles_;      // map obstacles of the parts
    FP roleScale_ = 1;
};

// Marks the actor of a body part.
class HumanBodyPart final : public Component {
public:
    WeakRef<HumanBody> main;

    bool NeedTick() const override { return false; }
};

} // namespace battle
