/*
 * Keeps the mails in listing order and reports changes. Adding mails or changing their status
 * sorts the list again before listeners are told. Time alone can also change what is shown, so the
 * model waits for the next moment at which a mail appears or expires, raises MailChange and then
 * waits for the following one. The counts are worked out from the list on each call.
 */
#include "client/features/social/mail/MailModel.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/social/mail/MailEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"

#include <algorithm>
#include <tuple>

namespace client {

MODEL(MailModel)

Maybe<MailData> MailModel::Find(std::string_view id) const {
    const auto found = std::ranges::find(
        mails_, id, [](const Ref<MailData>& mail) -> const auto& { return mail->ID; });
    return found == mails_.end() ? nullptr : found->Get();
}

void MailModel::AddMail(const Mails& mails) {
    mails_.insert(mails_.end(), mails.begin(), mails.end());
    Sort();
    AwaitNextChange();
    SendEvent(ModelEvent::OnMailChanged);
}

void MailModel::RemoveMail(const Mails& mails) {
    // Compares ids, not objects, so a mail from an earlier pull also removes the record that
    // replaced it.
    std::erase_if(mails_, [&](const Ref<MailData>& mail) {
        return std::ranges::any_of(mails, [&](const Ref<MailData>& removed) { return removed->ID == mail->ID; });
    });
    SendEvent(ModelEvent::OnMailChanged);
}

void MailModel::ClearMail() {
    mails_.clear();
    nextChange_ = {};
}

void MailModel::ChangeMailStatus(const Mails& mails, protocol::MailStatus status) {
    for (const Ref<MailData>& mail : mails) {
        mail->Status = status;
        if (const Maybe<MailData> current = Find(mail->ID)) current->Status = status;
    }
    // The status is part of the sort key, so the order must be restored before listeners read the
    // list.
    Sort();
    EventDispatcher::TriggerEvent(EventDef::MailChange);
    SendEvent(ModelEvent::OnMailChanged);
}

int32_t MailModel::GetMailCount(const std::function<bool(const MailData&)>& filter) const {
    return static_cast<int32_t>(std::ranges::count_if(mails_, [&](const Ref<MailData>& mail) {
        return mail->IsShow() && !mail->IsWithdraw && (!filter || filter(*mail));
    }));
}

UnreadMails MailModel::GetUnreadMailCount() const {
    UnreadMails unread;
    // A mail counts if it is shown now, isn't withdrawn and is unread, tested in that order. The
    // other branches only log why it doesn't count.
    for (const Ref<MailData>& mail : mails_) {
        if (!mail->IsShow())
            GAME_LOG_T(LogTag::Mail, "判断邮件红点时有一封邮件不能显示,邮件的CreateTime = {0},当前时间为:{1}",
                       mail->CreateTime, TimeController::Instance().GetGameTime());
        else if (mail->IsWithdraw)
            GAME_LOG_T(LogTag::Mail, "判断邮件红点时有一封邮件不能显示,因为被撤回了");
        else if (mail->IsUnread())
            (mail->IsProducer() ? unread.producer : unread.normal)++;
        else
            GAME_LOG_T(LogTag::Mail, "判断邮件红点时有一封邮件不能显示,邮件的Status = {0}", mail->Status);
    }
    GAME_LOG_T(LogTag::Mail, "当前有{0}封邮件,有{1}封未读邮件", mails_.size(), unread.Total());
    return unread;
}

bool MailModel::HasUnreadMail() const {
    return std::ranges::any_of(mails_, [](const Ref<MailData>& mail) { return mail->IsShow() && mail->IsUnread(); });
}

void MailModel::Sort() {
    std::ranges::stable_sort(mails_, {}, [](const Ref<MailData>& mail) {
        // False sorts before true, so unread mails and mails with items to claim come first. The
        // negated time puts 200 before 100. The id settles equal times, so the order doesn't
        // depend on how the mails arrived.
        return std::tuple(!mail->IsUnread(), mail->IsReceivedOrEmpty(), -mail->CreateTime, std::string_view(mail->ID));
    });
}

void MailModel::AwaitNextChange() {
    const int64_t now = TimeController::Instance().GetGameTime();
    int64_t next = INT64_MAX;
    // At time 100, a mail from 50 to 300 and one that appears at 150 give 150, and the next wait
    // then gives 300. A time equal to now has already taken effect in IsShow and IsExpired. The 0
    // of a permanent mail is never ahead.
    for (const Ref<MailData>& mail : mails_)
        for (const int64_t time : {mail->CreateTime, mail->ExpiredTime})
            if (time > now) next = std::min(next, time);
    nextChange_ = {};
    if (next == INT64_MAX) return;
    nextChange_ = TimeEventController::At(next, [this] {
        EventDispatcher::TriggerEvent(EventDef::MailChange);
        AwaitNextChange();
    });
}

} // namespace client
