// Knows the trees of all actors: it hands them the music's signals, and can read them all anew.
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

    // From their files, for developers.
    void ReloadAll();

    void AddReceivedBeatEvent(int32_t beatID);
    void AddReceivedBeatCommandEvent(BeatCommand cmd);
    void AddReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd, BeatOccasion occasion);

private:
    OrderedMap<int32_t, BehaviorTree*> trees_; // by their numbers
};

} // namespace battle
