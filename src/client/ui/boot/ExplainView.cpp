/*
 * Shows the legal texts and turns the player's answer into one of two actions. Show stores the
 * texts and both actions as parameters 0 to 2; OnShow reads the first, the button handlers the
 * others. Agreeing records the answer and destroys the view, while refusing ends in QuitGame.
 */
#include "client/ui/boot/ExplainView.h"

#include "client/app/Restart.h"
#include "client/services/Prefs.h"
#include "client/ui/common/ApplicationUtil.h"
#include "client/utility/AnnouncedText.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "protocol/Entry.h"
#include "ui/PreLoad.h"

namespace client {

VIEW(ExplainView)

void ExplainView::Show(const protocol::Legal& legal, Action onAgreeCall, Action onRefuseCall) {
    UIManager::Instance().Show<ExplainView>(legal, std::move(onAgreeCall), std::move(onRefuseCall));
}

void ExplainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PreLoad::UI_ExplainUI>();
    main_->m_yesBtn->OnClick().Set(Bind<&ExplainView::OnAgreeBtnClicked>(this));
    main_->m_noBtn->OnClick().Set(Bind<&ExplainView::OnRefuseBtnClicked>(this));
    main_->m_content->m_content->OnClickLink().Set(&ExplainView::OnClickLink);
    main_->m_desc->OnClickLink().Set(&ExplainView::OnClickLink);
}

void ExplainView::OnShow() {
    const auto legal = Param<protocol::Legal>(0);
    const auto show = [](ui::TextField* field, const std::string& text) {
        // A text without a translation leaves the field as it was, so nothing is blanked.
        if (const auto translated = TranslateAnnounceContent(text)) field->SetText(*translated);
    };
    show(main_->m_content->m_content, legal.Content);
    show(main_->m_title, legal.Title);
    show(main_->m_desc, legal.Tip);
}

void ExplainView::OnAgreeBtnClicked() {
    const Action onAgreeCall = Param<Action>(1);
    // Stored before the action runs, so whatever the action starts already finds the flag false.
    Prefs::Set(&GameSetting::IsFirstOpenGame, false);
    UIManager::Instance().CloseAndDestroyImmediately<ExplainView>();
    if (onAgreeCall) onAgreeCall();
}

void ExplainView::OnRefuseBtnClicked() {
    if (const Action onRefuseCall = Param<Action>(2)) onRefuseCall();
    QuitGame();
}

void ExplainView::OnClickLink(ui::EventContext& context) {
    // Link data that isn't a string gives null here, and the tap does nothing.
    if (const auto* address = context.data.As<std::string>()) ApplicationUtil::OpenURL(*address);
}

} // namespace client
