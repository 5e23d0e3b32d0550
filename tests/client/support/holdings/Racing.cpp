/*
 * Records scores, grade, free sweeps and claimed rewards for the two racing modes, which share a
 * base model and so the same code.
 */
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(Racing) {
    for (const auto mode : {config::PlayMode::Racing, config::PlayMode::BossRush}) {
        const BaseRacingModel& race = BaseRacingController::Find(mode)->Model();
        // Puts the mode before each name; without it both modes would use the same names.
        const auto add = [&](std::string_view what, const auto& value) {
            holdings.Add(Format("{0}: {1}", mode, what), value);
        };
        // Lists the claimed IDs in the map's order: if 1 and 3 are claimed and 2 isn't, the text
        // is "1 3 ". With none claimed it is empty, but the entry is still there.
        const auto claimed = [](const OrderedMap<int32_t, bool>& rewards) {
            std::string ids;
            for (const auto& [id, isClaimed] : rewards)
                if (isClaimed) ids += std::to_string(id) + " ";
            return ids;
        };
        add("best score", race.MaxScore);
        add("best score today", race.MaxScoreToday);
        add("grade", race.RacingGrade);
        add("free sweeps", race.FreeMopUpRemaining());
        add("claimed grades", claimed(race.GradeIDToMaxRewardGained));
        add("claimed tasks", claimed(race.MinTaskIdxToGained));
    }
}

} // namespace client
