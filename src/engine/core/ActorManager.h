// All actors of a battle. Its tick comes first in each logic frame: it ticks the components in the order in which they
// were added, and then updates the actors' component lists.
#pragma once

#include "engine/core/Actor.h"
#include "engine/core/Singleton.h"

#include <vector>

namespace engine {

class ActorManager final : public Singleton<ActorManager> {
public:
    void Tick(FP deltaTime);

protected:
    void OnUninitialize() override;

private:
    friend class Actor;
    void Add(Actor* actor) { adding_.emplace_back(actor); }
    void AddTick(Component* component) { tickComps_.emplace_back(component); }

    std::vector<base::Ref<Actor>> actors_; // by ascending ID
    std::vector<base::Ref<Component>> tickComps_;
    std::vector<base::Ref<Actor>> adding_;
    std::vector<base::Ref<Actor>> destroying_;
};

} // namespace engine
