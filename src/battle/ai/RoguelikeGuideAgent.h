// Runs the tree of a story or guide, which controls several creatures and waits for the player's choices.
#pragma once

#include "battle/ai/ActorData.h"
#include "battle/ai/RoguelikeBaseAgent.h"

namespace battle {

class RoguelikeGuideAgent final : public RoguelikeBaseAgent {
public:
    bool done = false; // the tree reached its End node

    // Returns the same object on each call for a creature.
    Ref<ActorData> GetActorData(BattleCreature* creature);

    void SetChoiceIndex(int32_t index) { choiceIndex_ = index; }
    int32_t GetChoiceIndex() const { return choiceIndex_; } // -1 until the player has chosen
    void SetDialogSentenceEnd(bool hasEnded) { dialogSentenceEnd_ = hasEnded; }
    bool GetDialogSentenceEnd() const { return dialogSentenceEnd_; }
    void SetNarrationEnd(bool hasEnded) { narrationEnd_ = hasEnded; }
    bool IsNarrationEnded() const { return narrationEnd_; }

    BEHAVIOUR_AGENT(RoguelikeGuideAgent, RoguelikeBaseAgent, GetChoiceIndex)

private:
    int32_t choiceIndex_ = -1;
    bool dialogSentenceEnd_ = false;
    bool narrationEnd_ = false;
    OrderedMap<int32_t, Ref<ActorData>> actorDatas_; // by creature
};

} // namespace battle
