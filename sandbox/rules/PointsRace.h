#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// Call it after a trophy run was scored: the player can then post the score in the group once.
void NoteRace(Account& account);
// Counts the finished runs of each mode in a round: the next run takes the mode that was played least.
void CountMode(Account& account, int32_t level, int32_t mode);

} // namespace sandbox
