/*
 * Shows the world channel or the private conversations in one window and passes redraws to
 * whichever is loaded. The selected page of m_CtrlType is the only record of which half is open,
 * and the loader follows it, so it has to be set before WorldChannel() or PrivateChannel() is
 * used. Tabs come in through SwitchTo, commands through OpenPrivatePage or Refresh, and these
 * paths end by updating the red dot. OnShow opens the database first, because everything drawn
 * after it reads from the chat's data.
 */
#include "client/features/social/chat/views/ChatMainView.h"

#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/ChatEvents.h"
#include "client/features/social/chat/views/PrivateChat.h"
#include "client/features/social/chat/views/WorldChannel.h"
#include "client/features/social/community/CommunityController.h"
#include "config/records/ChatSetDefine.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(ChatMainView, UICMD::StartPrivateChat, UICMD::RefreshChatView, UICMD::BackToRecentChatList)

void ChatMainView::Show() {
    UIManager::Instance().Show<ChatMainView>(ChatViewType::World);
}

void ChatMainView::Show(PrivateChatType page) {
    if (!ChatController::IsUnlockChat()) return Show();
    UIManager::Instance().Show<ChatMainView>(ChatViewType::Private, page);
}

void ChatMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Social::UI_ChatMainView>();
    main_->m_BtnClose->OnClick().Set(Bind<&ChatMainView::CloseSelf>(this));
    main_->m_BtnWorld->SetChangeStateOnClick(false); // the tabs follow the page
    main_->m_BtnPrivateChat->SetChangeStateOnClick(false);
    main_->m_BtnWorld->OnClick().Set(Bind(this, [this] { SwitchTo(ChatViewType::World); }));
    main_->m_BtnPrivateChat->OnClick().Set(Bind(this, [this] {
        // Without a settings record, or when the gate doesn't let the player pass, the page stays
        // as it is. The tab doesn't change its own state, so it doesn't look selected either.
        const auto settings = ChatController::PrivateChannelDefine();
        if (settings && LockGate::Of(*settings).TryPass()) SwitchTo(ChatViewType::Private);
    }));
}

void ChatMainView::OnShow() {
    ChatController::Instance().InitDatabase();
    main_->m_CtrlType->SetSelectedIndex(static_cast<int>(Param<ChatViewType>(0)));
    // Only the private overload of Show passes a second parameter, so it may be read only after
    // the type is known.
    if (Type() == ChatViewType::Private) PrivateChannel()->SwitchType(Param<PrivateChatType>(1));
    Refresh();
    RefreshCommunity();
}

void ChatMainView::OnHide() {
    ChatController::Instance().RequestSyncPrivateChannel();
}

void ChatMainView::OnCmd(const ViewCmd& cmd) {
    // The partner must have been set as CurChatGuy before this command is sent, because the
    // conversation's page draws nothing without one.
    if (cmd.Cmd == UICMD::StartPrivateChat) OpenPrivatePage(PrivateChatType::Chat);
    if (cmd.Cmd == UICMD::BackToRecentChatList) OpenPrivatePage(PrivateChatType::RecentMsg);
    if (cmd.Cmd == UICMD::RefreshChatView) Refresh();
}

ChatViewType ChatMainView::Type() const {
    return static_cast<ChatViewType>(main_->m_CtrlType->SelectedIndex());
}

Maybe<ui::Social::UI_ComWorldChannel> ChatMainView::WorldChannel() const {
    return main_->m_LoaderType->Content<ui::Social::UI_ComWorldChannel>();
}

Maybe<ui::Social::UI_ComChat> ChatMainView::PrivateChannel() const {
    return main_->m_LoaderType->Content<ui::Social::UI_ComChat>();
}

void ChatMainView::SwitchTo(ChatViewType type) {
    // A tap on the tab that is already open only redraws it. Going through OnSwtich would throw
    // the player out of an open conversation and back to the list.
    if (type == Type()) return Refresh();
    main_->m_CtrlType->SetSelectedIndex(static_cast<int>(type)); // loads the other component
    if (type == ChatViewType::Private)
        PrivateChannel()->OnSwtich();
    else
        WorldChannel()->OnSwitch();
    RefreshRedDot();
}

void ChatMainView::OpenPrivatePage(PrivateChatType page) {
    main_->m_CtrlType->SetSelectedIndex(static_cast<int>(ChatViewType::Private));
    PrivateChannel()->SwitchType(page);
    RefreshRedDot();
}

void ChatMainView::Refresh() {
    main_->m_CtrlChatServerOffline->SetSelectedIndex(!ChatController::Instance().InitSuccess());
    if (Type() == ChatViewType::Private)
        PrivateChannel()->Refresh();
    else
        WorldChannel()->Refresh();
    RefreshRedDot();
}

void ChatMainView::RefreshRedDot() {
    constexpr int32_t MostShown = 99;
    const ChatController& chat = ChatController::Instance();
    // On the private page the dot stays off whatever is unread, so this must run after m_CtrlType
    // has changed.
    const bool isShown = Type() == ChatViewType::World && chat.PrivateChannelHasUnreadMsg();
    main_->m_BtnPrivateChat->m_CtrlRedDot->SetSelectedIndex(isShown);
    // The number is capped: 250 unread messages show as 99.
    main_->m_BtnPrivateChat->m_RedDot->m_TxtNum->SetText(
        std::to_string(std::min(chat.PrivateChannelUnreadMsgCount(), MostShown)));
}

void ChatMainView::RefreshCommunity() {
    const auto group = CommunityController::Instance().TryGetCommunityEntry(CommunityType::QQGroup);
    main_->m_CtrlShowQQ->SetSelectedIndex(group.has_value());
    // The handler keeps its own copy of the entry, since `group` ends with this method.
    if (group) main_->m_QQButton->OnClick().Set([entry = *group] { entry.Open(); });
}

} // namespace client
