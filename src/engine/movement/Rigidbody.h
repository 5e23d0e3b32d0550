// Gives an actor a physics body and keeps both in sync: moving one moves the other.
//
//   actor->AddComponent<DynamicRigidbody>();
//   rigidbody->body->SetRadius(0.5);             size, mass and block type are the body's
//   rigidbody->EnableCrossBlock(BlockType::Pit); counted: each Enable needs a Disable
//
// The actor stays on the ground: every change of position resets its height to 0.
#pragma once

#include "engine/core/Component.h"
#include "engine/physics/Body.h"

#include <array>

namespace engine {

class ITransformInfo;

// A body as a circle.
class IRigidbodyInfo {
public:
    virtual ~IRigidbodyInfo() = default;
    virtual ITransformInfo* TransformInfo() const = 0;
    virtual FP Radius() const = 0;
};

class Rigidbody : public Component, public IRigidbodyInfo, private IBodyListener {
public:
    Body* body = nullptr; // set in OnInit; valid even after the component's end

    ITransformInfo* TransformInfo() const override;
    FP Radius() const override { return body->Radius(); }

    void EnableCrossBlock(BlockType blockType);
    void DisableCrossBlock(BlockType blockType);
    bool IsCrossBlockEnabled(BlockType blockType) const;

    bool NeedTick() const override { return false; }
    void OnInit() override;
    void OnUninit() override;
    void OnPositionChanged(bool smooth) override;
    void OnRotationChanged(bool smooth) override;
    void OnLayerChanged() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual base::Ref<Body> CreateBody() = 0;

private:
    void OnBodyPositionChanged(Body* body, bool smooth) override;
    void OnBodyHeadingChanged(Body* body, bool smooth) override;
    void OnBodyPositionClear() override;

    base::Part<Body> part_;
    std::array<int32_t, 32> openings_{}; // by block type
    bool hasOpened_ = false;
};

// Moves by its velocity; pushes other bodies and is pushed.
class DynamicRigidbody final : public Rigidbody {
public:
    FPVector2 Velocity() const { return static_cast<const DynamicBody*>(body)->velocity; }
    void SetVelocity(FPVector2 velocity) { static_cast<DynamicBody*>(body)->velocity = velocity; }

protected:
    base::Ref<Body> CreateBody() override;
};

class StaticRigidbody final : public Rigidbody {
protected:
    base::Ref<Body> CreateBody() override;
};

} // namespace engine
