// What unlock conditions ask about idle production.
#include "client/features/daily/idle/AfkController.h"
#include "client/features/progress/unlocks/UnlockConditions.h"
#include "config/records/UnlockCondition.h"

#include <algorithm>

namespace client {

// AfkTreasureID 0 stands for any project.
UNLOCK_CONDITION(AfkTreasureLvNeed) {
    return std::ranges::any_of(AfkController::Instance().GetAfkProjects(), [&](const auto& project) {
        return (c.AfkTreasureID == 0 || project->ID == c.AfkTreasureID) && project->Level >= c.AfkTreasureLevel;
    });
}

} // namespace client
