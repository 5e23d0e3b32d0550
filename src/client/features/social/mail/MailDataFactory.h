// Makes a mail from the server's record. Mails of the system take their texts from the table MailTemplate; mails
// written by people bring their texts in several languages.
#pragma once

#include "client/features/social/mail/MailData.h"

namespace client::MailDataFactory {

// Null for a mail that can't be shown in the player's language.
Ref<MailData> CreateMailData(const protocol::MailInfo& info);

} // namespace client::MailDataFactory
