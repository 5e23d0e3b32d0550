// Keeps track of all behaviour trees: forwards the music's signals to them, and can reload them.
#pragma once

#include "base/OrderedMap.h"
#include "battle/ai/TreeTypes.h"
#include "engine/core/Singleton.h"

namespace battle {

class BehaviorTree;

class BehaviorTreeManager final : public Singleton<BehaviorTreeManager> {
public:
    void AddTree(BehaviorTree* tree);
    void RemoveTree(BehaviorTree* tree);

    // Reloads all tree files, for developers.
    void ReloadAll();

    void AddReceivedBeatEvent(int32_t beatID);
    void AddReceivedBeatCommandEvent(BeatCommand cmd);
    void AddReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd, BeatOccasion occasion);

private:
    OrderedMap<int32_t, BehaviorTree*> trees_; // by component id
};

} // namespace battle
