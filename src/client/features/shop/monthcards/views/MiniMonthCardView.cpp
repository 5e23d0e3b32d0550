/*
 * Shows a single month card with its price, remaining time and rewards. RefreshOffer takes the
 * card from the offered commodity and redraws everything; it runs again after each subscription
 * sync and when the countdown ends. The buy button asks the player to confirm a renewal before the
 * purchase goes on.
 */
#include "client/features/shop/monthcards/views/MiniMonthCardView.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/features/shop/monthcards/views/MonthCardItems.h"
#include "client/features/shop/store/CommodityFactory.h"
#include "client/ui/common/Countdown.h"
#include "config/records/SubscriptionServiceDefine.h"
#include "framework/mvc/Registry.h"

namespace client {

VIEW(MiniMonthCardView, UICMD::SyncSubscriptionService)

void MiniMonthCardView::Show(Commodity& commodity, Action autoEjectEndCall) {
    Open<MiniMonthCardView>(commodity, std::move(autoEjectEndCall));
}

void MiniMonthCardView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::Subscription::UI_MiniMonthCardWnd>();
    main_->m_BtnBuy->OnClick().Set(Bind(this, [this] { Shown().Run(Purchase()); }));
}

void MiniMonthCardView::OnHide() {
    OfferView::OnHide();
    countdown_.Cancel();
}

void MiniMonthCardView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::SyncSubscriptionService) RefreshOffer();
}

void MiniMonthCardView::RefreshOffer() {
    // This view works only with a SubscribeCommodity; another kind of offer makes the cast throw
    // std::bad_cast. The functions below read data_, so it is set first.
    data_ = dynamic_cast<SubscribeCommodity&>(Offer()).SubscriptionData();
    card_.Show(Offer(), {.name = {main_->m_TxtName}, .desc = main_->m_TxtDesc, .prices = {main_->m_BtnBuy}});
    SelectPage(main_->m_CtrlShowBuyBtn, data_->IsForeverActive); // page 1 has no button
    SelectPage(main_->m_BtnBuy->m_CtrlState, data_->InDuration());
    RefreshCD();
    RefreshList();
}

void MiniMonthCardView::RefreshCD() {
    const bool counts = !data_->IsForeverActive && data_->InDuration();
    SelectPage(main_->m_CtrlShowCD, counts);
    // InDuration is already false at the second of the end, so the refresh at that time draws the
    // card as ended and starts no new countdown.
    countdown_ = counts ? Countdown::Run(main_->m_TxtCD, data_->EndTimestamp(),
                                         {.variable = "cd", .onEnd = [this] { RefreshOffer(); }})
                        : Subscription();
}

void MiniMonthCardView::RefreshList() {
    using namespace ui::Subscription;
    ui::List& list = *main_->m_ListReward;
    // The empty tag argument tells the lambda which row type to add, since a template argument
    // can't be written directly in a plain call of a lambda.
    const auto add = [&list]<class Row>(std::type_identity<Row>) -> Row& {
        return dynamic_cast<Row&>(*list.AddItemFromPool(Row::URL));
    };
    list.RemoveChildrenToPool();
    if (!data_->Define.PrivilegeName.empty()) add(std::type_identity<UI_PrivilegeItem>()).Refresh(*data_);
    add(std::type_identity<UI_DailyRewardItem>()).Refresh(*data_);
    // Claimed rewards get no row. When the last one is claimed, SetAccRewarded clears the marks,
    // and the next refresh lists all of them again.
    for (int32_t i = 0; i < data_->Define.GetRewardTimes.Count(); i++)
        if (!data_->AccRewardedState(i)) add(std::type_identity<UI_AccTimesRewardItem>()).Refresh(*data_, i);
}

Task<> MiniMonthCardView::Purchase() {
    const bool isConfirmed = co_await ConfirmRenewal(data_);
    if (isConfirmed) Buy();
}

} // namespace client
