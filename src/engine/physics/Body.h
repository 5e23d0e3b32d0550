// What takes part in the physics: a place and a heading on the ground, and a shape there. PhysicsGraph creates bodies;
// a Rigidbody keeps the one of an actor in step with its transform.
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
    bool allowOutOfBounds = false; // else a dynamic body is held inside the graph's bounds
    BlockType blockType = BlockType::Nothing;
    int32_t layer = 0; // 0 to 31
    FP mass = 1;
    Actor* userdata = nullptr; // the owner
    std::string tag;

    // Setting what is there already tells nobody. `smooth` goes on to the listeners.
    FPVector2 Position() const { return position_; }
    void SetPosition(FPVector2 position, bool smooth = false) {
        if (position != position_) Move(position, smooth);
    }
    // A unit vector. A box turns with the next tick or change of position.
    FPVector2 Heading() const { return heading_; }
    void SetHeading(FPVector2 heading, bool smooth = false);

    // A new shape starts with no size, and without what listened to the old one.
    Shape GetShape() const { return collider_.shape; }
    void SetShape(Shape shape);
    // None for a body without shape.
    Collider* GetCollider() { return collider_.shape == Shape::None ? nullptr : &collider_; }
    const AABB2D& Bounds() const { return collider_.Bounds(); }

    // Of a circle, and of a box: across its heading and along it. Other shapes throw InvalidCastException.
    FP Radius() const;
    void SetRadius(FP radius);
    FP Width() const;
    void SetWidth(FP width);
    FP Height() const;
    void SetHeight(FP height);

    void AddListener(IBodyListener* listener) { listeners_.push_back(listener); }
    void RemoveListener(IBodyListener* listener);

    // A set flag lets bodies of that type and this one pass through each other.
    void SetPushFlag(BlockType flag, Bit value) { pushOpenTable_.Set(static_cast<int32_t>(flag), value); }
    bool CheckPushFlag(BlockType flag) const { return pushOpenTable_.Get(static_cast<int32_t>(flag)) == Bit::One; }
    // -1 matches all layers, and is the only mask that layer 31 matches.
    bool MatchLayerMask(int32_t layerMask) const {
        return layerMask == -1 || static_cast<int32_t>(static_cast<uint32_t>(layerMask) & 1u << (layer & 31)) > 0;
    }

    // The shape follows the body.
    void UpdateTransformation();
    // Once in each tick of the graph.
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
    size_t order_ = 0;         // among the moving bodies of the current tick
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
