/*
 * Looks up what a hit belongs to by following the body to its actor, with a fallback where the
 * body has none.
 */
#include "engine/physics/SceneHitResult.h"

#include "engine/core/Actor.h"
#include "engine/shell/ICreature.h"

namespace engine {

// Needs a body, since the fallback reads its tag.
const std::string& SceneHitResult::Tag() const {
    const Actor* const actor = GetActor();
    return actor ? actor->tag : body->tag;
}

Transform* SceneHitResult::GetTransform() const {
    const Actor* const actor = GetActor();
    return actor ? actor->transform : nullptr;
}

ICreature* SceneHitResult::GetCreature() const {
    const Actor* const actor = GetActor();
    return actor ? actor->GetComponent<ICreature>().Get() : nullptr;
}

} // namespace engine
