/*
 * Runs the canteen window around a StoreScreen, which does the browsing. OnBind has to come first,
 * since it creates the screen that showing, hiding, closing and commands all use. The screen calls
 * back into RefreshTopBar, which gathers what the shown shops charge through Costs and puts it in
 * the top bar. The same window can also show other types of shops, and then picks and sorts those
 * costs differently.
 */
#include "client/features/shop/store/views/CanteenView.h"

#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/StoreEvents.h"
#include "config/records/ShopDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(CanteenView, UICMD::RefreshShop, UICMD::RefreshShopLabel, UICMD::ScrollToShopID)

using config::ShopType;
using config::Token;

void CanteenView::Show(ShopType type) {
    UIManager::Instance().Show<CanteenView>(type);
}

// An open window is moved in place. Otherwise a new one gets the same three values as parameters,
// and OnShow picks up the label and the shop from them.
void CanteenView::JumpTo(ShopType type, int32_t label, int32_t shopID) {
    if (auto* open = UIManager::Instance().GetUI<CanteenView>().Get())
        open->screen_->JumpInto(type, label, shopID);
    else
        UIManager::Instance().Show<CanteenView>(type, label, shopID);
}

void CanteenView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ShopView::UI_CanteenView>();
    main_->m_btnClose->OnClick().Set(Bind<&CanteenView::CloseSelf>(this));
    screen_.emplace(StoreScreen::Frame{main_->m_listTypeLabel, main_->m_CtrlHideLabelList, main_->m_LoaderHall},
                    ShopType::Canteen, Bind<&CanteenView::RefreshTopBar>(this));
}

void CanteenView::OnShow() {
    // Parameter 0 is the type. Show with only a type leaves 1 and 2 out, and both then fall back
    // to None.
    screen_->Show(Param<int32_t>(1, StoreScreen::None), Param<int32_t>(2, StoreScreen::None));
}

void CanteenView::OnHide() {
    screen_->Hide();
}

void CanteenView::CloseSelf() {
    if (!screen_->GoBack()) FGUIBase::CloseSelf();
}

// Gems for new goods, and up to three of the things that the player pays with.
void CanteenView::RefreshTopBar() {
    constexpr size_t Most = 3;
    StuffData::Stuffs costs = Costs();
    // Cut before the gem goes in front, so the gem never pushes out a cost: five costs become
    // three, and with the gem the bar holds four.
    if (costs.size() > Most) costs.resize(Most);
    if (screen_ && screen_->StoreHall()->CanRefreshManually())
        costs.insert(costs.begin(), StuffFactory::GenerateToken(Token::Gem, 0));
    TopBar()->RefreshView(std::move(costs));
}

// Gathers what the current shops charge, without repeats. The canteen takes goods of all types,
// while other shops take only tokens but also count the tokens they sell.
StuffData::Stuffs CanteenView::Costs() const {
    StuffData::Stuffs costs;
    const bool isCanteen = screen_->Type() == ShopType::Canteen;
    const auto addOnce = [&](StuffData* stuff) {
        const bool counts = stuff && (isCanteen || stuff->Type == config::GoodsType::Token);
        if (counts && std::ranges::none_of(costs, [&](const auto& other) { return other->IsSimilar(*stuff); }))
            costs.emplace_back(stuff);
    };
    const Ref<StuffData> premium = StuffFactory::GenerateToken(Token::VorlaCoin, 0);
    // The premium coin is listed outside the canteen only if the player owns at least one, even
    // when no commodity asks for it.
    if (!isCanteen && TokenController::Instance().GetToken(Token::VorlaCoin) >= 1) addOnce(premium);
    for (const config::ShopDefine* define : screen_->StoreHall()->Shops()) {
        const auto shop = ShopController::Instance().GetShop(define->ID);
        if (!shop) continue;
        for (const Ref<Commodity>& commodity : shop->Commodities) {
            for (int32_t i = 0; i < commodity->Prices().Count(); i++) addOnce(commodity->CostStuff(i));
            if (!isCanteen) addOnce(commodity->StuffData);
        }
    }
    // The canteen puts higher type values first by negating them, other shops lower ones, and
    // equal types go by ID. Types 1 and 5 become -1 and -5 in the canteen, so 5 leads.
    const auto order = [&](const Ref<StuffData>& stuff) {
        const int32_t type = static_cast<int32_t>(stuff->Type);
        return std::pair(isCanteen ? -type : type, stuff->ID);
    };
    std::ranges::stable_sort(costs, {}, order);
    return costs;
}

} // namespace client
