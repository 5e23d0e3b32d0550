// The items that show a message: type 1 in the world channel, with its sender, and type 2 in private conversations.
#include "client/features/progress/character/CharacterController.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/views/ChatMsgList.h"
#include "client/features/social/friends/views/PlayerInfoPopupView.h"
#include "client/features/social/friends/views/UserRow.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/session/LogicServerData.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Social {

using client::ChatController;
using client::ChatMsg;
using client::ChatMsgSendState;

namespace {

// Today's messages show the time of day, yesterday's say so, and older ones show their date.
enum class MsgAge { LessThanADay, PreviousDay, Older };

// The first test covers a span of 24 hours, the second compares whole days counted from the epoch.
// With now at day 10.5, a message from day 9.8 is LessThanADay, one from day 9.2 is PreviousDay
// (10 - 9 = 1), and one from day 8.9 is Older (10 - 8 = 2). A send time ahead of the clock gives a
// negative difference and counts as LessThanADay.
MsgAge AgeOf(int64_t sendTime) {
    constexpr int64_t Day = framework::TimeUtility::DaySeconds;
    const int64_t now = ChatController::CurrentTime();
    if (now - sendTime < Day) return MsgAge::LessThanADay;
    return now / Day - sendTime / Day == 1 ? MsgAge::PreviousDay : MsgAge::Older;
}

// The part shared by the four items that show a player's message. Base supplies the text fields
// and controllers; they depend on the template parameter, so they can only be reached through
// `this->`.
template <class Base>
class MsgItem : public Base, public client::ChatMsgUI {
protected:
    void RefreshText(const ChatMsg& msg) {
        this->m_TxtContent->SetAutoSize(TextAutoSize::Both);
        this->m_TxtContent->SetMaxWidth(static_cast<float>(client::ARPGBasicConfig::Instance().ChatMsgMaxWidth));
        this->m_TxtContent->SetText(msg.Content);
        UpdateTime(msg.SendTime);
    }

private:
    void UpdateTime(int64_t sendTime) {
        const MsgAge age = AgeOf(sendTime);
        // The value of MsgAge is both the controller's page and the index into `texts`, so the
        // three orders must agree: PreviousDay is 1, which selects page 1 and fills m_TxtTime_2.
        // The other two fields keep their old text.
        this->m_CtrlTime->SetSelectedIndex(static_cast<int>(age));
        TextField* const texts[] = {this->m_TxtTime, this->m_TxtTime_2, this->m_TxtTime_3};
        client::UiToolkitExtension::RefreshTime(texts[static_cast<int>(age)],
                                                framework::TimeUtility::ToLocalDateTime(sendTime));
    }
};

} // namespace

class UI_ComSelfMsgType1 final : public MsgItem<UI_ComSelfMsgType1Base> {
public:
    void Refresh(ChatMsg& msg) override {
        // The player's own name and icon come from the current profile, not from msg.PlayerInfo.
        const auto player = client::CharacterController::Instance().GetPlayerUserInfo();
        m_Icon->Refresh(*player);
        m_TxtName->SetText(player->Name());
        RefreshText(msg);
        m_CtrlSendSuccess->SetSelectedIndex(!msg.SendSuccess);
        ChatController::Instance().ReadWorldChatMsg(msg); // the server may send it back
    }
};
COMPONENT(UI_ComSelfMsgType1)

class UI_ComOtherMsgType1 final : public MsgItem<UI_ComOtherMsgType1Base> {
public:
    void Refresh(ChatMsg& msg) override {
        // A world message from another player must carry its sender's info, as it is used here
        // without a check.
        const client::UserBaseInfo& sender = *msg.PlayerInfo;
        m_Icon->Refresh(sender);
        // Items are reused while scrolling, so the handler is replaced each time and captures only
        // the id of the sender now shown.
        m_Icon->OnClick().Set([uid = sender.UID] { client::PlayerInfoPopupView::Show(uid); });
        m_TxtName->SetText(sender.Name());
        m_TxtServerName->SetText(client::LogicServerDataHelper::ServerName(sender.LogicServerID));
        RefreshText(msg);
        ChatController::Instance().ReadWorldChatMsg(msg);
    }
};
COMPONENT(UI_ComOtherMsgType1)

class UI_ComSelfMsgType2 final : public MsgItem<UI_ComSelfMsgType2Base> {
public:
    void Refresh(ChatMsg& msg) override {
        RefreshText(msg);
        m_CtrlSendState->SetSelectedIndex(GetSendState(msg.State));
    }

private:
    static int GetSendState(ChatMsgSendState state) {
        // The pages are 2 for Waiting, 1 for Failure and 0 for the rest; they don't follow from
        // the enum's values, so a new state needs its own line here.
        if (state == ChatMsgSendState::Waiting) return 2;
        return state == ChatMsgSendState::Failure ? 1 : 0;
    }
};
COMPONENT(UI_ComSelfMsgType2)

class UI_ComOtherMsgType2 final : public MsgItem<UI_ComOtherMsgType2Base> {
public:
    void Refresh(ChatMsg& msg) override {
        RefreshText(msg);
        ChatController& chat = ChatController::Instance();
        // The partner's id is taken from the open conversation. With none open, the message is
        // drawn but not marked as read.
        if (const auto open = chat.CurChatGuy()) chat.ReadPrivateChatMsg(open->PlayerUID, msg);
    }
};
COMPONENT(UI_ComOtherMsgType2)

class UI_ComSystemMsg final : public UI_ComSystemMsgBase, public client::ChatMsgUI {
public:
    // Shows the text alone, without time or sender, and leaves the read state as it is.
    void Refresh(ChatMsg& msg) override { m_TxtContent->SetText(msg.Content); }
};
COMPONENT(UI_ComSystemMsg)

} // namespace platform::ui::Social
