/*
 * Ties a navigation agent to the actor's physics body and to the component's life: created on
 * init, switched on and off with the component, stopped and removed at the end.
 */
#include "engine/movement/Navigator.h"

#include "engine/core/Actor.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"

namespace engine {

void Navigator::OnInit() {
    Component::OnInit();
    rigidbody_ = actor->GetComponent<DynamicRigidbody>();
    auto* body = static_cast<DynamicBody*>(rigidbody_->body);
    agent_ = base::Part<NavigationAgent>(this, NavigationGraph::Instance().CreateAgent(body));
}

void Navigator::OnUninit() {
    Component::OnUninit();
    Stop();
    NavigationGraph::Instance().RemoveAgent(agent_);
}

void Navigator::OnEnable() {
    Component::OnEnable();
    agent_->enabled = true;
}

void Navigator::OnDisable() {
    Component::OnDisable();
    agent_->enabled = false;
}

void Navigator::Stop() {
    // Does nothing before OnInit, when there is no agent yet.
    if (agent_) agent_->Stop();
}

FP Navigator::Radius() const {
    return rigidbody_->Radius();
}

} // namespace engine
