/*
 * Turns a purchase failure reason into a message, or into a log line when the caller used it
 * wrongly. ShowTips tries the table of fixed messages first, then a switch for the reasons that
 * need more: full bags go to FullBag, and the two price reasons go to ShowPriceTip, which needs
 * the commodity and the price index.
 */
#include "client/features/shop/purchase/Tips.h"

#include "base/EngineLog.h"
#include "client/features/hall/bag/FullBag.h"
#include "client/features/shop/store/Commodity.h"
#include "client/session/KidGameLimit.h"
#include "client/ui/common/MessageBoxView.h"

namespace client {
namespace {

using config::GoodsType;
using config::MessageType;

// Reasons whose message takes no arguments. ShowTips searches this table before its switch, so a
// reason listed here never reaches a case there.
constexpr std::pair<PurchaseFailedReason, MessageType> PlainPurchaseTips[] = {
    {PurchaseFailedReason::Received, MessageType::ShopHaveToReceive},
    {PurchaseFailedReason::Purchased, MessageType::ShopAlreadyPurchased},
    {PurchaseFailedReason::CannotGetPrice, MessageType::CannotGetPrice},
    {PurchaseFailedReason::CommodityNotExist, MessageType::CommodityNotExist},
    {PurchaseFailedReason::InAdvertisingCD, MessageType::AdvertisingInCD},
};

void ShowPriceTip(PurchaseFailedReason reason, const Commodity& commodity, int32_t costIdx) {
    // An index outside the price list shows nothing. The check must come before the cast below,
    // which would turn -1 into a huge index.
    if (costIdx < 0 || costIdx >= commodity.Prices().Count()) return;
    if (reason == PurchaseFailedReason::ReachMaxPay) {
        const auto limit = KidGameLimit::IsReachMaxPay(commodity.Prices()[static_cast<size_t>(costIdx)]);
        if (limit) MessageBoxView::Show(*limit);
    } else if (const auto cost = commodity.CostStuff(costIdx)) {
        MessageBoxView::ShowTips(MessageType::ShopPurchaseTokenNotEnough, cost->Name());
    }
}

} // namespace

// A price reason without a commodity is only logged, since there is no price to name. None and
// UnSatisfyCondition are logged too: they mean that the caller should not have come here, so the
// player sees nothing.
void Tips::ShowTips(PurchaseFailedReason reason, const Commodity* commodity, int32_t costIdx) {
    for (const auto& [known, tip] : PlainPurchaseTips)
        if (known == reason) return MessageBoxView::ShowTips(tip);
    switch (reason) {
    case PurchaseFailedReason::WeaponBagFull: return FullBag::Tell(GoodsType::Weapon, MessageType::WeaponBagFull);
    case PurchaseFailedReason::EquipBagFull: return FullBag::Tell(GoodsType::Equip, MessageType::EquipmentBagFull);
    case PurchaseFailedReason::SkillStoneBagFull:
        return FullBag::Tell(GoodsType::SkillStone, MessageType::SkillStoneBagFull);
    case PurchaseFailedReason::RetinueBagFull: return FullBag::Tell(GoodsType::Retinue, MessageType::RetinueBagFull);
    case PurchaseFailedReason::None: return EngineLog::Error("失败理由为空,但是还是被调用了");
    case PurchaseFailedReason::UnSatisfyCondition: return EngineLog::Error("商品不满足显示条件，但是却触发了购买");
    case PurchaseFailedReason::CannotAfford:
    case PurchaseFailedReason::ReachMaxPay:
        return commodity ? ShowPriceTip(reason, *commodity, costIdx) : EngineLog::Error("没有传入commodity");
    default: return EngineLog::Error(Format("未处理类型, reason: {0}", reason));
    }
}

} // namespace client
