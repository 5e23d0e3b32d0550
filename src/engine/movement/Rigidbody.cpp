/*
 * Couples an actor with a physics body in both directions: the component's callbacks write the
 * transform's position and heading to the body, and the body's callbacks write them back to the
 * transform. OnInit creates the body and registers as its listener, and OnUninit undoes this.
 * Block types opened for crossing are counted by type.
 */
#include "engine/movement/Rigidbody.h"

#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/physics/PhysicsGraph.h"

namespace engine {

void Rigidbody::OnInit() {
    Component::OnInit();
    part_ = base::Part<Body>(this, CreateBody());
    body = part_;
    body->userdata = actor;
    body->AddListener(this);
    // The body is new, so it takes over the position, heading and layer here, without waiting for
    // their first change.
    OnPositionChanged(false);
    OnRotationChanged(false);
    OnLayerChanged();
}

void Rigidbody::OnUninit() {
    Component::OnUninit();
    body->RemoveListener(this);
    // Skipped if the graph no longer exists.
    if (PhysicsGraph::HasInstance()) PhysicsGraph::Instance().Destroy(body);
}

ITransformInfo* Rigidbody::TransformInfo() const {
    return transform;
}

void Rigidbody::OnPositionChanged(bool smooth) {
    Component::OnPositionChanged(smooth);
    body->SetPosition(XZToVector2(transform->Position()));
}

void Rigidbody::OnRotationChanged(bool smooth) {
    Component::OnRotationChanged(smooth);
    body->SetHeading(XZToVector2(transform->Forward()));
}

void Rigidbody::OnLayerChanged() {
    Component::OnLayerChanged();
    body->layer = actor->Layer();
}

void Rigidbody::OnEnable() {
    Component::OnEnable();
    body->enabled = true;
}

void Rigidbody::OnDisable() {
    Component::OnDisable();
    body->enabled = false;
}

void Rigidbody::OnBodyPositionChanged(Body*, bool smooth) {
    transform->SetPosition(ToVector3XZ(body->Position()), smooth);
    body->UpdateTransformation();
}

void Rigidbody::OnBodyHeadingChanged(Body*, bool smooth) {
    transform->SetForward(ToVector3XZ(body->Heading()), smooth);
    body->UpdateTransformation();
}

void Rigidbody::OnBodyPositionClear() {
    transform->ClearPositionBuffer();
}

void Rigidbody::EnableCrossBlock(BlockType blockType) {
    body->SetPushFlag(blockType, Bit::One);
    openings_[static_cast<size_t>(blockType)]++;
    hasOpened_ = true;
}

void Rigidbody::DisableCrossBlock(BlockType blockType) {
    // After two Enable calls for a type, the first Disable lowers its count from 2 to 1 and keeps
    // the flag; the second clears it. Surplus calls are ignored, so the count can't become
    // negative.
    if (!hasOpened_ || openings_.at(static_cast<size_t>(blockType)) == 0) return;
    if (--openings_[static_cast<size_t>(blockType)] == 0) body->SetPushFlag(blockType, Bit::Zero);
}

bool Rigidbody::IsCrossBlockEnabled(BlockType blockType) const {
    return hasOpened_ && body->CheckPushFlag(blockType);
}

base::Ref<Body> DynamicRigidbody::CreateBody() {
    return PhysicsGraph::Instance().CreateDynamic(Shape::Circle);
}
base::Ref<Body> StaticRigidbody::CreateBody() {
    return PhysicsGraph::Instance().CreateStatic(Shape::Circle);
}

} // namespace engine
