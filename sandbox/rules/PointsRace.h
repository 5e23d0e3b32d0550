#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// Call it after a trophy run was scored: the player can then post the score in the group once.
void NoteRace(Account& account);

} // namespace sandbox
