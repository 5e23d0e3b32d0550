// One challenge of a level as the player sets it before a run. Changes stay on the device until
// AdventureController::SaveChallengeData.
#pragma once

#include "client/features/adventure/map/LevelData.h"

#include <string>

namespace client {

class ChallengeSetting {
public:
    struct Step {
        int32_t Points = 0; // that the step adds or removes
        bool IsAllowed = false;
    };

    ChallengeSetting(int32_t levelID, int32_t challengeID);

    int32_t Level() const; // 0: not taken
    // While the challenge isn't taken, the texts of its first level.
    std::string Name() const;
    std::string Desc() const;

    Step Down() const;
    Step Up() const;
    void Reduce();
    // Shows a tip instead if the level's points would exceed their maximum.
    void Increase();

private:
    // Null for level 0 and for a gap in the table.
    const config::LevelChallengeDefine* RowAt(int32_t level) const;
    int32_t PointsAt(int32_t level) const;
    // The highest level that the level table allows; empty if it doesn't list this challenge.
    std::optional<int32_t> MaxLevel() const;
    void SetLevel(int32_t level);

    Ref<LevelData> level_;
    int32_t id_;
};

} // namespace client
