// Runs the tree of a story or guide, which controls the battle from outside.
#pragma once

#include "battle/ai/BehaviorTree.h"

namespace battle {

class RoguelikeGuideAgent;

class GuideBehaviorTree final : public BehaviorTree {
public:
    bool isBlocked = false;         // the battle waits until it has finished
    bool isWithDefaultTree = false; // an opening and a closing tree play around it

    Maybe<RoguelikeGuideAgent> GuideAgent() const; // null until a tree was loaded
    void LoadBehavior(std::string behavior, bool force) override;
    void OnUninit() override;

    using BehaviorTree::SendEvent;
    void SendEvent(GuideEvent eventName) { SendEvent(static_cast<int32_t>(eventName)); }
    void SetStoryChoiceIndex(int32_t index);
    void SetDialogSentenceEnd();
    void SetNarrationEnd();
    bool HasDone() const; // the tree reached its End node, or there is no tree

private:
    Ref<RoguelikeBaseAgent> MakeAgent() override;
};

} // namespace battle
