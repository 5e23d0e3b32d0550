/*
 * Fills a mail row: RefreshController picks the pages, and Refresh goes on to the title and
 * countdown only if that returns true.
 */
#include "client/features/mail/views/MailItem.h"

#include "client/ui/common/Countdown.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Mail {

COMPONENT(UI_MailItem)

void UI_MailItem::Refresh(const client::MailData& mail) {
    // The previous mail's countdown has to stop even if this mail gets none.
    countdown_ = {};
    if (!RefreshController(mail)) return;
    client::UiToolkitExtension::Set(m_title, mail.FilledTitle());
    m_ctrlRemainType->SetSelectedIndex(!mail.IsPermanent);
    if (!mail.IsPermanent) countdown_ = client::Countdown::Run(m_txtTimeLimit, mail.ExpiredTime, {.variable = "0"});
}

bool UI_MailItem::RefreshController(const client::MailData& mail) {
    // Set for every mail, so a reused row can be tapped again.
    SetTouchable(!mail.IsWithdraw);
    if (mail.IsWithdraw) {
        m_ctrlRead->SetSelectedIndex(2);
        m_ctrlGift->SetSelectedIndex(0);
        return false;
    }
    // GM mail gets page 0 even if IsProducer holds.
    m_ctrlType->SetSelectedIndex(mail.Type == config::MailType::GM ? 0 : mail.IsProducer() ? 2 : 1);
    m_ctrlGift->SetSelectedIndex(!mail.IsEmpty());
    m_ctrlGet->SetSelectedIndex(!mail.IsReceived());
    m_ctrlRead->SetSelectedIndex(mail.IsUnread());
    return true;
}

void UI_MailItem::Dispose() {
    countdown_ = {};
    UI_MailItemBase::Dispose();
}

} // namespace platform::ui::Mail
