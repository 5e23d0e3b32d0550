/*
 * Fills the rows that show one player and the buttons for energy gifts. A row gets its buttons
 * from the caller. Each gift button keeps the friend's id, asks FriendsController for the state on
 * Refresh and again on a tap, and refreshes itself once its request has succeeded.
 */
#include "client/features/social/friends/views/FriendRows.h"

#include "client/features/social/friends/FriendsController.h"
#include "client/session/LogicServerData.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Social {

COMPONENT(UI_ComSliceItem)
COMPONENT(UI_BtnGetEnergy)
COMPONENT(UI_BtnGiveEnergy)
COMPONENT(UI_ComFriendSlot)

using client::FriendsController;
using client::MessageBoxView;
using config::MessageType;

namespace {

// Changes the look alone, with index 1 of the controller for disabled. Taps still arrive, so the
// click handlers check the state again.
template <class Button>
void Dim(Button& button, bool isDisabled) {
    button.m_CtrlDisabled->SetSelectedIndex(isDisabled);
    button.SetGreyed(isDisabled);
}

} // namespace

void UI_ComSliceItem::Refresh(const client::Ref<client::UserBaseInfo>& user,
                              const std::function<void(UI_ComSliceItem&)>& addButtons) {
    m_MainInfo->Refresh(user);
    // Rows are reused, so the buttons of the player shown before must go first. m_MainInfo is
    // filled by then, because addButtons may read the player from the row.
    m_ListFuncBtn->RemoveChildrenToPool();
    addButtons(*this);
}

void UI_BtnGetEnergy::Refresh(int64_t friendID) {
    playerUID_ = friendID;
    Dim(*this, !FriendsController::Instance().CanGetPlayerEnergy(friendID));
    OnClick().Set(base::Bind<&UI_BtnGetEnergy::GetEnergy>(this));
}

void UI_BtnGetEnergy::GetEnergy() {
    FriendsController& friends = FriendsController::Instance();
    if (!friends.CanGetPlayerEnergy(playerUID_)) return;
    // The daily limit doesn't dim the button, so a tap on a waiting gift has to explain why it
    // can't be collected.
    if (!friends.CanGainEnergyToday()) return MessageBoxView::ShowTips(MessageType::TodayCollectEnergyTimesLimit);
    friends.RequestGetEnergyFromFriend(playerUID_, base::Bind(this, [this] { Refresh(playerUID_); }));
}

void UI_BtnGiveEnergy::Refresh(int64_t friendID) {
    playerUID_ = friendID;
    Dim(*this, !FriendsController::Instance().NotSendEnergyToPlayer(friendID));
    OnClick().Set(base::Bind<&UI_BtnGiveEnergy::SendEnergy>(this));
}

void UI_BtnGiveEnergy::SendEnergy() {
    FriendsController& friends = FriendsController::Instance();
    if (!friends.NotSendEnergyToPlayer(playerUID_)) return;
    friends.RequestGiveEnergyToFriend(playerUID_, base::Bind(this, [this] {
                                          Refresh(playerUID_);
                                          MessageBoxView::ShowTips(MessageType::GiveEnergyToFriendSuccess);
                                      }));
}

void UI_ComFriendSlot::Refresh(const client::Ref<client::UserBaseInfo>& user) {
    data_ = user;
    m_Icon->Refresh(*user);
    m_TxtName->SetText(user->Name());
    m_TxtServerName->SetText(client::LogicServerDataHelper::ServerName(user->LogicServerID));
    const auto [state, value] = FriendsController::GetRoundedOnlineState(*user);
    m_CtrlTime->SetSelectedIndex(static_cast<int>(state));
    // Indexed by Presence: Online is 0 and LongAgo is 4, and neither has a number to show. Hours
    // is 2, so a state of 3 hours puts the value 3 into m_TxtTime_2.
    ui::TextField* const texts[] = {nullptr, m_TxtTime, m_TxtTime_2, m_TxtTime_3, nullptr};
    if (ui::TextField* text = texts[static_cast<int>(state)])
        client::UiToolkitExtension::RefreshValue(text, "value", value);
}

} // namespace platform::ui::Social
