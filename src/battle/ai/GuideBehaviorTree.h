// A tree of a story, or another one that directs the battle from outside.
#pragma once

#include "battle/ai/BehaviorTree.h"

namespace battle {

class RoguelikeGuideAgent;

class GuideBehaviorTree final : public BehaviorTree {
public:
    bool isBlocked = false;         // the battle waits for its end
    bool isWithDefaultTree = false; // it plays between an opening and a closing tree

    Maybe<RoguelikeGuideAgent> GuideAgent() const; // none until a tree was loaded
    void LoadBehavior(std::string behavior, bool force) override;
    void OnUninit() override;

    using BehaviorTree::SendEvent;
    void SendEvent(GuideEvent eventName) { SendEvent(static_cast<int32_t>(eventName)); }
    void SetStoryChoiceIndex(int32_t index);
    void SetDialogSentenceEnd();
    void SetNarrationEnd();
    bool HasDone() const; // the tree came to its End node, or there is none

private:
    Ref<RoguelikeBaseAgent> MakeAgent() override;
};

} // namespace battle
