// The small windows of friends: requests and the search for players, the card of a player, and the blocked players.
#pragma once

#include "client/services/FrameBatch.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Social {
class UI_BlacklistWnd;
class UI_FriendRequestsPopup;
class UI_PlayerInfoPopup;
} // namespace platform::ui::Social

namespace client {

struct UserBaseInfo;

// Opened through one of the two static methods, which pick the starting tab; ViewTab itself stays
// private.
class FriendRequestsPopupView final : public FGUIBase {
public:
    static void ShowFriendRequests() { Show(ViewTab::FriendRequests); }
    static void ShowSearchFriend() { Show(ViewTab::SearchFriend); }

private:
    // The values double as page indices of m_CtrlTab: 0 for the requests, 1 for the search.
    // Reordering them would open and refresh the wrong tab.
    enum class ViewTab { FriendRequests, SearchFriend };
    static void Show(ViewTab tab);
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void RefreshTab();
    void RefreshRequests();

    Maybe<ui::Social::UI_FriendRequestsPopup> main_;
    // Gathers several request events into one redraw. The callback is bound to this view, and
    // OnHide cancels what is pending.
    FrameBatch requestsChanged_{Bind<&FriendRequestsPopupView::RefreshRequests>(this)};
};

// Has no tabs and takes no parameter, so Show can be called from a plain click handler.
class SocialBlacklistWnd final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void Refresh();

    Maybe<ui::Social::UI_BlacklistWnd> main_;
    FrameBatch refresh_{Bind<&SocialBlacklistWnd::Refresh>(this)};
};

} // namespace client
