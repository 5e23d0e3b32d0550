/*
 * Presents the offered fund on a card, with a button that leads on to GrowthRewardView. A click
 * first asks for the gift's timer to begin; the success callback then records the popup, closes
 * this window and opens the other, handing over the end call.
 */
#include "client/features/shop/growthfund/views/GrowthRewardActiveView.h"

#include "base/Logger.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/shop/growthfund/views/GrowthRewardView.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/session/RefusalTips.h"
#include "client/ui/common/WindowEvents.h"
#include "framework/mvc/Registry.h"
#include "ui/GrowthReward.h"

namespace client {

VIEW(GrowthRewardActiveView, UICMD::RefreshBlurWnd)

void GrowthRewardActiveView::Show(Commodity& commodity, Action autoEjectEndCall) {
    Open<GrowthRewardActiveView>(commodity, std::move(autoEjectEndCall));
}

void GrowthRewardActiveView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    pane.As<ui::GrowthReward::UI_GrowthRewardActiveWnd>()->m_BtnCheck->OnClick().Set(
        Bind(this, [this] { OnBtnCheckCall(); }));
}

void GrowthRewardActiveView::RefreshOffer() {
    const auto main = ContentPanel()->As<ui::GrowthReward::UI_GrowthRewardActiveWnd>();
    card_.Show(Offer(), {.name = {main->m_TxtName}, .desc = main->m_TxtDesc});
}

void GrowthRewardActiveView::OnBtnCheckCall() {
    TriggerGiftController& gifts = TriggerGiftController::Instance();
    const std::vector<int32_t> ids = gifts.GetTriggerGiftIDsByCommodityID(Offer().ID);
    // The request takes a single gift ID, so none or several is an error, and the window stays
    // open.
    if (ids.size() != 1)
        return GAME_ERROR("成长奖励商品ID{0}对应的触发礼包ID数量不对, count: {1}", Offer().ID, ids.size());
    const auto open = [this] {
        AutoEjectManager::Instance().RecordAutoEjectTime(std::to_string(Offer().ID));
        // Has to come before CloseSelf, so that this window no longer holds the call when it
        // closes.
        const Action endCall = TakeEndCall(); // the next window's now
        CloseSelf();
        GrowthRewardView::Show(endCall);
    };
    // The callback uses this window and its offer, so it is bound to the current showing, as the
    // reply can arrive after the window has closed.
    gifts.RequestTriggerGiftBeginTimer(ids.front(), Shown().Guard(open), &RefusalTips::Show);
}

} // namespace client
