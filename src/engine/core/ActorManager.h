// All actors of a battle. Each logic frame begins with its tick: first every component that needs it, in the order in
// which they were added, then the actors' own lists.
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
