/*
 * Keeps the registered trees by component ID and passes each beat signal on to all of them. It
 * holds plain pointers, so a tree must be removed before it dies, which BehaviorTree::OnUninit
 * does.
 */
#include "battle/ai/BehaviorTreeManager.h"

#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviorTree.h"

namespace battle {

void BehaviorTreeManager::AddTree(BehaviorTree* tree) {
    trees_.Add(tree->ID, tree);
}
void BehaviorTreeManager::RemoveTree(BehaviorTree* tree) {
    trees_.Remove(tree->ID);
}

void BehaviorTreeManager::ReloadAll() {
    // Loaded trees and cached files go first, so that the reloads below start from fresh data.
    // Trees without a name are skipped by ReloadBehavior.
    behaviour::Workspace::Current().UnloadAllTrees();
    if (const auto files = behaviour::FileManager::Installed()) files->ReleaseAll();
    for (const auto& [id, tree] : trees_) tree->ReloadBehavior();
}

void BehaviorTreeManager::AddReceivedBeatEvent(int32_t beatID) {
    for (const auto& [id, tree] : trees_) tree->AddReceivedBeatEvent(beatID);
}
void BehaviorTreeManager::AddReceivedBeatCommandEvent(BeatCommand cmd) {
    for (const auto& [id, tree] : trees_) tree->AddReceivedBeatCommandEvent(cmd);
}
void BehaviorTreeManager::AddReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd, BeatOccasion occasion) {
    for (const auto& [id, tree] : trees_) tree->AddReceivedBeatFeedbackEvent(beatID, cmd, occasion);
}

} // namespace battle
