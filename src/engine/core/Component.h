// The base of all that an actor can do. A component is made by Actor::AddComponent, runs through its hooks, and is
// ticked in each logic frame if it needs to be.
//
//   class Glow final : public Component {
//       void OnInit() override { Component::OnInit(); ... }
//       void OnTick(FP deltaTime) override;
//       void OnUninit() override { ...; Component::OnUninit(); }
//   };
//
// A component lives with its actor: whoever refers to one keeps the actor and all its components readable. So
// components of one actor know each other by plain pointers, or by WeakRef where one may be destroyed before the actor
// is.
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

// Names the components that a class needs beside it: `using Requires = RequireComponent<DynamicRigidbody>;`
template <class... Components>
struct RequireComponent {};

class Component : public Identified, public IBehaviour {
public:
    Actor* actor = nullptr; // set before OnInit, and never again
    Transform* transform = nullptr;
    bool destroyed = false;

    // Asked once, after OnEnable.
    virtual bool NeedTick() const { return true; }

    void OnInit() override {}
    void OnActivate(bool) override {}
    virtual void OnPositionChanged(bool /*smooth*/) {}
    virtual void OnRotationChanged(bool /*smooth*/) {}
    virtual void OnLayerChanged() {}
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Also while the component is disabled or its actor inactive: ask IsRunning().
    void OnTick(FP /*deltaTime*/) override {}
    // Overrides call this one, or the component goes on being ticked and told.
    void OnUninit() override { destroyed = true; }

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsRunning() const;
    const std::string& ClassName() const { return base::TypeName(typeid(*this)); }

private:
    friend class Actor;
    bool enabled_ = false;
    int32_t class_ = 0; // the number of its class, for Actor's look-ups
};

// A class of components as a value, for look-ups whose class is known at run time only: IsComponent<Rigidbody>.
using ComponentType = bool (*)(const Component& component);
template <class T>
bool IsComponent(const Component& component) {
    return dynamic_cast<const T*>(&component) != nullptr;
}

} // namespace engine
