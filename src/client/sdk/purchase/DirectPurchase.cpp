// The stores that charge the configured price in yuan.
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/purchase/PurchaseFlow.h"
#include "client/session/PlayerController.h"
#include "config/DataTableManager.h"
#include "config/records/ShopCommodityDefine.h"
#include "network/ServerEntry.h"

namespace client {

namespace {

constexpr const char* Yuan = "CNY";

// The two lists run in parallel, so the price sits at the index of its type. If the second type is
// Money and the prices are 60 and 6, the result is 6. The first Money entry wins; a row without
// one gives no value.
std::optional<int32_t> ConfiguredYuanPrice(const config::ShopCommodityDefine& row) {
    for (int32_t i = 0; i < row.PriceCostGoodsType.Count(); i++)
        if (row.PriceCostGoodsType.Get(i) == config::GoodsType::Money) return row.Price.Get(i);
    return {};
}

// The shared course of a purchase: prices come from the config at Init, IABPurchase sends the
// order, and the success reply is matched with the current order. A derived class adds the store's
// own member names through Request and ReadPayment, and its own handling of failures.
class DirectPurchaseModule : public BasePurchaseModule {
public:
    using BasePurchaseModule::BasePurchaseModule;

    void Init() override {
        BasePurchaseModule::Init();
        for (const config::ShopCommodityDefine& row :
             config::DataTableManager::Instance().ConfigData()->ShopCommodity) {
            const std::string_view sku = row.SKU;
            const std::optional<int32_t> price = ConfiguredYuanPrice(row);
            // Rows without an SKU or a price in money are left out, and GetDisplayPrice answers an
            // empty text for them. A price of 6 is stored as "¥6".
            if (!sku.empty() && price) SetCommodityDisplayPrice(std::string(sku), Format("¥{0}", *price));
        }
    }
    std::string GetDisplayPrice(const std::string& sku) const override {
        const auto found = skuToDisplayPrice_.find(sku);
        return found == skuToDisplayPrice_.end() ? "" : found->second;
    }
    const CultureInfo& GetPriceCultureInfo(const std::string&) const override { return CultureOf(Yuan); }

    bool IABPurchase(const OrderState& order) override {
        const Maybe<Commodity> commodity = ShopController::Instance().GetCommodity(order.CommodityID);
        // A missing commodity and one without a money price both end as an empty index. The order
        // is then refused before anything reaches the store.
        const std::optional<int32_t> index = commodity ? commodity->MoneyPriceIndex() : std::nullopt;
        if (!index) {
            EngineLog::Error(Format("[{0}:IABPurchase]商品{1}找不到法币配置", Name(), order.CommodityID));
            return false;
        }
        // Noted before the request goes out, because the success handler reports this amount and
        // not one from the reply.
        currentPrice_ = commodity->Prices().Get(*index);
        PlatformBridge::CallIabJava("iabPurchase", {SdkJson::Argument(Request(order, *commodity, currentPrice_))});
        return true;
    }
    void OnIABPurchaseSuccess(const Json& reply) override {
        // Without an order in progress there is no commodity to book the payment on, so the reply
        // is just logged.
        if (!Orders.CurrentOrderState)
            return Log("OnIabOkOrNeedConsumption", "_orderStateSheet.CurrentOrderState is NULL");
        // A copy, so the order stays valid while the flow handles the payment, even if the current
        // one is cleared meanwhile.
        const OrderState order = *Orders.CurrentOrderState;
        // Currency and price come from this side; ReadPayment adds what the store's reply knows.
        // Both have to be in place before the tracking call.
        PaymentSuccessData data{.CurrencyCode = Yuan, .Price = static_cast<double>(currentPrice_)};
        const std::string gameOrderID = ReadPayment(reply, order, data);
        Log("OnIABPurchaseSuccess", "订单支付成功: sku: " + data.Sku + ", gameOrderID: " + gameOrderID);
        flow_.TrackPaymentSuccess(order.CommodityID, gameOrderID, data);
    }
    void OnIABPurchaseCancelledCallback(const Json& reply) override {
        Log("OnIABPurchaseCancelledCallback", "订单支付取消：" + reply["sku"].AsString());
        // Closes the order in progress, whatever SKU the reply names; that SKU is used for the log
        // alone.
        if (Orders.CurrentOrderState) Orders.OrderDone(Orders.CurrentOrderState->CommodityID);
    }

private:
    // Builds the request with the member names the store expects. The price arrives in whole yuan,
    // and a store that counts in another unit has to convert it here.
    virtual Json::Object Request(const OrderState& order, const Commodity& commodity, int32_t yuan) const = 0;
    // Returns the game's order id.
    virtual std::string ReadPayment(const Json& reply, const OrderState& order, PaymentSuccessData& data) const = 0;

    void SetCommodityDisplayPrice(const std::string& sku, const std::string& price) {
        // Creates an empty entry at the first price, which is why an empty text isn't reported as
        // a change. If two rows share an SKU with "¥6" and "¥12", the second logs an error and is
        // the one shown.
        std::string& shown = skuToDisplayPrice_[sku];
        if (!shown.empty() && shown != price)
            EngineLog::Error(Format("[{0}:SetCommodityDisplayPrice] 商品{1}显示价格有改变，原价格：{2}，新价格：{3}",
                                    Name(), sku, shown, price));
        shown = price;
    }

    std::map<std::string, std::string> skuToDisplayPrice_;
    int32_t currentPrice_ = 0; // kept because a shipment can remove the commodity before the store's reply arrives
};

// Sends the price in fen along with details of the player's role and server. The store may return
// the game's order id, which then takes precedence over the current order's.
class NVAssemblePurchase final : public DirectPurchaseModule {
public:
    using DirectPurchaseModule::DirectPurchaseModule;

private:
    Json::Object Request(const OrderState& order, const Commodity& commodity, int32_t yuan) const override {
        const PlayerController& player = PlayerController::Instance();
        // Widened before the multiplication, so a large price can't overflow 32 bits. 6 yuan
        // become 600 fen, sent as the text "600" in "price" and as a number in "cnyPrice".
        const int64_t fen = int64_t{yuan} * 100;
        return {{"sku", commodity.SKU()},
                {"itemName", commodity.DomesticRechargeName()},
                {"itemDesc", commodity.DomesticRechargeDesc()},
                {"price", std::to_string(fen)},
                {"cpOrderId", order.OrderID},
                {"notifyUrl", network::ServerEntry::PaymentNotifyUrl()},
                {"context", std::to_string(order.CommodityID)},
                {"userId", PlatformUtil::Instance().GetUserID()},
                {"roleId", player.PlayerID},
                {"roleName", CharacterController::Instance().Name()},
                {"roleLevel", CharacterController::Instance().CharacterLv()},
                {"serverId", std::to_string(player.ServerID)},
                {"serverName", player.ServerName},
                {"currencyCode", Yuan},
                {"cnyPrice", fen},
                {"priceType", 0},
                {"sandbox", 0}};
    }
    std::string ReadPayment(const Json& reply, const OrderState& order, PaymentSuccessData& data) const override {
        if (reply["payExtra"].IsObject())
            Log("HandleExtraParam", "额外参数：" + SdkJson::MemberNames(reply["payExtra"].Write()));
        data.Sku = reply["sku"].AsString();
        // Uses the id that the store sends back, so the payment is booked on the order it names.
        // If the member is missing or isn't a string, the current order's id stands in.
        data.OrderID = reply["cpOrderId"].IsString() ? reply["cpOrderId"].AsString() : order.OrderID;
        return data.OrderID;
    }
    void OnIABPurchaseFailedCallback(const Json& reply) override {
        flow_.PurchaseDone();
        std::string sku = reply["sku"].AsString();
        if (const auto& order = Orders.CurrentOrderState) {
            Orders.OrderDone(order->CommodityID);
            if (sku.empty()) sku = order->Sku();
        }
        EngineLog::Error(Format("[{0}:OnIABPurchaseFailedCallback] 订单支付异常, sku: {1}, jsonStr: {2}", Name(), sku,
                                SdkJson::MemberNames(reply.Write())));
    }
};

// Sends whole yuan and identifies the player by id alone. Failures run the base class's timeout
// handling, while a timeout itself just closes the waiting mask.
class NVPurchase final : public DirectPurchaseModule {
public:
    using DirectPurchaseModule::DirectPurchaseModule;

private:
    Json::Object Request(const OrderState& order, const Commodity& commodity, int32_t yuan) const override {
        const int64_t player = PlayerController::Instance().PlayerID;
        // The price stays in yuan as a number: 6 yuan are sent as 6, where NVAssemblePurchase
        // sends 600. "extra" is a JSON text inside the request, not a nested object.
        return {{"productId", commodity.SKU()},
                {"productDesc", commodity.DomesticRechargeName()},
                {"price", yuan},
                {"gameOrderId", order.OrderID},
                {"notifyUrl", network::ServerEntry::PaymentNotifyUrl()},
                {"account", player},
                {"roleId", player},
                {"currency", Yuan},
                {"extra", Json(Json::Object{{"product", order.CommodityID}, {"player_id", player}}).Write()}};
    }
    // Product and channel are read from the reply, but the game's order id is taken from the
    // current order.
    std::string ReadPayment(const Json& reply, const OrderState& order, PaymentSuccessData& data) const override {
        data.Sku = reply["productId"].AsString();
        data.Channel = reply["channel"].AsString();
        return order.OrderID;
    }
    void OnIABPurchaseFailedCallback(const Json& reply) override {
        flow_.PurchaseDone();
        EngineLog::Error(Format("[{0}:OnIABPurchaseFailedCallback] 订单支付异常, jsonStr: {1}", Name(),
                                SdkJson::MemberNames(reply.Write())));
        // The qualified name skips the override below and runs the base class's handling; a plain
        // call would do no more than close the mask.
        BasePurchaseModule::OnIABPurchaseTimeOutCall();
    }
    // Leaves the order itself alone, because the success handler needs a current order if the
    // store's reply comes late.
    void OnIABPurchaseTimeOutCall() override { flow_.CloseWaitingMask(); }
};

} // namespace

// Null tells the caller that the name isn't one of these stores, as in
// CreateBillingPurchaseModule.
std::unique_ptr<BasePurchaseModule> CreateDirectPurchaseModule(std::string_view name, PurchaseFlow& flow) {
    if (name == "NVAssemblePurchase") return std::make_unique<NVAssemblePurchase>(flow);
    if (name == "NVPurchase") return std::make_unique<NVPurchase>(flow);
    return nullptr;
}

} // namespace client
