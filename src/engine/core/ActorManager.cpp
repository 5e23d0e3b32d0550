/*
 * Drives the frame of all actors: it takes in the waiting ones, ticks components, then drops
 * destroyed actors and lets the rest update their lists. An actor created during the component
 * loop waits in adding_ for the next frame, though its components may already tick in this one.
 */
#include "engine/core/ActorManager.h"

#include "base/EngineLog.h"

#include <algorithm>
#include <iterator>

namespace engine {

void ActorManager::Tick(FP deltaTime) {
    std::move(adding_.begin(), adding_.end(), std::back_inserter(actors_));
    adding_.clear();

    // Components that are added during this loop are ticked too.
    bool isAnyDestroyed = false;
    // Uses an index because an addition may reallocate tickComps_ and invalidate iterators.
    for (size_t i = 0; i < tickComps_.size(); i++) {
        Component* const component = tickComps_[i];
        if (component->destroyed)
            isAnyDestroyed = true;
        else
            component->OnTick(deltaTime);
    }
    if (isAnyDestroyed)
        std::erase_if(tickComps_, [](const base::Ref<Component>& component) { return component->destroyed; });

    for (const auto& actor : actors_) {
        if (actor->WaitingForDestroy())
            destroying_.push_back(actor);
        else
            actor->Tick();
    }
    if (destroying_.empty()) return;
    std::erase_if(actors_, [&](const base::Ref<Actor>& actor) {
        // The search needs sorted IDs: destroying_ was filled in the order of actors_, which is
        // ascending.
        return std::binary_search(destroying_.begin(), destroying_.end(), actor,
                                  [](const auto& a, const auto& b) { return a->ID < b->ID; });
    });
    destroying_.clear();
}

void ActorManager::OnUninitialize() {
    Singleton::OnUninitialize();
    for (auto* list : {&adding_, &actors_}) {
        // The size is read again each time, since OnUninit may create actors.
        for (size_t i = 0; i < list->size(); i++) {
            // An exception in one actor must not prevent the others from being destroyed.
            try {
                (*list)[i]->DestroySelf();
            } catch (...) {
                base::EngineLog::CurrentException("The end of an actor");
            }
        }
        list->clear();
    }
}

} // namespace engine
