/*
 * Switches the private half of the chat between its list, its friends and the open conversation.
 * Each page gets SwitchType as its way to the others, and m_CtrlType holds the only state, which
 * Refresh uses to redraw the visible page alone.
 */
#include "client/features/social/chat/views/PrivateChat.h"

#include "client/features/social/chat/ChatController.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Social {

COMPONENT(UI_ComChat)

using client::ChatController;
using client::PrivateChatType;

void UI_ComChat::OnConstruct() {
    UI_ComChatBase::OnConstruct();
    const SwitchPage switchPage = Bind<&UI_ComChat::SwitchType>(this);
    m_PageRecentMsg->Init(switchPage);
    m_PageCreatChat->Init(switchPage);
    m_PageChat->Init(switchPage);
}

PrivateChatType UI_ComChat::ChatType() const {
    return static_cast<PrivateChatType>(m_CtrlType->SelectedIndex());
}

void UI_ComChat::Refresh() {
    switch (ChatType()) {
    case PrivateChatType::RecentMsg: return m_PageRecentMsg->Refresh();
    case PrivateChatType::CreateChat: return m_PageCreatChat->Refresh();
    case PrivateChatType::Chat: return m_PageChat->Refresh();
    }
}

void UI_ComChat::OnSwtich() {
    ChatController& chat = ChatController::Instance();
    chat.SortRecentChatData();
    // Without conversations the list would be empty, so the player starts with the friends
    // instead.
    SwitchType(chat.RecentChats().empty() ? PrivateChatType::CreateChat : PrivateChatType::RecentMsg);
}

void UI_ComChat::SwitchType(PrivateChatType page) {
    m_CtrlType->SetSelectedIndex(static_cast<int>(page));
    Refresh();
    // Refresh follows only new messages, so a conversation that is entered is moved to its end
    // here.
    if (page == PrivateChatType::Chat) m_PageChat->ScrollToEnd();
}

} // namespace platform::ui::Social
