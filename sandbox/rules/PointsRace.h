#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// A run for trophies was scored: the player may post it in his group, once.
void NoteRace(Account& account);

} // namespace sandbox
