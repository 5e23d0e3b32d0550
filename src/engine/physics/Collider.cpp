/*
 * Holds the geometry of a body, answers overlap, ray and point tests on it, pushes bodies apart,
 * and turns repeated contacts into events. Circle and box are both stored, and shape decides which
 * one counts. TriggerCollideEvent has to be repeated while a contact lasts: it refreshes the frame
 * number of the other body, and UpdateEnteredBodies reports bodies whose number has become old as
 * having left.
 */
#include "engine/physics/Collider.h"

#include "base/Multicast.h"
#include "engine/physics/Body.h"
#include "engine/shell/GameTime.h"

#include <algorithm>

namespace engine {

struct Collider::Contacts {
    struct Entered {
        base::Ref<Body> body;
        int32_t frame; // of the last contact
        // A contact in frame 10 still counts in frame 11 and is over in frame 12, so one frame
        // without a report doesn't end it.
        bool IsOver() const { return GameTime::FrameCount() - frame >= 2; }
    };
    std::vector<Entered> entered; // in the order in which they entered
    std::vector<base::Ref<Body>> leaving;
    base::Multicast<Body*> onCollide;
    base::Multicast<Body*> onEnter;
    base::Multicast<Body*> onLeave;
};

Collider::Collider(Body* body) : body_(body) {}
Collider::~Collider() = default;

Collider::Contacts& Collider::GetContacts() {
    if (!contacts_) contacts_ = std::make_unique<Contacts>();
    return *contacts_;
}

void Collider::Reset(Shape newShape) {
    shape = newShape;
    enabled = true;
    asTrigger = false;
    // Drops the listeners and the entered bodies without a leave event.
    contacts_ = nullptr;
    // shape is already set, because the setters renew the bounds just for the current shape.
    SetCircle({});
    SetObb({});
}

void Collider::SetCircle(const Circle& circle) {
    circle_ = circle;
    // Makes the next Update bring the centre back to the body's position, for example after Reset.
    isStale_ = true;
    if (shape == Shape::Circle) bounds_ = circle.Bounds();
}

void Collider::SetObb(const Obb2D& obb) {
    obb_ = obb;
    isStale_ = true;
    if (shape == Shape::Obb) bounds_ = obb.Bounds();
}

bool Collider::Overlay(const Collider& other) const {
    if (shape == Shape::None || other.shape == Shape::None) return false;
    if (shape == Shape::Obb)
        return other.shape == Shape::Obb ? PhysicsUtils::OverlayOBBWithOBB(obb_, other.obb_)
                                         : PhysicsUtils::OverlayOBBWithCircle(obb_, other.circle_);
    return other.shape == Shape::Obb ? PhysicsUtils::OverlayOBBWithCircle(other.obb_, circle_)
                                     : PhysicsUtils::OverlayCircleWithCircle(circle_, other.circle_);
}

bool Collider::Push(Collider& other) {
    // The push functions take the circle first, so a box hands over to the circle. Two boxes
    // aren't pushed apart.
    if (shape == Shape::Obb && other.shape == Shape::Circle) return other.Push(*this);
    if (shape != Shape::Circle || other.shape == Shape::None) return false;

    // A body that is pushed by a static one moves the whole distance.
    Body& a = *body_;
    Body& b = *other.body_;
    // A dynamic circle with mass 3 against a static box with mass 5 gives 0 and 5; the 0 marks the
    // body that takes the whole way.
    const FP mass_a = !a.isStatic && b.isStatic ? 0 : a.mass;
    const FP mass_b = a.isStatic ? 0 : b.mass;
    FPVector2 aPos;
    FPVector2 bPos;
    const bool isPushed = other.shape == Shape::Circle
                              ? PhysicsUtils::PushCircleWithCircle(circle_, other.circle_, mass_a, mass_b, aPos, bPos)
                              : PhysicsUtils::PushCircleWithOBB(circle_, other.obb_, mass_a, mass_b, aPos, bPos);
    if (!isPushed) return false;

    a.ClearPositionBuffer();
    b.ClearPositionBuffer();
    a.SetPosition(aPos, true);
    b.SetPosition(bPos, true);
    // SetPosition does nothing for an equal position, so a pending turn is applied here in any
    // case.
    a.UpdateTransformation();
    b.UpdateTransformation();
    return true;
}

bool Collider::Raycast(const Ray2D& ray, RaycastRequirement requirement, RaycastHitResult& result) const {
    if (shape == Shape::Circle) return PhysicsUtils::RaycastCircle(ray, circle_, requirement, result);
    if (shape == Shape::Obb) return PhysicsUtils::RaycastOBB(ray, obb_, requirement, result);
    result = {};
    return false;
}

bool Collider::Inside(FPVector2 point) const {
    return shape == Shape::Circle ? circle_.Inside(point) : shape == Shape::Obb && obb_.Inside(point);
}

void Collider::AddCollideEventListener(CollideDelegate listener) {
    GetContacts().onCollide.Add(std::move(listener));
}
void Collider::RemoveCollideEventListener(const CollideDelegate& listener) {
    GetContacts().onCollide.Remove(listener);
}
void Collider::AddEnterEventListener(CollideDelegate listener) {
    GetContacts().onEnter.Add(std::move(listener));
}
void Collider::RemoveEnterEventListener(const CollideDelegate& listener) {
    GetContacts().onEnter.Remove(listener);
}
void Collider::AddLeaveEventListener(CollideDelegate listener) {
    GetContacts().onLeave.Add(std::move(listener));
}
void Collider::RemoveLeaveEventListener(const CollideDelegate& listener) {
    GetContacts().onLeave.Remove(listener);
}

void Collider::TriggerCollideEvent(Body* otherBody) {
    if (contacts_) contacts_->onCollide.Raise(otherBody);
    if (!asTrigger) return;
    // Creates the record if nobody listens yet, so that bodies are tracked for later listeners
    // too.
    Contacts& contacts = GetContacts();
    const int32_t frame = GameTime::FrameCount();
    const auto known = std::ranges::find(contacts.entered, otherBody, [](const auto& one) { return one.body.Get(); });
    if (known != contacts.entered.end()) {
        known->frame = frame;
        return;
    }
    // Stored before the event, so a callback that triggers the same contact again finds it known
    // and raises no second enter event.
    contacts.entered.push_back({otherBody, frame});
    contacts.onEnter.Raise(otherBody);
}

void Collider::UpdateEnteredBodies() {
    if (!contacts_ || contacts_->entered.empty()) return;
    for (const Contacts::Entered& one : contacts_->entered)
        if (one.IsOver()) contacts_->leaving.push_back(one.body);
    if (contacts_->leaving.empty()) return;

    // Callbacks may modify these lists.
    std::vector<base::Ref<Body>> leaving = std::exchange(contacts_->leaving, {});
    // Removed before the callbacks, so a body that touches again in one of them enters anew.
    std::erase_if(contacts_->entered, [](const Contacts::Entered& one) { return one.IsOver(); });
    for (const auto& body : leaving)
        if (contacts_) contacts_->onLeave.Raise(body);
    leaving.clear();
    // Gives the emptied vector back, so its memory is reused.
    if (contacts_) contacts_->leaving = std::move(leaving);
}

void Collider::ClearEnteredBodies() {
    // No leave events are raised, and a body still in contact enters again with its next contact.
    if (contacts_) contacts_->entered.clear();
}

} // namespace engine
