// Runs a behaviour tree on an actor; owns the agent. All trees are updated together, at the end of AI frames.
//
//   Maybe<CreatureBehaviorTree> tree = actor->AddComponent<CreatureBehaviorTree>();
//   tree->LoadBehavior("monster/charger", false);
//   tree->SetEnabled(false);         pauses the tree
//   tree->Reset();                   restarts it
#pragma once

#include "battle/ai/RoguelikeBaseAgent.h"
#include "engine/core/Component.h"

#include <string>

namespace battle {

class BehaviorTree : public Component {
public:
    const std::string& BehaviorName() const { return behaviorName_; }
    // Sets the tree that a later ReloadBehavior starts.
    void SetBehaviorName(std::string behavior) { behaviorName_ = std::move(behavior); }

    // Replaces the running tree. `force` reads its file again.
    virtual void LoadBehavior(std::string behavior, bool force);
    void ReloadBehavior();
    void Reset();

    void ClearFlags();
    void SendEvent(int32_t eventID);
    void AddReceivedBeatEvent(int32_t beatID);
    void AddReceivedBeatCommandEvent(BeatCommand cmd);
    void AddReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd, BeatOccasion occasion);

    bool NeedTick() const override { return false; }
    void OnInit() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUninit() override;

protected:
    // Null before the first load and after the component's end.
    RoguelikeBaseAgent* Agent() const { return agent_; }

private:
    // Creates the agent for the derived class.
    virtual Ref<RoguelikeBaseAgent> MakeAgent() = 0;

    Ref<RoguelikeBaseAgent> agent_;
    std::string behaviorName_;
};

} // namespace battle
