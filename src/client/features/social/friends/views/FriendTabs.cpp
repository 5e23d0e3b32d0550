/*
 * Fills the tabs for friends, for finding new ones, for friend requests and for blocked players.
 * The tabs read their players from FriendsController and send the player's actions back to it; the
 * friends tab also listens for energy commands to keep its quick button up to date. In the tab for
 * new friends, recommendations and search results share one list, and load_ decides which reply
 * may still fill it. There m_CtrlResultType must be set before Show, because the buttons depend on
 * it.
 */
#include "client/features/social/friends/views/FriendTabs.h"

#include "client/features/social/friends/FriendEvents.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/enums/RefreshType.h"
#include "config/records/GlobalDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeUtility.h"
#include "platform/system/Device.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <tuple>

namespace platform::ui::Social {

COMPONENT(UI_FriendsTab)
COMPONENT(UI_AddFriendsTab)
COMPONENT(UI_FriendRequestsTab)
COMPONENT(UI_BlacklistTab)

using namespace client; // NOLINT
using config::MessageType;

// --- friends

void UI_FriendsTab::Init() {
    const auto refreshOn = [this](const ViewCmdEvent& cmd) {
        listeners_.Add(EventDispatcher::Listen(cmd, Bind(this, [this](const auto&...) { RefreshBtnSendAndGain(); })));
    };
    refreshOn(UICMD::RefreshAllFriendsEnergyInfo);
    refreshOn(UICMD::GainFriendsEnergy);
    refreshOn(UICMD::GiveEnergyToFriend);
    m_BtnSendAndGain->OnClick().Set([] {
        FriendsController& friends = FriendsController::Instance();
        // The button is only greyed, so a tap can come with nothing to collect or give.
        if (friends.CanExchangeEnergy()) friends.RequestQuickGainFriendsEnergy();
    });
}

void UI_FriendsTab::Refresh() {
    using User = Ref<UserBaseInfo>;
    // A copy, as sorting must not reorder the controller's own list.
    std::vector<User> friends = FriendsController::Instance().FriendsList();
    m_CtrlHasNoFriends->SetSelectedIndex(friends.empty());
    // Players who are online come first, by level; then the others, by their last visit.
    const auto order = [](const User& user) {
        // Smaller keys come first: false stands for online, and the minus signs put high levels
        // and late visits in front. Online at level 30 gives (false, -30), before (false, -12) for
        // level 12, and offline players follow with true. The id settles ties, which the sort
        // could otherwise leave in a different order each time.
        return std::tuple(!user->IsOnline, user->IsOnline ? -int64_t{user->CharacterLv} : -user->LastLoginTimestamp,
                          user->UID);
    };
    std::ranges::sort(friends, {}, order);
    FillVirtualList<UI_ComSliceItem>(m_ListFriends, std::move(friends), [](UI_ComSliceItem& row, const User& user) {
        row.Refresh(user, [](UI_ComSliceItem& item) {
            const int64_t uid = item.UserInfo()->UID;
            // A friend without a gift today gets no such button. After collecting, the button
            // stays but is dimmed.
            if (!FriendsController::Instance().PlayerNotSendEnergy(uid))
                item.AddButton<UI_BtnGetEnergy>()->Refresh(uid);
            item.AddButton<UI_BtnGiveEnergy>()->Refresh(uid);
        });
    });
    RefreshEnergyPart();
}

// Runs again when the countdown ends, and so starts the countdown to the next daily refresh
// itself.
void UI_FriendsTab::RefreshEnergyPart() {
    m_ListFriends->RefreshVirtualList();
    UiToolkitExtension::RefreshValues(m_TxtGainEnergyProgress,
                                      {{"cur", FriendsController::Instance().EnergyGainTimesToday()},
                                       {"max", config::Global::Define()->CollectEnergyMaxNum}});
    RefreshBtnSendAndGain();
    // The countdown takes a point in time, not a span: at 1000 with 500 left, newDay is 1500.
    const int64_t newDay =
        TimeUtility::GetGameTime() + TimeUtility::GetNextRefreshTimeDiffByRefreshType(config::RefreshType::Daily_4);
    countdown_ = Countdown::Run(m_TxtGainEnergyRefreshTime, newDay,
                                {.variable = "time", .onEnd = Bind<&UI_FriendsTab::RefreshEnergyPart>(this)});
}

void UI_FriendsTab::RefreshBtnSendAndGain() {
    m_BtnSendAndGain->SetGreyed(!FriendsController::Instance().CanExchangeEnergy());
}

// --- players to become friends with

void UI_AddFriendsTab::Init() {
    m_BtnRefresh->OnClick().Set(Bind(this, [this] { LoadRecommended(true); }));
    m_BtnCancelSearch->OnClick().Set(Bind(this, [this] { LoadRecommended(false); }));
    m_BtnFind->OnClick().Set(Bind(this, [this] { search_.Run(Find()); }));
    m_BtnCopyUID->m_TxtUID->SetText(LongToBase32(PlayerController::Instance().PlayerID));
    m_BtnCopyUID->OnClick().Set(Bind(this, [this] {
        MessageBoxView::ShowTips(MessageType::PlayerIDInClipboard);
        Device::SetClipboard(m_BtnCopyUID->m_TxtUID->Text());
    }));
    m_TInput->SetRestrict("[0-9a-zA-Z]+");
    m_TInput->On(EventType::Submit).Set(Bind(this, [this] { search_.Run(Find()); }));
}

void UI_AddFriendsTab::Refresh() {
    LoadRecommended(false);
    InitBtnRefresh();
}

// Without isRefresh this also leaves a search: it goes back to the recommendations and empties the
// input. The list is cleared at once, so the former players aren't shown during the request.
void UI_AddFriendsTab::LoadRecommended(bool isRefresh) {
    if (!isRefresh) {
        m_CtrlResultType->SetSelectedIndex(static_cast<int>(Result::Recommended));
        m_TInput->SetText("");
    }
    Show({});
    const auto show = [this, load = ++load_, isRefresh](const Users& users) {
        if (load == load_) Show(users);
        // Runs for an overtaken reply too, since the button's waiting time doesn't depend on which
        // list is shown.
        if (isRefresh) InitBtnRefresh();
    };
    FriendsController::Instance().RequestRefreshRecommendFriends(isRefresh, Bind(this, show));
}

void UI_AddFriendsTab::InitBtnRefresh() {
    // With 5 seconds left the button is disabled and shows the time; at 0 it can be tapped again.
    const auto show = [this](int64_t secondsLeft) {
        m_BtnRefresh->SetEnabled(secondsLeft == 0);
        m_BtnRefresh->m_CtrlCountdown->SetSelectedIndex(secondsLeft > 0);
        if (secondsLeft > 0)
            UiToolkitExtension::Set(m_BtnRefresh->m_TxtCountdown, TimeFormulateHelper::TimeFormulate1(secondsLeft));
    };
    countdown_ = Countdown::Run(FriendsController::Instance().NextRecommendRefreshTime(), Bind(this, show));
}

// Takes the current number without raising it, so a search that finds nobody leaves a running load
// valid. After a hit the number goes up: with load_ at 4, a recommendation reply still on its way
// holds 4, meets 5 and is dropped. If a new load started during the search, the search result is
// dropped instead.
Task<> UI_AddFriendsTab::Find() {
    const int load = load_;
    const Users found = co_await FriendsController::Instance().SearchPlayers(m_TInput->Text());
    if (found.empty() || load != load_) co_return;
    load_++;
    m_CtrlResultType->SetSelectedIndex(static_cast<int>(Result::Found));
    Show(found);
}

// Taken by value, because AddButton calls this with users_ itself, which is assigned here. Filling
// the rows again decides each button anew.
void UI_AddFriendsTab::Show(Users users) {
    users_ = std::move(users);
    FillList<UI_ComSliceItem>(m_ListFindResult, users_, [this](UI_ComSliceItem& row, const Ref<UserBaseInfo>& user) {
        row.Refresh(user, [this](UI_ComSliceItem& item) { AddButton(item); });
    });
}

void UI_AddFriendsTab::AddButton(UI_ComSliceItem& row) {
    // Copied for the click handler, as the row may show another player by the time of the tap.
    const Ref<UserBaseInfo> user = row.UserInfo();
    FriendsController& friends = FriendsController::Instance();
    if (friends.IsFriend(user->UID)) return;
    const bool isRecommended = m_CtrlResultType->SelectedIndex() == static_cast<int>(Result::Recommended);
    const auto button = row.AddButton<UI_BtnFriendRequest>();
    // A player found by search can be asked again; a recommended one is blocked once marked as
    // asked.
    button->SetEnabled(!isRecommended || !friends.IsRecommendAsked(user->UID));
    button->OnClick().Set(Bind(this, [this, user, isRecommended] {
        const Action refresh = Bind(this, [this] { Show(users_); }); // a friend has no button
        const auto onAsked = [uid = user->UID, isRecommended, refresh] {
            // The mark must come before the refresh, which reads it to disable the button.
            if (isRecommended) FriendsController::Instance().MarkRecommendAsked(uid);
            refresh();
        };
        FriendsController::Instance().TryMakeFriend(user, refresh, true, onAsked);
    }));
}

// --- requests

void UI_FriendRequestsTab::Rfs() {
    FriendsController& friends = FriendsController::Instance();
    const bool hasRequests = friends.HasFriendRequests();
    m_CtrlHasReqs->SetSelectedIndex(hasRequests);
    const auto fill = [](UI_ComRequestItem& row, const Ref<UserBaseInfo>& user) {
        row.m_MainInfo->As<UI_ComUserBaseInfo>()->Refresh(user);
        // This player has asked already, so TryMakeFriend makes the friendship at once instead of
        // sending a request.
        row.m_BtnAccept->OnClick().Set([user] { FriendsController::Instance().TryMakeFriend(user, {}, true); });
        row.m_BtnReject->OnClick().Set([user] { FriendsController::Instance().RejectFriendRequest(user->UID); });
    };
    FillList<UI_ComRequestItem>(m_ListRequests, friends.RequestFriendList(), fill);
    m_BtnClear->SetEnabled(hasRequests);
    m_BtnClear->OnClick().Set([] { FriendsController::Instance().CleanupFriendRequests(); });
    m_BtnAcceptAll->SetTouchable(hasRequests);
    m_BtnAcceptAll->OnClick().Set([] { FriendsController::Instance().AcceptAllFriendRequests(); });
    // Taken from the model at each call, so a tap on the switch that didn't change the model is
    // undone by the next one.
    m_BtnSwitch->SetSelected(friends.HasRejectedFriendRequest());
    m_BtnSwitch->OnClick().Set(
        Bind(this, [this] { FriendsController::Instance().RejectFriendRequestSwitcher(m_BtnSwitch->IsSelected()); }));
}

// --- blocked players

void UI_BlacklistTab::Refresh() {
    const auto& users = FriendsController::Instance().BlacklistList();
    m_CtrlEmpty->SetSelectedIndex(users.empty());
    const auto ask = [](int64_t uid) {
        MessageBoxView::Show(MessageType::RemoveFromBlacklist,
                             [uid] { FriendsController::Instance().RequestRemoveFromBlacklist(uid); });
    };
    FillList<UI_ComSliceItem>(m_ListBlacklist, users, [ask](UI_ComSliceItem& row, const Ref<UserBaseInfo>& user) {
        row.Refresh(user, [&](UI_ComSliceItem& item) {
            // The click handler outlives this call, so it copies ask and the id. The lambda around
            // it may capture by reference, since row.Refresh runs it before returning.
            item.AddButton<UI_BtnDeleteFriend>()->OnClick().Set([ask, uid = user->UID] { ask(uid); });
        });
        // Set after row.Refresh, so that nothing done there overrides it.
        row.m_MainInfo->m_CtrlShowState->SetSelectedIndex(0);
    });
}

} // namespace platform::ui::Social
