/*
 * Shows the first-charge offer of a triggered gift and, while the gift is still to come, a preview
 * of the rewards of all its days. Show opens the window for the gift's single commodity, and
 * RefreshOffer fills in the offer and the preview.
 */
#include "client/features/firstcharge/views/GiftBagFirstCharge2View.h"

#include "base/EngineLog.h"
#include "client/features/cells/CellParts.h"
#include "client/features/cells/GeneralStuffShow.h"
#include "client/features/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/offers/TriggerGiftController.h"
#include "config/records/GiftBagFirstChargeDefine.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIID.h"
#include "ui/GiftBagFirstCharge.h"

#include <algorithm>

namespace client {

VIEW(GiftBagFirstCharge2View)

void GiftBagFirstCharge2View::Show(TriggerGift& triggerGift, Action autoEjectEndCall) {
    const auto commodities = triggerGift.ShopCommodities();
    // Any other count is logged and opens nothing. The end callback still runs, so whoever waits
    // for this window can go on.
    if (commodities.size() == 1)
        return Open(UIID::GiftBagFirstCharge2View, *commodities.front(), std::move(autoEjectEndCall));
    EngineLog::Error(Format("礼包配置的商品数量错误, 礼包ID: {0}", triggerGift.ID));
    if (autoEjectEndCall) autoEjectEndCall();
}

void GiftBagFirstCharge2View::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GiftBagFirstCharge::UI_GiftBagFirstChargeMain2>();
    main_->m_BtnBuy->OnClick().Set(Bind(this, [this] { Buy(); }));
}

void GiftBagFirstCharge2View::RefreshOffer() {
    const auto gift = TriggerGiftController::Instance().GetTriggerGift(config::AutoEjectType::FirstCharge2);
    // Without a gift the page stays as it was.
    if (gift) main_->m_CtrlUIType->TrySetSelectedIndex(gift->Define.AutoEjectValue);
    card_.Show(Offer(), {.contents = main_->m_ListStuff,
                         .prices = {main_->m_BtnBuy},
                         .hasTime = main_->m_CtrlShowCD,
                         .time = {main_->m_TxtCD, "CD"}});

    const GiftBagFirstChargeData& data = GiftBagFirstChargeController::Instance().FirstChargeData();
    // The preview needs a ShopCommodityID of 0 and no day claimed yet; a single true in
    // RewardStates ends it.
    const bool isStillToCome = GiftBagFirstChargeController::Define().ShopCommodityID == 0 &&
                               std::ranges::count(data.RewardStates, true) == 0;
    SelectPage(main_->m_CtrlFirst, isStillToCome);
    StuffData::Stuffs all;
    // The flag is part of the loop condition, so without a preview `all` stays empty and so does
    // the second list.
    for (int32_t day = 0; isStillToCome && day < GiftBagFirstChargeData::Days; day++)
        std::ranges::copy(GiftBagFirstChargeData::RewardOfDay(day), std::back_inserter(all));
    GeneralStuffShow::FillRewards(main_->m_ListStuff2, all);
}

} // namespace client
