#include "client/features/friends/FriendsController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(Friends) {
    const FriendsController& friends = FriendsController::Instance();
    for (const auto& user : friends.FriendsList()) {
        holdings.Add(Format("friend {0}", user->UID), user->Name());
        holdings.Add(Format("gift to {0}", user->UID), !friends.NotSendEnergyToPlayer(user->UID));
        holdings.Add(Format("gift from {0}", user->UID), friends.CanGetPlayerEnergy(user->UID));
    }
    for (const auto& user : friends.BlacklistList()) holdings.Add(Format("blocked {0}", user->UID), user->Name());
    for (const auto& user : friends.RequestFriendList()) holdings.Add(Format("asks {0}", user->UID), user->Name());
    holdings.Add("gifts taken", friends.EnergyGainTimesToday());
    holdings.Add("takes no friend requests", friends.HasRejectedFriendRequest());
}

} // namespace client
