/*
 * Draws the messages of a channel in a virtual list, and holds the checks that come before sending
 * one. Init stores the source and hooks up MsgProvider, which picks the kind of item, and
 * MsgRenderer, which fills it. The source is asked again on each use, so one list can serve
 * changing conversations, and the callbacks check their index against what it returns at that
 * moment. The other methods of ChatMsgList need Init to have run.
 */
#include "client/features/social/chat/views/ChatMsgList.h"

#include "base/Utf8.h"
#include "client/features/social/chat/ChatController.h"
#include "client/services/GameFunctionController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/ChatSetDefine.h"
#include "ui/Social.h"

#include <algorithm>
#include <cmath>

namespace client {

void ChatMsgList::Init(ui::List& list, Source messages, std::function<void()> onDrawn) {
    list_ = &list;
    messages_ = std::move(messages);
    onDrawn_ = std::move(onDrawn);
    // The list's callbacks hold `this`, so this object must stay at its address for as long as the
    // list may call them.
    list.SetItemProvider([this](int index) { return MsgProvider(index); });
    list.SetItemRenderer([this](int index, ui::Element* item) { MsgRenderer(index, item); });
    list.SetVirtual();
    // What stands below it may only get its height after the list was scrolled.
    list.OnSizeChanged().Set([this] {
        if (ShowsNewest()) ScrollToEnd();
    });
}

int ChatMsgList::Count() const {
    const ChatMessages* messages = messages_();
    return messages ? static_cast<int>(messages->size()) : 0;
}

void ChatMsgList::Refresh() {
    const int count = Count();
    // The newest message tells, not the number: a full channel drops an old message for each new one.
    const Ref<ChatMsg> newest = count > 0 ? messages_()->back() : nullptr;
    // Messages are compared by address, so a change within the newest one doesn't count as a new
    // message.
    const bool isNew = newest != std::exchange(newest_, newest);
    // ShowsNewest() looks at the list's item count, so it must be asked before SetNumItems changes
    // that.
    const bool follows = isNew && ShowsNewest();
    list_->SetNumItems(count);
    if (follows) ScrollToEnd();
}

void ChatMsgList::ScrollToEnd() {
    // The source may have grown since the last Refresh, so the count is brought up to date before
    // scrolling to its last item.
    list_->SetNumItems(Count());
    list_->ScrollToView(Count() - 1);
}

std::string ChatMsgList::MsgProvider(int index) const {
    using namespace ui::Social;
    if (index >= Count()) return {};
    const ChatMsg& msg = *(*messages_())[static_cast<size_t>(index)];
    if (msg.Type == ChatMsgType::System) return std::string(UI_ComSystemMsgBase::URL);
    if (msg.Type == ChatMsgType::World)
        return std::string(msg.IsSelf ? UI_ComSelfMsgType1Base::URL : UI_ComOtherMsgType1Base::URL);
    // Whatever is neither System nor World is drawn as a private message.
    return std::string(msg.IsSelf ? UI_ComSelfMsgType2Base::URL : UI_ComOtherMsgType2Base::URL);
}

void ChatMsgList::MsgRenderer(int index, ui::Element* item) {
    if (index >= Count()) return;
    // The copied Ref keeps the message alive while it is drawn, even if it leaves the channel
    // meanwhile.
    const Ref<ChatMsg> msg = (*messages_())[static_cast<size_t>(index)];
    if (auto* view = dynamic_cast<ChatMsgUI*>(item)) view->Refresh(*msg);
    // This comes after Refresh, which may have marked the message as read, so that a handler
    // counting unread messages gets the new number.
    onDrawn_();
}

void LimitInput(ui::TextInput& input, const config::ChatSetDefine& settings) {
    // Each letter is turned into its UTF-8 bytes and weighed by GetStringByteCount, so ContentNum
    // limits that sum and not the number of letters.
    input.SetMaxLength(settings.ContentNum, [](char32_t letter) {
        std::string bytes;
        AppendLetter(bytes, letter);
        return ChatController::GetStringByteCount(bytes);
    });
}

// Only the first rule that fails gives a tip: the function being disabled, then empty text, then
// the interval. The wait is rounded up, so 4.2 seconds show as 5 and 0.3 as 1.
bool CheckSpeech(std::string_view text, float secondsLeft) {
    using config::MessageType;
    if (GameFunctionController::Instance().IsFunctionDisable(DisableType::OpinionEntry))
        MessageBoxView::ShowTips(MessageType::GameFunctionInactive);
    else if (text.empty())
        MessageBoxView::ShowTips(MessageType::SendChatMsgEmpty);
    else if (secondsLeft > 0)
        MessageBoxView::ShowTips(MessageType::SendChatMsgInterval,
                                 std::max(1, static_cast<int32_t>(std::ceil(secondsLeft))));
    else
        return true;
    return false;
}

} // namespace client
