/*
 * Shows the first payment's gift and up to two reward tabs for larger sums, and handles claiming,
 * buying and videos. RefreshView picks the tab worth showing and passes it to Select, which stores
 * it in selected_ and redraws the labels, the contents and the video button from the controller's
 * state. Clicks then act on selected_, and the answers come back as callbacks that show the items
 * and refresh the view or close it. The end call given to Show is kept in closeCall_ and taken out
 * by whichever of CloseSelf and OnHide comes first, so it runs once.
 */
#include "client/features/shop/firstcharge/views/GiftBagFirstChargeView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/firstcharge/views/FirstChargeItems.h"
#include "client/features/shop/firstcharge/views/PlayVideoView.h"
#include "client/features/shop/offers/views/OfferCard.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/GiftBagFirstChargeDefine.h"
#include "config/records/UIJumpWnd.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeEvents.h"
#include "platform/tween/Tween.h"

#include <algorithm>

namespace client {

VIEW(GiftBagFirstChargeView)

namespace {

GiftBagFirstChargeController& Charges() {
    return GiftBagFirstChargeController::Instance();
}

// The gift itself and at most two amounts, which count every payment, also if the gift hasn't been bought.
int32_t TabsOfFirstCharge() {
    // Before any payment only the gift is shown. A player who has paid for something else has a
    // total above 0 and sees the amounts too.
    if (!Charges().FirstChargeData().IsCharged && CharacterController::Instance().TotalChargeAmount() <= 0) return 1;
    // The cap matches the three labels and the two sets of reward columns: a table with five
    // amounts still gives 1 + 2 = 3 tabs.
    return 1 + std::min(GiftBagFirstChargeController::Define().CumulativeRechargeGrade.Count(), 2);
}

} // namespace

void GiftBagFirstChargeView::Show(Action closeCall) {
    UIManager::Instance().Close<GiftBagFirstChargeView>(); // an open one would keep its end call
    UIManager::Instance().Show<GiftBagFirstChargeView>(std::move(closeCall));
}

void GiftBagFirstChargeView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::GiftBagFirstCharge::UI_GiftBagFirstChargeMain>();
    main_->m_ButtonChargeEntry->OnClick().Set(Bind(this, [this] { OnChargeEntryButtonClick(); }));
    main_->m_ButtonGetGift->OnClick().Set(Bind(this, [this] { OnGetGiftButtonClick(); }));
    main_->m_BtnBuy->OnClick().Set(Bind(this, [this] { OnBuyBtnCall(); }));
    main_->m_BtnPlayVideo->OnClick().Set(Bind(this, [this] { OnBtnPlayVideoCall(); }));
    // All three labels are bound, whatever the number of tabs; idx is captured by value so that
    // each handler keeps its own tab.
    for (int32_t idx = 0; idx < 3; idx++) Tab(idx).OnClick().Set(Bind(this, [this, idx] { Select(idx); }));
}

void GiftBagFirstChargeView::OnShow() {
    closeCall_ = Param<Action>(0);
    RefreshView();
    // This event can change what is claimable, so the tab is chosen anew, which may move the
    // player to another one.
    Shown().Add(EventDispatcher::Listen(EventDef::CustomOfTheClock, [this] { RefreshView(); }));
    // A shop refresh only redraws, and the player stays on the selected tab.
    Shown().Add(EventDispatcher::Listen(UICMD::RefreshShop, [this](const ViewCmd&) { Select(selected_); }));
}

void GiftBagFirstChargeView::CloseSelf() {
    // Taken out before closing, so that OnHide finds it empty and doesn't run it a second time. It
    // runs after the base class has closed the view, so the caller may open its next window.
    const Action closeCall = std::exchange(closeCall_, {});
    FGUIBase::CloseSelf();
    if (closeCall) closeCall();
}

void GiftBagFirstChargeView::OnHide() {
    if (!closeCall_) return;
    // Closed from outside. No view may open now, so the caller goes on in the next frame.
    Tween::Run(0, nullptr).SetUnscaled().OnDone(std::exchange(closeCall_, {}));
}

// --- the tabs

ui::GiftBagFirstCharge::UI_CatalogueLabel& GiftBagFirstChargeView::Tab(int32_t idx) const {
    const auto& bar = *main_->m_ComLabel;
    return idx == 0 ? *bar.m_Lable1 : idx == 1 ? *bar.m_Lable2 : *bar.m_Lable3;
}

// Picks the tab in this order: a claimable day, a claimable amount, days still to come, an amount
// not yet claimed, and finally tab 0. If today's day is claimed and only the second amount is
// claimable, the result is 2.
int32_t GiftBagFirstChargeView::FirstTabToClaim(int32_t tabs) const {
    const GiftBagFirstChargeData& gift = Charges().FirstChargeData();
    // A claimable day skips the loop, so the gift comes before the amounts. Amounts are counted
    // from 0 and tabs from 1, hence idx - 1.
    if (!gift.CanGetReward())
        for (int32_t idx = 1; idx < tabs; idx++)
            if (Charges().CanGetAccReward(idx - 1)) return idx;
    // Nothing can be claimed now, but the gift stays in front while it has unclaimed days.
    if (!gift.IsAllRewarded()) return 0;
    for (int32_t idx = 1; idx < tabs; idx++)
        if (!Charges().IsAccRewarded(idx - 1)) return idx;
    return 0;
}

void GiftBagFirstChargeView::RefreshView() {
    const GiftBagFirstChargeData& data = Charges().FirstChargeData();
    GAME_LOG_T(LogTag::FirstCharge, "刷新界面: {0}", data.ToString());
    const int32_t tabs = TabsOfFirstCharge();
    // The first page switch shows the tab bar at all, the second tells two tabs from three.
    SelectPage(main_->m_CtrlShowLabel, tabs > 1);
    SelectPage(main_->m_ComLabel->m_CtrlNum, tabs > 2);
    main_->m_CtrlUIType->TrySetSelectedIndex(GiftBagFirstChargeController::Define().UIType);
    Select(FirstTabToClaim(tabs));
}

void GiftBagFirstChargeView::Select(int32_t idx) {
    enum State { NotQualified, Claimable, AllClaimed };
    // Must be set before the refreshes below, as the list of the amount and the video button read
    // it.
    selected_ = idx;
    // Counted again because a payment may have added tabs since the last call.
    for (int32_t tab = 0; tab < TabsOfFirstCharge(); tab++) {
        Tab(tab).Refresh(tab,
                         tab == 0 ? Charges().FirstChargeData().CanGetReward() : Charges().CanGetAccReward(tab - 1));
        // Has to follow the label's Refresh, which clears the selection.
        SelectPage(Tab(tab).m_CtrlSelect, tab == idx);
    }
    SelectPage(main_->m_CtrlLabelIdx, idx);
    SelectPage(main_->m_ComLabel->m_CtrlLabelIdx, idx);
    if (idx == 0) {
        RefreshFirstCharge();
    } else {
        RefreshListCumulativeGift();
        // Claimed is tested before claimable, so a finished amount never offers its button again.
        SelectPage(main_->m_CtrlBtnState, Charges().IsAccRewarded(idx - 1)     ? AllClaimed
                                          : Charges().CanGetAccReward(idx - 1) ? Claimable
                                                                               : NotQualified);
        // Tab 0 may have left this on the page for a day that is still to come; that state doesn't
        // exist for amounts.
        SelectPage(main_->m_ButtonGetGift->m_CtrlCanGet, false);
    }
    RefreshVideoBtn();
}

void GiftBagFirstChargeView::RefreshFirstCharge() {
    enum State { NotQualified, Claimable, AllClaimed };
    const GiftBagFirstChargeData& data = Charges().FirstChargeData();
    // The first day's card has room for two items, the others for one; further rewards of a day
    // aren't shown on its card.
    main_->m_DailyReward1->Refresh(0, 2);
    main_->m_DailyReward2->Refresh(1, 1);
    main_->m_DailyReward3->Refresh(2, 1);
    const auto commodity =
        ShopController::Instance().GetCommodity(GiftBagFirstChargeController::Define().ShopCommodityID);
    // Without the commodity the buy button's page is off, and there is no price to show.
    SelectPage(main_->m_CtrlCanBuy, commodity != nullptr);
    if (commodity) OfferCard::ShowPrice(*main_->m_BtnBuy, *commodity, 0);
    // Claimable here means paid with days left, even if none is due now; the next line tells these
    // cases apart.
    SelectPage(main_->m_CtrlBtnState, data.IsAllRewarded() ? AllClaimed : data.IsCharged ? Claimable : NotQualified);
    // Page 1 means paid but nothing to claim at the moment. After day 0 is claimed and before day
    // 1 is reached, the state is Claimable and this page is 1, so a click shows a tip instead of
    // sending a request.
    SelectPage(main_->m_ButtonGetGift->m_CtrlCanGet, data.IsCharged && !data.CanGetReward());
}

void GiftBagFirstChargeView::RefreshListCumulativeGift() {
    const config::GiftBagFirstChargeDefine& row = GiftBagFirstChargeController::Define();
    // Needs selected_ to be 1 or 2, as the amounts are counted from 0: tab 2 reads grade 1.
    UiToolkitExtension::RefreshValues(main_->m_TxtCumulativeRecharge,
                                      {{"current", CharacterController::Instance().TotalChargeAmount()},
                                       {"grade", row.CumulativeRechargeGrade.Get(selected_ - 1)}});
    // Each amount has its own columns in the table. Any tab other than 1 takes the second set, so
    // a third amount would need new columns and a new case here as well as a higher cap in
    // TabsOfFirstCharge.
    const StuffData::Stuffs gift =
        selected_ == 1 ? StuffFactory::GenerateList(row.CumulativeRewardGoodsType1, row.CumulativeRewardGoodsID1,
                                                    row.CumulativeRewardGoodsNum1)
                       : StuffFactory::GenerateList(row.CumulativeRewardGoodsType2, row.CumulativeRewardGoodsID2,
                                                    row.CumulativeRewardGoodsNum2);
    GeneralStuffShow::FillRewards(main_->m_ListCumulativeGift, gift,
                                  {.isReceived = Charges().IsAccRewarded(selected_ - 1)});
}

// --- claiming and buying

void GiftBagFirstChargeView::OnGetGiftButtonClick() {
    // Reads back the page that RefreshFirstCharge set, so the button's look and its action agree.
    if (selected_ == 0 && main_->m_ButtonGetGift->m_CtrlCanGet->SelectedIndex() == 1)
        return MessageBoxView::ShowTips(config::MessageType::FirstChargeRewardAlreadyGot);
    // The tab number goes through unchanged, since the controller also takes 0 for the days and k
    // for the k-th amount.
    Charges().ReqRewardFirstCharge(selected_,
                                   Bind(this, [this](const StuffData::Stuffs& items) { ShowRewards(items); }));
}

void GiftBagFirstChargeView::OnBuyBtnCall() {
    // Looked up again at the click, because the shop's data may have changed since the price was
    // drawn.
    const auto commodity =
        ShopController::Instance().GetCommodity(GiftBagFirstChargeController::Define().ShopCommodityID);
    if (!commodity) return GAME_ERROR("商品配置id为0，但触发了购买按钮");
    // The first day's reward comes with it, in one window.
    const auto onPurchased = [view = WeakRef<GiftBagFirstChargeView>(this),
                              id = commodity->ID](const StuffData::Stuffs& bought) {
        // The payment is recorded before the claim below is requested, as the claim depends on it.
        Charges().CompleteFirstChargePurchase(id);
        Charges().RecordAutoEjectTime(); // the player is looking at it
        // Holds the view only weakly, since the player may close it before the answers arrive. The
        // items are then shown without the view, and nothing is refreshed.
        const auto show = [view, bought](const StuffData::Stuffs& claimed) {
            StuffData::Stuffs all = bought;
            all.insert(all.end(), claimed.begin(), claimed.end());
            all = ItemUtility::OverlayStuffDataList(all);
            if (view)
                view->ShowRewards(all);
            else
                RewardFlow::Show(all, {}, RewardFlow::Window::FirstChargeReward);
        };
        // If the claim is refused, show runs with an empty list, so the player still sees what was
        // bought.
        Charges().ReqRewardFirstCharge(0, show, [show] { show({}); });
    };
    // Success is handled in onPurchased; the return value only serves to tell the player why a
    // purchase couldn't start.
    const PurchaseFailedReason reason = ShopController::Instance().Purchase(*commodity, 0, onPurchased);
    if (reason != PurchaseFailedReason::None) Tips::ShowTips(reason, commodity, 0);
}

void GiftBagFirstChargeView::ShowRewards(const StuffData::Stuffs& items) {
    RewardFlow::Show(items, Bind(this, [this] { OnRewardsShown(); }), RewardFlow::Window::FirstChargeReward);
}

void GiftBagFirstChargeView::OnRewardsShown() {
    // Comes before the IsActive test, because the red dot must be right even when the view has
    // been closed meanwhile.
    RedPointController::Instance().Active(RPath::FirstCharge, Charges().CanGetReward());
    if (!IsActive()) return;
    // While something is left to claim the view stays and picks its tab anew; otherwise it closes
    // and the hall is told to go on.
    if (Charges().IsUnlock()) return RefreshView();
    CloseSelf();
    SendViewCmd(UICMD::CheckHallViewAddFlow);
}

void GiftBagFirstChargeView::OnChargeEntryButtonClick() {
    // A jump row built by hand: just the window type and the shop are set, the other fields keep
    // their defaults.
    config::UIJumpWnd shop{};
    shop.WndType = config::UIJumpWndType::ShopView;
    shop.ShopID = GiftBagFirstChargeController::Define().ShopID;
    UiJumper::Jump(shop);
    CloseSelf();
}

// --- the videos

GiftBagFirstChargeView::Video GiftBagFirstChargeView::VideoOfTab() const {
    using enum protocol::VideoRewardType;
    const config::GiftBagFirstChargeDefine& row = GiftBagFirstChargeController::Define();
    const auto videoOf = [](std::string_view name, config::GoodsType type, int32_t id, int32_t num,
                            protocol::VideoRewardType kind) {
        // The reward is null when the table gives less than 1 or this kind has been claimed. The
        // name stays, so the video can still be watched.
        const bool hasReward = num >= 1 && !Charges().FirstChargeData().VideoRewarded.contains(kind);
        return Video{std::string(name), hasReward ? StuffFactory::Generate(type, id, num) : nullptr, kind};
    };
    switch (selected_) {
    case 1:
        return videoOf(row.Video1, row.Video1RewardGoodsType, row.Video1RewardGoodsID, row.Video1RewardGoodsNum,
                       FirstChargeVideo1);
    case 2:
        return videoOf(row.Video2, row.Video2RewardGoodsType, row.Video2RewardGoodsID, row.Video2RewardGoodsNum,
                       FirstChargeVideo2);
    default:
        return videoOf(row.Video, row.VideoRewardGoodsType, row.VideoRewardGoodsID, row.VideoRewardGoodsNum,
                       FirstChargeVideo);
    }
}

void GiftBagFirstChargeView::RefreshVideoBtn() {
    const Video video = VideoOfTab();
    // The name decides whether there is a button, the reward only whether an item is shown on it.
    SelectPage(main_->m_CtrlShowVideoBtn, !video.name.empty());
    const auto& button = *main_->m_BtnPlayVideo;
    SelectPage(button.m_CtrlShowReward, video.reward != nullptr);
    if (!video.reward) return;
    button.m_LodarIcon->SetUrl(video.reward->Icon(IconType::MiniIcon));
    // A single item is shown without a number.
    button.m_num->SetText(video.reward->Num >= 2 ? std::to_string(video.reward->Num) : "");
}

void GiftBagFirstChargeView::OnBtnPlayVideoCall() {
    // The video is copied into the callback, so the claim on closing belongs to the video that was
    // played, whatever tab is selected by then.
    const Video video = VideoOfTab();
    PlayVideoView::Show(video.name, Bind(this, [this, video] {
                            if (!video.reward) return;
                            Charges().ReqVideoReward(video.type, Bind(this, [this](const StuffData::Stuffs& items) {
                                                         RewardFlow::Show(items);
                                                         // The claimed kind now counts as rewarded, so only
                                                         // the video button needs redrawing.
                                                         if (IsActive()) RefreshVideoBtn();
                                                     }));
                        }));
}

} // namespace client
