/*
 * Shows the mail box as a normal and an important page, and sends the read, claim and delete
 * requests for its mails. Refresh is the centre: it takes the active mails of the selected page
 * from MailController into mailList_, then sets the rows, counts and button states. Page changes,
 * model changes, resuming and expiry lead back to it. Claiming and deleting in bulk work on
 * mailList_, so they touch just the page on display, as of the last refresh.
 */
#include "client/features/social/mail/views/MailMainView.h"

#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/social/mail/MailController.h"
#include "client/features/social/mail/MailEvents.h"
#include "client/features/social/mail/views/MailInfoView.h"
#include "client/features/social/mail/views/MailItem.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeEventController.h"

#include <algorithm>
#include <functional>

namespace client {

VIEW(MailMainView, UICMD::OnMailWithdraw)

using protocol::MailActionType;

namespace {

// The values double as the indexes of m_CtrlType, so their order must match the pages of that
// controller.
enum Page { NormalPage, ImportantPage };

// Unread important mails win over unread normal ones. With nothing unread, the important page
// opens if it holds a mail at all. With 0 unread producer mails and 3 unread normal ones, the
// normal page opens.
Page FirstPage() {
    const MailController& controller = MailController::Instance();
    const UnreadMails unread = controller.GetUnreadMailCount();
    if (unread.producer > 0) return ImportantPage;
    if (unread.normal > 0) return NormalPage;
    return controller.GetMailCount(&MailData::IsProducer) > 0 ? ImportantPage : NormalPage;
}

// The state of the delete button and DeleteAll share this test, so the button is enabled exactly
// when there is something to delete.
bool CanDelete(const Ref<MailData>& mail) {
    return !mail->IsWithdraw && !mail->IsUnread() && mail->IsReceivedOrEmpty();
}

} // namespace

void MailMainView::Show() {
    UIManager::Instance().Show<MailMainView>();
}

void MailMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Mail::UI_MailMain>();
    main_->m_ButtonClose->OnClick().Set(Bind<&MailMainView::CloseSelf>(this));
    main_->m_deleteReadButton->OnClick().Set(Bind<&MailMainView::DeleteAll>(this));
    main_->m_oneKeyGetButton->OnClick().Set(Bind<&MailMainView::ClaimAll>(this));
    main_->m_BtnNormal->m_CtrlType->SetSelectedIndex(NormalPage);
    main_->m_BtnImportant->m_CtrlType->SetSelectedIndex(ImportantPage);
    // Refresh depends on this handler itself: its fallback to the normal page just selects the
    // index and lets the change event do the rest.
    main_->m_CtrlType->OnChanged().Add(Bind<&MailMainView::Refresh>(this));
    normalDot_ = BindRedDot(RPath::Mail_Normal, main_->m_BtnNormal->m_CtrlRedPoint);
    importantDot_ = BindRedDot(RPath::Mail_Important, main_->m_BtnImportant->m_CtrlRedPoint);
}

void MailMainView::OnShow() {
    // Mails can run out by time alone, with no model change to announce it, so a timer has to look
    // for them.
    Shown().Add(TimeEventController::Every(1, Bind<&MailMainView::RefreshOnExpiry>(this)));
    // If this page was selected already, no change event needs to come, hence the explicit Refresh
    // after it.
    main_->m_CtrlType->SetSelectedIndex(FirstPage());
    Refresh();
    main_->m_list->ScrollToView(0);
}

void MailMainView::OnResume() {
    Refresh();
}

void MailMainView::OnCmd(const ViewCmd& cmd) {
    // Redraws the rows from the mails already in mailList_; the list itself, the counts and the
    // buttons aren't worked out again here.
    if (cmd.Cmd == UICMD::OnMailWithdraw) main_->m_list->RefreshVirtualList();
}

void MailMainView::OnModelChangedEvent(const ModelEventArgs& /*args*/) {
    Refresh();
}

void MailMainView::CloseSelf() {
    FGUIBase::CloseSelf();
    SendViewCmd(UICMD::CheckHallViewAddFlow);
}

void MailMainView::Refresh() {
    const MailController& controller = MailController::Instance();
    mailList_ = controller.GetActiveMailList(main_->m_CtrlType->SelectedIndex() == ImportantPage);
    // An empty important page falls back to the normal one. The index is NormalPage from then on,
    // so the nested refresh can't get here again, and an empty normal page is simply shown empty.
    if (mailList_.empty() && main_->m_CtrlType->SelectedIndex() == ImportantPage)
        return main_->m_CtrlType->SetSelectedIndex(NormalPage); // refreshes again
    using ui::Mail::UI_MailItem;
    // Rows of a virtual list are reused, so the handler is replaced with Set; with Add, a row
    // would still open the mails it showed before. The handler holds its own Ref, which outlasts
    // the next change of mailList_.
    FillVirtualList<UI_MailItem>(main_->m_list, mailList_, [](UI_MailItem& row, const Ref<MailData>& mail) {
        row.Refresh(*mail);
        row.OnClick().Set([mail] { OnClickMail(mail); });
    });

    const UnreadMails unread = controller.GetUnreadMailCount();
    UiToolkitExtension::RefreshValues(main_->m_mailCount, {{"Count", unread.normal}, {"Max", mailList_.size()}});
    UiToolkitExtension::RefreshValues(main_->m_importantMailCount,
                                      {{"Count", unread.producer}, {"Max", mailList_.size()}});
    main_->m_ctrlEmpty->SetSelectedIndex(controller.GetMailCount() == 0);
    main_->m_CtrlShowBtnImportant->SetSelectedIndex(controller.HasProducerMail());
    // The character's level plays no part here, so the button can be enabled while ClaimAll finds
    // nothing to request.
    main_->m_oneKeyGetButton->SetEnabled(std::ranges::any_of(
        mailList_, [](const Ref<MailData>& mail) { return !mail->IsReceivedOrEmpty() && !mail->IsWithdraw; }));
    main_->m_deleteReadButton->SetEnabled(std::ranges::any_of(mailList_, &CanDelete));
}

// Rebuilds the list just when one of its mails has stopped being shown, not at each tick. An empty
// list never triggers it.
void MailMainView::RefreshOnExpiry() {
    if (!std::ranges::all_of(mailList_, [](const Ref<MailData>& mail) { return mail->IsShow(); })) Refresh();
}

// The mail opens without waiting for the reply to the read request, which is sent for unread mails
// only.
void MailMainView::OnClickMail(const Ref<MailData>& mail) {
    if (mail->IsUnread()) MailController::Instance().RequestActionMail({mail}, MailActionType::Read);
    MailInfoView::Show(mail);
}

// Asks for all receivable mails in one request. The others each report their error, except for a
// level that is too low, which is passed over in silence. Of three mails, one receivable, one
// above the character's level and one with another error, one is claimed and one message appears.
void MailMainView::ClaimAll() {
    MailModel::Mails claimed;
    for (const Ref<MailData>& mail : mailList_) {
        const MailError error = MailController::Instance().IsReceivable(*mail);
        if (error == MailError::None)
            claimed.push_back(mail);
        else if (error != MailError::CharacterLvNotEnough)
            MailController::ShowError(error, *mail);
    }
    if (claimed.empty()) return;
    MailController::Instance().RequestActionMail(claimed, MailActionType::Reward, [](const StuffData::Stuffs& gained) {
        GeneralRewardView::Show(config::GeneralRewardWnd::MailTop, gained);
    });
}

void MailMainView::DeleteAll() {
    // Filters a copy, because mailList_ must go on matching the rows on display.
    MailModel::Mails finished = mailList_;
    std::erase_if(finished, std::not_fn(&CanDelete));
    if (!finished.empty()) MailController::Instance().RequestActionMail(finished, MailActionType::Delete);
}

} // namespace client
