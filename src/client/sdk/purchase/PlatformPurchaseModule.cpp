/*
 * Fetches the store's prices by sending the commodities' SKUs in one call and counting the
 * replies. Success replies fill skuToDetail_, failures add nothing, and both end in CountReply,
 * which runs the caller's callback at the last one. Init empties the prices and starts a query
 * whose end refreshes the shop.
 */
#include "client/sdk/purchase/PlatformPurchaseModule.h"

#include "base/EngineLog.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/SdkConst.h"
#include "client/sdk/SdkJson.h"

namespace client {

void PlatformPurchaseModule::Init() {
    BasePurchaseModule::Init();
    skuToDetail_.clear();
    if (CommoditySkus().empty()) return Log("Init", "内购商品价格已缓存，不用再查询商品信息了");
    Log("Init", "需要重新查询商品信息");
    QuerySkuDetails(&RefreshShopViews);
}

void PlatformPurchaseModule::QuerySkuDetails(Action onAnswered) {
    const std::vector<std::string> skus = CommoditySkus();
    // The callback and the count are set before the call to the store, so a reply that comes at
    // once finds both.
    querySkuCallback_ = std::move(onAnswered);
    queryRefCount_ = skus.size();
    // There is no reply to wait for, so the callback runs at once, with the count at 0.
    if (skus.empty()) return CountReply();
    PlatformBridge::CallIabJava(
        "querySkuDetails", {SdkJson::Argument({{"sku", Json::Array(skus.begin(), skus.end())}, {"priceType", 0}})});
}

void PlatformPurchaseModule::OnIABQuerySkuDetailSuccess(const Json& reply) {
    const std::string& sku = reply["sku"].AsString();
    const SkuDetail detail{reply["displayPrice"].AsString(), reply["currencyCode"].AsString()};
    Log("OnIABQuerySkuDetailSuccess", sku);
    SkuDetail& known = skuToDetail_[sku];
    if (!known.Price.empty() && known.Price != detail.Price)
        EngineLog::Error("商品" + sku + "显示价格有改变，原价格: " + known.Price + ", 新价格: " + detail.Price);
    known = detail;
    CountReply();
}

void PlatformPurchaseModule::OnIABQuerySkuDetailFailed(const Json& reply) {
    Log("OnIABQuerySkuDetailFailed", reply["sku"].AsString());
    CountReply();
}

// The store also reports a failed product query as a failed purchase.
void PlatformPurchaseModule::OnIABPurchaseFailedCallback(const Json& reply) {
    Log("OnIABPurchaseFailedCallback", reply["sku"].AsString());
    CountReply();
}

void PlatformPurchaseModule::CountReply() {
    // With 3 products the first two replies leave 2 and 1 and return here; the third leaves 0 and
    // goes on. A later reply also goes on, but finds the callback already emptied.
    if (queryRefCount_ > 0 && --queryRefCount_ > 0) return;
    // The member is emptied before the call, so a query started inside the callback keeps its own
    // callback.
    if (const Action callback = std::exchange(querySkuCallback_, {})) callback();
}

PlatformPurchaseModule::SkuDetail PlatformPurchaseModule::DetailOf(const std::string& sku) const {
    const auto found = skuToDetail_.find(sku);
    return found == skuToDetail_.end() ? SkuDetail() : found->second;
}

void PlatformPurchaseModule::TraversePurchases() const {
    PlatformBridge::CallJava("CallExtensionFunc",
                             {Value(APIConst::FuncTraversePurchases), SdkJson::Argument({{"priceType", 0}})});
}

void PlatformPurchaseModule::OnTraversePurchasesSuccess(const Json& reply) const {
    if (reply["payExtra"].IsObject())
        Log("HandleExtraParam", "额外参数：" + SdkJson::MemberNames(reply["payExtra"].Write()));
}

} // namespace client
