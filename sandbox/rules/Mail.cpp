/*
 * Stores mails in the account's PullMailS2C record, announces them to the client, and answers its
 * requests to list, read, claim and delete them. Both SendMail functions and the mail command
 * build a MailInfo and pass it to Deliver, which stamps, stores and pushes it. Attached items stay
 * in the mail until ActionMail claims them, and the status Received keeps them from being given
 * again. Expiry times are in seconds, with 0 for a mail that never expires; listing leaves expired
 * mails out but doesn't delete them.
 */
#include "sandbox/rules/Mail.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Players.h"

#include "base/Text.h"

#include <algorithm>

namespace sandbox {

namespace {

constexpr int64_t KeptFor = 30 * 86400;

// Writes the id and time into the caller's mail first, so that the stored mail, the pushed one and
// the id returned by the mail command agree.
void Deliver(Account& account, MailInfo& mail) {
    mail.Id = base::Format("{0}-{1}", account.PlayerId, account.Count("mails"));
    mail.CreateTime = Clock::Seconds();
    account.Change<PullMailS2C>().Mails.push_back(mail);
    account.Push<MessageID::PushMail>({.Mails = {mail}});
}

// The doubled braces are how Format writes literal ones; the result is a JSON object with one text
// per language.
std::string TextArgument(const Saying& text) {
    return base::Format(R"({{"TextArgument": {{"chs": "{0}", "en": "{1}"}}}})", text.chinese, text.english);
}

} // namespace

// Title and content get the same arguments, and `about` is inserted unquoted, so it has to be a
// JSON object itself.
void SendMail(Account& account, config::MailType type, const GoodsList& goods, std::string_view about) {
    const std::string words = base::Format("{{\"TemplateArgument\": {0}}}", about);
    MailInfo mail{.Type = static_cast<int32_t>(type),
                  .Title = words,
                  .Content = words,
                  .ExpiredTime = Clock::Seconds() + KeptFor};
    // Goods with the same type and id are merged into one entry: 10 and 5 of the same fodder
    // arrive as 15.
    for (const Goods& one : goods) {
        const auto same = std::ranges::find_if(mail.StuffList, [&](const Stuff& stuff) {
            return stuff.Type == static_cast<int32_t>(one.Type) && stuff.Id == one.ID;
        });
        if (same == mail.StuffList.end())
            mail.StuffList.push_back({.Type = static_cast<int32_t>(one.Type), .Id = one.ID, .Num = one.Num});
        else
            same->Num += one.Num;
    }
    Deliver(account, mail);
}

// Leaves ExpiredTime unset, which PullMail takes as no expiry. Unlike the other SendMail, it lists
// the goods one by one without merging.
void SendMail(Account& account, const Saying& title, const Saying& content, const GoodsList& goods) {
    MailInfo mail{.Type = static_cast<int32_t>(config::MailType::GM),
                  .Title = TextArgument(title),
                  .Content = TextArgument(content)};
    for (const Goods& one : goods)
        mail.StuffList.push_back({.Type = static_cast<int32_t>(one.Type), .Id = one.ID, .Num = one.Num});
    Deliver(account, mail);
}

// A mail that was read but not claimed still counts; only Received rules it out. The amount
// doesn't matter.
bool IsInMail(Account& account, GoodsType type, int32_t id) {
    return std::ranges::any_of(account.Get<PullMailS2C>().Mails, [&](const MailInfo& mail) {
        return mail.MailStatus != MailStatus::Received && std::ranges::any_of(mail.StuffList, [&](const Stuff& stuff) {
                   return stuff.Type == static_cast<int32_t>(type) && stuff.Id == id;
               });
    });
}

NEW_PLAYER(Mail) {
    SendMail(account, {"睡前的点心", "A Bedtime Snack"},
             {"瞌睡镇欢迎你。吃完记得刷牙。", "Nodford welcomes you. Brush your teeth afterwards."},
             {{GoodsType::Fodder, 1, 10}, {GoodsType::Fodder, 12, 1}});
}

// Items that would have expired while the player was away for a week or longer are kept for another week.
NEW_DAY(Mail) {
    constexpr int64_t Week = 7 * 86400;
    constexpr int64_t HiddenFor = 86400; // the client hides a mail a day before it expires
    // Relies on this field still holding the time of the previous refresh; if it were updated
    // before this runs, the absence would look like 0 seconds.
    const int64_t lastDay = account.Get<GlobalData>().Refresh.OrEmpty().LatestZeroRefreshTime;
    if (lastDay == 0 || Clock::Seconds() - lastDay < Week) return; // 0 on the first day
    // Eight days from now, so that the client shows the mail for seven.
    const int64_t keptUntil = Clock::Seconds() + Week + HiddenFor;
    for (MailInfo& mail : account.Change<PullMailS2C>().Mails) {
        const bool isWaiting = mail.MailStatus != MailStatus::Received && !mail.StuffList.empty();
        // Mails that the client had already hidden by the last refresh aren't brought back. This
        // also leaves out those with an ExpiredTime of 0, since 0 minus a day is never later than
        // lastDay.
        const bool wasShown = mail.ExpiredTime - HiddenFor > lastDay;
        if (isWaiting && wasShown && mail.ExpiredTime < keptUntil) mail.ExpiredTime = keptUntil;
    }
}

ANSWER(PullMail) {
    reply = account.Get<PullMailS2C>();
    std::erase_if(reply.Mails,
                  [](const MailInfo& mail) { return mail.ExpiredTime != 0 && mail.ExpiredTime <= Clock::Seconds(); });
    return Code::Success;
}

// Ids that match no mail are ignored here, whereas ActionMail answers NotFound.
ANSWER(ReceiptMail) {
    for (MailInfo& mail : account.Change<PullMailS2C>().Mails)
        if (std::ranges::find(request.MailId, mail.Id) != request.MailId.end()) mail.IsDelivered = true;
    return Code::Success;
}

// Any action other than Delete and Read claims the items. A mail already claimed is skipped
// without an error, so repeating its id gives nothing more. The items of all claimed mails are
// collected in one reply list.
ANSWER(ActionMail) {
    auto& mails = account.Change<PullMailS2C>().Mails;
    for (const std::string& id : request.MailId) {
        const auto mail = std::ranges::find(mails, id, &MailInfo::Id);
        if (mail == mails.end()) return Code::NotFound;
        if (request.Action == MailActionType::Delete) {
            mails.erase(mail);
        } else if (request.Action == MailActionType::Read) {
            // Only an unread mail changes, so reading a claimed one can't make its items claimable
            // again.
            if (mail->MailStatus == MailStatus::Unread) mail->MailStatus = MailStatus::IsRead;
        } else if (mail->MailStatus != MailStatus::Received) {
            if (account.Get<GlobalData>().CharacterLv < mail->RewardCharacterLv) return Code::ParamError;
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
    // The player is taken from the arguments first, and the rest is the JSON. An Id or CreateTime
    // given there is overwritten by Deliver.
    Account& account = PlayerIn(arguments);
    auto mail = FromJson<MailInfo>(arguments.Rest());
    Deliver(account, mail);
    return mail.Id;
}

// The client sees the change when it next pulls its mails.
COMMAND(clearmails, "PLAYER   deletes all mails without telling the client") {
    PlayerIn(arguments).Change<PullMailS2C>().Mails.clear();
    return "";
}

} // namespace sandbox
