// A row of the mail box.
#pragma once

#include "base/Subscription.h"
#include "client/features/mail/MailData.h"
#include "ui/Mail.h"

namespace platform::ui::Mail {

class UI_MailItem : public UI_MailItemBase {
public:
    void Refresh(const client::MailData& mail);
    void Dispose() override;

private:
    // False for a mail that was taken back: it keeps its texts and can't be opened.
    bool RefreshController(const client::MailData& mail);

    base::Subscription countdown_;
};

} // namespace platform::ui::Mail
