// Turns a tap on a commodity into its purchase flow.
#pragma once

#include "base/Delegate.h"
#include "client/features/shop/store/Commodity.h"
#include "config/enums/GeneralRewardWnd.h"

namespace client {

struct CommodityHelper {
    // Opens the commodity's pop-up, plays its advert, or tells the player why it can't be bought.
    static void OnCommodityClicked(Commodity& commodity);
    static void OnAdCommodityClicked(Commodity& commodity);
    // `autoEjectEndCall` is given for an offer that pops up by itself, and runs when it is over, whatever happens.
    static void ShowPopup(Commodity& commodity, Action autoEjectEndCall = {});
    static void PopupGeneralView(Commodity& commodity, Action autoEjectEndCall = {});

    // Buys without a question, or shows why not. The items are shown; when their window closes, `onShown` runs and the
    // shop's pages refresh.
    static void Purchase(const Commodity& commodity, Action onShown = {}, int32_t costIdx = 0,
                         config::GeneralRewardWnd window = config::GeneralRewardWnd::Default);

    // What a page with these goods charges, for its top bar. Premium coins only if the player has any.
    static StuffData::Stuffs CurrenciesOf(const std::vector<Ref<Commodity>>& goods);
    // The currencies for the top bar of the commodity's pop-up.
    static StuffData::Stuffs GetTopBarShowStuffs(const Commodity& commodity);
};

} // namespace client
