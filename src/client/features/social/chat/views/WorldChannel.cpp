/*
 * Shows the world channel's messages, sends the player's own, and lets the player key in another
 * channel's number. UI_ComWorldChannel wires the controls once in OnConstruct and takes its data
 * from ChatController whenever it is refreshed. While the keypad is open, the number lives in
 * curInputChannel_ and the text field merely mirrors it: the pad's keys change the number, then
 * UpdateText writes it out. Confirming sends the number to ChatController, and
 * UI_ComChannelInput::OnSwitchWorldChannel closes the pad when the switch completes.
 */
#include "client/features/social/chat/views/WorldChannel.h"

#include "base/EngineLog.h"
#include "base/ParseNumber.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/ChatEvents.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/IllegalWordDetection.h"
#include "config/records/ChatSetDefine.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Root.h"

namespace platform::ui::Social {

COMPONENT(UI_BtnNumber)
COMPONENT(UI_ChannelInputPopup)
COMPONENT(UI_ComChannelInput)
COMPONENT(UI_ComWorldChannel)

using client::ChatController;
using client::MessageBoxView;
using client::UiToolkitExtension::RefreshValue;
using client::UiToolkitExtension::RefreshValues;
using config::MessageType;

namespace {

// Zero means that nothing is keyed yet, so it becomes an empty text and not "0".
std::string Keyed(int32_t number) {
    return number > 0 ? std::to_string(number) : std::string();
}

} // namespace

// --- the page

void UI_ComWorldChannel::OnConstruct() {
    UI_ComWorldChannelBase::OnConstruct();
    // The list gets a getter for the messages, and a callback through which it can have the unread
    // button brought up to date.
    messages_.Init(
        *m_ListMsg, [] { return &ChatController::Instance().GetWorldChannelMsg(); }, [this] { RefreshUnread(); });
    m_BtnUnReadMsg->OnClick().Set(Bind<&UI_ComWorldChannel::ReadAll>(this));
    m_BtnSend->OnClick().Set(Bind<&UI_ComWorldChannel::OnBtnSendClick>(this));
    TextInput& input = *m_ComTextInput->m_TextInputer;
    // Without settings for the channel, the field keeps the limits it already has.
    if (const auto settings = ChatController::WorldChannelDefine()) client::LimitInput(input, *settings);
    input.On(EventType::Submit).Set(Bind<&UI_ComWorldChannel::OnBtnSendClick>(this));
    m_BtnChannelInput->OnClick().Set(Bind<&UI_ComWorldChannel::OnBtnChannelInputerClick>(this));
    m_BtnChannelInput->m_TextInputer->On(EventType::Submit)
        .Set(Bind<&UI_ComWorldChannel::OnClickChannelInputerConfirmButton>(this));
    // The pad's confirm key and the field's Submit event share one handler, so both ways of
    // confirming pass the same checks.
    m_BtnChannelInput->m_KeyBoard->Init([this](int32_t number) { OnClickChannelInputerNumberButton(number); },
                                        Bind<&UI_ComWorldChannel::OnClickChannelInputerBackspaceButton>(this),
                                        Bind<&UI_ComWorldChannel::OnClickChannelInputerConfirmButton>(this));
}

void UI_ComWorldChannel::Refresh() {
    messages_.Refresh();
    RefreshUnread();
    CheckIsUnlockWorldChannel();
    m_BtnChannelInput->Refresh();
}

// Marking as read comes before Refresh, which reads the unread count again; in the other order the
// button would still show the old count.
void UI_ComWorldChannel::ReadAll() {
    ChatController::Instance().ReadAllWorldChannelMsg();
    messages_.ScrollToEnd();
    Refresh();
}

void UI_ComWorldChannel::RefreshUnread() {
    const ChatController& chat = ChatController::Instance();
    // The bool serves as the page index: 0 without unread messages, 1 with some.
    m_CtrlUnReadMsg->SetSelectedIndex(chat.WorldChannelHasUnreadMsg());
    RefreshValue(m_BtnUnReadMsg->m_TxtMsgCount, "count", chat.WorldChannelUnReadMsgCount());
}

void UI_ComWorldChannel::CheckIsUnlockWorldChannel() {
    const auto settings = ChatController::WorldChannelDefine();
    const auto gate = settings ? client::LockGate::Of(*settings) : client::LockGate();
    m_TxtLock->SetText(gate.LockedText());
    // Without settings the page counts as locked, whatever the default gate answers, so the index
    // is 0.
    m_CtrlUnlockSend->SetSelectedIndex(settings && gate.IsOpen());
}

void UI_ComWorldChannel::OnBtnSendClick() {
    ChatController& chat = ChatController::Instance();
    TextInput& input = *m_ComTextInput->m_TextInputer;
    // A copy is needed, because the field is cleared before the text is handed to the request.
    const std::string text = input.Text();
    // The interval and the text are checked before the illegal words. If either check refuses, the
    // field keeps its text and the player can edit it.
    if (!client::CheckSpeech(text, chat.CastWorldMsgInterval())) return;
    if (!client::IllegalWordDetection::DetectIllegalWords(text).empty())
        return MessageBoxView::ShowTips(MessageType::SendChatMsgIllegalWordDetected);
    input.Clear();
    // The view scrolls to the end once the request completes, so that the player's own message
    // comes into sight.
    chat.RequestCastWorldMsg(text, Bind(this, [this] {
                                 messages_.ScrollToEnd();
                                 Refresh();
                             }));
}

// --- the keypad

void UI_ComWorldChannel::OnBtnChannelInputerClick() {
    // A tap while the pad is open must change nothing: opening again would drop the digits keyed
    // so far and add the root's click handler a second time.
    if (m_BtnChannelInput->m_CtrlShowKeyBoard->SelectedIndex() == 1) return;
    TextInput& field = *m_BtnChannelInput->m_TextInputer;
    // A tap outside closes the pad without resetting the number, so what was left then is dropped
    // here. This precedes the clearing of the field, whose change handler would write the number
    // back.
    curInputChannel_ = 0;
    field.Clear();
    m_BtnChannelInput->m_CtrlShowKeyBoard->SetSelectedIndex(1);
    field.RequestFocus();
    field.On(EventType::FocusOut).Set(Bind<&TextInput::RequestFocus>(&field)); // the keys of the pad take it
    field.OnChanged().Set(Bind<&UI_ComWorldChannel::OnPlayerInputWorldChannel>(this));
    // Listening at the root catches taps anywhere on the screen. The tap that opens the pad went
    // through the input bar, so the handler ignores it.
    Root::Inst().OnClick().Add(Bind<&UI_ComWorldChannel::OnShowingChannelInputerClickView>(this));
}

void UI_ComWorldChannel::OnShowingChannelInputerClickView(EventContext& context) {
    // Taps on the input bar or on anything inside it keep the pad open.
    if (context.PassedThrough(m_BtnChannelInput.Get())) return;
    Root::Inst().OnClick().Remove(Bind<&UI_ComWorldChannel::OnShowingChannelInputerClickView>(this));
    m_BtnChannelInput->ClearText();
    // The FocusOut handler pulls the focus back to this field. It has to go before SetFocus below,
    // or the element that was tapped could not keep the focus.
    m_BtnChannelInput->m_TextInputer->On(EventType::FocusOut).Clear();
    m_BtnChannelInput->m_CtrlShowKeyBoard->SetSelectedIndex(0);
    Root::Inst().SetFocus(context.Initiator().Get()); // the tap may have been on the message's field
}

// Only the keypad changes the number.
void UI_ComWorldChannel::OnPlayerInputWorldChannel() {
    // Text that reaches the field by another way, such as a hardware keyboard, is replaced by the
    // keyed number.
    m_BtnChannelInput->m_TextInputer->SetText(Keyed(curInputChannel_));
}

// Appends a digit and caps the result at the highest channel. With a maximum of 500, keying 4
// after 73 gives 734, which becomes 500; a further digit then shows the tip and leaves 500. The
// sum is made in 64 bits, so a large maximum can't make it overflow before the cap. A leading 0
// leaves the number at 0 and the field empty.
void UI_ComWorldChannel::OnClickChannelInputerNumberButton(int32_t number) {
    const int32_t most = ChatController::Instance().MaxWorldChannelNumber();
    if (curInputChannel_ == most)
        MessageBoxView::ShowTips(MessageType::WorldChannelInputMax);
    else
        curInputChannel_ = static_cast<int32_t>(std::min<int64_t>(int64_t{curInputChannel_} * 10 + number, most));
    m_BtnChannelInput->UpdateText(Keyed(curInputChannel_));
}

void UI_ComWorldChannel::OnClickChannelInputerBackspaceButton() {
    // Integer division drops the last digit: 73 becomes 7, then 0, which shows as an empty field.
    curInputChannel_ /= 10;
    m_BtnChannelInput->UpdateText(Keyed(curInputChannel_));
}

// Nothing keyed is ignored silently, while a number above the maximum or equal to the current
// channel gets a tip and stays in the field for correction.
void UI_ComWorldChannel::OnClickChannelInputerConfirmButton() {
    ChatController& chat = ChatController::Instance();
    if (curInputChannel_ == 0) return;
    if (curInputChannel_ > chat.MaxWorldChannelNumber())
        return MessageBoxView::ShowTips(MessageType::WorldChannelInputNumError);
    if (curInputChannel_ == chat.CurrentWorldChannelNumber())
        return MessageBoxView::ShowTips(MessageType::SwitchWorldChannelInputSameChannelNum);
    // The number is reset as it is handed over, so confirming again before the reply finds 0 and
    // sends nothing. The pad stays open until OnSwitchWorldChannel runs.
    chat.RequestSwitchWorldChannel(std::exchange(curInputChannel_, 0),
                                   Bind<&UI_ComChannelInput::OnSwitchWorldChannel>(m_BtnChannelInput.Get()));
    m_BtnChannelInput->ClearText();
}

void UI_ComChannelInput::Refresh() {
    const ChatController& chat = ChatController::Instance();
    RefreshValues(m_TextDetail, {{"cur", chat.CurrentWorldChannelNumber()}, {"max", chat.MaxWorldChannelNumber()}});
}

void UI_ComChannelInput::OnSwitchWorldChannel() {
    Refresh();
    // As when closing by a tap outside, the field must stop reclaiming the focus before the pad is
    // hidden.
    m_TextInputer->On(EventType::FocusOut).Clear();
    m_CtrlShowKeyBoard->SetSelectedIndex(0);
    ChatController::Instance().SendCmd(framework::UICMD::RefreshChatView);
}

void UI_ComChannelInput::UpdateText(const std::string& text) {
    m_TextInputer->RequestFocus();
    m_TextInputer->SetText(text);
    // The text consists of ASCII digits, so its size in bytes is also the caret position after the
    // last character.
    m_TextInputer->SetCaret(static_cast<int>(text.size()));
}

void UI_ChannelInputPopup::Init(const std::function<void(int32_t)>& onNumber, EventHandler onBackspace,
                                EventHandler onConfirm) {
    // The keys are recognised by their component type, so the pad's layout can change without
    // changes here. Children of other types are passed over.
    for (const Ref<Element>& child : Children()) {
        if (child->As<UI_BtnBackspace>()) child->OnClick().Set(onBackspace);
        if (child->As<UI_BtnConfirm>()) child->OnClick().Set(onConfirm);
        const auto key = child->As<UI_BtnNumber>();
        if (!key) continue;
        // A digit key carries its number in its name, after the first underscore: a name ending in
        // "_7" gives 7. A suffix that isn't a number counts as 0, and a key without an underscore
        // is logged and gets no handler.
        if (const size_t end = key->Name().find('_'); end != std::string::npos)
            key->Refresh(base::ParseNumber<int32_t>(key->Name().substr(end + 1)).value_or(0), onNumber);
        else
            base::EngineLog::Error("聊天界面的频道输入栏按钮命名错误，请检查");
    }
}

void UI_BtnNumber::Refresh(int32_t number, std::function<void(int32_t)> onClick) {
    SetTitle(std::to_string(number));
    OnClick().Set([number, onClick = std::move(onClick)] { onClick(number); });
}

} // namespace platform::ui::Social
