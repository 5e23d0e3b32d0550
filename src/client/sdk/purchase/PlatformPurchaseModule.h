// The base of a module whose store reports the prices one product at a time. A subclass sends the purchase, handles its
// replies and formats the price.
#pragma once

#include "client/sdk/purchase/PurchaseModule.h"

#include <map>

namespace client {

class PlatformPurchaseModule : public BasePurchaseModule {
public:
    using BasePurchaseModule::BasePurchaseModule;

    void Init() override;
    // Runs the callback once, when every product was answered, with its details or with a failure.
    void QuerySkuDetails(Action onAnswered) override;
    void OnIABQuerySkuDetailSuccess(const Json& reply) override;
    void OnIABQuerySkuDetailFailed(const Json& reply) override;
    void OnIABPurchaseFailedCallback(const Json& reply) override;

    // Asks the store for its unfinished purchases.
    void TraversePurchases() const;
    void OnTraversePurchasesSuccess(const Json& reply) const;

protected:
    struct SkuDetail {
        std::string Price; // formatted by the store
        std::string CurrencyCode;
    };

    // Empty until the store has answered.
    SkuDetail DetailOf(const std::string& sku) const;

private:
    void CountReply();

    std::map<std::string, SkuDetail> skuToDetail_;
    size_t queryRefCount_ = 0; // replies still expected
    Action querySkuCallback_;
};

} // namespace client
