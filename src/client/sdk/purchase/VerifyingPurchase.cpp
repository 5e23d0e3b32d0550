// Stores that report prices, and whose payments the client has to send for verification.
#include "base/EngineLog.h"
#include "base/OwnerScope.h"
#include "client/features/shop/store/PriceEvents.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/SdkConst.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/purchase/PurchaseFlow.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/CultureInfo.h"
#include "network/ServerEntry.h"
#include "platform/time/Waits.h"

namespace client {

namespace {

// Talks to the platform in requests and replies. QuerySkuDetails, TraverseIapTransactions,
// IABPurchase and IabVerify only send a request through PlatformBridge, and the outcome arrives
// later in an OnIAB method. Prices are kept by SKU, and a payment is processed only once its SKU
// has a price here, so price replies and payment replies may come in either order.
class NVIOSPurchase final : public BasePurchaseModule {
public:
    NVIOSPurchase(PurchaseFlow& flow, std::string orderKey)
        : BasePurchaseModule(flow), orderKey_(std::move(orderKey)) {}

private:
    // The price stays text as the store sent it. GetDisplayPrice only puts the currency symbol
    // before it, while the payment data takes it as a number.
    struct SkuDetail {
        std::string price;
        std::string currencyCode;
    };

    static void CallFunc(int32_t function, Value argument = {}) {
        PlatformBridge::CallJava("IOS_PlatformCallFunc", {Value(function), std::move(argument)});
    }
    // The "extra" field is a string that holds JSON itself, so it needs a second parse before its
    // members can be read.
    static Json ExtraOf(const Json& reply) { return SdkJson::ParseOrNull(reply["extra"].AsString()); }

    void Init() override {
        BasePurchaseModule::Init();
        Log("InitSku", "需要重新查询商品信息");
        QuerySkuDetails({});
        // Needn't wait for the prices: a payment reported before its price is parked in
        // paidWithoutDetail_.
        TraverseIapTransactions();
    }
    void TraverseIapTransactions() const {
        Log("TraverseIapTransactions", "内购订单查询");
        CallFunc(APIConst::FuncTraversePurchases);
    }

    // --- prices

    // Each product is answered separately, so there is no moment at which to run the callback.
    void QuerySkuDetails(Action) override {
        const std::vector<std::string> skus = StoreSkus();
        Log("QuerySkuDetails", "查询SKU数量:" + std::to_string(skus.size()));
        CallFunc(APIConst::FuncQueryProducts, SdkJson::Argument({{"sku", Json::Array(skus.begin(), skus.end())}}));
    }
    void OnIABQuerySkuDetailSuccess(const Json& reply) override {
        const Json extra = ExtraOf(reply);
        const std::string& sku = extra["sku"].AsString();
        SetDisplayPrice(sku, {extra["price"].AsString(), extra["currencyCode"].AsString()});
        // The price is stored before this, and extract takes the entry out of the map, so a later
        // price reply for the same SKU can't process the payment again.
        if (const auto paid = paidWithoutDetail_.extract(sku)) PostProcess(paid.mapped());
        RefreshShopAtEndOfFrame();
    }
    void OnIABQuerySkuDetailFailed(const Json&) override { RefreshShopAtEndOfFrame(); }
    void OnIABQuerySkuDetailFinished(const Json&) override {}
    void SetDisplayPrice(const std::string& sku, const SkuDetail& detail) {
        const auto [known, isNew] = skuToDetail_.try_emplace(sku, detail);
        // Compares the price text alone. A first price "6.00" raises the event, a second "6.00"
        // changes nothing, and "8.00" is logged, stored and raises it again.
        if (!isNew && known->second.price == detail.price) return;
        if (!isNew)
            EngineLog::Error("商品" + sku + "显示价格有改变，原价格: " + known->second.price +
                             ", 新价格: " + detail.price);
        // Has to follow the log above, which still reads the old price from this entry.
        known->second = detail;
        EventDispatcher::TriggerEvent(EventDef::CommodityIabPriceRefresh, sku);
    }
    std::string GetDisplayPrice(const std::string& sku) const override {
        const auto detail = skuToDetail_.find(sku);
        if (detail == skuToDetail_.end()) return {};
        return std::string(CultureOf(detail->second.currencyCode).CurrencySymbol) + detail->second.price;
    }
    const CultureInfo& GetPriceCultureInfo(const std::string& sku) const override {
        const auto detail = skuToDetail_.find(sku);
        return CultureOf(detail == skuToDetail_.end() ? "" : detail->second.currencyCode);
    }
    void RefreshShopAtEndOfFrame() {
        // The exchange sets the flag and returns its old value, so ten price replies within one
        // frame start a single RefreshShop.
        if (!std::exchange(isRefreshPending_, true)) scope_.Run(RefreshShop());
    }
    Task<> RefreshShop() {
        co_await EndOfFrame();
        // Cleared before the views refresh, so that a request made during the refresh starts a new
        // one and isn't lost.
        isRefreshPending_ = false;
        RefreshShopViews();
    }

    // --- purchases

    bool IABPurchase(const OrderState& order) override {
        // The order's ID goes under orderKey_, the one thing in which the two stores differ.
        PlatformBridge::CallJava("IOS_PlatformPurchase",
                                 {SdkJson::Argument({{"sku", order.Sku()}, {orderKey_, order.OrderID}})});
        // Returned without waiting for the payment, whose outcome comes through the success,
        // cancelled or failed callback.
        return true;
    }
    void OnIABPurchaseSuccess(const Json& reply) override {
        constexpr int64_t Paid = 1;
        const Json extra = ExtraOf(reply);
        // A reply with another status is dropped here: nothing is verified, tracked or parked.
        if (extra["payStatus"].AsInt() != Paid) return;
        PaymentSuccessData data{.Sku = extra["sku"].AsString(),
                                .OrderID = extra["payChanOrderId"].AsString(),
                                .Channel = extra["payChannel"].AsString(),
                                .GameOrderID = extra["cpOrderId"].AsString()};
        if (const auto detail = skuToDetail_.find(data.Sku); detail != skuToDetail_.end()) {
            data.Price = Json(detail->second.price).AsDouble();
            data.CurrencyCode = detail->second.currencyCode;
            return PostProcess(data);
        }
        EngineLog::Error("支付成功但客户端本地数据没有该SKU信息，SKU：" + data.Sku);
        // Parks one payment per SKU, as try_emplace keeps an entry that is already there. The
        // query below asks for the prices again, and the answer for this SKU releases the payment.
        paidWithoutDetail_.try_emplace(data.Sku, data);
        QuerySkuDetails({});
    }
    void PostProcess(const PaymentSuccessData& data) {
        // The running order is matched by SKU. Without a match the payment belongs to no order in
        // progress, so Recover has to supply one, and only the verification follows.
        if (const auto order = Orders.CurrentOrderState; order && order->Sku() == data.Sku) {
            IabVerify(*order, data);
            return flow_.TrackPaymentSuccess(order->CommodityID, order->OrderID, data);
        }
        Log("OnIABPurchaseSuccess", "当前没有进行中的订单但触发了购买成功, paymentSuccessData: " + data.ToString());
        // The data is captured by copy, because the caller's object may be a local that is gone
        // when the callback runs. IabVerify is static, so the callback needs no pointer to this
        // module.
        flow_.Recover(data, [data](const OrderState& order) { IabVerify(order, data); });
    }
    // Pairs the store's order ID from the payment with the game's order ID from the order, not
    // with the one in the payment reply.
    static void IabVerify(const OrderState& order, const PaymentSuccessData& data) {
        CallFunc(APIConst::FuncVerifyPurchases,
                 SdkJson::Argument({{"payChanOrderId", data.OrderID},
                                    {"serverId", 0},
                                    {"cpOrderId", order.OrderID},
                                    {"cny_price", data.Price},
                                    {"context", Json().Write()},
                                    {"notifyUrl", network::ServerEntry::PaymentNotifyUrl()}}));
    }
    void OnIABPurchaseCancelledCallback(const Json& reply) override {
        CancelListedOrder(ExtraOf(reply)["sku"].AsString());
        RefreshShopAtEndOfFrame();
        TraverseIapTransactions();
    }
    // Unlike a cancellation, this doesn't read which SKU failed. It ends the purchase in the flow
    // after the purchases have been asked for again.
    void OnIABPurchaseFailedCallback(const Json&) override {
        RefreshShopAtEndOfFrame();
        TraverseIapTransactions();
        flow_.PurchaseDone();
    }

    const std::string orderKey_;
    std::map<std::string, SkuDetail> skuToDetail_;
    std::map<std::string, PaymentSuccessData> paidWithoutDetail_; // by SKU; processed when the details arrive
    // True from the first refresh request until the end of that frame.
    bool isRefreshPending_ = false;
    // Declared last and so destroyed first, while the fields that RefreshShop uses still exist.
    OwnerScope scope_;
};

} // namespace

// Both names give the same class with a different key for the order ID. An unknown name gives
// null.
std::unique_ptr<BasePurchaseModule> CreateVerifyingPurchaseModule(std::string_view name, PurchaseFlow& flow) {
    if (name == "NVIOSPurchase") return std::make_unique<NVIOSPurchase>(flow, "cpOrderId");
    if (name == "NVIOSAbroadPurchase") return std::make_unique<NVIOSPurchase>(flow, "order_id");
    return nullptr;
}

} // namespace client
