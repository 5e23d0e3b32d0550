/*
 * Shows one player's card and carries out what can be done from it: chat, befriend, block or
 * unblock, open the profile. Show passes the uid as the view's parameter and OnShow reads it back
 * into uid_. Refresh then draws from what ChatController holds for that uid, first at once and
 * again when the requested update has arrived. The button list is rebuilt on each successful
 * Refresh, because it depends on the friend and blacklist state of that moment.
 */
#include "client/features/social/friends/views/PlayerInfoPopupView.h"

#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/friends/views/UserRow.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/session/LogicServerData.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ChatSetDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(PlayerInfoPopupView)

using config::MessageType;
using namespace ui::Social;

void PlayerInfoPopupView::Show(int64_t uid) {
    UIManager::Instance().Show<PlayerInfoPopupView>(uid);
}

void PlayerInfoPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<UI_PlayerInfoPopup>();
    main_->m_Background->OnClick().Set(Bind<&PlayerInfoPopupView::CloseSelf>(this));
}

// uid_ has to be set before Refresh, which looks the player up by it.
void PlayerInfoPopupView::OnShow() {
    uid_ = Param<int64_t>(0);
    Refresh();
    // What is known is as old as the player's last message, or a placeholder whose request was refused.
    ChatController::Instance().RequestUpdatePlayerInfo({uid_}, Shown().Guard([this] { Refresh(); }));
}

// With no info for the uid the card stays as it is, buttons included. The uid is shown in its base
// 32 form, not as a decimal number.
void PlayerInfoPopupView::Refresh() {
    const Ref<UserBaseInfo> user = ChatController::Instance().TryGetPlayerBaseInfo(uid_);
    if (!user) return;
    main_->m_TxtName->SetText(user->Name());
    UiToolkitExtension::RefreshValue(main_->m_TxtServerName, "name",
                                     LogicServerDataHelper::ServerName(user->LogicServerID));
    UiToolkitExtension::RefreshValue(main_->m_TxtUID, "uid", LongToBase32(user->UID));
    main_->m_Icon->Refresh(*user);
    RefreshButtons(user);
}

// Empties the list first, or the buttons would add up, since Refresh runs several times in one
// showing. The items come from a pool, so Set replaces a tap handler left from earlier use. A
// stranger who isn't blocked gets four buttons: chat, add friend, block, profile. A blocked friend
// gets three: chat, unblock, profile. The handlers hold their own reference to the user.
void PlayerInfoPopupView::RefreshButtons(const Ref<UserBaseInfo>& user) {
    const FriendsController& friends = FriendsController::Instance();
    main_->m_ListBtn->RemoveChildrenToPool();
    const auto add = [this](std::string_view url, std::function<void()> action) {
        main_->m_ListBtn->AddItemFromPool(url)->OnClick().Set(Bind(this, std::move(action)));
    };
    add(UI_BtnChatting::URL, [this, user] { StartPrivateChat(user); });
    if (!friends.IsFriend(uid_))
        add(UI_BtnAddFriend::URL, [this, user] {
            FriendsController::Instance().TryMakeFriend(user, Bind<&PlayerInfoPopupView::CloseSelf>(this), true);
        });
    if (friends.IsInBlacklist(uid_))
        add(UI_BtnRemoveBlocked::URL, [this, user] { Unblock(user); });
    else
        add(UI_BtnAddBlocked::URL, [this, user] { Block(user); });
    add(UI_BtnUserInfo::URL, [this] { PlayerInfoView::ShowPlayerInfoView(uid_); });
    main_->m_ListBtn->ResizeToFit();
}

// The tip and the closing wait for the callback of AskToBlock, so the card stays open until then.
// The name is escaped because the tip's text can contain markup.
void PlayerInfoPopupView::Block(const Ref<UserBaseInfo>& user) {
    FriendsController::Instance().AskToBlock(user, Bind(this, [this, user] {
                                                 MessageBoxView::ShowTips(MessageType::AddToBlockListSuccess,
                                                                          ui::EscapeMarkup(user->Name()));
                                                 CloseSelf();
                                             }));
}

// Unlike Block, this keeps the card open and refreshes it, which turns the unblock button into the
// block button.
void PlayerInfoPopupView::Unblock(const Ref<UserBaseInfo>& user) {
    FriendsController::Instance().RequestRemoveFromBlacklist(
        uid_, Bind(this, [this, user] {
            MessageBoxView::ShowTips(MessageType::RemoveFromBlockListSuccess, ui::EscapeMarkup(user->Name()));
            Refresh();
        }));
}

// The player's own right to chat is checked before the other player's. The latter comes from the
// info that the button was built with, so it's as fresh as the last Refresh.
void PlayerInfoPopupView::StartPrivateChat(const Ref<UserBaseInfo>& user) {
    if (!LockGate::Of(*ChatController::PrivateChannelDefine()).TryPass() || !ChatController::IsUnlockChat()) return;
    if (!user->IsUnlockPrivateChat) return MessageBoxView::ShowTips(MessageType::TargetNeedUnlockPrivateChat);
    CloseSelf();
    ChatController::Instance().EnterPrivateChat(uid_, user);
}

} // namespace client
