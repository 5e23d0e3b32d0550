// The player's level records and the level selected for the next run.
#pragma once

#include "client/archive/Archive.h"
#include "client/features/adventure/map/LevelData.h"
#include "framework/mvc/BaseModel.h"

#include <set>
#include <vector>

namespace client {

class AdventureModel final : public BaseModel, public IExposable {
public:
    int32_t ChallengeLevelID = 0;
    OrderedMap<int32_t, Ref<LevelData>> LevelIDToDataDic;
    std::vector<int32_t> LevelIDToIngoreDangerous; // levels whose danger warning the player switched off; archived
    std::set<int32_t> LevelsWithSavedChallenges;   // the server has some for them
    bool HasInitialized = false;

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

} // namespace client
