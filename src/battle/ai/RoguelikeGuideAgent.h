// Runs a tree of a story or a guide: it directs several creatures, and waits for what the player answers.
#pragma once

#include "battle/ai/ActorData.h"
#include "battle/ai/RoguelikeBaseAgent.h"

namespace battle {

class RoguelikeGuideAgent final : public RoguelikeBaseAgent {
public:
    bool done = false; // the tree came to its End node

    // The same record for the same creature.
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
