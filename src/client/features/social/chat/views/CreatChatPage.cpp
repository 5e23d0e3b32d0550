// The friends with whom the player can start a conversation.
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/views/PrivateChat.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/friends/views/FriendRows.h"
#include "client/ui/common/MessageBoxView.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <tuple>

namespace platform::ui::Social {

COMPONENT(UI_ComCreatChatPage)

using client::ChatController;
using client::PrivateChatType;

void UI_ComCreatChatPage::Init(SwitchPage switchPage) {
    switchPage_ = std::move(switchPage);
    m_BtnCreateChat->OnClick().Set(Bind<&UI_ComCreatChatPage::OnClickBtnCreateChat>(this));
    m_BtnBack2Recent->OnClick().Set(Bind(this, [this] { switchPage_(PrivateChatType::RecentMsg); }));
    m_ListFriend->SetVirtual();
    m_ListFriend->SetItemRenderer(Bind<&UI_ComCreatChatPage::FriendsRenderer>(this));
}

void UI_ComCreatChatPage::Refresh() {
    // The page sorts its own vector, so the controller's order stays as it is, while the players'
    // data is still shared through the Refs.
    friends_ = client::FriendsController::Instance().FriendsList();
    SortFriendList();
    m_CtrlHasFriend->SetSelectedIndex(!friends_.empty());
    m_CtrlHasRecentData->SetSelectedIndex(!ChatController::Instance().RecentChats().empty());
    // This comes last because the rows are drawn from the sorted friends_.
    m_ListFriend->SetNumItems(static_cast<int>(friends_.size()));
}

// Friends who are online come first, by level; then the others, by their last visit.
void UI_ComCreatChatPage::SortFriendList() {
    // The keys sort upwards, so level and time are negated to put the highest first: online at
    // level 50 gives (0, -50, UID), ahead of level 30 with (0, -30, UID), and both are ahead of
    // anyone offline with a leading 1. Equal levels go by the smaller UID. Offline friends with
    // equal times keep the controller's order, which needs the stable sort.
    std::ranges::stable_sort(friends_, {}, [](const Ref<client::UserBaseInfo>& one) {
        return one->IsOnline ? std::tuple(0, int64_t{-one->CharacterLv}, one->UID)
                             : std::tuple(1, -one->LastLoginTimestamp, int64_t{0});
    });
}

void UI_ComCreatChatPage::FriendsRenderer(int index, Element* item) {
    const auto slot = item->As<UI_ComFriendSlot>();
    slot->Refresh(friends_.at(static_cast<size_t>(index)));
    // Compared by UID, so the mark survives a friends list that holds new objects for the same
    // players.
    slot->m_CtrlSelected->SetSelectedIndex(selected_ && selected_->UID == slot->Data()->UID);
    slot->OnClick().Set(Bind(this, [this, self = slot.Get()] {
        // The slot's friend is read at the time of the tap, because the slot may show another one
        // by then.
        selected_ = self->Data();
        // Draws the visible rows again, which also takes the mark off the friend selected before.
        m_ListFriend->RefreshVirtualList();
    }));
}

void UI_ComCreatChatPage::OnClickBtnCreateChat() {
    using client::MessageBoxView;
    if (!selected_) return MessageBoxView::ShowTips(config::MessageType::CreateChatPageSelectedNullFriendInfo);
    if (!selected_->IsUnlockPrivateChat)
        return MessageBoxView::ShowTips(config::MessageType::TargetNeedUnlockPrivateChat);
    ChatController& chat = ChatController::Instance();
    // The order matters: the conversation must exist before it can be looked up, and must be
    // CurChatGuy before the switch, because the chat page draws the one set there.
    chat.CreatePrivateChat(selected_->UID, selected_, true);
    chat.SetCurChatGuy(chat.GetRecentChatDataByPlayerUID(selected_->UID).Get());
    switchPage_(PrivateChatType::Chat);
}

} // namespace platform::ui::Social
