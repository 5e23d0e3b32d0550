// The rows of the mail box and the items of a mail.
#pragma once

#include "base/Subscription.h"
#include "client/features/social/mail/MailData.h"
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

// One of a mail's items, in the cell of its kind.
class UI_StuffItem : public UI_StuffItemBase {
public:
    void DisplayStuff(const client::MailData& mail, client::StuffData& stuff);
};

} // namespace platform::ui::Mail
