/*
 * Connects the message box's buttons to the caller's actions and fills its texts and styles from a
 * MessageInfo. Init passes the yes and no actions on to the row of two buttons, and Show likewise
 * passes the info on to the row's Refresh. The single button and the row are both filled each
 * time, whichever style is chosen.
 */
#include "client/ui/common/kit/MessageBox.h"

#include "client/ui/common/FitDialog.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::UiToolkitExtension::Set;

COMPONENT(UI_ComBtn)
COMPONENT(UI_MessageBox)

void UI_ComBtn::Init(Action yes, Action no) {
    m_btnYes->OnClick().Set(std::move(yes));
    m_btnNo->OnClick().Set(std::move(no));
}

void UI_ComBtn::Refresh(const client::MessageInfo& info) {
    Set(m_btnYes->m_text, info.YesTitle);
    m_btnYes->m_BtnType->SetSelectedIndexSilently(info.YesBtnTypeIdx);
    m_CtrlButtonType->SetSelectedIndexSilently(info.ButtonType);
    Set(m_btnNo->m_text, info.NoTitle);
    m_btnNo->m_BtnType->SetSelectedIndexSilently(info.NoBtnTypeIdx);
}

void UI_MessageBox::Init(Action yes, Action onlyYes, Action no, Action close) {
    m_BtnCom->Init(std::move(yes), std::move(no));
    m_btnOnlyYes->OnClick().Set(std::move(onlyYes));
    m_ButtonClose->OnClick().Set(std::move(close));
}

void UI_MessageBox::Show(const client::MessageInfo& info) {
    m_CtlStyle->SetSelectedIndexSilently(static_cast<int>(info.BtnStyle));
    Set(m_txtTitle, info.Title);
    Set(m_txtContent, info.Content);
    Set(m_btnOnlyYes->m_text, info.YesTitle);
    m_btnOnlyYes->m_BtnType->SetSelectedIndexSilently(info.YesBtnTypeIdx);
    m_txtContent->SetAlign(info.TxtShowType == config::TextShowType::Short ? TextAlign::Center : TextAlign::Left);
    // Comes after the content and its alignment are set, because the fitting works from the
    // content field.
    client::FitDialog(*this, *m_txtContent);
    // The close button's controller gets page 1 only if the message brings a close action.
    m_CtrlCloseBtn->SetSelectedIndexSilently(info.OnClose ? 1 : 0);
    m_BtnCom->Refresh(info);
}

} // namespace platform::ui::General
