// Unlock animations that wait for the screens of the idle production.
#pragma once

#include "client/services/shows/ShowSysManager.h"

#include <algorithm>
#include <vector>

namespace client {

class AfkTeamSettingEntryUnlockShow final : public PendingUnlockShow<bool> {};

class AfkIncomEntryUnlockShow final : public PendingUnlockShow<bool> {};

// Data: the ids of the newly unlocked projects.
class AfkProjectUnlockShow final : public BaseShowSys<std::vector<int32_t>> {
public:
    void AddData(int32_t projectID) {
        if (std::ranges::count(Data, projectID) == 0) Data.push_back(projectID);
    }
    void Restart() override { Data.clear(); }
    void ApplyData() override {}
};

} // namespace client
