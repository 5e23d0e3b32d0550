// Friends, requests, the search for players and blocked players.
#include "client/features/social/friends/views/PlayerInfoPopupView.h"
#include "framework/common/PlayerCode.h"
#include "tour/Tour.h"

namespace client {

TOUR(Friends, Friends, Advanced) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnSocial");
    tour.Look("SocialMainView");
    // The first button of the first friend takes the energy, and the reward window has to be gone
    // before the list is shown as "taken".
    game.Tap("SocialMainView/ListFriends/0/ListFuncBtn/0");
    tour.Visit("GeneralRewardView", "energy");
    tour.Look("SocialMainView", "taken");
    game.Tap("BtnBlacklistEntry");
    tour.Look("SocialBlacklistWnd");
    // Releases the first blocked player and confirms it. The list is empty afterwards, so the
    // sample world must hold just one.
    game.Tap("SocialBlacklistWnd/ListFuncBtn/0");
    game.Tap("MessageBoxView/btnYes");
    tour.Visit("SocialBlacklistWnd", "empty");
    game.Tap("SocialMainView/ListFriends/0/PlayerHead");
    tour.Visit("PlayerInfoView", "friend");
}

TOUR(Friends, Requests, Advanced) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnSocial");
    game.Tap("SocialMainView/BtnAddFriendEntry");
    tour.Look("FriendRequestsPopupView", "requests");
    game.Tap("FriendRequestsPopupView/BtnReject");
    tour.Look("FriendRequestsPopupView", "no requests");
    game.Tap("BtnSearchFriend");
    tour.Look("FriendRequestsPopupView", "search");
    // Players are searched by their code, which is the id written in base 32. The id 113 is the
    // stranger of the route below.
    game.Type("FriendRequestsPopupView/TInput", LongToBase32(113));
    game.Tap("BtnFind");
    tour.Look("FriendRequestsPopupView", "found");
    // The search has to be cancelled first, as the refresh button belongs to the page of
    // suggestions.
    game.Tap("BtnCancelSearch");
    game.Tap("FriendRequestsPopupView/BtnRefresh");
    tour.Look("FriendRequestsPopupView", "refreshed");
}

TOUR(Friends, Card, Advanced) {
    constexpr int64_t Stranger = 113;
    PlayerInfoPopupView::Show(Stranger);
    tour.Look("PlayerInfoPopupView", "stranger");
    game.Tap("PlayerInfoPopupView/ListBtn/2"); // blocks
    // The card is opened anew after the block, so that it is built from the changed relation.
    PlayerInfoPopupView::Show(Stranger);
    tour.Visit("PlayerInfoPopupView", "blocked");
}

// A beginner's account gives the friends window without any friends.
TOUR(Friends, Alone, Beginner, .commands = {"pass $player 3"}) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnSocial");
    tour.Visit("SocialMainView", "alone");
}

} // namespace client
