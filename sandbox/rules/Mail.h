#pragma once

#include "config/enums/MailType.h"
#include "sandbox/rules/Inventory.h"

#include <string_view>

namespace sandbox {

// A mail with things in it. The client has the words for its kind; `about` names what they are about, such as
// {"ActivityId": "1"}.
void SendMail(Account& account, config::MailType type, const GoodsList& goods, std::string_view about = "{}");

} // namespace sandbox
