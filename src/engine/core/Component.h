// The base class of components. Actor::AddComponent creates a component and calls its hooks; if NeedTick returns true,
// it is ticked in each logic frame.
//
//   class Glow final : public Component {
//       void OnInit() override { Component::OnInit(); ... }
//       void OnTick(FP deltaTime) override;
//       void OnUninit() override { ...; Component::OnUninit(); }
//   };
//
// A component shares its actor's lifetime: a reference to one component keeps the actor and all its components alive.
// So components of one actor refer to each other by plain pointers, or by WeakRef if one may be destroyed earlier.
#pragma once

#include "base/math/FPVector3.h"
#include "engine/core/Identified.h"

#include <string>

namespace engine {

using base::FP;

class Actor;
class Transform;

class IBehaviour {
public:
    virtual ~IBehaviour() = default;
    virtual void OnInit() = 0;
    virtual void OnTick(FP deltaTime) = 0;
    virtual void OnActivate(bool active) = 0;
    virtual void OnUninit() = 0;
};

// Declares which components a class depends on: `using Requires = RequireComponent<DynamicRigidbody>;`
template <class... Components>
struct RequireComponent {};

class Component : public Identified, public IBehaviour {
public:
    Actor* actor = nullptr; // set once, before OnInit
    Transform* transform = nullptr;
    bool destroyed = false;

    // Called once, after OnEnable.
    virtual bool NeedTick() const { return true; }

    void OnInit() override {}
    void OnActivate(bool) override {}
    virtual void OnPositionChanged(bool /*smooth*/) {}
    virtual void OnRotationChanged(bool /*smooth*/) {}
    virtual void OnLayerChanged() {}
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Also called while the component is disabled or its actor inactive; check IsRunning().
    void OnTick(FP /*deltaTime*/) override {}
    // Overrides must call this, otherwise the component is still ticked and notified.
    void OnUninit() override { destroyed = true; }

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsRunning() const;
    const std::string& ClassName() const { return base::TypeName(typeid(*this)); }

private:
    friend class Actor;
    bool enabled_ = false;
    int32_t class_ = 0; // index of its class, for Actor's look-ups
};

// A component class as a value, for look-ups by a class known only at run time: IsComponent<Rigidbody>.
using ComponentType = bool (*)(const Component& component);
template <class T>
bool IsComponent(const Component& component) {
    return dynamic_cast<const T*>(&component) != nullptr;
}

} // namespace engine
