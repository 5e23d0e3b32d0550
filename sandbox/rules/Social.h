/*
 * Declares what other rules need from Social: profiles, ranking entries, friendship and blocking.
 */
#pragma once

#include "sandbox/Account.h"

namespace sandbox {

RankMember RankMemberOf(Account& account, int64_t score);
PlayerInfo ProfileOf(Account& account);
bool AreFriends(Account& account, int64_t other);
bool HasBlocked(Account& account, int64_t other);

} // namespace sandbox
