// The shape of a body and its contact events.
//
// A trigger isn't pushed. It raises events when a body enters it, and two frames after the last contact.
#pragma once

#include "base/Delegate.h"
#include "base/Enum.h"
#include "engine/physics/PhysicsUtils.h"

#include <memory>

namespace engine {

class Body;

enum class Shape : int32_t { None, Circle, Obb };
BASE_ENUM(Shape, None, Circle, Obb)

using CollideDelegate = base::Delegate<void(Body* otherBody)>;

class Collider {
public:
    Shape shape = Shape::None;
    bool enabled = true; // for callers; the physics only checks the body's own flag
    bool asTrigger = false;

    explicit Collider(Body* body);
    Collider(const Collider&) = delete;
    ~Collider();

    Body* GetBody() const { return body_; }
    const AABB2D& Bounds() const { return bounds_; }
    const Circle& GetCircle() const { return circle_; }
    void SetCircle(const Circle& circle);
    const Obb2D& GetObb() const { return obb_; }
    void SetObb(const Obb2D& obb);

    bool Overlay(const Collider& other) const;
    // Pushes the two bodies apart. Boxes don't push each other.
    bool Push(Collider& other);
    bool Raycast(const Ray2D& ray, RaycastRequirement requirement, RaycastHitResult& result) const;
    bool Inside(FPVector2 point) const;

    // Collide is raised on each contact; Enter and Leave are for triggers.
    void AddCollideEventListener(CollideDelegate listener);
    void RemoveCollideEventListener(const CollideDelegate& listener);
    void AddEnterEventListener(CollideDelegate listener);
    void RemoveEnterEventListener(const CollideDelegate& listener);
    void AddLeaveEventListener(CollideDelegate listener);
    void RemoveLeaveEventListener(const CollideDelegate& listener);

    void TriggerCollideEvent(Body* otherBody);
    void UpdateEnteredBodies();
    // Forgets the bodies inside, so that they enter again with their next contact.
    void ClearEnteredBodies();

private:
    friend class Body;
    struct Contacts;
    Contacts& GetContacts();
    void Reset(Shape shape);

    Body* body_;
    bool isStale_ = false; // the body has moved since the last update
    AABB2D bounds_;
    Circle circle_;
    Obb2D obb_;
    std::unique_ptr<Contacts> contacts_; // created for the first listener, and for triggers
};

} // namespace engine
