#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// A run for trophies scored; the player may post it in his group.
void NoteRaceScore(Account& account, int32_t score);

} // namespace sandbox
