// The manual refresh of a shop, the unlock of a commodity and the fetch of one shop.
#include "base/Logger.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/Requests.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/Token.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ViewCmd.h"

namespace client {

// Nothing is sent until the player confirms. A shop with no refreshes left is turned away first,
// then a player whose gems don't cover the current cost, so the question only appears for a
// refresh that can be paid at that moment.
void ShopController::OnRefreshManuallyCall(const ShopData& shop) {
    using config::MessageType;
    if (shop.ReachMaxRefreshNum()) return MessageBoxView::ShowTips(MessageType::RefreshManuallyUsedUp);
    const int32_t cost = shop.GetCurrentRefreshCost();
    if (!TokenController::Instance().IsTokenEnough(config::Token::Gem, cost))
        return MessageBoxView::ShowTips(MessageType::GemNotEnoughForRefreshShop);

    // The question names a price, so it is withdrawn when the shops change.
    refreshQuestion_.End();
    const Action withdraw = [this] { refreshQuestion_.End(); };
    // Keeps the ID and not the shop, because the reference may no longer be good when the player
    // answers. RequestRefreshShopManually looks the shop up again.
    const Action confirm = [this, shopID = shop.ID] {
        refreshQuestion_.End();
        RequestRefreshShopManually(shopID);
    };
    refreshQuestion_.Add(MessageBoxView::ShowWhile(MessageType::RefreshManuallyTips, confirm, withdraw, cost,
                                                   shop.RemainRefreshTimes()));
    // A successful refresh sends this same command, so a question still open at that point goes
    // away with its old price.
    refreshQuestion_.Add(EventDispatcher::Listen(UICMD::RefreshShop, [withdraw](const ViewCmd&) { withdraw(); }));
}

// An unknown shop ends the call silently. The cost is read before asking, since the reply replaces
// the stored shop and the next refresh may have another price.
void ShopController::RequestRefreshShopManually(int32_t shopID) {
    const Maybe<ShopData> shop = GetShop(shopID);
    if (!shop) return;
    const auto onReply = [this, cost = shop->GetCurrentRefreshCost()](const auto& reply) {
        // A duplicate reply must stop here, or the gems would be taken off a second time.
        if (reply.IsDuplicate) return;
        if (!reply)
            return GAME_ERROR("手动刷新商店失败, code: {0}, msg is NULL? {1}", reply.Code, reply.Get() == nullptr);
        // The new shop is stored first, because the unlock conditions and the views told below
        // read their stock from the controller.
        StoreShop(reply->ShopInfo.OrEmpty());
        UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::AppointShopCanPurchase);
        TokenController::Instance().UseToken(config::Token::Gem, cost, config::ItemChangeReason::Other);
        SendCmd(UICMD::RefreshShop);
    };
    requests_->Ask<protocol::MessageID::RefreshShopByHand>({.ShopId = shopID}, onReply);
}

// onAnswered means answered, not unlocked: it runs after a failure too, once the error is logged.
// Nothing is stored here, so a caller that needs the new state has to get it elsewhere.
void ShopController::RequestUnlockShopCommodity(int32_t shopID, int32_t catalogueID, int32_t commodityID,
                                                Action onAnswered) {
    GAME_LOG_T("商城", "请求解锁指定商品, shopID: {0}, catalogueID: {1}, commodityID: {2}", shopID, catalogueID,
               commodityID);
    const auto onReply = [=, this](const auto& reply) {
        if (!reply)
            GAME_ERROR("解锁指定商品失败, code: {0}, shopID: {1}, catalogueID: {2}, commodityID: {3} 商品是否为空? {4}",
                       reply.Code, shopID, catalogueID, commodityID, !Contains(commodityID));
        if (onAnswered) onAnswered();
    };
    requests_->Ask<protocol::MessageID::UnlockShopCommodity>(
        {.ShopId = shopID, .CatalogueId = catalogueID, .CommodityId = commodityID}, onReply);
}

// One of the two callbacks runs for a reply, and either may be empty. A reply that succeeds but
// carries no shop counts as failed. No RefreshShop command is sent, so redrawing is left to
// onFetched.
void ShopController::RequestGetShopData(int32_t shopID, Action onFetched, Action onFailed) {
    const auto onReply = [=, this](const auto& reply) {
        if (!reply || !reply->Shop) {
            GAME_ERROR("刷新指定商店失败, code: {0}, msg == null? {1}", reply.Code, reply.Get() == nullptr);
            if (onFailed) onFailed();
            return;
        }
        StoreShop(*reply->Shop);
        if (onFetched) onFetched();
    };
    requests_->Ask<protocol::MessageID::GetShopData>({.ShopId = shopID}, onReply, {.guard = RequestGuard::None});
}

} // namespace client
