// A choice of up to four options. Each has an optional price, and results with their odds.
#pragma once

#include "battle/levels/events/RogueEventBase.h"
#include "battle/rundata/CountedAffixeProto.h"
#include "battle/rundata/NPCProto.h"

namespace config {
struct RoomChoiceDefine;
struct RoomChoiceEventDefine;
} // namespace config

namespace battle {

class SelectiveEvent final : public RogueEventBase {
public:
    using RogueEventBase::RogueEventBase;
    void OnRegenerateCommodity(int32_t playerIndex, int32_t index) override; // clears the results of the last choice
    Value OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const override;

private:
    struct SelectiveEventContext final : RogueEventContextBase {
        // For the current choice.
        int32_t costedSilver = 0;
        float costedHPRatio = 0;
        int32_t investSilver = 0; // the stake that silver is won on
        int32_t resultSilver = 0;
        int32_t resultDice = 0;
        std::vector<Ref<RelicProto>> investRelics;
        std::vector<Ref<RelicProto>> resultRelics;
        std::vector<Ref<NPCProto>> resultNpcs;
        std::vector<Ref<CountedAffixeProto>> resultAffixes;
        // For all choices.
        std::vector<Ref<NPCProto>> allResultNpcs;
        std::vector<Ref<RelicProto>> allResultRelics;

        void ResetSingleResults();
    };

    Ref<RogueEventContextBase> CreateContext() const override { return Make<SelectiveEventContext>(); }
    Keeper OnInitEvent() override;
    void OnSetParam(int32_t playerIndex, RogueEventInputParamType paramType, const InputArguments& args) override;
    void OnSelected(int32_t playerIndex, int32_t index, Table* outParams) override;
    void OnFinished() override;
    void OnDefaultDecision(int32_t playerIndex) override;

    void CheckQuests();
    bool Cost(SelectiveEventContext& context, int32_t index) const; // returns true if the option's condition is met
    void HandleOption(SelectiveEventContext& context, int32_t index, Table* outParams) const;
    std::vector<const RoomChoiceEventDefine*> DrawResults(SelectiveEventContext& context, int32_t index) const;
    void GiveUpInvestedRelics(SelectiveEventContext& context) const;
    bool HandleResult(SelectiveEventContext& context, const RoomChoiceEventDefine& result) const;
    void ApplyResult(SelectiveEventContext& context, const RoomChoiceEventDefine& result) const;
    void ApplyAllResults(SelectiveEventContext& context) const;

    const RoomChoiceDefine* roomChoiceDefine_ = nullptr;
};

} // namespace battle
