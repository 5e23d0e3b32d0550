// The player's mail box, in the order in which it is listed: unread mails, mails with items to claim, then the newest.
#pragma once

#include "base/Subscription.h"
#include "client/features/social/mail/MailData.h"
#include "framework/mvc/BaseModel.h"

#include <functional>
#include <span>
#include <vector>

namespace client {

struct UnreadMails {
    int32_t normal = 0;
    int32_t producer = 0;
    int32_t Total() const { return normal + producer; }
};

class MailModel final : public BaseModel {
public:
    using Mails = std::vector<Ref<MailData>>;

    const Mails& MailList() const { return mails_; }
    Maybe<MailData> Find(std::string_view id) const;

    void AddMail(const Mails& mails);
    void RemoveMail(const Mails& mails);
    // Raises no event.
    void ClearMail();
    // Changes the given records, and the records that replaced them in a later pull.
    void ChangeMailStatus(const Mails& mails, protocol::MailStatus status);

    // These count the mails that are shown now.
    int32_t GetMailCount(const std::function<bool(const MailData&)>& filter = {}) const;
    UnreadMails GetUnreadMailCount() const;
    bool HasUnreadMail() const;

    void Reset() override { ClearMail(); }

private:
    void Sort();
    // Raises MailChange whenever a mail appears or expires.
    void AwaitNextChange();

    Mails mails_;
    Subscription nextChange_;
};

} // namespace client
