// Announces a new offer: its icon flies to the place in the hall where the player finds it from now on.
#pragma once

#include "client/features/hall/newfeatures/views/FlightView.h"
#include "client/features/shop/offers/TriggerGift.h"

namespace client {

class CommodityUnlockView final : public FlightView {
public:
    enum class CtrlType : int32_t {
        GrowthReward,
        HeroCultivation,
        CharacterLv,
        PiggyBank,
        SkillStone,
        MiniMonthlyCard,
        Hero,
        BigMonthlyCard,
        Ascend,
        Progress,
        FirstCharge2,
        RetinueMonthlyCard,
    };
    // Returns nullopt for a gift that has no place of its own.
    static std::optional<CtrlType> KindOf(const TriggerGift& gift);

    // `endCall` runs once, however the window closes.
    static void Show(CtrlType type, Action endCall, TriggerGift* gift = nullptr);

private:
    void Present(CtrlType type, TriggerGift* gift);
    Vector2 Target() const override;

    CtrlType ctrlType_{};
    Ref<TriggerGift> gift_;
};

} // namespace client
