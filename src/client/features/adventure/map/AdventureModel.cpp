#include "client/features/adventure/map/AdventureModel.h"

namespace client {

MODEL(AdventureModel)

void AdventureModel::Reset() {
    ChallengeLevelID = 0;
    LevelIDToDataDic.Clear();
    LevelIDToIngoreDangerous.clear(); // the next player's archive may have no entry to replace it
    LevelsWithSavedChallenges.clear();
    HasInitialized = false;
}

void AdventureModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(LevelIDToIngoreDangerous, "LevelIDToIngoreDangerous", "PlayerData", ArchiveType::Player);
}

} // namespace client
