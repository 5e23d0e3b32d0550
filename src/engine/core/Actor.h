// Everything that exists in a battle: a creature, a projectile, a gate. An actor is a place in the world with
// components that define its behaviour.
//
//   Ref<Actor> actor = Make<Actor>();
//   Maybe<Animator> animator = actor->AddComponent<Animator>();
//   actor->GetComponent<Rigidbody>()             finds derived classes too
//   actor->DestroySelf();
//
// New actors and components work immediately, but enter the lists that are iterated in the next tick. Destroyed ones
// are marked immediately and removed in the next tick; they stay readable while they are referenced.
#pragma once

#include "engine/core/Component.h"

#include <concepts>
#include <string>
#include <vector>

namespace engine {

namespace detail {

int32_t NewComponentClass();
template <class T>
int32_t ComponentClass() {
    static const int32_t number = NewComponentClass();
    return number;
}

// Caches for each component class whether it is a T, because dynamic_cast is slow.
template <class T>
class ComponentsThatAre {
public:
    bool Holds(Component* component, int32_t number) {
        const size_t at = static_cast<size_t>(number);
        if (at >= answers_.size()) answers_.resize(at + 1, Unknown);
        if (answers_[at] == Unknown) answers_[at] = dynamic_cast<T*>(component) ? Yes : No;
        return answers_[at] == Yes;
    }

private:
    enum Answer : uint8_t { Unknown, Yes, No };
    std::vector<Answer> answers_;
};

} // namespace detail

class Actor final : public Identified {
public:
    std::string name;
    std::string tag;
    Transform* transform = nullptr;

    Actor();
    std::string ToString() const override;

    // Returns null if the actor is being destroyed.
    template <std::derived_from<Component> T>
    base::Maybe<T> AddComponent() {
        return static_cast<T*>(
            Add([]() -> base::Ref<Component> { return base::Make<T>(); }, detail::ComponentClass<T>()));
    }

    // Returns the first component of the class; older components come before those added in this tick.
    template <class T>
    base::Maybe<T> GetComponent() const {
        return GetComponentWhere<T>([](T*) { return true; });
    }
    base::Maybe<Component> GetComponent(ComponentType type) const;
    // The filter isn't applied to components added in this tick.
    template <class T, std::predicate<T*> Filter>
    base::Maybe<T> GetComponentWhere(Filter&& filter) const {
        for (const auto& component : components_)
            if (T* found = As<T>(component); found && !component->destroyed && filter(found)) return found;
        for (const auto& component : adding_)
            if (T* found = As<T>(component)) return found;
        return nullptr;
    }

    // Returns false for components of other actors and for the transform.
    bool DestroyComponent(Component* component);
    template <class T>
    bool DestroyComponent() {
        for (const auto& component : components_)
            if (As<T>(component)) return DestroyComponent(component);
        return false;
    }
    void DestroySelf();

    int32_t Layer() const { return layer_; }
    void SetLayer(int32_t layer);
    bool Active() const { return active_; }
    void SetActive(bool active);
    bool WaitingForDestroy() const { return waitingForDestroy_; }

private:
    friend class ActorManager;
    friend class Transform;
    using Components = std::vector<base::Part<Component>>;

    template <class T>
    T* As(Component* component) const {
        if (!OwningContext().Get<detail::ComponentsThatAre<T>>().Holds(component, component->class_)) return nullptr;
        if constexpr (std::derived_from<T, Component>)
            return static_cast<T*>(component);
        else
            return dynamic_cast<T*>(component);
    }

    Component* Add(base::Ref<Component> (*make)(), int32_t number);
    void Tick();
    void PositionChange(bool smooth);
    void RotationChange(bool smooth);
    template <class Hook>
    void Tell(Hook&& hook);

    Components components_; // by ascending ID
    std::vector<Component*> destroying_;
    Components adding_;
    Components gone_; // may still be running the code that destroyed them
    int32_t layer_ = 0;
    bool active_ = true;
    bool waitingForDestroy_ = false;
};

} // namespace engine
