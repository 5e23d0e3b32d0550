// The red dots of the hall's service buttons. Those of quests and shops are with their controllers.
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/AnnounceData.h"
#include "client/features/hall/announcements/AnnounceEvents.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/shop/festivalshop/FestivalShopEvents.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/features/social/character/CharacterEvents.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/ChatEvents.h"
#include "client/features/social/friends/FriendEvents.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/mail/MailController.h"
#include "client/features/social/mail/MailEvents.h"
#include "client/session/PlayerController.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeEvents.h"

#include <algorithm>

namespace client {

namespace {

// What was announced before the player came is no news.
bool HasUnreadAnnouncement() {
    // The limit is inclusive: with a RegisterTime of 1000, an unread entry created at 1000 counts
    // and one created at 999 doesn't. An empty list gives no dot.
    const std::vector<Ref<AnnounceData>> announcements = AnnounceController::Instance().GetAnnounceDataList();
    return std::ranges::any_of(announcements, [](const Ref<AnnounceData>& entry) {
        return !entry->IsRead() && entry->CreatedTime >= PlayerController::Instance().RegisterTime;
    });
}

// Sets three dots from one count, so that they can't disagree. Each call also switches dots off:
// with normal at 2 and producer at 0, Mail_Normal goes on and Mail_Important goes off.
void CheckUnreadMail() {
    const UnreadMails unread = MailController::Instance().GetUnreadMailCount();
    RedPointController& dots = RedPointController::Instance();
    dots.Active(RPath::Mail, unread.Total() > 0);
    dots.Active(RPath::Mail_Normal, unread.normal > 0);
    dots.Active(RPath::Mail_Important, unread.producer > 0);
}

} // namespace

// Uses Check instead of Dot because one function sets several dots itself.
RED_POINT_HANDLER(MailRedPointHandler) {
    handler.Check(&CheckUnreadMail).On(EventDef::CharacterUpgrade).On(EventDef::MailChange);
}

// The condition depends on IsRead, so marking an announcement as read has to raise AnnounceChange
// for the dot to go out.
RED_POINT_HANDLER(AnnounceRedPointHandler) {
    handler.Dot(RPath::BtnSetting_BtnAnnouncer, &HasUnreadAnnouncement).On(EventDef::AnnounceChange);
}

// Shares its condition and event with the announcer's dot, so that the outer button leads the
// player to the inner one. Change both together.
RED_POINT_HANDLER(SettingRedPointHandler) {
    handler.Dot(RPath::BtnSetting, &HasUnreadAnnouncement).On(EventDef::AnnounceChange);
}

RED_POINT_HANDLER(ChatRedPointHandler) {
    // Only the private channel counts; unread messages elsewhere don't light this dot.
    handler.Dot(RPath::Chat, [] { return ChatController::Instance().PrivateChannelUnreadMsgCount() > 0; })
        .On(EventDef::OnChatMsgUpdate);
}

RED_POINT_HANDLER(SocialRedPointHandler) {
    // The gift dot has four triggers, and several may come in one frame. Its check waits for the
    // end of the frame, so it sees the state they leave behind together and not one halfway
    // through a command.
    handler
        .Dot(
            RPath::Social_SendGift, [] { return FriendsController::Instance().CanExchangeEnergy(); },
            Recheck::EndOfFrame)
        .On(EventDef::OnFriendListChanged)
        .OnCommand(UICMD::GainFriendsEnergy)
        .OnCommand(UICMD::GiveEnergyToFriend)
        .OnCommand(UICMD::RefreshAllFriendsEnergyInfo);
    // Friend requests have a dot and an event of their own, so a change of the friend list alone
    // doesn't recheck them.
    handler.Dot(RPath::Social_FriendRequest, [] { return FriendsController::Instance().HasFriendRequests(); })
        .On(EventDef::OnRequestFriendListChanged);
}

// The second event covers the moment when a refresh time arrives, apart from changes of the shop's
// state.
RED_POINT_HANDLER(PackageShopPointHandler) {
    handler.Dot(RPath::PackageShop, [] { return PackageShopController::Instance().RedPointState(); })
        .On(EventDef::OnPackShopStateChanged)
        .On(EventDef::AdCommodityArrivalRefreshTime);
}

// UI_Btn_FirstCharge sets its controller from the same CanGetReward, so a new condition belongs in
// that method and not in this lambda.
RED_POINT_HANDLER(FirstChargePointHandler) {
    handler.Dot(RPath::FirstCharge, [] { return GiftBagFirstChargeController::Instance().CanGetReward(); })
        .On(EventDef::PurchasedCommodity)
        .On(EventDef::OnChargeAmountChanged)
        .On(EventDef::CustomOfTheClock); // the gift has a part for each of three days
}

RED_POINT_HANDLER(ActivityRedPointHandler) {
    handler.Dot(RPath::Activity, [] { return LocalActivityController::Instance().RedPointState(); })
        .On(EventDef::OnActivityUpdate);
}

// The state of these activities also rests on quests, tokens and fodder, hence the longer list of
// events. If RedPointState comes to depend on something else, its event must be added here, or the
// dot goes stale.
RED_POINT_HANDLER(ThemeActivityRedPointHandler) {
    handler.Dot(RPath::Activity_FestivalActivity, &ActivityEntries::RedPointState)
        .On(EventDef::OnActivityUpdate)
        .On(EventDef::QuestUpdate)
        .On(EventDef::OnTokenChanged)
        .On(EventDef::OnFodderChanged);
}

} // namespace client
