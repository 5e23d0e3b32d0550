// The store whose billing service reports prices, and repeats reports of unfinished purchases.
#include "base/EngineLog.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/purchase/PurchaseFlow.h"
#include "client/session/PlayerController.h"
#include "network/ServerEntry.h"

namespace client {

namespace {

// Holds an entry for each SKU listed at Init and fills in its price as the store answers.
// Purchases are tracked with those prices, so a reply for an SKU outside the map is logged as an
// error and goes no further.
class NVTWPurchase final : public BasePurchaseModule {
public:
    using BasePurchaseModule::BasePurchaseModule;

private:
    struct IabItem {
        std::string Price; // formatted by the store
        // In millionths of the currency unit: 6990000 stands for 6.99.
        double PriceAmountMicros = 0;
        std::string CurrencyCode;
    };

    // Run once prices are known and again after a cancelled or failed purchase. What the store
    // reports comes back through OnIABPurchaseSuccess.
    static void ReportUnfinishedPurchases() { PlatformBridge::CallIabJava("iabPurchaseUpdate"); }

    void Init() override {
        BasePurchaseModule::Init();
        // try_emplace leaves an existing entry alone, so a price already received survives another
        // Init.
        for (const std::string& sku : StoreSkus()) skuToIabItem_.try_emplace(sku);
        if (skuToIabItem_.empty()) return Log("InitSku", "内购商品价格已缓存，不用查询商品信息了");
        Log("InitSku", "需要重新查询商品信息");
        // Unfinished purchases are asked for after the prices, because OnIABPurchaseSuccess takes
        // the currency and amount from the map; sooner, they would be empty and zero.
        QuerySkuDetails([] {
            RefreshShopViews();
            ReportUnfinishedPurchases();
        });
    }
    void QuerySkuDetails(Action onAnswered) override {
        // Kept until the finishing reply. A second query before that replaces the first one's
        // action.
        querySkuCallback_ = std::move(onAnswered);
        Json::Array list;
        for (const auto& [sku, item] : skuToIabItem_)
            list.emplace_back(Json::Object{{"sku", sku}, {"consumable", true}});
        PlatformBridge::CallIabJava("querySkuDetails", {SdkJson::Argument({{"sku_list", list}})});
    }
    // Arrives once per product and doesn't run the callback, which waits for the finishing reply.
    void OnIABQuerySkuDetailSuccess(const Json& reply) override {
        const std::string& sku = reply["productId"].AsString();
        const auto item = skuToIabItem_.find(sku);
        if (item == skuToIabItem_.end()) return EngineLog::Error("查询返回成功但找不到对应的商品, sku: " + sku);
        const Json& offer = reply["oneTimePurchaseOfferDetails"];
        item->second = {offer["formattedPrice"].AsString(), offer["priceAmountMicros"].AsDouble(),
                        offer["priceCurrencyCode"].AsString()};
    }
    void OnIABQuerySkuDetailFinished(const Json&) override {
        // Emptied before it runs, so a repeated reply does nothing and the action may start a new
        // query.
        if (const Action callback = std::exchange(querySkuCallback_, {})) callback();
    }
    // An unknown SKU and one whose price hasn't arrived look the same to callers: empty texts and
    // a zero amount.
    IabItem ItemOf(const std::string& sku) const {
        const auto item = skuToIabItem_.find(sku);
        return item == skuToIabItem_.end() ? IabItem() : item->second;
    }
    std::string GetDisplayPrice(const std::string& sku) const override { return ItemOf(sku).Price; }
    const CultureInfo& GetPriceCultureInfo(const std::string& sku) const override {
        return CultureOf(ItemOf(sku).CurrencyCode);
    }

    bool IABPurchase(const OrderState& order) override {
        PlatformBridge::CallIabJava("queryPurchase",
                                    {SdkJson::Argument({{"sku", order.Sku()},
                                                        {"server_id", PlayerController::Instance().ServerID},
                                                        {"notify_url", network::ServerEntry::PaymentNotifyUrl()},
                                                        {"extra", "Payload"},
                                                        {"order_id", order.OrderID}})});
        // True means that the request was sent; whether the player paid is known from a later
        // callback.
        return true;
    }
    // The store notifies the game server itself.
    void IabVerify(const OrderState& order) const {
        Log("IabVerify", "通知服务器订单已支付: sku: " + order.Sku() + ", gameOrderID: " + order.OrderID);
    }
    void OnIABPurchaseSuccess(const Json& reply) override {
        const std::string& sku = reply["sku"].AsString();
        if (!skuToIabItem_.contains(sku)) return EngineLog::Error("支付成功但客户端本地数据没有该SKU信息，SKU：" + sku);
        const IabItem item = ItemOf(sku);
        // The price is converted from micros, so 6990000 is tracked as 6.99.
        const PaymentSuccessData data{sku, reply["order_id"].AsString(), reply["channel"].AsString(), item.CurrencyCode,
                                      item.PriceAmountMicros / 1e6};
        // With an order in progress the payment is taken as that order's. Without one, such as for
        // a repeated report, the flow's Recover gets the payment data, and IabVerify as the step
        // to run on an order.
        if (const auto order = Orders.CurrentOrderState) {
            IabVerify(*order);
            return flow_.TrackPaymentSuccess(order->CommodityID, order->OrderID, data);
        }
        Log("OnIABPurchaseSuccess", "当前没有进行中的订单但触发了购买成功, json: " + data.ToString());
        flow_.Recover(data, [this](const OrderState& order) { IabVerify(order); });
    }
    // The listed order is found by the reply's SKU, not through the current order. The store is
    // then asked for unfinished purchases, as it is after a failure.
    void OnIABPurchaseCancelledCallback(const Json& reply) override {
        CancelListedOrder(reply["sku"].AsString());
        ReportUnfinishedPurchases();
    }
    void OnIABPurchaseFailedCallback(const Json&) override {
        flow_.PurchaseDone();
        ReportUnfinishedPurchases();
    }

    std::map<std::string, IabItem> skuToIabItem_;
    Action querySkuCallback_;
};

} // namespace

// Null means that the name belongs to another group of modules, not that creation failed.
std::unique_ptr<BasePurchaseModule> CreateBillingPurchaseModule(std::string_view name, PurchaseFlow& flow) {
    return name == "NVTWPurchase" ? std::make_unique<NVTWPurchase>(flow) : nullptr;
}

} // namespace client
