/*
 * Connects a component's life cycle to the agent that runs its behaviour tree. The agent is made
 * on the first LoadBehavior and kept for later loads; until then events and resets are dropped.
 * OnInit and OnUninit register the component with BehaviorTreeManager and remove it, and enabling
 * or disabling it switches the agent.
 */
#include "battle/ai/BehaviorTree.h"

#include "battle/ai/BehaviorTreeManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"

namespace battle {

void BehaviorTree::LoadBehavior(std::string behavior, bool force) {
    // Must come before the new name is stored, as the old name tells the agent what to unload.
    if (agent_) agent_->Unload(behaviorName_);
    behaviorName_ = std::move(behavior);
    GameCoreProcessRecorder::RecordText(LogRecordType::LoadBehaviorTree, -1, behaviorName_);
    if (!agent_) agent_ = MakeAgent();
    agent_->Load(behaviorName_, force);
    agent_->SetCurrent(behaviorName_);
    // A tree loaded while the component is disabled stays inactive until OnEnable.
    agent_->SetActive(IsRunning());
}

void BehaviorTree::ReloadBehavior() {
    if (!behaviorName_.empty()) LoadBehavior(behaviorName_, true);
}
void BehaviorTree::Reset() {
    if (agent_) agent_->ResetCurrent();
}

void BehaviorTree::ClearFlags() {
    if (agent_) agent_->ClearFlags();
}
void BehaviorTree::SendEvent(int32_t eventID) {
    if (agent_) agent_->TryAddEvent(eventID);
}
void BehaviorTree::AddReceivedBeatEvent(int32_t beatID) {
    if (agent_) agent_->AddReceivedBeatEvent(beatID);
}
void BehaviorTree::AddReceivedBeatCommandEvent(BeatCommand cmd) {
    if (agent_) agent_->AddReceivedBeatCommandEvent(cmd);
}
void BehaviorTree::AddReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd, BeatOccasion occasion) {
    if (agent_) agent_->AddReceivedBeatFeedbackEvent(beatID, cmd, occasion);
}

void BehaviorTree::OnInit() {
    Component::OnInit();
    BehaviorTreeManager::Instance().AddTree(this);
}
void BehaviorTree::OnEnable() {
    Component::OnEnable();
    if (agent_) agent_->SetActive(true);
}
void BehaviorTree::OnDisable() {
    Component::OnDisable();
    if (agent_) agent_->SetActive(false);
}
void BehaviorTree::OnUninit() {
    Component::OnUninit();
    BehaviorTreeManager::Instance().RemoveTree(this);
    // Moving the agent out first leaves agent_ null, so calls that arrive during Destroy do
    // nothing.
    if (const Ref<RoguelikeBaseAgent> agent = std::move(agent_)) agent->Destroy();
}

} // namespace battle
