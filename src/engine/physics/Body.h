// A physics body: a position and a heading on the ground, and a shape. PhysicsGraph creates bodies; an actor's
// Rigidbody keeps its body in sync with its transform.
//
//   Ref<StaticBody> wall = PhysicsGraph::Instance().CreateStatic(Shape::Obb);
//   wall->SetWidth(4);
//   wall->SetPosition(FPVector2(3, 8));
//   wall->enabled = true;
#pragma once

#include "engine/containers/BitSet.h"
#include "engine/core/Identified.h"
#include "engine/physics/Collider.h"
#include "engine/shell/LayerDef.h"

#include <string>
#include <vector>

namespace engine {

class Actor;

class IBodyListener {
public:
    virtual ~IBodyListener() = default;
    virtual void OnBodyPositionChanged(Body* body, bool smooth) = 0;
    virtual void OnBodyHeadingChanged(Body* body, bool smooth) = 0;
    virtual void OnBodyPositionClear() = 0;
};

class Body : public Identified {
public:
    const bool isStatic;           // never moved by a push
    bool enabled = false;          // takes part in contacts and queries
    bool allowOutOfBounds = false; // if false, a dynamic body is kept inside the graph's bounds
    BlockType blockType = BlockType::Nothing;
    int32_t layer = 0; // 0 to 31
    FP mass = 1;
    Actor* userdata = nullptr; // the owner
    std::string tag;

    // Setting an equal value notifies nobody. `smooth` is passed on to the listeners.
    FPVector2 Position() const { return position_; }
    void SetPosition(FPVector2 position, bool smooth = false) {
        if (position != position_) Move(position, smooth);
    }
    // A unit vector. A box turns with the next tick or change of position.
    FPVector2 Heading() const { return heading_; }
    void SetHeading(FPVector2 heading, bool smooth = false);

    // Resets the shape's size to 0 and removes the collider's listeners.
    Shape GetShape() const { return collider_.shape; }
    void SetShape(Shape shape);
    // Returns null for a body without a shape.
    Collider* GetCollider() { return collider_.shape == Shape::None ? nullptr : &collider_; }
    const AABB2D& Bounds() const { return collider_.Bounds(); }

    // Radius: circles. Width (across the heading) and Height: boxes. Other shapes throw InvalidCastException.
    FP Radius() const;
    void SetRadius(FP radius);
    FP Width() const;
    void SetWidth(FP width);
    FP Height() const;
    void SetHeight(FP height);

    void AddListener(IBodyListener* listener) { listeners_.push_back(listener); }
    void RemoveListener(IBodyListener* listener);

    // A set flag lets this body and bodies of that type pass through each other.
    void SetPushFlag(BlockType flag, Bit value) { pushOpenTable_.Set(static_cast<int32_t>(flag), value); }
    bool CheckPushFlag(BlockType flag) const { return pushOpenTable_.Get(static_cast<int32_t>(flag)) == Bit::One; }
    // -1 matches all layers. Layer 31 matches no other mask.
    bool MatchLayerMask(int32_t layerMask) const {
        return layerMask == -1 || static_cast<int32_t>(static_cast<uint32_t>(layerMask) & 1u << (layer & 31)) > 0;
    }

    // Moves the shape to the body's position.
    void UpdateTransformation();
    // Called once in each tick of the graph.
    void Update() {
        if (collider_.isStale_) UpdateTransformation();
        if (collider_.asTrigger) collider_.UpdateEnteredBodies();
    }
    void NoticePositionChanged(bool smooth);
    void NoticeRotationChanged(bool smooth);
    void ClearPositionBuffer();

    std::string ToString() const override;

protected:
    explicit Body(bool isStatic) : isStatic(isStatic), collider_(this) {}

private:
    friend class PhysicsGraph;
    void Move(FPVector2 position, bool smooth);

    BitSet32 pushOpenTable_;
    bool isInPhysics_ = false; // from its creation by the graph until it is destroyed there
    size_t order_ = 0;         // index among the moving bodies of the current tick
    FPVector2 position_;
    FPVector2 heading_{0, 1};
    Collider collider_;
    std::vector<IBodyListener*> listeners_;
};

class DynamicBody final : public Body {
public:
    FPVector2 velocity; // in units per second

    DynamicBody() : Body(false) {}
};

class StaticBody final : public Body {
public:
    StaticBody() : Body(true) {}
};

} // namespace engine
