#pragma once

#include "config/enums/MailType.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Neighbours.h"

#include <string_view>

namespace sandbox {

// Sends a mail with items. The client has the text for each mail type; `about` has its arguments, such as
// {"ActivityId": "1"}.
void SendMail(Account& account, config::MailType type, const GoodsList& goods, std::string_view about = "{}");
// A mail with a text of its own, which never expires.
void SendMail(Account& account, const Saying& title, const Saying& content, const GoodsList& goods);
// Whether an unopened mail brings the item.
bool IsInMail(Account& account, GoodsType type, int32_t id);

} // namespace sandbox
