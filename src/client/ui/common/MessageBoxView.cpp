/*
 * Queues message boxes by priority and shows the first in a single view; tips go to TipsView
 * instead. A request becomes a MessageInfo that is enqueued before PrepareShow opens the view or
 * refreshes the open one. A button leads to Answer, which takes the message off the queue, runs
 * its callback, completes an awaited choice and lets TryClose show the next box or close the view.
 * The visible message stays queued until it is answered or withdrawn, so WaitingCount includes it.
 */
#include "client/ui/common/MessageBoxView.h"

#include "base/Context.h"
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/ui/common/MessageEvents.h"
#include "client/ui/common/TipsView.h"
#include "client/ui/common/kit/MessageBox.h"
#include "config/DataTableManager.h"
#include "config/records/MessageDefine.h"
#include "engine/containers/PriorityQueue.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"

namespace client {

VIEW(MessageBoxView)

namespace {

using config::MessageShowType;
using config::MessageType;

struct MessageQueue : engine::PriorityQueue<Ref<MessageInfo>> {};

// The queue belongs to the client context and not to the view, so messages can wait while no
// window exists.
MessageQueue& MsgInfos() {
    return Context::Client().Get<MessageQueue>();
}

// Translates references to texts in a copy of the arguments.
std::string FormatContent(const config::I18n& content, std::vector<Value> values) {
    for (Value& value : values)
        if (const auto* text = value.As<config::I18n>()) value = LocalizedStr(*text);
    return LocalizedFormatValues(content, values);
}

// Returns null if the table has no such message.
Ref<MessageInfo> Create(MessageType type, std::vector<Value> values) {
    const auto message = config::DataTableManager::Instance().ConfigData()->GetMessageByType(type);
    if (!message) return nullptr;
    const auto info = Make<MessageInfo>();
    info->Type = type;
    info->Priority = message->Priority;
    info->ShowType = message->ShowType;
    info->TxtShowType = message->State;
    info->Title = LocalizedStr(message->Title);
    info->Content = FormatContent(message->Content, std::move(values));
    info->YesTitle = LocalizedStr(message->Yes);
    info->NoTitle = LocalizedStr(message->No);
    info->YesBtnTypeIdx = message->YesBtnType;
    info->NoBtnTypeIdx = message->NoBtnType;
    info->ButtonType = message->ButtonType;
    // A row whose No text has an id below 1 gets a single button.
    info->BtnStyle = message->No.ID < 1 ? MsgBoxBtnStyle::Confirm : MsgBoxBtnStyle::CancelAndConfirm;
    return info;
}

} // namespace

Ref<MessageInfo> MessageBoxView::Ask(MessageType type, Action onYes, Action onNo, Action onClose, Values values) {
    const Ref<MessageInfo> info = Create(type, std::move(values));
    if (!info) return nullptr;
    info->OnYes = std::move(onYes);
    info->OnNo = std::move(onNo);
    info->OnClose = std::move(onClose);
    MsgInfos().Enqueue(info);
    PrepareShow();
    return info;
}

Subscription MessageBoxView::Withdrawal(Ref<MessageInfo> info) {
    // The weak reference keeps the handle from holding an answered message. Once the message is
    // off the queue, dropping the handle changes nothing.
    return Subscription([weak = WeakRef<MessageInfo>(info)] {
        const Ref<MessageInfo> waiting = weak.Lock();
        if (!waiting || WaitingCount() == 0) return;
        // Must be read before Remove, which changes the first entry. Withdrawing a box that is
        // still waiting behind another leaves the visible one alone.
        const bool isShown = MsgInfos().First() == waiting;
        if (MsgInfos().Remove(waiting) && isShown) TryClose();
    });
}

Task<MsgBoxChoice> MessageBoxView::AskForChoice(MessageType type, Values values) {
    const TaskSource<MsgBoxChoice> choice;
    if (const Ref<MessageInfo> info = Create(type, std::move(values))) {
        // The message carries the same source, so the choice that Answer completes there resumes
        // the caller of this task.
        info->Choice = choice;
        MsgInfos().Enqueue(info);
        PrepareShow();
    } else {
        choice.Complete(MsgBoxChoice::No);
    }
    return choice.GetTask();
}

Ref<MessageInfo> MessageBoxView::Ask(DirectText text) {
    const auto info = Make<MessageInfo>();
    info->TxtShowType = text.txtType;
    info->Title = std::move(text.title);
    info->Content = std::move(text.content);
    info->OnYes = std::move(text.onYes);
    info->YesTitle = std::move(text.yesTitle);
    info->YesBtnTypeIdx = text.yesBtnType;
    info->OnNo = std::move(text.onNo);
    // An absent title compares unequal to the empty string, so it leads to two buttons with a
    // blank No title.
    info->BtnStyle = text.noTitle == "" ? MsgBoxBtnStyle::Confirm : MsgBoxBtnStyle::CancelAndConfirm;
    info->NoTitle = text.noTitle.value_or("");
    info->NoBtnTypeIdx = text.noBtnType;
    info->OnClose = std::move(text.onClose);
    info->ButtonType = text.buttonType;
    MsgInfos().Enqueue(info);
    PrepareShow();
    return info;
}

// A message that can't be shown as a box must not block the queue.
void MessageBoxView::PrepareShow() {
    MessageQueue& infos = MsgInfos();
    // Only leading entries are checked, since the first is the one about to be shown. A discarded
    // message answers an awaiting caller with No, but its callbacks don't run.
    while (infos.Count() > 0 && infos.First()->ShowType != MessageShowType::Window) {
        const Ref<MessageInfo> tip = infos.Dequeue();
        EngineLog::Error(Format("ShowType错误, {0}", tip->ShowType));
        if (tip->Choice) tip->Choice->Complete(MsgBoxChoice::No);
    }
    if (infos.Count() == 0) return;
    EventDispatcher::TriggerEvent(EventDef::OnShowMessage);
    const Ref<MessageInfo> first = infos.First();
    UIManager& views = UIManager::Instance();
    // Refreshing in place is how a message of higher priority takes over the window; the replaced
    // one is still queued and comes up again later.
    if (const Maybe<MessageBoxView> open = views.GetUI<MessageBoxView>())
        open->Refresh(first);
    else if (!views.Show<MessageBoxView>(first))
        CloseAndClear(); // cancels the tasks that await an answer
}

void MessageBoxView::Tip(MessageType type, Values values) {
    const Ref<MessageInfo> info = Create(type, std::move(values));
    if (!info) return;
    // A row of another show type is logged and dropped, not turned into a box.
    if (info->ShowType != MessageShowType::Tips) {
        EngineLog::Error(Format("枚举是弹窗，但是在当做Tips调用, Type: {0}", type));
        return;
    }
    GAME_LOG("飘字枚举:{0},Content:{1}", type, info->Content);
    ShowTips(info->Content);
}

void MessageBoxView::ShowTips(std::string_view text) {
    TipsView::ShowTips(std::string(text));
}

void MessageBoxView::ShowTipsByMultiple(std::span<const TipsInfo> tips) {
    if (tips.empty()) {
        GAME_LOG_T("MessageBoxView", "请勿传空");
        return;
    }
    std::deque<std::string> texts;
    // Types without a row are left out, and the others keep their order.
    for (const TipsInfo& tip : tips)
        if (const auto message = config::DataTableManager::Instance().ConfigData()->GetMessageByType(tip.Type))
            texts.push_back(LocalizedFormatValues(message->Content, tip.Values));
    TipsView::ShowTipsByMultiple(std::move(texts));
}

void MessageBoxView::CloseAndClear() {
    // The old messages are held until the function returns, after the view has closed, so a box
    // queued by a cancelled caller isn't closed along with them.
    const MessageQueue dropped = std::exchange(MsgInfos(), {}); // cancelled callers may queue new messages
    UIManager::Instance().Close<MessageBoxView>();
}

int32_t MessageBoxView::WaitingCount() {
    return MsgInfos().Count();
}

void MessageBoxView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_MessageBoxWnd>();
    const Action yes = Bind<&MessageBoxView::Cmd_Yes>(this);
    main_->m_MessageBox->Init(yes, yes, Bind<&MessageBoxView::Cmd_No>(this), Bind<&MessageBoxView::Cmd_Close>(this));
}

void MessageBoxView::OnShow() {
    Refresh(Param<Ref<MessageInfo>>(0));
}

void MessageBoxView::OnHide() {
    // Without a current message, a late button press is ignored by Answer.
    curMsgInfo_ = nullptr;
}

void MessageBoxView::Refresh(Ref<MessageInfo> info) {
    curMsgInfo_ = std::move(info);
    main_->m_MessageBox->Show(*curMsgInfo_);
    main_->m_Show->Play();
}

void MessageBoxView::Cmd_Yes() {
    Answer(MsgBoxChoice::Yes);
}
void MessageBoxView::Cmd_No() {
    Answer(MsgBoxChoice::No);
}
void MessageBoxView::Cmd_Close() {
    Answer(MsgBoxChoice::Close);
}

void MessageBoxView::Answer(MsgBoxChoice choice) {
    const Ref<MessageInfo> answered = curMsgInfo_;
    // Removing the message before the callback makes an answer count once: a second press no
    // longer finds it, and a box queued by the callback meets a queue without this one.
    if (!answered || !MsgInfos().Remove(answered)) return;
    // The callback may close this view, so the reference keeps it alive until the end of the
    // method.
    const Ref<MessageBoxView> self(this);
    const Action& callback = choice == MsgBoxChoice::Yes  ? answered->OnYes
                             : choice == MsgBoxChoice::No ? answered->OnNo
                                                          : answered->OnClose;
    // The fence contains a throwing callback, so the choice is still completed and the next box
    // still appears.
    Loop::Fence("MessageBoxView", [&] {
        if (callback) callback();
    });
    if (answered->Choice) answered->Choice->Complete(choice);
    TryClose();
}

void MessageBoxView::TryClose() {
    // Counted after the callback, so a box that it queued is shown next instead of the view being
    // closed.
    const int32_t left = WaitingCount();
    GAME_LOG_T("MsgBox", "关闭弹窗, 是否还有弹窗: {0}(Count: {1})", left > 0, left);
    if (left > 0) {
        PrepareShow();
        return;
    }
    GAME_LOG_T("MsgBox", "彻底关闭MessageBoxView");
    UIManager::Instance().Close<MessageBoxView>();
}

// Escape answers with Close if that callback is set, otherwise with No if the box has two buttons.
// A box with one button and no close callback ignores the key.
bool MessageBoxView::OnEscapeButtonDown() {
    if (curMsgInfo_ && curMsgInfo_->OnClose)
        Cmd_Close();
    else if (curMsgInfo_ && curMsgInfo_->BtnStyle != MsgBoxBtnStyle::Confirm)
        Cmd_No();
    return false;
}

} // namespace client
