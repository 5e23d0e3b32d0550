// One exchange in a list: what it costs and gives, how often it was made, and the tap that makes it. It fills any row
// with some of these children:
//
//   rewards: ListExchangeReward, ListRewardSlot     costs: ListConsume, ListConsumeSlot (each entry a cost cell)
//   TxtExchange, TxtNum: {cur} are left of {max}    SuperValuable: its value in percent
//   BtnExchange, Box: makes the exchange; without them the row does
//   ListFodderIcon: the costs as reward cells, with the amounts that the player holds
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

#include <string>

namespace platform::ui {
class Component;
}

namespace client {

struct ExchangeRow {
    StuffData::Stuffs Rewards;
    StuffData::Stuffs Costs; // of one exchange
    int32_t Times = 0;
    int32_t MaxTimes = 0;   // 0: no limit
    int32_t SuperValue = 0; // in percent; 0 hides the badge
    // The pop-up that asks how many times (GeneralExchangePopup); empty: a tap exchanges once.
    std::string BuyWndUI = {};
    // Also called if the player lacks the price: it tells why not.
    Delegate<void(int32_t count)> Exchange;

    bool IsUsedUp() const { return MaxTimes > 0 && Times >= MaxTimes; }
    void Fill(platform::ui::Component& row) const;
    // What a tap does.
    void Open() const;
};

} // namespace client
