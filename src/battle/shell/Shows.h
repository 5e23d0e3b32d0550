// Access to the presentation: Shows::GameShows()->ComplexShows()->PlaySound("hit", false, -1, 0).
#pragma once

#include "base/Object.h"
#include "battle/shell/IGameShows.h"

namespace battle {

class Shows {
public:
    // Never null while the core is running; without a client it is a headless one.
    static Maybe<IGameShows> GameShows();
    static void SetGameShows(Ref<IGameShows> gameShows);
};

} // namespace battle
