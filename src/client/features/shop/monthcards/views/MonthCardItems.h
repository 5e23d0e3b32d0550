// The rows of the month cards' windows: privileges, the daily reward and the rewards for many claims.
#pragma once

#include "base/Task.h"
#include "client/features/shop/monthcards/SubscribeData.h"
#include "ui/Subscription.h"

namespace client {

// Which card of the big month cards' window.
enum class BigMonthCardType : int32_t { Normal, Retinue, Advanced };

// Asks before a card is renewed that still runs.
Task<bool> ConfirmRenewal(Ref<SubscribeData> card);

} // namespace client

namespace platform::ui::Subscription {

class UI_PrivilegeItem : public UI_PrivilegeItemBase {
public:
    void Refresh(const client::SubscribeData& card);
};

class UI_PrivilegeItem2 : public UI_PrivilegeItem2Base {
public:
    void Refresh(const client::SubscribeData& card, client::BigMonthCardType type);
};

class UI_DailyRewardItem : public UI_DailyRewardItemBase {
public:
    void Refresh(const client::SubscribeData& card);
};

class UI_DailyRewardItem2 : public UI_DailyRewardItem2Base {
public:
    void Refresh(const client::SubscribeData& card, client::BigMonthCardType type);
};

class UI_AccTimesRewardItem : public UI_AccTimesRewardItemBase {
public:
    void Refresh(const client::SubscribeData& card, int32_t idx);
};

} // namespace platform::ui::Subscription
