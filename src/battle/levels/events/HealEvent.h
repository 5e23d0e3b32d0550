// A healer: the first treatment is free, and each further one costs more. It also offers a relic.
#pragma once

#include "battle/levels/events/RogueEventBase.h"

namespace config {
struct RoomHealDefine;
}

namespace battle {

class HealEvent final : public RogueEventBase {
public:
    static constexpr int32_t Heal = -1; // values for Select
    static constexpr int32_t Relic = 0;

    using RogueEventBase::RogueEventBase;
    void OnRegenerateCommodity(int32_t playerIndex, int32_t index) override;
    void OnGetPrice(int32_t playerIndex, int32_t index, int32_t& originalCost, int32_t& discountedCost) const override;

private:
    struct HealEventContext final : RogueEventContextBase {
        int32_t priceIdx = 0; // index of the next price
        int32_t healCount = 0;
        int32_t originalCost = 0; // for the next treatment
        int32_t discountedCost = 0;
    };

    Ref<RogueEventContextBase> CreateContext() const override { return Make<HealEventContext>(); }
    Keeper OnInitEvent() override;
    void OnCreatedCommodities() override;
    void OnSelected(int32_t playerIndex, int32_t index, Table* outParams) override;
    void OnDefaultDecision(int32_t playerIndex) override;

    bool GenerateRelic(HealEventContext& context) const;
    void HealPlayer(HealEventContext& context) const;
    void RefreshPrice(HealEventContext& context) const;

    const RoomHealDefine* healDefine_ = nullptr;
};

} // namespace battle
