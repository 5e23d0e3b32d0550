#pragma once

#include "sandbox/Account.h"

namespace sandbox {

RankMember RankMemberOf(Account& account, int64_t score);
bool AreFriends(Account& account, int64_t other);

} // namespace sandbox
