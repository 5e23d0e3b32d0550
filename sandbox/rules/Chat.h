#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// Whether private chat is open to the player.
bool MayWhisper(Account& account);

} // namespace sandbox
