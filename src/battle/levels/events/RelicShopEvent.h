// A shop with up to three relics. Each can be bought once, or rerolled.
#pragma once

#include "battle/levels/events/RogueEventBase.h"

namespace config {
struct RoomRelicShopDefine;
}

namespace battle {

class RelicShopEvent final : public RogueEventBase {
public:
    using RogueEventBase::RogueEventBase;
    bool CanRegenerate(int32_t playerIndex, int32_t index) const override;
    void OnRegenerateCommodity(int32_t playerIndex, int32_t index) override;
    Value OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const override;
    void OnGetPrice(int32_t playerIndex, int32_t index, int32_t& originalCost, int32_t& discountedCost) const override;

private:
    struct RelicShopContext final : RogueEventContextBase {
        // One bit for each showcase slot, set on purchase. The goods themselves stay in
        // showcaseGoodsList.
        BitSet32 soldoutFlags;
        BitSet32 canReGenFlags; // slots with another available relic
    };

    // Has to create this type, because Of<RelicShopContext> casts the stored contexts without a
    // check.
    Ref<RogueEventContextBase> CreateContext() const override { return Make<RelicShopContext>(); }
    Keeper OnInitEvent() override;
    void OnTriggerShop(int32_t playerIndex) override;
    void OnSelected(int32_t playerIndex, int32_t index, Table* outParams) override;

    // The caller chooses the generator: the room's own for a real reroll, a copy for a look ahead.
    Ref<GoodsProto> Regenerate(RelicShopContext& context, int32_t index, Random& random) const;
    void RefreshRerolls(RelicShopContext& context) const;

    // Set by OnInitEvent; null means that the shop has no record and `error` is set.
    const RoomRelicShopDefine* relicShopDefine_ = nullptr;
};

} // namespace battle
