/*
 * Runs the life of an actor's components. A new one waits in adding_ until Tick moves it to
 * components_, while a destroyed one gets OnUninit at once but stays in memory at least until
 * Tick. Searches and hooks go through components_ and then adding_, so new components take part
 * immediately.
 */
#include "engine/core/Actor.h"

#include "base/Logger.h"
#include "engine/core/ActorManager.h"
#include "engine/core/Transform.h"

#include <algorithm>
#include <atomic>
#include <iterator>

namespace engine {

// The numbers index the answers in ComponentsThatAre, so they start at 0 without gaps. The counter
// is atomic so that two threads can't draw the same number.
int32_t detail::NewComponentClass() {
    static std::atomic<int32_t> count = 0;
    return count++;
}

Actor::Actor() {
    constexpr size_t MostHaveAtMost = 6;
    adding_.reserve(MostHaveAtMost);
    transform = AddComponent<Transform>();
    // Add copied this pointer while it was still null, so it is set again here.
    transform->transform = transform;
    ActorManager::Instance().Add(this);
}

std::string Actor::ToString() const {
    return name + std::string(base::FullTypeName<Actor>());
}

Component* Actor::Add(base::Ref<Component> (*make)(), int32_t number) {
    const base::Profiler::Sample sample("Actor.AddComponent");
    if (waitingForDestroy_) return nullptr;

    adding_.emplace_back(this, make());
    // The component is listed before OnInit, so GetComponent finds it from there. OnInit may add
    // others and reallocate adding_, hence the plain pointer.
    Component* const component = adding_.back();
    component->class_ = number;
    component->actor = this;
    component->transform = transform;
    component->OnInit();
    component->SetEnabled(true);
    if (!active_) component->OnDisable();
    // NeedTick is asked only here, after OnInit, so a later change of its answer has no effect.
    if (component->NeedTick()) ActorManager::Instance().AddTick(component);
    return component;
}

base::Maybe<Component> Actor::GetComponent(ComponentType type) const {
    for (const auto& component : components_)
        if (!component->destroyed && type(*component)) return component.Get();
    for (const auto& component : adding_)
        if (type(*component)) return component.Get();
    return nullptr;
}

bool Actor::DestroyComponent(Component* component) {
    if (!component) return false;
    if (component == transform) {
        GAME_ERROR("Trying to destroy a transform component.");
        return false;
    }
    const auto is = [=](const base::Part<Component>& one) { return one.Get() == component; };
    if (std::any_of(components_.begin(), components_.end(), is)) {
        if (!component->destroyed) component->OnUninit();
        destroying_.push_back(component);
        return true;
    }
    if (std::none_of(adding_.begin(), adding_.end(), is)) return false;
    if (!component->destroyed) component->OnUninit();
    if (waitingForDestroy_) return true;
    // Looked up only now, because OnUninit may have changed adding_ and invalidated an earlier
    // iterator.
    const auto at = std::find_if(adding_.begin(), adding_.end(), is);
    if (at == adding_.end()) return true;
    gone_.push_back(std::move(*at));
    adding_.erase(at);
    return true;
}

void Actor::DestroySelf() {
    if (waitingForDestroy_) return;
    // Set first, so that OnUninit can neither add components nor start this again, and
    // DestroyComponent doesn't erase from adding_ during the loops.
    waitingForDestroy_ = true;
    for (size_t i = 0; i < components_.size(); i++)
        if (!components_[i]->destroyed) components_[i]->OnUninit();
    for (size_t i = adding_.size(); i-- > 0;)
        if (!adding_[i]->destroyed) adding_[i]->OnUninit();
    std::move(adding_.begin(), adding_.end(), std::back_inserter(gone_));
    adding_.clear();
}

void Actor::Tick() {
    // An inactive actor keeps its waiting additions and removals until it is active again.
    if (waitingForDestroy_ || !active_) return;
    if (!gone_.empty()) gone_.clear();
    if (components_.empty()) {
        components_.swap(adding_);
    } else if (!adding_.empty()) {
        std::move(adding_.begin(), adding_.end(), std::back_inserter(components_));
        adding_.clear();
    }
    if (!destroying_.empty()) {
        const auto isDestroyed = [&](const base::Part<Component>& one) {
            return std::find(destroying_.begin(), destroying_.end(), one.Get()) != destroying_.end();
        };
        std::erase_if(components_, isDestroyed);
        destroying_.clear();
    }
}

// Includes components that are added during the calls. A new component may remove itself from the list.
template <class Hook>
void Actor::Tell(Hook&& hook) {
    for (size_t i = 0; i < components_.size(); i++)
        if (!components_[i]->destroyed) hook(*components_[i]);
    for (size_t i = 0; i < adding_.size();) {
        Component* const told = adding_[i];
        if (!told->destroyed) hook(*told);
        // Advances only if the component is still in its place. If b in {a, b, c} removes itself
        // at i = 1, c moves to 1 and is told next.
        if (i < adding_.size() && adding_[i].Get() == told) i++;
    }
}

void Actor::SetLayer(int32_t layer) {
    if (layer_ == layer) return;
    layer_ = layer;
    Tell([](Component& component) { component.OnLayerChanged(); });
}

void Actor::SetActive(bool active) {
    if (active_ == active) return;
    // Set before the hooks run, so that components added by them start in the new state.
    active_ = active;
    Tell([=](Component& component) { active ? component.OnEnable() : component.OnDisable(); });
}

void Actor::PositionChange(bool smooth) {
    Tell([&](Component& component) {
        if (&component != transform) component.OnPositionChanged(smooth);
    });
}

void Actor::RotationChange(bool smooth) {
    Tell([&](Component& component) {
        if (&component != transform) component.OnRotationChanged(smooth);
    });
}

} // namespace engine
