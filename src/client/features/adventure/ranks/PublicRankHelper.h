// What the server-wide leaderboards measure, and how their scores are read. A leaderboard's row lists quantities of the
// player's account with a weight for each.
#pragma once

#include "config/enums/PublicRankType.h"
#include "config/enums/WeightCoeffModel.h"

#include <cstdint>

namespace platform::ui {
class TextField;
}

namespace client {

struct PublicRankHelper {
    // Walks all levels for some quantities, so keep the result while a window is open.
    static int32_t GetWeightCoeffModelBaseValue(config::WeightCoeffModel type);
    static int32_t GetLocalSelfProsperityValue();
    static bool IsPublicRankTypeUnlocked(config::PublicRankType type);

    struct LevelProgress {
        int32_t LevelID = 0; // 0: no level of the map
        int32_t Floor = 0;
    };
    static LevelProgress GetPublicRankLevelProgressInfoFromScore(int32_t score);

    struct AutoCombat {
        int32_t EventID = 0;
        int32_t LevelID = 0; // 0: no level was passed
    };
    static AutoCombat GetPublicRankAfkAutoCombatInfoFromScore(int32_t score);

    static void RefreshLevelProgressText(platform::ui::TextField* text, int32_t levelID, int32_t floor);
};

} // namespace client
