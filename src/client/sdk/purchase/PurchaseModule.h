// A purchase module turns the game server's order into a purchase in one kind of store, and knows that store's prices.
// The goods always come with the game server's push, never from the store.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/sdk/purchase/OrderStateSheet.h"

#include <memory>
#include <string_view>
#include <vector>

namespace base {
class Json;
}
namespace framework {
struct CultureInfo;
}

namespace client {

class PurchaseFlow;

class BasePurchaseModule {
public:
    static constexpr int32_t IABPurchaseTimeout = 180; // seconds

    explicit BasePurchaseModule(PurchaseFlow& flow) : flow_(flow) {}
    virtual ~BasePurchaseModule() = default;

    std::string Name() const;
    virtual void Init();
    virtual void QuerySkuDetails(Action onAnswered);
    virtual std::string GetDisplayPrice(const std::string& sku) const = 0;
    virtual const CultureInfo& GetPriceCultureInfo(const std::string& sku) const;
    // Sends the current order to the store. Returns false if nothing was sent.
    virtual bool IABPurchase(const OrderState& order) = 0;

    // The store's replies.
    virtual void OnIABQuerySkuDetailSuccess(const Json& reply);
    virtual void OnIABQuerySkuDetailFinished(const Json& reply);
    virtual void OnIABQuerySkuDetailFailed(const Json& reply);
    virtual void OnIABPurchaseSuccess(const Json& reply) = 0;
    virtual void OnIABPurchaseCancelledCallback(const Json& reply) = 0;
    virtual void OnIABPurchaseFailedCallback(const Json& reply) = 0;
    // By default shows a dialog that restarts the client.
    virtual void OnIABPurchaseTimeOutCall();

    OrderStateSheet Orders;

protected:
    static std::vector<std::string> CommoditySkus();
    // The store's ids of the commodities and of the first-charge gift.
    static std::vector<std::string> StoreSkus();
    static const CultureInfo& CultureOf(std::string_view currencyCode);
    static void RefreshShopViews();
    void Log(std::string_view operation, const std::string& text) const;
    // Removes the order of a SKU in the processing list; an empty SKU means the current order's.
    void CancelListedOrder(std::string sku);

    PurchaseFlow& flow_;
};

// Each returns null for a name that isn't one of its classes.
std::unique_ptr<BasePurchaseModule> CreateDirectPurchaseModule(std::string_view name, PurchaseFlow& flow);
std::unique_ptr<BasePurchaseModule> CreateBillingPurchaseModule(std::string_view name, PurchaseFlow& flow);
std::unique_ptr<BasePurchaseModule> CreateVerifyingPurchaseModule(std::string_view name, PurchaseFlow& flow);

} // namespace client
