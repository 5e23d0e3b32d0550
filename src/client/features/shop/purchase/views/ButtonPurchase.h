// The button that buys a commodity: its price, or why it can't be bought.
#pragma once

#include "ui/General.h"

namespace client {
class Commodity;
class StuffData;
} // namespace client

namespace platform::ui::General {

class UI_ButtonPurchase : public UI_ButtonPurchaseBase {
public:
    // Shows the price with this index.
    void RefreshView(const client::Commodity& commodity, int32_t costIndex);
    void RefreshView(const client::StuffData& cost);

    void RefreshPurchaseCtrl(const client::Commodity& commodity, int32_t costIndex);
    void RefreshCostTextByMoney(std::string_view price);
    void RefreshCostTextByToken(const client::StuffData& cost);
    void RefreshCostType(bool isMoney);
};

} // namespace platform::ui::General
