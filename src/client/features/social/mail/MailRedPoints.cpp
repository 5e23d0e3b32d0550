/*
 * Sets the mail red dots from the numbers of unread mails. The check runs on MailChange and also
 * on CharacterUpgrade, because a higher level can reveal mails that IsShow held back.
 */
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/social/mail/MailController.h"
#include "client/features/social/mail/MailEvents.h"
#include "framework/reddot/RPath.h"

namespace client {

namespace {

void CheckUnreadMail() {
    // Without a model the controller returns zeros, which turns all three dots off.
    const UnreadMails unread = MailController::Instance().GetUnreadMailCount();
    RedPointController& dots = RedPointController::Instance();
    dots.Active(RPath::Mail, unread.Total() > 0);
    dots.Active(RPath::Mail_Normal, unread.normal > 0);
    dots.Active(RPath::Mail_Important, unread.producer > 0);
}

} // namespace

RED_POINT_HANDLER(MailRedPointHandler) {
    handler.Check(&CheckUnreadMail).On(EventDef::CharacterUpgrade).On(EventDef::MailChange);
}

} // namespace client
