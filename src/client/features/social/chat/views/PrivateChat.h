// The private half of the chat's window: the list of conversations, the friends to start one with, and the open one.
#pragma once

#include "client/features/social/chat/views/ChatMainView.h"
#include "client/features/social/chat/views/ChatMsgList.h"
#include "ui/Social.h"

namespace client {
class RecentChatData;
}

namespace platform::ui::Social {

using SwitchPage = client::Delegate<void(client::PrivateChatType)>;

// A conversation in the list. It slides to the left over its delete button.
class UI_ComRecentChat : public UI_ComRecentChatBase {
public:
    void Refresh(client::RecentChatData& chat);
    const Ref<client::RecentChatData>& Data() const { return data_; }

protected:
    void OnConstruct() override;

private:
    Ref<client::RecentChatData> data_;
};

class UI_ComRecentChatPage : public UI_ComRecentChatPageBase {
public:
    void Init(SwitchPage switchPage);
    void Refresh();

private:
    void ShowRecentChats();
    void RecentChatRenderer(int index, Element* item);
    // Slides all conversations back but this one.
    void Close(const Element* except, bool isAnimated);
    void OnItemScrollEnd(EventContext& context);
    void OnRootTouchBegin(EventContext& context);
    void OnItemDeleteClick(UI_ComRecentChat& row);
    void ClickRecentChatItem(EventContext& context);

    SwitchPage switchPage_;
    base::Subscription question_; // whether a conversation is to be deleted
};

class UI_ComCreatChatPage : public UI_ComCreatChatPageBase {
public:
    void Init(SwitchPage switchPage);
    void Refresh();

private:
    void SortFriendList();
    void FriendsRenderer(int index, Element* item);
    void OnClickBtnCreateChat();

    SwitchPage switchPage_;
    std::vector<Ref<client::UserBaseInfo>> friends_;
    Ref<client::UserBaseInfo> selected_;
};

// The conversation that ChatController::CurChatGuy names.
class UI_ComChatPage : public UI_ComChatPageBase {
public:
    void Init(SwitchPage switchPage);
    void Refresh();
    void ScrollToEnd() { messages_.ScrollToEnd(); }

private:
    Ref<client::UserBaseInfo> TargetInfo();
    void RefreshUnread();
    void RefreshPlayerInfo();
    void RefreshOnlineTime(const client::UserBaseInfo& player);
    void RefreshBtn(const Ref<client::UserBaseInfo>& player);
    void AskToBlock();
    void RequestSendPrivateChat();

    SwitchPage switchPage_;
    client::ChatMsgList messages_;
};

class UI_ComChat : public UI_ComChatBase {
public:
    void Refresh();
    // The player has changed from the world channel.
    void OnSwtich();
    void SwitchType(client::PrivateChatType page);

protected:
    void OnConstruct() override;

private:
    client::PrivateChatType ChatType() const;
};

} // namespace platform::ui::Social
