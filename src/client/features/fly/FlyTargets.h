// Where each kind of token flight starts and ends.
#pragma once

#include "client/features/fly/FlyShowData.h"

#include <optional>

namespace client {

struct FlyTarget {
    Vector2 StartPos;
    Vector2 EndPos;
    bool CountsUp = false; // a resource bar counts up when the first icon lands
};

struct FlyTargets {
    // The currencies that fly to a resource bar.
    static bool FliesToBar(config::Token token);
    // Empty for an item that doesn't fly.
    static std::optional<FlyTarget> Find(const FlyEffectShowData& data);
};

} // namespace client
