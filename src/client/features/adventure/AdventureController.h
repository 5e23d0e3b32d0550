// Which level and mode the player goes to, and what a run of it is made of.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"
#include "client/Names.h"
#include "framework/mvc/BaseController.h"

#include <cstdint>

namespace client {

class AdventureController final : public BaseController<AdventureController> {
public:
    int32_t ChallengeLevelID = 0;
    int32_t ChallengeModeID = 0;
    bool IsMultiPlayers = false;
    bool IsPassed = false; // the running battle is won

    void SelectChallengeLevel(int32_t levelID, int32_t modeID) {
        ChallengeLevelID = levelID;
        ChallengeModeID = modeID;
    }

    // Starts a run of the level.
    void RequestStartFight(int32_t levelID);

    int32_t GetModeIDBySelectLevel(int32_t levelID) const;
    int64_t GenRandomSeed() const;
    Ref<battle::Mode> GenerateMode(int32_t levelID, int32_t modeID, int64_t seed) const;
};

} // namespace client
