#pragma once

#include "client/services/shows/ShowSysManager.h"

namespace client {

// An unlock animation that waits for the town.
class TerritoryUnlockShow final : public PendingUnlockShow<bool> {
public:
    bool AchievementUnlocked = false;
};

} // namespace client
