// The chat's window: the world channel, or the private conversations.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Social {
class UI_ChatMainView;
class UI_ComChat;
class UI_ComWorldChannel;
} // namespace platform::ui::Social

namespace client {

enum class ChatViewType : int32_t { World, Private };
// The pages of the private conversations: the list, starting one, and the open one.
enum class PrivateChatType : int32_t { RecentMsg, CreateChat, Chat };

class ChatMainView final : public FGUIBase {
public:
    static void Show();
    // Opens the world channel while the chat is switched off.
    static void Show(PrivateChatType page);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    ChatViewType Type() const;
    // Null while the other one is shown.
    Maybe<ui::Social::UI_ComWorldChannel> WorldChannel() const;
    Maybe<ui::Social::UI_ComChat> PrivateChannel() const;

    void SwitchTo(ChatViewType type);
    void OpenPrivatePage(PrivateChatType page);
    void Refresh();
    void RefreshRedDot();
    void RefreshCommunity();

    Maybe<ui::Social::UI_ChatMainView> main_;
};

} // namespace client
