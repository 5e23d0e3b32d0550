// What the world channel and a private conversation have in common: the list of messages, and the rules for sending.
#pragma once

#include "client/features/social/chat/ChatMsg.h"
#include "platform/ui/List.h"
#include "platform/ui/TextField.h"

#include <functional>

namespace config {
struct ChatSetDefine;
}

namespace client {

// An item that shows a message. Drawing another player's message marks it as read.
class ChatMsgUI {
public:
    virtual ~ChatMsgUI() = default;
    virtual void Refresh(ChatMsg& msg) = 0;
};

class ChatMsgList {
public:
    using Source = std::function<const ChatMessages*()>; // null: none

    // `onDrawn` runs after each message that comes into view.
    void Init(ui::List& list, Source messages, std::function<void()> onDrawn);
    // Shows the newest message, unless the player has scrolled away from the one before.
    void Refresh();
    void ScrollToEnd();

private:
    int Count() const;
    // At least a part of it.
    bool ShowsNewest() const { return list_->LastIndex() >= list_->NumItems(); }
    std::string MsgProvider(int index) const;
    void MsgRenderer(int index, ui::Element* item);

    Maybe<ui::List> list_;
    Source messages_;
    Ref<ChatMsg> newest_;
    std::function<void()> onDrawn_;
};

// Cuts what the player types to the channel's limit.
void LimitInput(ui::TextInput& input, const config::ChatSetDefine& settings);
// Whether the text may be sent now; a tip tells why not.
bool CheckSpeech(std::string_view text, float secondsLeft);

} // namespace client
