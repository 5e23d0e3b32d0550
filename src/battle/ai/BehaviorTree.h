// Lets an actor run a behaviour tree: the component owns the agent that runs it. All trees take their steps together,
// in frames in which creatures think, after everything else.
//
//   Maybe<CreatureBehaviorTree> tree = actor->AddComponent<CreatureBehaviorTree>();
//   tree->LoadBehavior("monster/charger", false);
//   tree->SetEnabled(false);         it stands still, and later goes on where it was
//   tree->Reset();                   it begins anew
#pragma once

#include "battle/ai/RoguelikeBaseAgent.h"
#include "engine/core/Component.h"

#include <string>

namespace battle {

class BehaviorTree : public Component {
public:
    const std::string& BehaviorName() const { return behaviorName_; }
    // Names the tree that a later LoadBehavior or ReloadBehavior starts.
    void SetBehaviorName(std::string behavior) { behaviorName_ = std::move(behavior); }

    // Ends the tree that runs, and starts this one. By force its file is read again.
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
    // There since the first load, and until the component ends.
    RoguelikeBaseAgent* Agent() const { return agent_; }

private:
    // An agent that knows whom it serves.
    virtual Ref<RoguelikeBaseAgent> MakeAgent() = 0;

    Ref<RoguelikeBaseAgent> agent_;
    std::string behaviorName_;
};

} // namespace battle
