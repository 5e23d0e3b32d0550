// Friends, requests, the search for players and blocked players.
#include "client/features/social/friends/views/PlayerInfoPopupView.h"
#include "framework/common/PlayerCode.h"
#include "tour/Tour.h"

namespace client {

TOUR(Friends, Friends, Advanced) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnSocial");
    tour.Look(UIID::SocialMainView);
    game.Tap("SocialMainView/ListFriends/0/ListFuncBtn/0");
    tour.Visit(UIID::GeneralRewardView, "energy");
    tour.Look(UIID::SocialMainView, "taken");
    game.Tap("BtnBlacklistEntry");
    tour.Look(UIID::SocialBlacklistWnd);
    game.Tap("SocialBlacklistWnd/ListFuncBtn/0");
    game.Tap("MessageBoxView/btnYes");
    tour.Visit(UIID::SocialBlacklistWnd, "empty");
    game.Tap("SocialMainView/ListFriends/0/PlayerHead");
    tour.Visit(UIID::PlayerInfoView, "friend");
}

TOUR(Friends, Requests, Advanced) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnSocial");
    game.Tap("SocialMainView/BtnAddFriendEntry");
    tour.Look(UIID::FriendRequestsPopupView, "requests");
    game.Tap("FriendRequestsPopupView/BtnReject");
    tour.Look(UIID::FriendRequestsPopupView, "no requests");
    game.Tap("BtnSearchFriend");
    tour.Look(UIID::FriendRequestsPopupView, "search");
    game.Type("FriendRequestsPopupView/TInput", LongToBase32(113));
    game.Tap("BtnFind");
    tour.Look(UIID::FriendRequestsPopupView, "found");
    game.Tap("BtnCancelSearch");
    game.Tap("FriendRequestsPopupView/BtnRefresh");
    tour.Look(UIID::FriendRequestsPopupView, "refreshed");
}

TOUR(Friends, Card, Advanced) {
    constexpr int64_t Stranger = 113;
    PlayerInfoPopupView::Show(Stranger);
    tour.Look(UIID::PlayerInfoPopupView, "stranger");
    game.Tap("PlayerInfoPopupView/ListBtn/2"); // blocks
    PlayerInfoPopupView::Show(Stranger);
    tour.Visit(UIID::PlayerInfoPopupView, "blocked");
}

TOUR(Friends, Alone, Beginner) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnSocial");
    tour.Visit(UIID::SocialMainView, "alone");
}

} // namespace client
