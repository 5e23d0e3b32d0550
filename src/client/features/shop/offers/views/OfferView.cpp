#include "client/features/shop/offers/views/OfferView.h"

#include "client/app/Stages.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/store/PriceEvents.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewCmd.h"
#include "platform/tween/Tween.h"

#include <algorithm>

namespace client {

class ShopMainView;

namespace {

// Whether the countdown of any pack runs that is offered together with this one.
bool IsAnyRunning(int32_t commodityID) {
    const TriggerGiftController& gifts = TriggerGiftController::Instance();
    return std::ranges::any_of(gifts.GetTriggerGiftIDsByCommodityID(commodityID),
                               [&](int32_t id) { return gifts.TryGetTriggerGift(id)->GetCD(false).IsRunning; });
}

} // namespace

void OfferView::Open(int32_t viewID, ViewParams params) {
    UIManager::Instance().Close(viewID); // an open one would keep its offer
    UIManager::Instance().Show(viewID, std::move(params));
}

void OfferView::OnShow() {
    ShowOffer(Param<Ref<Commodity>>(0), Param<Action>(1));
}

void OfferView::ShowOffer(Ref<Commodity> offer, Action endCall) {
    offer_ = std::move(offer);
    endCall_ = std::move(endCall);
    const bool wasRunning = IsAnyRunning(offer_->ID); // a piggy bank's time begins later
    Shown().Add(EventDispatcher::Listen(UICMD::RefreshShop, [this, wasRunning](const ViewCmd&) {
        const auto current = ShopController::Instance().GetCommodity(offer_->ID);
        const bool isBought = (current ? *current : *offer_).IsSoldOut(); // an outfit leaves the shop with its buyer
        const bool isOver = wasRunning && !IsAnyRunning(offer_->ID);
        if (current && (isBought || !isOver)) return Refresh();
        CloseSelf();
        if (!isBought) Tips::ShowTips(PurchaseFailedReason::CommodityNotExist);
    }));
    Shown().Add(EventDispatcher::Listen(EventDef::CommodityIabPriceRefresh, [this](const std::string& sku) {
        if (sku == offer_->SKU()) Refresh();
    }));
    Refresh();
}

// A refresh of the shops replaces the commodity.
void OfferView::Refresh() {
    if (const auto current = ShopController::Instance().GetCommodity(offer_->ID)) offer_ = current.Get();
    if (TopBar()) {
        TopBar()->InitWithCommodity(*offer_);
        TopBar()->SetVisible(!CommodityHelper::GetTopBarShowStuffs(*offer_).empty()); // it would keep its last bars
        TopBar()->RefreshView();
    }
    RefreshOffer();
}

void OfferView::Buy(int32_t costIdx, config::GeneralRewardWnd window) {
    const Action onShown = Bind(this, [this, id = offer_->ID] {
        ShopController::Instance().SendCmd(UICMD::RefreshHallViewEntryList);
        if (IsActive() && offer_->ID == id) OnBought();
    });
    CommodityHelper::Purchase(*offer_, onShown, costIdx, window);
}

void OfferView::CloseSelf() {
    const Action endCall = std::exchange(endCall_, {});
    FGUIBase::CloseSelf();
    if (!endCall) return;
    if (UIManager::Instance().IsShowing<ShopMainView>())
        DeferredEjectHandler::AddDeferredEject(endCall);
    else
        endCall();
}

void OfferView::OnHide() {
    card_.Clear();
    if (!endCall_) return;
    // Closed from outside. No view may open now, so the queue of offers goes on in the next frame.
    Tween::Run(0, nullptr).SetUnscaled().OnDone([endCall = std::exchange(endCall_, {})] {
        if (IsInHallStage()) endCall();
    });
}

// --- offers left for the shop

namespace {

Action& DeferredEject() {
    static Action endCall;
    return endCall;
}

} // namespace

void DeferredEjectHandler::AddDeferredEject(Action endCall) {
    DeferredEject() = std::move(endCall);
}

void DeferredEjectHandler::CallDeferredEject() {
    if (const Action endCall = std::exchange(DeferredEject(), {})) endCall();
}

} // namespace client
