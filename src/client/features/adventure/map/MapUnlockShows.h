// Unlock animations that wait for the map and the challenge page.
#pragma once

#include "client/features/adventure/map/ChallengeType.h"
#include "client/services/shows/ShowSysManager.h"

#include <set>
#include <vector>

namespace client {

// Data: the ids of the newly unlocked levels.
class AdventureLevelUnlockShow final : public BaseShowSys<std::vector<int32_t>> {
public:
    void Run() override;
    void Restart() override;
    void ApplyData() override;
};

class ChallengeUnlockShow final : public PendingUnlockShow<std::set<ChallengeType>> {};

} // namespace client
