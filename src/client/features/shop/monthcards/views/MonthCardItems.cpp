/*
 * Fills the rows of the month cards' windows from one SubscribeData and asks before a running card
 * is renewed. The rows keep no copy of the card, so Refresh has to be called again after the card
 * changes. Clicks on the reward buttons go to SubscribeController as requests that carry the
 * card's ID, and change nothing in the row by themselves.
 */
#include "client/features/shop/monthcards/views/MonthCardItems.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/shop/monthcards/SubscribeController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/SubscriptionServiceDefine.h"
#include "platform/ui/Completion.h"

namespace client {

// A card that isn't running is confirmed without a message. Any answer but Yes counts as a no.
Task<bool> ConfirmRenewal(Ref<SubscribeData> card) {
    if (!card->InDuration()) co_return true;
    co_return co_await MessageBoxView::ShowASyncForChoice(config::MessageType::RenewMonthCardWarning) ==
        MsgBoxChoice::Yes;
}

} // namespace client

namespace platform::ui::Subscription {

using namespace client;

COMPONENT(UI_PrivilegeItem)
COMPONENT(UI_PrivilegeItem2)
COMPONENT(UI_DailyRewardItem)
COMPONENT(UI_DailyRewardItem2)
COMPONENT(UI_AccTimesRewardItem)

namespace {

// An advert-free game stands out on every card.
std::string_view PrivilegeRowOf(config::Privilege privilege, BigMonthCardType type) {
    if (privilege == config::Privilege::SkipAd) return UI_ComPrivilege_special::URL;
    switch (type) {
    case BigMonthCardType::Normal: return UI_ComPrivilege_normal1::URL;
    case BigMonthCardType::Retinue: return UI_ComPrivilege_normal2::URL;
    case BigMonthCardType::Advanced: return UI_ComPrivilege_normal3::URL;
    }
    // A type outside the three gives an empty URL, for which UI_PrivilegeItem2::Refresh adds no
    // row.
    return {};
}

} // namespace

void UI_PrivilegeItem::Refresh(const SubscribeData& card) {
    FillList<UI_ComPrivilege>(m_ListPrivilege, card.Define.PrivilegeName,
                              [&card](UI_ComPrivilege& row, const config::I18n&, int index) {
                                  UiToolkitExtension::Set(row.m_TxtPrivilege, card.PrivilegeName(index));
                              },
                              {.resize = true});
}

void UI_PrivilegeItem2::Refresh(const SubscribeData& card, BigMonthCardType type) {
    // The rows can be of different components, so the list is rebuilt from the pool. Without this
    // removal a second Refresh would append to the old rows.
    m_ListPrivilege->RemoveChildrenToPool();
    for (int32_t i = 0; i < card.Define.Privilege.Count(); i++) {
        const std::string_view url = PrivilegeRowOf(card.Define.Privilege[i], type);
        if (url.empty()) continue;
        Component& row = *m_ListPrivilege->AddItemFromPool(url)->AsComponent();
        // The row's class depends on its URL, so the text field is looked up by its child name. A
        // skipped row doesn't shift i, so each name stays with its privilege.
        UiToolkitExtension::Set(dynamic_cast<TextField*>(row.GetChild("TxtPrivilege").Get()), card.PrivilegeName(i));
    }
    m_ListPrivilege->ResizeToFit();
}

void UI_DailyRewardItem::Refresh(const SubscribeData& card) {
    // The values are the page indices of m_CtrlState, so their order matters.
    enum State { Claimable, Inactive, Claimed };
    // Days that were left out before the card ended can still be claimed.
    const bool canClaim = card.GetAccumulationRewardTimes() > 0;
    // Leftover days win over today's claim: with 2 of them and today's reward taken, the row is
    // Claimable, not Claimed.
    const bool isClaimed = !canClaim && card.InDuration() && card.IsDailyRewarded();
    GeneralStuffShow::FillRewards(m_ListReward, card.DailyRewardStuffs, {.isReceived = isClaimed});
    // A card without daily rewards is Inactive even if days are left over.
    const State state = card.DailyRewardStuffs.empty() ? Inactive
                        : canClaim                     ? Claimable
                        : isClaimed                    ? Claimed
                                                       : Inactive;
    SelectPage(m_CtrlState, state);
    // Captures the ID alone, since the card is a reference that may be gone by the time of the
    // click.
    m_BtnGet->OnClick().Set([id = card.ID] { SubscribeController::Instance().RequestDailyReward(id); });
}

void UI_DailyRewardItem2::Refresh(const SubscribeData& card, BigMonthCardType type) {
    SelectPage(m_CtrlType, type != BigMonthCardType::Normal);
    // The daily claim counts only while the card runs, so an expired card doesn't show its reward
    // as received.
    GeneralStuffShow::FillRewards(m_ListReward, card.DailyRewardStuffs,
                                  {.isReceived = card.InDuration() && card.IsDailyRewarded()});
}

void UI_AccTimesRewardItem::Refresh(const SubscribeData& card, int32_t idx) {
    const int32_t needed = card.Define.GetRewardTimes.Get(idx);
    UiToolkitExtension::RefreshValues(m_TxtTitle, {{"times", needed}, {"cur", card.RewardTimes}});
    // RefreshAsReward fills the component that the loader makes from this URL, so the URL has to
    // be set first.
    m_LoaderReward->SetUrl(GeneralStuffShow::GetRewardComponentURL());
    const Ref<StuffData> reward = card.GetAccTimesReward(idx);
    GeneralStuffShow::RefreshAsReward(m_LoaderReward->Component(), reward);
    // With 7 claims needed, 6 select page 0 and 7 select page 1.
    SelectPage(m_CtrlState, card.RewardTimes >= needed);
    m_BtnGet->OnClick().Set([id = card.ID, idx] { SubscribeController::Instance().RequestAccTimesReward(id, idx); });
}

} // namespace platform::ui::Subscription
