// Where each kind of token flight starts and ends.
#pragma once

#include "client/features/items/fly/FlyShowData.h"

#include <optional>

namespace client {

enum class FlyHelper {
    // Currencies; the bar counts up when the first icon lands.
    GeneralTokenFlyHelper,
    EnergyFlyHelper,
    VorlaCoinFlyHelper,
    // From the show item's start to its end.
    SilverFlyHelper,
    DiceFlyHelper,
    HeroExpFlyHelper,
    // HelperOf never chooses these.
    DpFlyHelper,
    GeneralFodderFlyHelper,
    BossRushCoinFlyHelper,
    BossRushEffectHelper,
    CompeteCoinFlyHelper,
};

struct FlyTarget {
    Vector2 StartPos;
    Vector2 EndPos;
    bool CountsUp = false; // a count-up starts when the first icon lands
    Action OnBegin = {};   // of the count-up
};

struct FlyTargets {
    // The currencies that fly to a resource bar.
    static bool FliesToBar(config::Token token);
    // Empty for an item that doesn't fly.
    static std::optional<FlyHelper> HelperOf(const FlyEffectShowData& data);
    static FlyTarget Find(FlyHelper helper, const FlyEffectShowData& data);
};

} // namespace client
