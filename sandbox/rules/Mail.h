#pragma once

#include "config/enums/MailType.h"
#include "sandbox/rules/Inventory.h"

#include <string_view>

namespace sandbox {

// Sends a mail with items. The client has the text for each mail type; `about` has its arguments, such as
// {"ActivityId": "1"}.
void SendMail(Account& account, config::MailType type, const GoodsList& goods, std::string_view about = "{}");

} // namespace sandbox
