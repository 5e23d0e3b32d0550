/*
 * Runs two popups: one with the friend requests and the player search as tabs, and one with the
 * blocked players. Both draw when shown, then listen for the model events that concern them and
 * redraw through a batch, which is cancelled on hiding. The first popup takes its starting tab as
 * a parameter.
 */
#include "client/features/social/friends/views/SocialPopups.h"

#include "client/features/social/friends/views/FriendTabs.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(FriendRequestsPopupView)
VIEW(SocialBlacklistWnd)

// --- requests and the search

void FriendRequestsPopupView::Show(ViewTab tab) {
    // The tab travels as int32_t and OnShow reads it as int32_t; the two types have to stay the
    // same.
    UIManager::Instance().Show<FriendRequestsPopupView>(static_cast<int32_t>(tab));
}

// The two tab buttons differ in the page of m_CtrlType, which is set once here.
void FriendRequestsPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Social::UI_FriendRequestsPopup>();
    main_->m_CtrlTab->OnChanged().Add(Bind<&FriendRequestsPopupView::RefreshTab>(this));
    main_->m_TabAddfriends->Init();
    main_->m_BtnFriendReqs->m_CtrlType->SetSelectedIndex(0);
    main_->m_BtnSearchFriend->m_CtrlType->SetSelectedIndex(1);
}

void FriendRequestsPopupView::OnShow() {
    const auto tab = Param<int32_t>(0);
    // Selecting the page that is already selected raises no change, so the tab has to be refreshed
    // by hand. Opening the search (1) while page 1 is still selected from last time takes this
    // path.
    if (main_->m_CtrlTab->SelectedIndex() == tab)
        RefreshTab();
    else
        main_->m_CtrlTab->SetSelectedIndex(tab); // refreshes it, and the tabs' buttons
}

void FriendRequestsPopupView::OnHide() {
    requestsChanged_.Cancel();
}

void FriendRequestsPopupView::RefreshTab() {
    if (main_->m_CtrlTab->SelectedIndex() == static_cast<int>(ViewTab::SearchFriend))
        main_->m_TabAddfriends->Refresh();
    else
        main_->m_TabFriendRequests->Rfs();
}

// The requests, or the switch that refuses them.
void FriendRequestsPopupView::OnModelChangedEvent(const ModelEventArgs& args) {
    if (args.EventID == ModelEvent::OnFriendModelFriendRequestListChanged ||
        args.EventID == ModelEvent::OnFriendRequestGateChanged)
        requestsChanged_.Request();
}

// The tab is checked when the batch runs, not when the event comes, as the player may have
// switched meanwhile. Nothing is lost by skipping: RefreshTab draws the requests when their tab is
// chosen.
void FriendRequestsPopupView::RefreshRequests() {
    if (main_->m_CtrlTab->SelectedIndex() == static_cast<int>(ViewTab::FriendRequests))
        main_->m_TabFriendRequests->Rfs();
}

// --- blocked players

void SocialBlacklistWnd::Show() {
    UIManager::Instance().Show<SocialBlacklistWnd>();
}

void SocialBlacklistWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Social::UI_BlacklistWnd>();
}

void SocialBlacklistWnd::OnShow() {
    Refresh();
}

void SocialBlacklistWnd::OnHide() {
    refresh_.Cancel();
}

// Other model events are ignored, since this window shows nothing but the blacklist.
void SocialBlacklistWnd::OnModelChangedEvent(const ModelEventArgs& args) {
    if (args.EventID == ModelEvent::OnFriendModelBlacklistChanged) refresh_.Request();
}

void SocialBlacklistWnd::Refresh() {
    main_->m_BlacklistTab->Refresh();
}

} // namespace client
