// The silver prices in the rooms' windows: below an offer, and on a button.
#pragma once

#include "ui/BattleRoom.h"

namespace platform::ui::BattleRoom {

class UI_Price : public UI_PriceBase {
public:
    void Refresh(int32_t myOwnCurrency, int32_t originalCost, int32_t discountedCost);
};

class UI_Price_btn : public UI_Price_btnBase {
public:
    void RefreshCost(int32_t ownCurrency, int32_t originalCost, int32_t discountedCost);
};

} // namespace platform::ui::BattleRoom
