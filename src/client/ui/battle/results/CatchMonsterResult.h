// The result panel after a successful catch: the monster, and the other rewards.
#pragma once

#include "base/Delegate.h"

namespace platform::ui {
class Loader;
}

namespace client {

// Loads the panel into the loader and fills it from the settlement. Returns false, and leaves the loader empty, if no
// monster is among the rewards. The package "CatchMonster" must be loaded.
bool ShowCatchMonsterResult(platform::ui::Loader& loader, base::Action onContinue);

} // namespace client
