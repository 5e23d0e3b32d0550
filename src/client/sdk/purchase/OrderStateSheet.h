// The orders of the running purchase module. They aren't stored; only the player's processing list survives a restart.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

namespace client {

struct OrderState {
    int32_t CommodityID = 0;
    std::string OrderID; // created by the game server
    // Empty for a commodity that isn't configured.
    std::string Sku() const;
};

struct OrderStateSheet {
    std::map<int32_t, OrderState> OrderStates; // by commodity id
    // The latest order. It stays after its shipment, because the store's success reply may come later.
    std::optional<OrderState> CurrentOrderState;

    void AddAsCurrent(int32_t commodityID, const std::string& orderID) {
        CurrentOrderState = OrderStates[commodityID] = {commodityID, orderID};
    }
    void OrderDone(int32_t commodityID) { OrderStates.erase(commodityID); }
};

struct PaymentSuccessData {
    std::string Sku;
    std::string OrderID; // the platform's
    std::string Channel;
    std::string CurrencyCode;
    double Price = 0; // in units of the currency
    std::string GameOrderID;
    std::string ToString() const;
};

} // namespace client
