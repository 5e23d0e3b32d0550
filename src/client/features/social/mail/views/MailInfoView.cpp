/*
 * Shows one mail and lets the player claim its items or delete it. Show passes the mail as a
 * parameter, OnShow stores it and prepares the items, and Refresh fills the window. The buttons
 * send requests through MailController, whose callbacks refresh or close the window on success. A
 * check every second closes it once the mail has really expired.
 */
#include "client/features/social/mail/views/MailInfoView.h"

#include "base/EngineLog.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/social/mail/MailController.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/records/GeneralRewardWndDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "ui/Mail.h"

#include <algorithm>

namespace client {

VIEW(MailInfoView)

using protocol::MailActionType;

void MailInfoView::Show(const Ref<MailData>& mail) {
    UIManager::Instance().Show<MailInfoView>(mail);
}

void MailInfoView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Mail::UI_MailInfoView>();
    main_->m_ButtonClose->OnClick().Set(Bind<&MailInfoView::CloseSelf>(this));
    main_->m_GetButton->OnClick().Set(Bind<&MailInfoView::Claim>(this));
    main_->m_DeleteButton->OnClick().Set(Bind<&MailInfoView::Delete>(this));
}

void MailInfoView::OnShow() {
    mail_ = Param<Ref<MailData>>(0);
    // Returning here also keeps the timer from starting, as CloseOnExpiry uses the mail without a
    // check.
    if (!mail_) return EngineLog::Error("该邮件为空！");
    Shown().Add(TimeEventController::Every(1, Bind<&MailInfoView::CloseOnExpiry>(this)));
    items_ = GeneralStuffShow::GeneralSortList(GeneralStuffShow::OverlayStuffDataList(mail_->Stuff));
    Refresh();
}

void MailInfoView::Refresh() {
    constexpr float LeastHeight = 120;
    constexpr float MostHeight = 640; // longer letters scroll
    GeneralStuffShow::FillRewards(main_->m_List->m_List, items_, {.isReceived = mail_->IsReceived(), .needAbbr = true});
    // The comparison below depends on the order of MailError: the full bags and the low level must
    // stay at its end, from WeaponBagFull on. Earlier errors disable the button.
    const MailError error = MailController::Instance().IsReceivable(*mail_);
    // A tap explains a full bag or a level that is too low.
    main_->m_GetButton->SetEnabled(error == MailError::None || error >= MailError::WeaponBagFull);
    main_->m_DeleteButton->SetEnabled(MailController::IsDeletable(*mail_));
    UiToolkitExtension::Set(main_->m_MailTitle, mail_->FilledTitle());
    // Escaping makes markup in the letter appear as plain text.
    UiToolkitExtension::Set(main_->m_MailInfo->m_MailInfo, ui::EscapeMarkup(mail_->FilledContent()));
    // The height is read after the text is set, since it depends on it. A height of 90 becomes
    // 120, and 900 becomes 640.
    main_->m_MailInfo->SetHeight(std::clamp(main_->m_MailInfo->m_MailInfo->Height(), LeastHeight, MostHeight));
    main_->m_ctrlEmailType->SetSelectedIndex(!mail_->IsEmpty());
    main_->m_CtrlType->SetSelectedIndex(mail_->IsProducer());
    UiToolkitExtension::RefreshTime(main_->m_MailTime, TimeUtility::ToLocalDateTime(mail_->CreateTime));
}

// Goes by the later limit, so a mail that has just left the mail box stays open for up to a day
// more.
void MailInfoView::CloseOnExpiry() {
    if (mail_->IsReallyExpired()) CloseSelf();
}

void MailInfoView::Claim() {
    if (!mail_) return;
    // Checked again on the tap, because the button is also enabled for errors that need
    // explaining, and the bags may have changed since the last Refresh.
    const MailError error = MailController::Instance().IsReceivable(*mail_);
    if (error != MailError::None) return MailController::ShowError(error, *mail_);
    MailController::Instance().RequestActionMail({mail_}, MailActionType::Reward, Bind<&MailInfoView::OnClaimed>(this));
}

void MailInfoView::OnClaimed(const StuffData::Stuffs& gained) {
    Refresh();
    const auto row = config::DataTableManager::Instance().ConfigData()->GetGeneralRewardWndByType(
        config::GeneralRewardWnd::MailMain);
    if (!row) return;
    GeneralRewardView::DirectShow(gained, LocalizedStr(row->Title), mail_->FilledTitle(), row->Frame,
                                  Bind(this, [this] {
                                      // Uses the earlier limit: once its items are claimed, a mail
                                      // that is no longer listed needn't stay open.
                                      if (mail_->IsExpired()) CloseSelf();
                                  }));
}

void MailInfoView::Delete() {
    // Mails with unclaimed items are refused here too, whatever the state of the button.
    if (!mail_ || !MailController::IsDeletable(*mail_)) return;
    MailController::Instance().RequestActionMail({mail_}, MailActionType::Delete,
                                                 Bind(this, [this](const StuffData::Stuffs&) { CloseSelf(); }));
}

} // namespace client
