// The client's half of a purchase with money: the game server creates an order, the purchase module has it paid in the
// store, and the server's push delivers the goods. A waiting mask covers the time from the order to its end.
#pragma once

#include "base/Subscription.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/sdk/purchase/PurchaseModule.h"
#include "client/services/Requests.h"

#include <set>

namespace protocol {
struct OrderShipNotifyS2C;
}

namespace client {

class PurchaseFlow {
public:
    using Callback = Delegate<void(const StuffData::Stuffs&)>;
    using OrderAction = Delegate<void(const OrderState&)>;
    static constexpr const char* IABPurchaseMaskTag = "IABPurchaseMaskTag";

    // Replaces the module.
    void InitPurchaseModule();
    void InitPurchaseModule(std::unique_ptr<BasePurchaseModule> module);
    Maybe<BasePurchaseModule> Module() const { return module_.get(); }
    // Null without a module, or if another store's module is in use.
    template <std::derived_from<BasePurchaseModule> T>
    Maybe<T> TryGetPurchaseModule() const {
        return dynamic_cast<T*>(module_.get());
    }
    void EndSession();

    void PurchaseByMoney(int32_t commodityID, Callback onShipped);
    // Returns false if the reply isn't a store's.
    bool Receive(std::string_view reply, const std::string& text);
    void OnReceivedOrderShipNotify(const protocol::OrderShipNotifyS2C& shipment);

    // --- for the modules

    // Handles a payment that the store reports without a current order, typically after a restart. If the player's
    // processing list has it, a new order is created and passed to `verify`.
    void Recover(const PaymentSuccessData& payment, OrderAction verify);
    void PurchaseDone();
    void CloseWaitingMask() { mask_.Cancel(); }
    void TrackPaymentSuccess(int32_t commodityID, const std::string& gameOrderID, const PaymentSuccessData& data) const;

private:
    void CreateOrder(int32_t commodityID, Callback onShipped, OrderAction onCreated);
    void TryIABPurchase(const OrderState& order);
    void WaitForShipment();
    void StopWaiting();

    std::unique_ptr<BasePurchaseModule> module_;
    std::set<std::string, std::less<>> processingOnOtherPlayerSkus_;
    Callback onShipped_;
    bool isAwaitingShipment_ = false;
    bool isFirstPay_ = false; // noted with the order: the new total can arrive before the store's reply
    Subscription mask_;
    Subscription timeout_;
    Subscription earlyUnmask_;
    Requests requests_;
};

} // namespace client
