/*
 * Shows message boxes one after another and runs the action of the button pressed. Show builds a
 * Message from the table, DirectShow takes a finished one, and both either open the view or append
 * to the queue of the open one. Press runs the action and then moves on to the next message or
 * closes the view. Refresh reuses the same widgets for every message, so it has to set all that
 * may differ between two of them.
 */
#include "client/ui/boot/PreMessageBoxView.h"

#include "base/EngineLog.h"
#include "client/run/ScopedPause.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/FitDialog.h"
#include "config/DataTableManager.h"
#include "config/records/MessageDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"
#include "ui/PreLoad.h"

namespace client {

VIEW(PreMessageBoxView)

void PreMessageBoxView::PrepareShow(config::MessageType type, Action onYes, Action onNo,
                                    std::span<const Value> values) {
    const auto configuration = config::DataTableManager::Instance().ConfigData();
    // The table data may not be there yet; that is handled like a missing row.
    const config::MessageDefine* row = configuration ? configuration->GetMessageByType(type).Get() : nullptr;
    Message message{.onYes = std::move(onYes), .onNo = std::move(onNo)};
    if (row) {
        message.title = LocalizedStr(row->Title);
        message.content = row->Content.ID > 0 ? LocalizedFormatValues(row->Content, values) : "";
        message.yes = LocalizedStr(row->Yes);
        message.no = LocalizedStr(row->No);
        message.showType = row->ShowType;
        message.layout = row->State;
        message.yesBtnType = row->YesBtnType;
        message.noBtnType = row->NoBtnType;
        message.isSwapped = row->ButtonType == 1;
    } else { // callers wait for a button
        // The no text stays empty, so this fallback has a single button that runs onYes.
        message.content = EnumName(type);
        message.yes = TextOf(BuiltInText::GoOn);
    }
    DirectShow(std::move(message));
}

void PreMessageBoxView::DirectShow(Message message) {
    if (message.showType != config::MessageShowType::Window) {
        EngineLog::Error("不支持类型: " + EnumName(message.showType));
        // Nothing is shown or queued in this case, and neither action runs.
        return;
    }
    if (const auto open = UIManager::Instance().GetUI<PreMessageBoxView>())
        open->waiting_.push_back(std::move(message));
    else
        UIManager::Instance().Show<PreMessageBoxView>(std::move(message));
}

void PreMessageBoxView::Close() {
    UIManager::Instance().Close<PreMessageBoxView>();
}

void PreMessageBoxView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PreLoad::UI_PreMessageBox>();
    const auto yes = Bind(this, [this] { Press(true); });
    main_->m_btnYes->OnClick().Set(yes);
    // There are two yes buttons, one for each style, and Refresh fills both, so the style alone
    // decides which is seen.
    main_->m_btnOnlyYes->OnClick().Set(yes);
    main_->m_btnNo->OnClick().Set(Bind(this, [this] { Press(false); }));
}

void PreMessageBoxView::OnShow() {
    Shown().Add(ScopedPause::Hold());
    Refresh(Param<Message>(0));
}

void PreMessageBoxView::OnHide() {
    waiting_.clear();
}

void PreMessageBoxView::Refresh(Message message) {
    message_ = std::move(message);
    // Lets Press notice that a new message was shown while its action ran.
    shownCount_++;
    main_->m_ctlStyle->SetSelectedIndex(message_.no.empty() ? 1 : 0);
    main_->m_txtTitle->SetText(message_.title);
    main_->m_txtContent->SetAlign(message_.layout == config::TextShowType::Short ? ui::TextAlign::Center
                                                                                 : ui::TextAlign::Left);
    main_->m_txtContent->SetText(message_.content);
    FitDialog(*main_, *main_->m_txtContent);
    for (ui::PreLoad::UI_yesBtn* button : {main_->m_btnYes.Get(), main_->m_btnOnlyYes.Get()}) {
        button->m_text->SetText(message_.yes);
        button->m_BtnType->TrySetSelectedIndex(message_.yesBtnType);
    }
    main_->m_btnNo->m_text->SetText(message_.no);
    main_->m_btnNo->m_BtnType->TrySetSelectedIndex(message_.noBtnType);
    // isSwapped_ records how the buttons stand now, not what the message wants. Going from false
    // to true exchanges the positions, a second true leaves them, and the next false exchanges
    // them back.
    if (std::exchange(isSwapped_, message_.isSwapped) == message_.isSwapped) return;
    const Vector2 place = main_->m_btnYes->Position();
    main_->m_btnYes->SetPosition(main_->m_btnNo->Position());
    main_->m_btnNo->SetPosition(place);
}

// The action may queue another box, or restart the client, which shows a box of its own.
void PreMessageBoxView::Press(bool isYes) {
    // The action may close this view, and the members are still used after it.
    const Ref<PreMessageBoxView> self(this);
    // Copied, because a Refresh during the action would replace message_ and the running action
    // with it.
    const Action action = isYes ? message_.onYes : message_.onNo;
    const int shown = shownCount_;
    Loop::Fence("PreMessageBoxView", [&] {
        if (action) action();
    });
    // If the count went from 3 to 4 during the action, a newer message is already on screen and
    // must be neither closed nor replaced. A box merely queued by the action leaves the count at 3
    // and is taken from the queue below.
    if (shownCount_ != shown) return;
    if (waiting_.empty()) return Close();
    Message next = std::move(waiting_.front());
    waiting_.pop_front();
    Refresh(std::move(next));
}

bool PreMessageBoxView::OnEscapeButtonDown() {
    if (!message_.no.empty()) Press(false);
    return false;
}

} // namespace client
