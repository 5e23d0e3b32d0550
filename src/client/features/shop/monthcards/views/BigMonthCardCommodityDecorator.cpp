/*
 * Draws one kind of month card and handles its buttons. Refresh first picks the commodity and its
 * card, because the steps that set the texts, the timers, the state, the buy button and the reward
 * rows read them. Two timers keep the picture current: at the card's end everything is drawn
 * again, and at the start of its last day just the state and the buy button. The buy buttons run
 * Purchase, and the get button sends one claim for each press.
 */
#include "client/features/shop/monthcards/views/BigMonthCardCommodityDecorator.h"

#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/shop/monthcards/MonthCards.h"
#include "client/features/shop/monthcards/SubscribeController.h"
#include "client/features/shop/monthcards/views/FreeMonthCardMailView.h"
#include "client/features/shop/offers/views/OfferCard.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/SubscriptionServiceDefine.h"
#include "framework/time/TimeUtility.h"

namespace client {

namespace {

int32_t GemsAmong(const StuffData::Stuffs& stuffs) {
    int32_t gems = 0;
    for (const Ref<StuffData>& stuff : stuffs)
        if (ItemUtility::IsToken(stuff, config::Token::Gem)) gems += stuff->Num;
    return gems;
}

void ShowGems(Maybe<ui::TextField> label, int32_t gems) {
    label->SetVisible(gems != 0);
    UiToolkitExtension::Refresh(label, gems);
}

} // namespace

void BigMonthCardCommodityDecorator::OnInitializeComponent() {
    const Action buy = Bind(this, [this] { scope_.Run(Purchase()); });
    GetComponent<ui::Button>("BtnBuy")->OnClick().Set(buy);
    // Not every layout has a free button, hence the test. Both buttons run the same Purchase,
    // which decides what is sold.
    if (const auto free = Component()->GetChild("BtnFree")) free->OnClick().Set(buy);
    GetComponent<ui::Button>("BtnGet")->OnClick().Set(Bind(this, [this] { Claim(); }));
}

void BigMonthCardCommodityDecorator::OnHide() {
    // Both callbacks use this object's components, so they must not fire once the card is hidden.
    countdown_.Cancel();
    lastDay_.Cancel();
}

void BigMonthCardCommodityDecorator::RefreshCommodity() {
    nextCommodity_ = nullptr;
    switch (type_) {
    case BigMonthCardType::Advanced: commodity_ = MonthCards::LastCommodity(); return;
    case BigMonthCardType::Retinue: commodity_ = MonthCards::RetinueMonthCardCommodity(); return;
    case BigMonthCardType::Normal: break;
    }
    const Ref<SubscribeCommodity> first = MonthCards::FirstCommodity();
    const Ref<SubscribeCommodity> second = MonthCards::SecondCommodity();
    // The first card is over when there is none, or when it is sold out and its period has passed.
    // Until then it is shown, and the second waits in nextCommodity_; afterwards the second takes
    // its place. Without a second, the first stays even when it is over.
    const bool isFirstOver = !first || (first->IsSoldOut() && !first->SubscriptionData()->InDuration());
    commodity_ = second && isFirstOver ? second : first;
    if (!isFirstOver) nextCommodity_ = second;
}

void BigMonthCardCommodityDecorator::Refresh(BigMonthCardType type) {
    type_ = type;
    RefreshCommodity();
    Component()->SetVisible(commodity_ != nullptr);
    // With no commodity there is nothing to draw, but timers from an earlier refresh still have to
    // go.
    if (!commodity_) return OnHide();
    card_ = commodity_->SubscriptionData();
    UiToolkitExtension::Set(GetComponent<ui::TextField>("TxtName"), commodity_->Name());
    UiToolkitExtension::Set(GetComponent<ui::TextField>("TxtDesc"), commodity_->Desc());
    ShowGems(GetComponent<ui::TextField>("TxtReward"), GemsAmong(OfferCard::ContentsOf(*commodity_)));
    ShowGems(GetComponent<ui::TextField>("TxtDailyReward"), GemsAmong(card_->DailyRewardStuffs));
    if (const auto showGoods = TryGetController("CtrlDailyRewardShowGoods")) {
        const StuffData::Stuffs& daily = card_->DailyRewardStuffs;
        SelectPage(showGoods, !daily.empty() && !ItemUtility::IsToken(daily.front(), config::Token::Gem));
    }
    RefreshCD();
    RefreshState();
    RefreshBuyBtn();
    RefreshList();
}

void BigMonthCardCommodityDecorator::RefreshCD() {
    const bool counts = !card_->IsForeverActive && card_->InDuration();
    SelectPage(GetController("CtrlShowCD"), counts);
    // Cancelled before the early return, so that a card which has ended or has no end keeps no
    // timer from an earlier refresh.
    countdown_.Cancel();
    lastDay_.Cancel();
    if (!counts) return;
    countdown_ = Countdown::Run(GetComponent<ui::TextField>("TxtCD"), card_->EndTimestamp(),
                                {.variable = "cd", .onEnd = [this] { Refresh(type_); }});
    // On its last day the card can be renewed.
    const int64_t lastDay = card_->EndTimestamp() - TimeUtility::DaySeconds;
    // Once the last day has begun no timer is needed, because Refresh calls RefreshState and
    // RefreshBuyBtn after this. IsLastDay includes the moment at which exactly one day is left, so
    // it already holds at the time set here.
    if (lastDay > TimeUtility::GetGameTime())
        lastDay_ = TimeEventController::At(lastDay, [this] {
            RefreshState();
            RefreshBuyBtn();
        });
}

void BigMonthCardCommodityDecorator::RefreshState() {
    // The values are page numbers of CtrlState, so their order must match the layout.
    enum State { Buy, Claimable, Active, LastDay };
    const int32_t days = card_->GetAccumulationRewardTimes();
    const bool isActive = card_->InDuration();
    // An open claim comes before all else, even on an ended card, so its rewards can be taken
    // before the card is offered for sale again.
    SelectPage(GetController("CtrlState"), card_->CanRewarded() ? Claimable
                                           : !isActive          ? Buy
                                           : card_->IsLastDay() ? LastDay
                                                                : Active);
    const auto claim = GetComponent<ui::Subscription::UI_BtnGet2>("BtnGet");
    SelectPage(claim->m_CtrlRewardDays, days > 1);
    UiToolkitExtension::RefreshValue(claim->m_TxtRewardDays, "Day", days);
}

void BigMonthCardCommodityDecorator::RefreshBuyBtn() {
    SelectPage(GetController("CtrlIsForever"), card_->IsForeverActive);
    if (card_->IsForeverActive) return;
    const bool isLastDay = card_->IsLastDay();
    // On its last day a free card gets the ordinary buy button, with the price of nextCommodity_
    // if there is one.
    const bool isFree = type_ == BigMonthCardType::Normal && commodity_->IsFree() && !isLastDay;
    if (type_ == BigMonthCardType::Normal) SelectPage(GetController("CtrlIsFree"), isFree);
    if (!isFree) {
        const auto buy = GetComponent<ui::Subscription::UI_BtnBuy2>("BtnBuy");
        SelectPage(buy->m_CtrlState, isLastDay);
        OfferCard::ShowPrice(*buy, nextCommodity_ ? *nextCommodity_ : *commodity_, 0);
        return;
    }
    // What the card costs afterwards.
    const auto free = GetComponent<ui::Subscription::UI_BtnFree>("BtnFree");
    if (!nextCommodity_) return;
    enum CostType { Item, Money, MoneyWithoutPrice };
    const bool isMoney = nextCommodity_->IsCostByMoney(0);
    // A price in items selects page 0. A price in money selects page 1 when IsIABReady holds and
    // page 2 otherwise.
    SelectPage(free->m_CtrlCostType, !isMoney ? Item : nextCommodity_->IsIABReady() ? Money : MoneyWithoutPrice);
    if (isMoney) {
        UiToolkitExtension::Set(free->m_TxtMoney1, nextCommodity_->DisplayPrice(0));
    } else if (const auto cost = nextCommodity_->CostStuff(0)) {
        free->m_LoaderToken1->SetUrl(cost->Icon(IconType::MediumIcon));
        UiToolkitExtension::Set(free->m_TxtNum1, cost->Num);
    }
}

void BigMonthCardCommodityDecorator::RefreshList() {
    using namespace ui::Subscription;
    const auto list = GetComponent<ui::List>("ListReward");
    list->RemoveChildrenToPool();
    if (!card_->Define.PrivilegeName.empty())
        dynamic_cast<UI_PrivilegeItem2&>(*list->AddItemFromPool(UI_PrivilegeItem2::URL)).Refresh(*card_, type_);
    // The cast is to a reference, so a pooled row of another type throws std::bad_cast instead of
    // giving null.
    dynamic_cast<UI_DailyRewardItem2&>(*list->AddItemFromPool(UI_DailyRewardItem2::URL)).Refresh(*card_, type_);
    list->ResizeToFit();
}

// The days first, then the rewards for many claims, which have no rows of their own here.
void BigMonthCardCommodityDecorator::Claim() {
    SubscribeController& cards = SubscribeController::Instance();
    // With 2 open days and a reward for many claims due, the first press asks for the days. Once
    // that claim has left no day open, the next press asks for the reward.
    if (card_->GetAccumulationRewardTimes() > 0) return cards.RequestDailyReward(card_->ID);
    if (const auto reward = card_->AccRewardToClaim()) cards.RequestAccTimesReward(card_->ID, *reward);
}

Task<> BigMonthCardCommodityDecorator::Purchase() {
    const Ref<SubscribeCommodity> first = MonthCards::FirstCommodity();
    // nextCommodity_ is tested before first, because RefreshCommodity sets it only when there is a
    // first card. While that one can be bought, the press opens its mail; later it buys the
    // second.
    if (type_ == BigMonthCardType::Normal && nextCommodity_ && first->IsPurchasable(0)) {
        FreeMonthCardMailView::Show(*first);
        co_return;
    }
    // Chosen before the wait, since a refresh while the player decides can change both fields.
    const Ref<SubscribeCommodity> bought = nextCommodity_ ? nextCommodity_ : commodity_;
    const bool isConfirmed = co_await ConfirmRenewal(card_);
    if (!isConfirmed) co_return;
    CommodityHelper::Purchase(*bought, [] { ShopController::Instance().SendCmd(UICMD::RefreshHallViewEntryList); });
}

} // namespace client
