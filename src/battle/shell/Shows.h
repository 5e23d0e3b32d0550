// The way to the presentation: Shows::GameShows()->ComplexShows()->PlaySound("hit", false, -1, 0).
#pragma once

#include "base/Object.h"
#include "battle/shell/IGameShows.h"

namespace battle {

class Shows {
public:
    // There is one from the launch of the core to its end, if only one that shows nothing.
    static Maybe<IGameShows> GameShows();
    static void SetGameShows(Ref<IGameShows> gameShows);
};

} // namespace battle
