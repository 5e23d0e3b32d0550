#include "client/ui/battle/rooms/RoomPrices.h"

#include "platform/ui/Completion.h"

namespace platform::ui::BattleRoom {

COMPONENT(UI_Price)
COMPONENT(UI_Price_btn)

namespace {

void ShowPrice(TextField& price, TextField& oldPrice, int32_t originalCost, int32_t discountedCost) {
    price.SetText(std::to_string(discountedCost));
    oldPrice.SetText(std::to_string(originalCost));
    oldPrice.SetStrikethrough(true);
}

} // namespace

void UI_Price::Refresh(int32_t myOwnCurrency, int32_t originalCost, int32_t discountedCost) {
    ShowPrice(*m_price, *m_oldPrice, originalCost, discountedCost);
    m_affordState->SetSelectedIndex(myOwnCurrency < discountedCost);
    m_ctrlsDiscount->SetSelectedIndex(discountedCost < originalCost);
}

void UI_Price_btn::RefreshCost(int32_t ownCurrency, int32_t originalCost, int32_t discountedCost) {
    ShowPrice(*m_price_1, *m_oldPrice_1, originalCost, discountedCost);
    ShowPrice(*m_price_2, *m_oldPrice_2, originalCost, discountedCost);
    m_affordState->SetSelectedIndex(ownCurrency < discountedCost);
    m_ctrlsDiscount->SetSelectedIndex(discountedCost < originalCost);
}

} // namespace platform::ui::BattleRoom
