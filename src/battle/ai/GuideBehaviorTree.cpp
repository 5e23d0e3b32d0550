/*
 * Feeds the events of a story, such as choices and finished dialogues, to the agent of its tree,
 * and tells when the tree has ended.
 */
#include "battle/ai/GuideBehaviorTree.h"

#include "base/Logger.h"
#include "battle/ai/RoguelikeGuideAgent.h"

namespace battle {

Ref<RoguelikeBaseAgent> GuideBehaviorTree::MakeAgent() {
    return Make<RoguelikeGuideAgent>();
}
Maybe<RoguelikeGuideAgent> GuideBehaviorTree::GuideAgent() const {
    return static_cast<RoguelikeGuideAgent*>(Agent());
}

void GuideBehaviorTree::LoadBehavior(std::string behavior, bool force) {
    BehaviorTree::LoadBehavior(std::move(behavior), force);
    GAME_LOG("[GuideBehaviorTree] {0} isBlocked:{1} loaded.", BehaviorName(), isBlocked);
}
void GuideBehaviorTree::OnUninit() {
    BehaviorTree::OnUninit();
    GAME_LOG("[GuideBehaviorTree] {0} isBlocked:{1} unloaded.", BehaviorName(), isBlocked);
}

void GuideBehaviorTree::SetStoryChoiceIndex(int32_t index) {
    // Without a loaded tree there is no agent, and the choice is dropped.
    if (Agent()) GuideAgent()->SetChoiceIndex(index);
}
void GuideBehaviorTree::SetDialogSentenceEnd() {
    if (Agent()) GuideAgent()->SetDialogSentenceEnd(true);
}
void GuideBehaviorTree::SetNarrationEnd() {
    if (Agent()) GuideAgent()->SetNarrationEnd(true);
}
bool GuideBehaviorTree::HasDone() const {
    // The agent is tested first because the other tests need it. A tree started without a name has
    // none and counts as done.
    return !Agent() || GuideAgent()->done || GuideAgent()->TreeName().empty();
}

} // namespace battle
