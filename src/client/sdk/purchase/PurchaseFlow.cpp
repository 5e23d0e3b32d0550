/*
 * Takes a purchase from the server's order to the delivered goods. PurchaseByMoney and Recover
 * both go through CreateOrder, which makes the order current, raises the waiting mask and hands
 * the order on: to the store for a new purchase, to the module's check for a payment already made.
 * Store replies enter through Receive and go to the module, while the goods enter through
 * OnReceivedOrderShipNotify. PurchaseDone ends the wait and takes the SKU off the player's
 * processing list.
 */
#include "client/sdk/purchase/PurchaseFlow.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/LogTag.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/sdk/AssemblyChannel.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/SdkSettings.h"
#include "client/sdk/purchase/PlatformPurchaseModule.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "client/utility/Utility.h"
#include "config/DataTableManager.h"
#include "config/enums/ItemChangeReason.h"
#include "config/records/ShopCommodityDefine.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "network/ServerEntry.h"
#include "protocol/Push.h"

#include <cmath>

namespace client {

namespace {

// Then the player goes on. The goods of a recovered order come with the server's push, now or later.
constexpr int64_t RecoveryMaskSeconds = 10;

// Otherwise each login would try to recover the order again.
void ForgetProcessing(int32_t commodityID) {
    // The list maps a SKU to its commodity id, so finding an entry by commodity id means searching
    // the values.
    const auto& processing = PlayerController::Instance().GetAllProcessingSku();
    const auto listed = std::ranges::find(processing, commodityID, [](const auto& one) { return one.second; });
    // The key is copied, so that the argument doesn't refer into the entry being removed.
    if (listed != processing.end()) PlayerController::Instance().RemoveProcessingSku(std::string(listed->first));
}

// Stands in for the buyer's callback when an order is recovered, because the view that started the
// purchase no longer waits for it.
void ShowResentGoods(const StuffData::Stuffs& items) {
    RewardFlow::Show(items, {}, RewardFlow::Window::ResendPurchase);
    SendViewCmd(UICMD::RefreshShop);
}

} // namespace

void PurchaseFlow::InitPurchaseModule() {
    std::unique_ptr<BasePurchaseModule> created;
    const std::string& name = SdkSettings::Instance().PurchaseModule;
    // Each factory answers null for a name that isn't its own, so the first match is kept and the
    // later factories are skipped.
    for (const auto create : {CreateDirectPurchaseModule, CreateBillingPurchaseModule, CreateVerifyingPurchaseModule})
        if (!created) created = create(name, *this);
    if (!created) EngineLog::Error("Unknown purchase module: " + name);
    InitPurchaseModule(std::move(created));
}

void PurchaseFlow::InitPurchaseModule(std::unique_ptr<BasePurchaseModule> module) {
    // The old module's requests and timers end before the new module is stored; otherwise they
    // would act on the new one.
    EndSession();
    module_ = std::move(module);
    if (module_) module_->Init();
}

// The processing list keeps its entry, so that a payment can be recovered after the next login.
void PurchaseFlow::EndSession() {
    // The order of these steps matters: the reply to an order request and the timeout both use
    // module_ without a check, so they are cancelled before the module is destroyed.
    requests_.Cancel();
    StopWaiting();
    processingOnOtherPlayerSkus_.clear();
    module_.reset();
}

void PurchaseFlow::PurchaseByMoney(int32_t commodityID, Callback onShipped) {
    GAME_LOG_T(LogTag::IAB, "ReqCreateIabOrder, commodityID: {0}", commodityID);
    const Maybe<Commodity> commodity = ShopController::Instance().GetCommodity(commodityID);
    if (!commodity || !module_) return EngineLog::Error(Format("The commodity {0} can't be bought now", commodityID));
    // Recover puts a SKU here when the store reports a payment that isn't on this player's list.
    // Buying it again is refused until EndSession clears the set, and the dialog leads to the
    // service chat.
    if (processingOnOtherPlayerSkus_.contains(commodity->SKU()))
        return MessageBoxView::Show(
            config::MessageType::IabOrderNotBelongPlayer, [] { PlatformUtil::Instance().OpenServiceChat(); }, {},
            std::string());
    CreateOrder(commodityID, std::move(onShipped), [this](const OrderState& order) { TryIABPurchase(order); });
}

// Nothing is changed until the server has answered with an order, so a failed request leaves no
// mask, timer or current order behind.
void PurchaseFlow::CreateOrder(int32_t commodityID, Callback onShipped, OrderAction onCreated) {
    if (onShipped_) EngineLog::Error("有正在处理中的购买流程，可能会覆盖收货逻辑");
    requests_.Ask<protocol::MessageID::CreateIabOrder>({.CommodityId = commodityID}, [=, this](const auto& reply) {
        // A repeated reply must not make the order current or send it to the store a second time.
        if (reply.IsDuplicate) return;
        if (!reply)
            return EngineLog::Error(
                Format("创建订单失败, code: {0}, msg is NULL? {1}", reply.Code, reply.Get() == nullptr));
        network::ServerEntry::SetPayNotify(reply->Payment.OrEmpty());
        onShipped_ = onShipped;
        // A total of 0 before this payment means it is the player's first. TrackPaymentSuccess
        // reads the flag later.
        isFirstPay_ = CharacterController::Instance().TotalChargeAmount() == 0;
        module_->Orders.AddAsCurrent(commodityID, reply->OrderId);
        // This must precede onCreated. TryIABPurchase may fail at once and undo the wait, which
        // would otherwise start after the failure and stay; Recover also puts its own timer in
        // place of the timeout set here.
        WaitForShipment();
        onCreated({commodityID, reply->OrderId});
    });
}

void PurchaseFlow::TryIABPurchase(const OrderState& order) {
    constexpr int64_t EarlyUnmaskSeconds = 5;
    GAME_LOG_T(LogTag::IAB, "[PlatformUtil:TryIABPurchase] 发起购买, orderId: {0} commodityID: {1}", order.OrderID,
               order.CommodityID);
    GAME_LOG_T(LogTag::IAB, "支付处理中 sku:{0}, commodityID:{1}", order.Sku(), order.CommodityID);
    // Listed before the store is called, so that a payment made just before the client stops can
    // be matched by Recover after the next login.
    PlayerController::Instance().AddProcessingSku(order.Sku(), order.CommodityID);
    if (!module_->IABPurchase(order)) {
        // PurchaseDone reads the SKU from the current order, so it has to run before that order is
        // reset below.
        PurchaseDone();
        module_->Orders.OrderDone(order.CommodityID);
        module_->Orders.CurrentOrderState.reset();
        return;
    }
    // This channel doesn't report a cancelled payment, so the player isn't kept waiting, nor made to restart later.
    if (module_->Name() != "NVAssemblePurchase") return;
    if (PlatformUtil::Instance().GetAssemblyChannelName() != AssemblyChannel::Jiuyou) return;
    // The SKU is captured by value, because the order passed in doesn't outlive this call. After
    // the 5 seconds isAwaitingShipment_ and onShipped_ are still set, so a later shipment of this
    // order is treated as the current one and reaches the buyer's callback.
    earlyUnmask_ = TimeEventController::At(TimeUtility::GetGameTime() + EarlyUnmaskSeconds, [this, sku = order.Sku()] {
        PlayerController::Instance().RemoveProcessingSku(sku);
        CloseWaitingMask();
        timeout_.Cancel();
    });
}

void PurchaseFlow::WaitForShipment() {
    isAwaitingShipment_ = true;
    mask_ = WaitingMaskView::ShowWhile(IABPurchaseMaskTag);
    timeout_ = TimeEventController::At(TimeUtility::GetGameTime() + BasePurchaseModule::IABPurchaseTimeout,
                                       [this] { module_->OnIABPurchaseTimeOutCall(); });
}

// Ends the mask, both timers and the callback, but leaves CurrentOrderState for a success reply
// that comes after the goods.
void PurchaseFlow::StopWaiting() {
    isAwaitingShipment_ = false;
    onShipped_ = {};
    timeout_.Cancel();
    earlyUnmask_.Cancel();
    mask_.Cancel();
}

// Without a module, a current order or a configured commodity there is no SKU to take off the
// list. That is logged, and the wait ends all the same.
void PurchaseFlow::PurchaseDone() {
    const bool hasOrder = module_ && module_->Orders.CurrentOrderState;
    const std::string sku = hasOrder ? module_->Orders.CurrentOrderState->Sku() : "";
    if (sku.empty())
        EngineLog::Error(
            Format("sku为空, OrderStateSheet == null? {0}, CurrentOrderState == null? {1}", !module_, !hasOrder));
    else
        PlayerController::Instance().RemoveProcessingSku(sku);
    GAME_LOG_T(LogTag::IAB, "支付处理完成 sku:{0}", sku);
    StopWaiting();
}

bool PurchaseFlow::Receive(std::string_view reply, const std::string& text) {
    using Module = BasePurchaseModule;
    // The null handler is never called: its reply is dealt with separately below, as it goes to
    // PlatformPurchaseModule and not to the base class.
    constexpr std::pair<std::string_view, void (Module::*)(const Json&)> Handlers[] = {
        {"OnIABPurchaseSuccess", &Module::OnIABPurchaseSuccess},
        {"OnIABPurchaseCancelledCallback", &Module::OnIABPurchaseCancelledCallback},
        {"OnIABPurchaseFailedCallback", &Module::OnIABPurchaseFailedCallback},
        {"OnIABQuerySkuDetailSuccess", &Module::OnIABQuerySkuDetailSuccess},
        {"OnIABQuerySkuDetailFailed", &Module::OnIABQuerySkuDetailFailed},
        {"OnIABQuerySkuDetailsFinished", &Module::OnIABQuerySkuDetailFinished},
        {"OnTraversePurchasesSuccess", nullptr},
    };
    const auto handler = std::ranges::find(Handlers, reply, [](const auto& row) { return row.first; });
    if (handler == std::end(Handlers)) return false;
    GAME_LOG_T(LogTag::IAB, "[{0}] {1}", reply, SdkJson::MemberNames(text));
    if (reply == "OnTraversePurchasesSuccess") {
        if (const auto store = TryGetPurchaseModule<PlatformPurchaseModule>())
            store->OnTraversePurchasesSuccess(SdkJson::ParseOrNull(text));
        return true;
    }
    // The reply is a store's even when no module is left to handle it, so the caller is still told
    // true.
    if (!module_) return true;
    (*module_.*handler->second)(SdkJson::ParseOrNull(text));
    const bool isCancelled = reply == "OnIABPurchaseCancelledCallback";
    // The handler above still sees the current order. PurchaseDone needs it too, for the SKU, so
    // the reset comes last. After a failure this method clears the order without ending the wait.
    if (isCancelled) PurchaseDone();
    if (isCancelled || reply == "OnIABPurchaseFailedCallback") module_->Orders.CurrentOrderState.reset();
    return true;
}

// A shipment may belong to an earlier order, even one of an earlier session. That must not end the current purchase.
void PurchaseFlow::OnReceivedOrderShipNotify(const protocol::OrderShipNotifyS2C& shipment) {
    // module_ needs no check after the flag: the flag is set while a module exists, and EndSession
    // clears it before dropping the module.
    const bool isCurrent = isAwaitingShipment_ && module_->Orders.CurrentOrderState &&
                           module_->Orders.CurrentOrderState->CommodityID == shipment.ProductId;
    // Copied now, because PurchaseDone empties onShipped_ through StopWaiting.
    const Callback onShipped = isCurrent ? onShipped_ : Callback();
    // This erases the entry in OrderStates and not CurrentOrderState, so PurchaseDone can still
    // find the SKU.
    if (module_) module_->Orders.OrderDone(shipment.ProductId);
    if (isCurrent)
        PurchaseDone();
    else
        ForgetProcessing(shipment.ProductId);

    ShopController::Instance().CommodityPurchased(shipment.ProductId, 0);
    const StuffData::Stuffs items = StuffTranslator::ToGamePlay(shipment.StuffList);
    // The goods are added before the callback runs, so it can show them as already owned.
    SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::Pay);
    if (onShipped)
        onShipped(items);
    else
        TokenController::Instance().RefreshTokenUI();
}

void PurchaseFlow::Recover(const PaymentSuccessData& payment, OrderAction verify) {
    const PlayerController& player = PlayerController::Instance();
    const auto& processing = player.GetAllProcessingSku();
    if (const auto listed = processing.find(payment.Sku); listed != processing.end()) {
        GAME_LOG_T(LogTag::IAB, "[IAB:HandlePurchasingData] 玩家有处理中的订单，准备重新走购买逻辑，sku: {0}",
                   payment.Sku);
        // The server creates a fresh order for the listed commodity, and the payment is then
        // verified against that order instead of being sent to the store again.
        return CreateOrder(listed->second, &ShowResentGoods,
                           [this, verify = std::move(verify)](const OrderState& order) {
                               // Takes the place of the 180-second timeout that CreateOrder has
                               // just set, so the mask closes after 10 seconds without the timeout
                               // dialog.
                               timeout_ = TimeEventController::At(TimeUtility::GetGameTime() + RecoveryMaskSeconds,
                                                                  [this] { CloseWaitingMask(); });
                               verify(order);
                           });
    }
    std::string text = Format(
        "该订单在玩家进行中的订单找不到（不属于该账号，避免重复发货）, 回传的商品信息: {0}, "
        "玩家{1}身上进行中的订单: ({2})",
        payment.ToString(), player.PlayerID, processing.size());
    for (const auto& [sku, commodityID] : processing) text += Format("\n\tsku:{0}, commodityID:{1}", sku, commodityID);
    EngineLog::Error(text);
    // From now on PurchaseByMoney refuses this SKU for the rest of the session.
    processingOnOtherPlayerSkus_.insert(payment.Sku);
}

void PurchaseFlow::TrackPaymentSuccess(int32_t commodityID, const std::string& gameOrderID,
                                       const PaymentSuccessData& data) const {
    if (data.CurrencyCode.empty()) EngineLog::Error("币种为空, " + data.ToString());
    const auto row = config::DataTableManager::Instance().ConfigData()->GetShopCommodityByID(commodityID);
    // A commodity without a row is reported with price 0.
    const int32_t price = row ? row->Price.Get(0) : 0;
    GAME_LOG_T(LogTag::EventTrackOutside,
               "打点-购买成功, 设备ID: {0}, 商品ID: {1}, 商品价格: {2}, 游戏订单号: {3}, PaymentSuccessData: {4}, "
               "是否首充: {5}",
               UserUtility::PublicDeviceId(), commodityID, price, gameOrderID, data.ToString(), isFirstPay_);
    // Rounded, because 19.99 × 100 is slightly below 1999 in binary.
    const int32_t cents = SdkJson::ToInt32(std::round(data.Price * 100));
    // Both amounts are sent times 100: a configured price of 6 becomes 600, and a paid 0.99
    // becomes 99. The shop's own event below gets the paid price unscaled.
    EventTracker::TrackPaymentSuccess(commodityID, price * 100, gameOrderID, data.OrderID, data.CurrencyCode, cents,
                                      data.Channel, PlatformUtil::Instance().GetAssemblyChannelName(), isFirstPay_);
    if (const Maybe<Commodity> commodity = ShopController::Instance().GetCommodity(commodityID))
        ShopController::PurchaseEventTrack(*commodity, data.CurrencyCode, static_cast<float>(data.Price));
}

} // namespace client
