// Runs flights for FlyEffect and FlyStuffEffect: pops the icons out one by one, then sends them to their target.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/items/fly/FlyEffectItem.h"
#include "client/features/items/fly/FlyShowData.h"

#include <vector>

namespace client {

// The callbacks are destroyed, called or not, once the flight is over or cleared.
struct Flight {
    std::vector<Ref<FlyEffectItem>> Icons;
    FlyTiming Timing;
    Vector2 StartPos;
    Vector2 EndPos;
    Action OnFirstReach;
    Action OnLastReach;  // takes the place of OnFirstReach for a single icon
    Action OnEveryReach; // before one of the others
    Action OnAllLaunched;
};

class FlyLauncher {
public:
    void Launch(Flight flight);
    // Stops all flights and removes their icons.
    void Clear();

private:
    static Task<> TweenFly(Flight flight);

    OwnerScope flights_;
};

} // namespace client
