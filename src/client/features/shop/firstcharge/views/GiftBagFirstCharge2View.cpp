/*
 * Shows a one-commodity offer through the shared OfferView and OfferCard. Show checks the gift and
 * hands its commodity to the view, OnBind connects the buy button, and RefreshOffer fills in the
 * card, the look and the preview of the first payment's gift.
 */
#include "client/features/shop/firstcharge/views/GiftBagFirstCharge2View.h"

#include "base/EngineLog.h"
#include "client/features/shop/giftbags/views/FirstChargePreview.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "framework/mvc/Registry.h"
#include "ui/GiftBagFirstCharge.h"

namespace client {

VIEW(GiftBagFirstCharge2View)

void GiftBagFirstCharge2View::Show(TriggerGift& triggerGift, Action autoEjectEndCall) {
    const auto commodities = triggerGift.ShopCommodities();
    // The layout has one buy button, so a gift with no commodity or several opens nothing.
    if (commodities.size() == 1)
        return Open<GiftBagFirstCharge2View>(*commodities.front(), std::move(autoEjectEndCall));
    EngineLog::Error(Format("礼包配置的商品数量错误, 礼包ID: {0}", triggerGift.ID));
    // No view will open to run the end call, so it runs here and the caller can go on.
    if (autoEjectEndCall) autoEjectEndCall();
}

void GiftBagFirstCharge2View::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GiftBagFirstCharge::UI_GiftBagFirstChargeMain2>();
    main_->m_BtnBuy->OnClick().Set(Bind(this, [this] { Buy(0, config::GeneralRewardWnd::FirstChargeReward); }));
}

void GiftBagFirstCharge2View::RefreshOffer() {
    const auto gift = TriggerGiftController::Instance().GetTriggerGift(config::AutoEjectType::FirstCharge2);
    // The look comes from the gift's table row; without such a gift the current page stays.
    if (gift) main_->m_CtrlUIType->TrySetSelectedIndex(gift->Define.AutoEjectValue);
    card_.Show(Offer(), {.contents = main_->m_ListStuff,
                         .prices = {main_->m_BtnBuy},
                         .hasTime = main_->m_CtrlShowCD,
                         .time = {main_->m_TxtCD, "CD"}});
    ShowFirstChargePreview(*main_->m_CtrlFirst, main_->m_ListStuff2);
}

} // namespace client
