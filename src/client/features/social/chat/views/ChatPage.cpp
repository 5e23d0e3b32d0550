// A conversation with one player.
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/ChatEvents.h"
#include "client/features/social/chat/views/PrivateChat.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/friends/views/UserRow.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/session/LogicServerData.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ChatSetDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Social {

COMPONENT(UI_ComChatPage)

using client::ChatController;
using client::FriendsController;
using client::MessageBoxView;
using client::UiToolkitExtension::RefreshValue;
using config::MessageType;

// Wires the page once for all conversations. The handlers ask for CurChatGuy when they run, so
// nothing needs wiring again when another conversation is opened.
void UI_ComChatPage::Init(SwitchPage switchPage) {
    switchPage_ = std::move(switchPage);
    messages_.Init(
        *m_ListMsg,
        []() -> const client::ChatMessages* {
            const auto open = ChatController::Instance().CurChatGuy();
            // Null stands for no open conversation, which the list treats as having no messages.
            return open ? &open->RecentMsg->InnerList : nullptr;
        },
        [this] { RefreshUnread(); });
    m_BtnBack->OnClick().Set(Bind(this, [this] { switchPage_(client::PrivateChatType::RecentMsg); }));
    m_BtnSend->OnClick().Set(Bind<&UI_ComChatPage::RequestSendPrivateChat>(this));
    m_BtnUnreadMsg->OnClick().Set(Bind(this, [this] {
        ChatController& chat = ChatController::Instance();
        // Only messages that are drawn get marked one by one, and the jump to the end skips those
        // in between, so all are marked here first. Refresh then finds none unread.
        chat.ReadPrivateChatAllMsgByPlayerID(chat.CurChatGuy()->PlayerUID);
        ScrollToEnd();
        Refresh();
    }));
    TextInput& input = *m_TextInputer->m_TextInputer;
    if (const auto settings = ChatController::PrivateChannelDefine()) client::LimitInput(input, *settings);
    input.On(EventType::Submit).Set(Bind<&UI_ComChatPage::RequestSendPrivateChat>(this));
    m_BtnDelete->OnClick().Set(Bind<&UI_ComChatPage::AskToBlock>(this));
}

void UI_ComChatPage::Refresh() {
    // The methods called below use CurChatGuy without a check. Refresh is also handed out as a
    // callback, and may run when the conversation is no longer open.
    if (!ChatController::Instance().CurChatGuy()) return;
    messages_.Refresh();
    RefreshUnread();
    RefreshPlayerInfo();
}

// Needs an open conversation. The callback is the whole Refresh, so it passes through this lookup
// again.
Ref<client::UserBaseInfo> UI_ComChatPage::TargetInfo() {
    ChatController& chat = ChatController::Instance();
    return chat.TryGetPlayerBaseInfo(chat.CurChatGuy()->PlayerUID, Bind<&UI_ComChatPage::Refresh>(this));
}

// Runs on each Refresh and also after each message the list draws, because drawing one may lower
// the count.
void UI_ComChatPage::RefreshUnread() {
    const ChatController& chat = ChatController::Instance();
    const int64_t partner = chat.CurChatGuy()->PlayerUID;
    const int32_t unread = chat.GetPrivateChannelUnReadMsgCountByPlayerID(partner);
    m_CtrlUnReadMsg->SetSelectedIndex(unread > 0);
    RefreshValue(m_BtnUnreadMsg->m_TxtMsgCount, "count", unread);
    // The back button counts the other conversations only, as the open one has its own button for
    // unread messages.
    const int32_t others = chat.GetPrivateChannelUnReadMsgCountExcludePlayerID(partner);
    m_BtnBack->m_CtrlHasUnreadMsg->SetSelectedIndex(others > 0);
    m_BtnBack->m_UnreadMsg->m_TxtNum->SetText(std::to_string(others));
}

void UI_ComChatPage::RefreshPlayerInfo() {
    const Ref<client::UserBaseInfo> player = TargetInfo();
    m_Icon->Refresh(*player);
    m_Icon->OnClick().Set([uid = player->UID] { client::PlayerInfoView::ShowPlayerInfoView(uid); });
    m_TxtChatName->SetText(player->Name());
    m_TxtServerName->SetText(client::LogicServerDataHelper::ServerName(player->LogicServerID));
    RefreshOnlineTime(*player);
    RefreshBtn(player);
}

void UI_ComChatPage::RefreshOnlineTime(const client::UserBaseInfo& player) {
    const auto [state, value] = FriendsController::GetRoundedOnlineState(player);
    // Moves each state down by one page and wraps the first around: state 0 becomes page 4, state
    // 1 page 0, and state 4 page 3.
    const int page = (static_cast<int>(state) + 4) % 5; // here the last page is for those who are online
    m_CtrlTime->SetSelectedIndex(page);
    // Pages 3 and 4 have no number to fill in, hence the null entries.
    TextField* const counted[] = {m_TxtOnlineTime, m_TxtOnlineTime_2, m_TxtOnlineTime_3, nullptr, nullptr};
    if (counted[page]) RefreshValue(counted[page], "value", value);
}

void UI_ComChatPage::RefreshBtn(const Ref<client::UserBaseInfo>& player) {
    m_CtrlIsFriend->SetSelectedIndex(!FriendsController::Instance().IsFriend(player->UID));
    // The handlers capture `player` by value, so the request goes to the player named in the
    // question even if another conversation is opened before the answer.
    m_BtnAddFriend->OnClick().Set(Bind(this, [this, player] {
        const Action befriend = Bind(this, [this, player] {
            FriendsController::Instance().TryMakeFriend(player, Bind<&UI_ComChatPage::Refresh>(this), true);
        });
        // Markup characters in the name are escaped, so that they show as plain text in the
        // message.
        MessageBoxView::Show(MessageType::ChatViewSelectAddFriend, befriend, {}, EscapeMarkup(player->Name()));
    }));
}

void UI_ComChatPage::AskToBlock() {
    const Ref<client::UserBaseInfo> player = TargetInfo();
    // Holding the conversation itself makes `leave` delete the one the question was asked about,
    // whatever CurChatGuy is by then.
    const Ref<client::RecentChatData> chat = ChatController::Instance().CurChatGuy().Get();
    const Action leave = [chat] {
        ChatController::Instance().DeletePrivateChat(*chat);
        // Sent after the deletion, so that the list is drawn without this conversation.
        // ChatMainView handles the command, and `leave` needs nothing from this page.
        ChatController::Instance().SendCmd(framework::UICMD::BackToRecentChatList);
    };
    FriendsController::Instance().AskToBlock(player, leave);
}

void UI_ComChatPage::RequestSendPrivateChat() {
    ChatController& chat = ChatController::Instance();
    TextInput& input = *m_TextInputer->m_TextInputer;
    const std::string text = input.Text();
    // Checked before the input is cleared, so that a refused text stays there for another try.
    if (!chat.CurChatGuy() || !client::CheckSpeech(text, chat.CastPrivateMsgInterval())) return;
    input.Clear();
    chat.RequestSendPrivateMsg(
        chat.CurChatGuy()->PlayerUID, text, Bind(this, [this] {
            // The player's own message is shown even after scrolling away, which Refresh alone
            // wouldn't do. ScrollToEnd updates the item count itself, so it needn't wait for the
            // Refresh below.
            ScrollToEnd();
            ChatController::Instance().CallUpdateRecentChatData(Bind<&UI_ComChatPage::Refresh>(this));
        }));
}

} // namespace platform::ui::Social
