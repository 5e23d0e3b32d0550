// Compares the player's best heroes with what a level recommends.
#include "base/NotBuilt.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/adventure/AdventureModel.h"
#include "config/records/LevelDefine.h"

#include <algorithm>

namespace client {

bool AdventureController::IsLevelDangerous(int32_t) {
    return NotBuilt("AdventureController.CompareBestHeroes");
}

// A missing range and one whose Max is 0 both mean that there is no constraint to show.
bool AdventureController::CheckDisplayConstraint(const config::Int32Range* range) {
    return range && range->Max != 0;
}

void AdventureController::IgnoreLevelDangerous(int32_t levelID) {
    // Keeps each level in the list once, and saves the model only when something was added.
    if (IsIngoreLevelDangerous(levelID)) return;
    model_->LevelIDToIngoreDangerous.push_back(levelID);
    Archive::Save(*model_);
}

// Answers from the saved list, so a level stays ignored after a restart.
bool AdventureController::IsIngoreLevelDangerous(int32_t levelID) const {
    return std::ranges::count(model_->LevelIDToIngoreDangerous, levelID) > 0;
}

} // namespace client
