// Friends, requests, the search for players and blocked players.
#include "tour/Tour.h"

namespace client {

TOUR(Friends, Friends, Advanced) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnSocial");
    tour.Look(UIID::SocialMainView);
    game.Tap("SocialMainView/BtnAddFriendEntry");
    tour.Look(UIID::FriendRequestsPopupView, "requests");
    game.Tap("FriendRequestsPopup/BtnSearchFriend");
    tour.Look(UIID::FriendRequestsPopupView, "search");
}

} // namespace client
