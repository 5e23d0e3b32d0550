/*
 * Ties two red dots of the social entry to FriendsController: each has a condition and the signals
 * that cause it to be checked again.
 */
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/social/friends/FriendEvents.h"
#include "client/features/social/friends/FriendsController.h"
#include "framework/reddot/RPath.h"

namespace client {

RED_POINT_HANDLER(SocialRedPointHandler) {
    // The energy dot depends on the friend list as well as on energy given or gained, so it
    // listens to all four signals.
    handler
        .Dot(
            RPath::Social_SendGift, [] { return FriendsController::Instance().CanExchangeEnergy(); },
            Recheck::EndOfFrame)
        .On(EventDef::OnFriendListChanged)
        .OnCommand(UICMD::GainFriendsEnergy)
        .OnCommand(UICMD::GiveEnergyToFriend)
        .OnCommand(UICMD::RefreshAllFriendsEnergyInfo);
    handler.Dot(RPath::Social_FriendRequest, [] { return FriendsController::Instance().HasFriendRequests(); })
        .On(EventDef::OnRequestFriendListChanged);
}

} // namespace client
