// The list of conversations.
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/views/PrivateChat.h"
#include "client/features/social/friends/views/UserRow.h"
#include "client/session/LogicServerData.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Root.h"

namespace platform::ui::Social {

COMPONENT(UI_ComRecentChat)
COMPONENT(UI_ComRecentChatPage)

using client::ChatController;

namespace {

constexpr int32_t DeleteText = 46211; // {0}: the other player
constexpr int32_t DeleteYesText = 46212;
constexpr int32_t DeleteNoText = 46213;

} // namespace

// --- a conversation

void UI_ComRecentChat::OnConstruct() {
    UI_ComRecentChatBase::OnConstruct();
    ScrollPane()->SetSnapToItem(true); // either closed or with the whole button in view
}

void UI_ComRecentChat::Refresh(client::RecentChatData& chat) {
    constexpr int32_t MostShown = 99;
    // Compared by address, so drawing the same conversation again leaves its delete button open,
    // and only a row reused for another one slides back.
    if (data_ != &chat) ScrollPane()->ScrollLeft(); // its delete button was opened for another conversation
    data_ = &chat;
    const client::UserBaseInfo& partner = *chat.PlayerInfo;
    const auto& messages = chat.RecentMsg->InnerList;
    // A conversation may exist before its first message, and back() must not be called on an empty
    // list.
    m_ComComment->m_TxtLastMsg->SetText(messages.empty() ? std::string() : messages.back()->Content);
    m_ComComment->m_TxtName->SetText(partner.Name());
    m_ComComment->m_TxtServerName->SetText(client::LogicServerDataHelper::ServerName(partner.LogicServerID));
    m_ComComment->m_Icon->Refresh(partner);
    m_ComComment->m_CtrlHasUnreadMsg->SetSelectedIndex(chat.RecentMsg->HasUnreadMsg());
    m_ComComment->m_ComUnreadMsg->m_TxtNum->SetText(std::to_string(
        std::min(ChatController::Instance().GetPrivateChannelUnReadMsgCountByPlayerID(chat.PlayerUID), MostShown)));
    client::UiToolkitExtension::RefreshTime(m_ComComment->m_TxtTime,
                                            framework::TimeUtility::ToLocalDateTime(chat.LastTimeEdit));
    // Cleared on drawing, so IsNew lasts only until the conversation first comes into view.
    chat.IsNew = false;
}

// --- the list

void UI_ComRecentChatPage::Init(SwitchPage switchPage) {
    switchPage_ = std::move(switchPage);
    m_ListRecentMsg->SetVirtual();
    m_ListRecentMsg->SetItemRenderer(Bind<&UI_ComRecentChatPage::RecentChatRenderer>(this));
    m_ListRecentMsg->OnClickItem().Set(Bind<&UI_ComRecentChatPage::ClickRecentChatItem>(this));
    // With nullptr no row is spared, so scrolling the list closes all of them.
    m_ListRecentMsg->OnScroll().Add(Bind(this, [this] { Close(nullptr, true); }));
    m_BtnCreatChat->OnClick().Set(Bind(this, [this] { switchPage_(client::PrivateChatType::CreateChat); }));
}

void UI_ComRecentChatPage::Refresh() {
    ShowRecentChats(); // as they are stored, since the server may not answer
    // The callback is ShowRecentChats and not Refresh, which would ask for another update after
    // each one.
    ChatController::Instance().CallUpdateRecentChatData(Bind<&UI_ComRecentChatPage::ShowRecentChats>(this));
}

void UI_ComRecentChatPage::ShowRecentChats() {
    m_ListRecentMsg->SetNumItems(static_cast<int>(ChatController::Instance().RecentChats().size()));
}

void UI_ComRecentChatPage::RecentChatRenderer(int index, Element* item) {
    const auto& chats = ChatController::Instance().RecentChats();
    // The list may still ask for a row that existed before a conversation was deleted.
    if (index >= static_cast<int>(chats.size())) return;
    const auto row = item->As<UI_ComRecentChat>();
    // The controller keeps its order the other way round, so it is read from the back: of 5
    // conversations, index 0 shows chats[4] and index 4 shows chats[0].
    row->Refresh(*chats[chats.size() - 1 - static_cast<size_t>(index)]); // the most important one first
    // Touching one row closes the others, so that no more than the touched one stays open.
    row->OnTouchBegin().Set(Bind(this, [this](EventContext& context) { Close(context.Sender().Get(), true); }));
    row->OnTouchEnd().Set(Bind<&UI_ComRecentChatPage::OnItemScrollEnd>(this));
    // A plain pointer is captured because the handler belongs to a part of the row itself. The
    // row's conversation is read on the tap, as the row may have been reused.
    row->m_BtnDelete->OnClick().Set([this, self = row.Get()](EventContext& context) {
        context.StopPropagation(); // not a tap on the conversation
        OnItemDeleteClick(*self);
    });
}

// PosX() is above 0 while a row is slid open, even in part; closed rows are left alone. Only rows
// the virtual list holds at the moment are visited, and one reused for another conversation is
// closed by its own Refresh.
void UI_ComRecentChatPage::Close(const Element* except, bool isAnimated) {
    for (const Ref<Element>& child : m_ListRecentMsg->Children())
        if (const auto row = child->As<UI_ComRecentChat>();
            row && child.Get() != except && row->ScrollPane()->PosX() > 0)
            row->ScrollPane()->ScrollLeft(isAnimated);
}

// A row left open after the touch makes the page listen on the root, so that the next touch
// outside the conversations closes it too. A closed row needs no listener.
void UI_ComRecentChatPage::OnItemScrollEnd(EventContext& context) {
    const auto row = dynamic_cast<UI_ComRecentChat*>(context.Sender().Get());
    if (row && row->ScrollPane()->PosX() > 0)
        Root::Inst().OnTouchBegin().Add(Bind<&UI_ComRecentChatPage::OnRootTouchBegin>(this));
}

// A touch on a conversation returns early and keeps the listener, since a row may still be open
// afterwards. A touch elsewhere closes all rows and ends the listening.
void UI_ComRecentChatPage::OnRootTouchBegin(EventContext& context) {
    for (const Ref<Element>& element : context.Path())
        if (element->As<UI_ComRecentChat>()) return; // it closes the others itself
    Close(nullptr, true);
    Root::Inst().OnTouchBegin().Remove(Bind<&UI_ComRecentChatPage::OnRootTouchBegin>(this));
}

// The messages are kept on this device only, so they would be gone for good.
void UI_ComRecentChatPage::OnItemDeleteClick(UI_ComRecentChat& row) {
    using framework::LocalizedStr;
    row.ScrollPane()->ScrollLeft();
    const client::RecentChatData& chat = *row.Data();
    // Only the partner's id is captured, and the conversation is looked up again on the answer. If
    // it is gone by then, nothing is deleted.
    const auto remove = [partner = chat.PlayerUID] {
        ChatController& chats = ChatController::Instance();
        if (const auto current = chats.GetRecentChatDataByPlayerUID(partner)) chats.DeletePrivateChat(*current);
    };
    // The subscription is kept in question_ until the page ends or the next question replaces it.
    question_ = client::MessageBoxView::ShowWhile(
        {.content = framework::LocalizedFormatStr(DeleteText, EscapeMarkup(chat.PlayerInfo->Name())),
         .onYes = remove,
         .yesTitle = LocalizedStr(DeleteYesText),
         .noTitle = LocalizedStr(DeleteNoText)});
}

void UI_ComRecentChatPage::ClickRecentChatItem(EventContext& context) {
    const auto row = context.Data<UI_ComRecentChat>();
    if (!row) return;
    // A tap on a row that is slid open only closes it; the conversation opens with the next tap.
    if (row->ScrollPane()->PosX() > 0) return row->ScrollPane()->ScrollLeft(true);
    // Must come before the switch, because the chat page draws and scrolls the conversation set
    // here.
    ChatController::Instance().SetCurChatGuy(row->Data().Get());
    switchPage_(client::PrivateChatType::Chat);
}

} // namespace platform::ui::Social
