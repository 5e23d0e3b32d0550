// Where the resource bars' add buttons lead.
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/topbar/BarHelpers.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "client/features/shop/purchase/views/QuickPurchaseView.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

namespace client {

namespace {

Action JumpToShop(int32_t shopID) {
    return [shopID] { UiJumper::Jump({.WndType = config::UIJumpWndType::ShopView, .ShopID = shopID}); };
}

void BuyPremiumCoins() {
    const auto& ids = config::Global::Define()->VorlaCoinShopCommidityID;
    QuickPurchaseView::Show({ids.begin(), ids.end()},
                            [](int32_t, const StuffData::Stuffs& items) { RewardFlow::Show(items); });
}

} // namespace

BAR_ADD_BUTTON(Token) {
    const auto global = config::Global::Define();
    switch (static_cast<config::Token>(stuff.ID)) {
    case config::Token::Energy: return [] { EnergyPurchaseWnd::Show(); };
    case config::Token::Gem: return JumpToShop(global->GemBuyJumpWnd);
    case config::Token::Gold: return JumpToShop(global->GoldBuyJumpWnd);
    case config::Token::VorlaCoin:
        return global->VorlaCoinShopCommidityID.empty() ? Action() : Action(&BuyPremiumCoins);
    default: return {};
    }
}

} // namespace client
