#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Inventory.h"

#include "base/Text.h"

#include <algorithm>

namespace sandbox {

ANSWER(PullMail) {
    reply = account.Get<PullMailS2C>();
    std::erase_if(reply.Mails,
                  [](const MailInfo& mail) { return mail.ExpiredTime != 0 && mail.ExpiredTime <= Clock::Seconds(); });
    return Code::Success;
}

ANSWER(ReceiptMail) {
    for (MailInfo& mail : account.Change<PullMailS2C>().Mails)
        if (std::ranges::find(request.MailId, mail.Id) != request.MailId.end()) mail.IsDelivered = true;
    return Code::Success;
}

ANSWER(ActionMail) {
    auto& mails = account.Change<PullMailS2C>().Mails;
    for (const std::string& id : request.MailId) {
        const auto mail = std::ranges::find(mails, id, &MailInfo::Id);
        if (mail == mails.end()) return Code::NotFound;
        if (request.Action == MailActionType::Delete) {
            mails.erase(mail);
        } else if (request.Action == MailActionType::Read) {
            if (mail->MailStatus == MailStatus::Unread) mail->MailStatus = MailStatus::IsRead;
        } else if (mail->MailStatus != MailStatus::Received) {
            mail->MailStatus = MailStatus::Received;
            for (const Stuff& stuff : mail->StuffList)
                Give(account, GoodsType{stuff.Type}, stuff.Id, stuff.Num, reply.StuffList);
        }
    }
    return Code::Success;
}

// mail 10001 {"title": "...", "content": "...", "stuffList": [{"type": 0, "id": 1, "num": 5}]}
COMMAND(mail,
        "PLAYER MAIL   sends a mail: {\"title\": \"...\", \"stuffList\": [{\"type\": 0, \"id\": 1, \"num\": 5}]}") {
    Account& account = PlayerIn(arguments);
    auto mail = FromJson<MailInfo>(arguments.Rest());
    mail.Id = base::Format("{0}-{1}", account.PlayerId, account.Count("mails"));
    mail.CreateTime = Clock::Seconds();
    account.Change<PullMailS2C>().Mails.push_back(mail);
    account.Push<MessageID::PushMail>({.Mails = {mail}});
    return mail.Id;
}

} // namespace sandbox
