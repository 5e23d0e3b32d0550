/*
 * Shows the friends' window and keeps it current while it's open. OnShow requests the energy info
 * and the friends, then draws what is known already. Later changes come in two ways: model events
 * redraw the whole window through a batch, while the two registered commands redraw just the
 * energy part of the friends' tab.
 */
#include "client/features/social/friends/views/SocialMainView.h"

#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/social/friends/FriendEvents.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/friends/views/FriendTabs.h"
#include "client/features/social/friends/views/SocialPopups.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"

namespace client {

VIEW(SocialMainView, UICMD::RefreshAllFriendsEnergyInfo, UICMD::GainFriendsEnergy)

void SocialMainView::Show() {
    UIManager::Instance().Show<SocialMainView>();
}

// The choice between requests and search is made at the tap, so it follows the state at that
// moment and not the one at binding.
void SocialMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Social::UI_SocialMainView>();
    main_->m_TabFriends->Init();
    main_->m_BtnAddFriendEntry->OnClick().Set([] {
        FriendsController::Instance().HasFriendRequests() ? FriendRequestsPopupView::ShowFriendRequests()
                                                          : FriendRequestsPopupView::ShowSearchFriend();
    });
    main_->m_BtnBlacklistEntry->OnClick().Set(&SocialBlacklistWnd::Show);
}

void SocialMainView::OnShow() {
    FriendsController::Instance().RequestGetEnergyInfo();
    FriendsController::Instance().RequestRefreshFriendModel();
    // The dot may be null, which counts as inactive: page 0 without a mark, page 1 with it.
    Shown().Add(RedPointController::Instance().SubscribeAndCheck(RPath::Social_FriendRequest, [this](IRedPoint* dot) {
        main_->m_BtnAddFriendEntry->m_CtrlRedDot->SetSelectedIndex(dot && dot->Active());
    }));
    Refresh();
}

// Drops a redraw that was requested but hasn't run, so it doesn't reach the hidden window.
void SocialMainView::OnHide() {
    refresh_.Cancel();
}

// The entry to the blacklist is hidden while nobody is blocked, and returns with the next refresh
// after a block.
void SocialMainView::Refresh() {
    const FriendsController& friends = FriendsController::Instance();
    UiToolkitExtension::RefreshValues(main_->m_TxtFriendsValue,
                                      {{"value", friends.FriendsNum()}, {"max", friends.FriendsMaximum()}});
    main_->m_BtnBlacklistEntry->SetVisible(!friends.BlacklistList().empty());
    main_->m_TabFriends->Refresh();
}

// Reacts to whatever model event arrives, without looking at its id. The batch makes that
// affordable.
void SocialMainView::OnModelChangedEvent(const ModelEventArgs&) {
    refresh_.Request();
}

// Both commands change the energy, so the tab's part is redrawn first in either case. Just the
// gain also has goods to show, which travel as the command's argument.
void SocialMainView::OnCmd(const ViewCmd& cmd) {
    main_->m_TabFriends->RefreshEnergyPart();
    if (cmd.Cmd != UICMD::GainFriendsEnergy) return;
    GeneralRewardView::Show(GeneralRewardView::Type::Default, cmd.Arg(UICMD::GainFriendsEnergy));
}

} // namespace client
