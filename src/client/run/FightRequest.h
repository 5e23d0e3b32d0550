// What RogueLikeGame::RequestStartFight starts:
//
//   RogueLikeGame::Instance().RequestStartFight({.level = 101, .partners = 2, .onStarted = [] { ... }});
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/PlayMode.h"

#include <cstdint>
#include <optional>

namespace client {

constexpr int32_t MaxPartners = 2;

struct FightRequest {
    int32_t level = 0;
    int32_t mode = 0;                                     // 0: the one that the level's challenges select
    std::optional<int64_t> seed = {};                     // unset: GenRandomSeed
    Ref<StuffData> cost = {};                             // unset: the level's energy
    config::PlayMode playMode = config::PlayMode::Others; // Others: the level's own
    int32_t testHero = 0;                                 // plays this run in place of the player's heroes
    bool replacesSaved = false;                           // gives up a saved run of the level without asking
    int32_t partners = 0;                                 // computer players who fight along, up to MaxPartners
    Action onStarted = {};                                // runs only on success, just before the boot
};

} // namespace client
