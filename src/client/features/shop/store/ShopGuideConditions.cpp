// What the tutorial asks about purchases and draws.
#include "client/features/progress/guide/GuideConditions.h"
#include "client/features/shop/drawshop/ShopDrawController.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/store/ShopController.h"

namespace client {

// Answers the conditions below from the controllers' current state. Counts go through Compare, yes
// or no answers through Fact, and nullopt tells the caller that the type isn't handled here.
GUIDE_CONDITIONS(Shop) {
    using enum config::GuideConditionType;
    switch (q.Type()) {
    case CommodityPurchasedCount:
        return q.With([&](int32_t id) { return q.Compare(ShopController::Instance().GetCommodityPurchasedCount(id)); });
    case CommodityCanPurchase:
        // The cast is needed because Purchasability converts to bool only explicitly. One price
        // that can be paid now is enough.
        return q.With([&](int32_t id) { return q.Fact(bool(ShopController::Instance().IsPurchasableByAny(id))); });
    case SelectedGachaPool: {
        const auto pool = GashaponController::Instance().CurSelectedPool();
        // With no pool selected the condition is false, and the id isn't read.
        return q.Fact(pool && pool->ID == q.Number());
    }
    case DrawCount: return q.Compare(ShopDrawController::Instance().GetTotalDrawTimes());
    case FirstCharged: return q.Fact(GiftBagFirstChargeController::Instance().FirstChargeData().IsCharged);
    default: return std::nullopt;
    }
}

} // namespace client
