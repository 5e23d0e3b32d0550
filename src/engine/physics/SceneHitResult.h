// A body hit by a physics query, and the point of contact. The body stays readable until the graph's next tick, even if
// it is destroyed; keep a Ref to use it longer.
#pragma once

#include "base/math/FPVector2.h"
#include "engine/physics/Body.h"

#include <compare>
#include <concepts>
#include <memory>
#include <string>

namespace engine {

class Actor;
class ICreature;
class Transform;

struct SceneHitResult {
    FPVector2 point;
    FPVector2 normal;
    Body* body = nullptr;

    Actor* GetActor() const { return body ? body->userdata : nullptr; }
    // Returns the actor's tag, or the body's if it has no actor.
    const std::string& Tag() const;
    Transform* GetTransform() const;
    ICreature* GetCreature() const;
    std::string ToString() const { return body->ToString(); }

    // Ordered by the bodies' creation.
    friend auto operator<=>(const SceneHitResult& a, const SceneHitResult& b) { return a.body->ID <=> b.body->ID; }
    friend bool operator==(const SceneHitResult& a, const SceneHitResult& b) { return a.body->ID == b.body->ID; }
};

// A predicate for the hits of one query, valid only during the query. An empty filter accepts all.
class HitFilter {
public:
    HitFilter() = default;
    HitFilter(std::nullptr_t) {}
    template <std::predicate<const SceneHitResult&> F>
    requires(!std::same_as<std::remove_cvref_t<F>, HitFilter>) HitFilter(F&& accepts)
        : target_(const_cast<void*>(static_cast<const void*>(std::addressof(accepts)))),
          call_([](void* target, const SceneHitResult& hit) -> bool {
              return (*static_cast<std::remove_reference_t<F>*>(target))(hit);
          }) {}

    bool Accepts(const SceneHitResult& hit) const { return !call_ || call_(target_, hit); }

private:
    void* target_ = nullptr;
    bool (*call_)(void*, const SceneHitResult&) = nullptr;
};

} // namespace engine
