// The shape of a body, and who is told of its contacts.
//
// A trigger is never pushed: it tells when a body touches it first, and when it hasn't for two frames.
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
    bool enabled = true; // for its users: the body's own switch is the one that counts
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
    // Moves the two bodies apart. Boxes don't push each other.
    bool Push(Collider& other);
    bool Raycast(const Ray2D& ray, RaycastRequirement requirement, RaycastHitResult& result) const;
    bool Inside(FPVector2 point) const;

    // Each contact; for triggers also the first and the last.
    void AddCollideEventListener(CollideDelegate listener);
    void RemoveCollideEventListener(const CollideDelegate& listener);
    void AddEnterEventListener(CollideDelegate listener);
    void RemoveEnterEventListener(const CollideDelegate& listener);
    void AddLeaveEventListener(CollideDelegate listener);
    void RemoveLeaveEventListener(const CollideDelegate& listener);

    void TriggerCollideEvent(Body* otherBody);
    void UpdateEnteredBodies();
    // Those inside enter anew with their next contact.
    void ClearEnteredBodies();

private:
    friend class Body;
    struct Contacts;
    Contacts& GetContacts();
    void Reset(Shape shape);

    Body* body_;
    bool isStale_ = false; // may not be where the body is
    AABB2D bounds_;
    Circle circle_;
    Obb2D obb_;
    std::unique_ptr<Contacts> contacts_; // made for the first who listens, and for triggers
};

} // namespace engine
