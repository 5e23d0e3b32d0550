// Lets an actor walk along paths: owns a navigation agent for the actor's body.
//
//   actor->AddComponent<DynamicRigidbody>();            first
//   Maybe<Navigator> navigator = actor->AddComponent<Navigator>();
//   navigator->SetSpeed(3);
//   navigator->SetDestination(target);
//
// Creatures derive from it to add targets and arrival rules.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/MathExtensions.h"
#include "engine/navigation/NavigationAgent.h"

namespace engine {

class DynamicRigidbody;

class Navigator : public Component {
public:
    using Requires = RequireComponent<DynamicRigidbody>;

    // Valid from OnInit on, even after the component's end.
    base::Maybe<NavigationAgent> Agent() const { return agent_.Get(); }

    void SetDestination(FPVector2 dest) { Agent()->SetDestination(dest); }
    void SetDestination(const FPVector3& dest) { SetDestination(XZToVector2(dest)); }
    virtual void Stop();

    FPVector2 Velocity() const { return Agent()->Velocity(); }
    FPVector2 Destination() const { return Agent()->Destination(); }
    NavigationAgent::State BaseState() const { return Agent()->GetState(); }
    FP RemainingDistance() const { return Agent()->RemainingDistance(); }
    FP Radius() const;

    FP Speed() const { return Agent()->speed; }
    void SetSpeed(FP speed) { Agent()->speed = speed; }
    FP MaxAngluarSpeed() const { return Agent()->maxAngluarSpeed; }
    void SetMaxAngluarSpeed(FP speed) { Agent()->maxAngluarSpeed = speed; }
    bool Volume() const { return Agent()->volume; }
    void SetVolume(bool volume) { Agent()->volume = volume; }
    bool UpdateRotation() const { return Agent()->updateRotation; }
    void SetUpdateRotation(bool updateRotation) { Agent()->updateRotation = updateRotation; }
    int32_t LayerMask() const { return Agent()->layerMask; }
    void SetLayerMask(int32_t layerMask) { Agent()->layerMask = layerMask; }
    void SetOnFoundPath(base::Delegate<void(const NavigationAgent::Path&)> call) {
        Agent()->onFoundPath = std::move(call);
    }

    // The navigation graph ticks its agents itself.
    bool NeedTick() const override { return false; }
    void OnInit() override;
    void OnUninit() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    base::Maybe<DynamicRigidbody> rigidbody_;
    base::Part<NavigationAgent> agent_;
};

} // namespace engine
