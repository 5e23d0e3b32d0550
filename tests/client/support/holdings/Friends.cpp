/*
 * Records friends, blocked players and the setting that turns requests away.
 */
#include "client/features/social/friends/FriendsController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(Friends) {
    const FriendsController& friends = FriendsController::Instance();
    // The UID makes the name, so a friend who is renamed shows as one changed value.
    for (const auto& user : friends.FriendsList()) holdings.Add(Format("friend {0}", user->UID), user->Name());
    for (const auto& user : friends.BlacklistList()) holdings.Add(Format("blocked {0}", user->UID), user->Name());
    holdings.Add("takes no friend requests", friends.HasRejectedFriendRequest());
}

} // namespace client
