/*
 * Works out how long a timed offer still runs, picks the window that sells it and takes it through
 * its automatic pop-up. Eject has the countdown begun if need be, ShowPopup opens the window, and
 * AfterPopup refreshes the hall and the shop, plays the unlock show for a new offer and calls
 * `end`. The times derive from LastTriggerBeginTimestamp, which TriggerGiftController sets. The
 * callbacks hold a Ref to the gift, so it outlives its removal from the controller while a window
 * is open.
 */
#include "client/features/shop/offers/TriggerGift.h"

#include "base/EngineLog.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/shop/firstcharge/views/GiftBagFirstCharge2View.h"
#include "client/features/shop/giftbags/views/GiftBagAscendViews.h"
#include "client/features/shop/giftbags/views/GiftBagHeroCultivationView.h"
#include "client/features/shop/giftbags/views/GiftBagProgressView.h"
#include "client/features/shop/giftbags/views/GiftBagSkillStoneView.h"
#include "client/features/shop/monthcards/views/BigMonthCardView.h"
#include "client/features/shop/monthcards/views/MiniMonthCardView.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/offers/views/CommodityUnlockView.h"
#include "client/features/shop/piggybank/views/PiggyBankMainView.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "config/enums/PurchasePopupType.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

using config::AutoEjectType;

// Define is kept as a reference, so the config record has to outlive the gift.
TriggerGift::TriggerGift(const config::GiftBagTriggerDefine& define) : ID(define.ID), Define(define) {}

AutoEjectType TriggerGift::Kind() const {
    return Define.AutoEjectType;
}

std::vector<Ref<Commodity>> TriggerGift::ShopCommodities() const {
    // Commodities that the shops lack are left out, so a position in this list needn't match one
    // in Define.ShopCommodityID. Code that needs the duration of a commodity has to use the config
    // index, as GetCD does.
    std::vector<Ref<Commodity>> commodities;
    for (const int32_t id : Define.ShopCommodityID)
        if (const auto commodity = ShopController::Instance().GetCommodity(id))
            commodities.emplace_back(commodity.Get());
    return commodities;
}

Maybe<Commodity> TriggerGift::FirstCommodity() const {
    const auto commodities = ShopCommodities();
    return commodities.empty() ? nullptr : commodities.front().Get();
}

bool TriggerGift::IsGrowthReward() const {
    const auto first = FirstCommodity();
    return first && first->PurchasePopupType() == config::PurchasePopupType::GrowthReward;
}

bool TriggerGift::HasTriggerDuration() const {
    return std::ranges::any_of(Define.TriggerDuration, [](int32_t seconds) { return seconds > 0; });
}

bool TriggerGift::IsOnOffer() const {
    return GetCD().IsRunning &&
           std::ranges::any_of(ShopCommodities(), [](const auto& commodity) { return !commodity->IsSoldOut(); });
}

// --- the countdown

OfferTime TriggerGift::CDOf(int index) const {
    // The durations run parallel to Define.ShopCommodityID, in seconds. With a begin of 1000 and a
    // duration of 600 the end is 1600: the offer runs at 1599 and is over at 1600. A duration of 0
    // means no limit and doesn't look at the begin. A timed commodity whose countdown hasn't begun
    // has its end near the Unix epoch and so counts as not running.
    const int32_t duration = Define.TriggerDuration.Get(index);
    if (duration == 0) return {.IsRunning = true, .IsForever = true};
    const int64_t end = LastTriggerBeginTimestamp + duration;
    return {.IsRunning = end > TimeUtility::GetGameTime(), .EndTime = end};
}

OfferTime TriggerGift::GetCD(bool skipSoldOut) const {
    // Merges the commodities' times: one that runs is enough for IsRunning, one without a limit
    // for IsForever, and EndTime is the earliest end among those still running. With a begin of
    // 1000 and durations of 0, 600 and 300, the result at 1100 is running, for ever, with end
    // 1300. At 1400 the third is over and the end becomes 1600. If no commodity counts, the result
    // is not running.
    OfferTime all;
    for (int i = 0; i < Define.ShopCommodityID.Count(); i++) {
        const auto commodity = ShopController::Instance().GetCommodity(Define.ShopCommodityID[i]);
        if (!commodity) EngineLog::Error(Format("找不到礼包{0}下的商品{1}", ID, Define.ShopCommodityID[i]));
        if (!commodity || (skipSoldOut && commodity->IsSoldOut())) continue;
        const OfferTime one = CDOf(i);
        if (!one.IsRunning) continue;
        all.IsRunning = true;
        all.IsForever |= one.IsForever;
        // An EndTime of 0 means that no limited commodity has been met yet, so the first one is
        // taken as it is.
        if (!one.IsForever && (all.EndTime == 0 || one.EndTime < all.EndTime)) all.EndTime = one.EndTime;
    }
    return all;
}

OfferTime TriggerGift::CDOfCommodity(int32_t commodityID) const {
    // Unlike GetCD, this ignores whether the commodity is sold out. One that the gift doesn't sell
    // is logged and reported as not running.
    const int index = Define.ShopCommodityID.IndexOf(commodityID);
    if (index >= 0) return CDOf(index);
    EngineLog::Error(Format("查询不到商品, ID: {0}, commodityID: {1}", ID, commodityID));
    return {};
}

// --- its window

void TriggerGift::OpenUI(Action onClosed) {
    const Ref<Commodity> first = FirstCommodity().Get();
    // Without a commodity there is no window to close, so onClosed runs here. Otherwise
    // AfterPopup, and with it `end`, would not be reached.
    if (!first) {
        if (onClosed) onClosed();
        return;
    }
    // The windows get onClosed.
    switch (Kind()) {
    case AutoEjectType::HeroCultivation: return GiftBagHeroCultivationView::Show(*this, std::move(onClosed));
    case AutoEjectType::PiggyBank: return PiggyBankMainView::Show(Define.AutoEjectValue, std::move(onClosed));
    case AutoEjectType::SkillStonGift: return GiftBagSkillStoneView::Show(*first, std::move(onClosed));
    case AutoEjectType::MiniMonthCard: return MiniMonthCardView::Show(*first, std::move(onClosed));
    case AutoEjectType::BigMonthCard:
    case AutoEjectType::RetinueMonthCard: return BigMonthCardView::Show(*this, std::move(onClosed));
    case AutoEjectType::GiftBagAscend: return GiftBagAscendView::Show(Define.AutoEjectValue, std::move(onClosed));
    case AutoEjectType::CharacterLvGift:
        return GiftBagProgressView::Show(*first, Define.AutoEjectValue - 1, std::move(onClosed));
    case AutoEjectType::FirstCharge2: return GiftBagFirstCharge2View::Show(*this, std::move(onClosed));
    case AutoEjectType::Default:
    case AutoEjectType::GrowthReward: return CommodityHelper::ShowPopup(*first, std::move(onClosed));
    // A kind without a window of its own still gets the common pop-up, which takes onClosed like
    // the others.
    default:
        EngineLog::Error(Format("未处理弹窗类型, ID: {0}, AutoEjectType: {1}", ID, Kind()));
        return CommodityHelper::ShowPopup(*first, std::move(onClosed));
    }
}

// --- the automatic pop-up

int32_t TriggerGift::Priority() const {
    return Define.AutoEjectPriority;
}

std::string TriggerGift::AutoEjectName() const {
    // The name is the key of today's pop-up record, which the controller checks and removes by the
    // same name. Gifts with the same first commodity therefore share one record.
    const auto first = FirstCommodity();
    return std::to_string(first ? first->ID : ID);
}

bool TriggerGift::CheckValid(HallNavItem) const {
    const auto hall = HallView::Current();
    return hall && hall->IsHallEntryListShow();
}

void TriggerGift::Eject(ShowEnd end) {
    if (IsTriggered() && !GetCD().IsRunning) return end(); // it ended while it waited in the queue
    // A growth reward goes straight to its window, because the countdown is begun there. For other
    // gifts the controller stores the server's begin time before it runs the callback.
    if (IsTriggered() || IsGrowthReward()) return ShowPopup(end);
    TriggerGiftController::Instance().RequestTriggerGiftBeginTimer(
        ID, [gift = Ref<TriggerGift>(this), end] { gift->ShowPopup(end); });
}

void TriggerGift::ShowPopup(const ShowEnd& end) {
    const Action onClosed = [gift = Ref<TriggerGift>(this), end] { gift->AfterPopup(end); };
    if (Kind() == AutoEjectType::RetinueMonthCard)
        onClosed(); // only has the unlock show
    else
        OpenUI(onClosed);
    // Recorded once the window has been asked to open, not when it closes, so the pop-up counts
    // for today while the window is still up.
    if (!IsGrowthReward()) AutoEjectManager::Instance().RecordAutoEjectTime(AutoEjectName());
}

// A new offer flies to the place in the hall where the player finds it from now on.
void TriggerGift::AfterPopup(const ShowEnd& end) {
    TriggerGiftController& gifts = TriggerGiftController::Instance();
    gifts.SendCmd(UICMD::RefreshHallViewEntryList);
    gifts.SendCmd(UICMD::RefreshShop); // sells it from now on
    const auto unlock = CommodityUnlockView::KindOf(*this);
    // The countdown is checked again because the offer may have run out or been bought up while
    // the window was open. The flag is cleared on both paths, so one opening by the server gives
    // at most one unlock show.
    if (!IsFirstTriggered || !GetCD().IsRunning || !unlock) {
        IsFirstTriggered = false;
        return end();
    }
    CommodityUnlockView::Show(
        *unlock,
        [gift = Ref<TriggerGift>(this), end] {
            // Cleared before the command is sent, so whoever handles the refresh already sees the
            // show as done.
            gift->IsFirstTriggered = false;
            TriggerGiftController::Instance().SendCmd(UICMD::RefreshHallViewEntryList);
            end();
        },
        this);
}

} // namespace client
