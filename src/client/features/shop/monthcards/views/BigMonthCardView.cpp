/*
 * Shows the big month cards as a list and rebuilds that list whenever the subscriptions are
 * synced. Show passes a gift, whose first commodity becomes the offer of the base view and whose
 * commodities decide what the top bar lists. RefreshOffer throws the old decorators away and makes
 * a new one for each card on offer, so no card state is kept here between two refreshes.
 */
#include "client/features/shop/monthcards/views/BigMonthCardView.h"

#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/monthcards/MonthCards.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(BigMonthCardView, UICMD::SyncSubscriptionService)

void BigMonthCardView::Show(TriggerGift& triggerGift, Action autoEjectEndCall) {
    UIManager::Instance().Close<BigMonthCardView>(); // an open one would keep its gift
    UIManager::Instance().Show<BigMonthCardView>(Ref<TriggerGift>(&triggerGift), std::move(autoEjectEndCall));
}

void BigMonthCardView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::Subscription::UI_BigMonthCardWnd>();
}

void BigMonthCardView::OnShow() {
    // The positions must match the order in which Show passes its arguments.
    triggerGift_ = Param<Ref<TriggerGift>>(0);
    ShowOffer(triggerGift_->FirstCommodity().Get(), Param<Action>(1));
}

void BigMonthCardView::OnHide() {
    OfferView::OnHide();
    for (const auto& card : cards_) card->Hide();
    cards_.clear();
}

void BigMonthCardView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::SyncSubscriptionService) RefreshOffer();
}

void BigMonthCardView::RefreshOffer() {
    using namespace ui::Subscription;
    // The decorators are hidden before their rows go back to the pool, or their timers could go on
    // writing into rows that show something else.
    for (const auto& card : cards_) card->Hide();
    cards_.clear();
    main_->m_ListCommodity->RemoveChildrenToPool();
    // The normal and the advanced card depend on the same gift and so appear together, with the
    // retinue's card between them.
    const bool hasBigCards = MonthCards::BigMonthCardTriggerGift() != nullptr;
    if (hasBigCards) AddCard(UI_BigMonthCardCommodity::URL, BigMonthCardType::Normal);
    if (MonthCards::RetinueMonthCardTriggerGift()) AddCard(UI_RetinueCardCommodity::URL, BigMonthCardType::Retinue);
    if (hasBigCards) AddCard(UI_BigMonthCardCommodity2::URL, BigMonthCardType::Advanced);
    TopBar()->InitAsStuff(GetTopBarStuffs());
    TopBar()->RefreshView();
}

void BigMonthCardView::AddCard(std::string_view url, BigMonthCardType type) {
    const auto card =
        ComponentDecorator::Create<BigMonthCardCommodityDecorator>(main_->m_ListCommodity->AddItemFromPool(url));
    card->Refresh(type);
    cards_.push_back(card);
}

// What the cards cost and give at once.
StuffData::Stuffs BigMonthCardView::GetTopBarStuffs() const {
    StuffData::Stuffs stuffs;
    for (const Ref<Commodity>& commodity : triggerGift_->ShopCommodities()) {
        // A price in money has no item to list. The coin is listed in its place, with an amount of
        // 0, if the player owns some.
        if (!commodity->CostTypeHasMoney()) {
            for (int32_t i = 0; i < commodity->Prices().Count(); i++)
                if (const auto cost = commodity->CostStuff(i)) stuffs.emplace_back(cost.Get());
        } else if (TokenController::Instance().GetToken(config::Token::VorlaCoin) > 0) {
            stuffs.push_back(StuffFactory::GenerateToken(config::Token::VorlaCoin, 0));
        }
        for (const Ref<StuffData>& stuff : commodity->GetDisplayStuffs())
            if (stuff->Type == config::GoodsType::Token && stuff->ID != 0) stuffs.push_back(stuff);
    }
    // Sorts by type and then by id, so (1, 7), (0, 9), (1, 2) becomes (0, 9), (1, 2), (1, 7).
    // Equal items are not merged; they end up side by side in the order in which they were added.
    std::ranges::stable_sort(stuffs, {}, [](const Ref<StuffData>& stuff) { return std::pair(stuff->Type, stuff->ID); });
    return stuffs;
}

} // namespace client
