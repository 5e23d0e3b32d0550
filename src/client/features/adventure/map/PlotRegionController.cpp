/*
 * Groups the story regions by hero and remembers which hero is selected. Init reads the plot table
 * once per login, filling the model's map by hero and a set of all branch level ids that answers
 * IsPlotLevel. The selected hero is read from the player's archive at the end of Init and written
 * back on every change.
 */
#include "client/features/adventure/map/PlotRegionController.h"

#include "battle/config/ConfigData.h"
#include "client/archive/Archive.h"
#include "client/features/adventure/map/PlotRegionModel.h"
#include "client/services/NamedSteps.h"
#include "config/records/RegionPlotDefine.h"

namespace client {

CONTROLLER(PlotRegionController)

NAMED_STEP(PlotRegionController, Init) {
    PlotRegionController::Instance().Init();
}

// Gives model_ an empty model, so that it isn't null before OnModuleInitialize puts the registered
// one in its place.
PlotRegionController::PlotRegionController() : model_(Make<PlotRegionModel>()) {}
PlotRegionController::~PlotRegionController() = default;

void PlotRegionController::OnModuleInitialize() {
    model_ = GetModel<PlotRegionModel>();
}

void PlotRegionController::Init() {
    // Both containers are refilled below. Without clearing, a second login would list each row
    // twice under its hero.
    plotLevelIDs_.clear();
    model_->HeroIDToPlotRegions.Clear();
    for (const config::RegionPlotDefine& row : battle::ConfigData().RegionPlot) {
        // Stores pointers to the table's own rows, so they are valid only as long as the loaded
        // table is.
        model_->HeroIDToPlotRegions[row.HeroID].push_back(&row);
        for (const auto levels : {row.BranchLevelID1, row.BranchLevelID1_1, row.BranchLevelID2, row.BranchLevelID2_1})
            plotLevelIDs_.insert(levels.begin(), levels.end());
    }
    selectedHeroID_ = Archive::LoadValue("PlayerData", "_selectedHeroID", ArchiveType::Player, 0);
}

void PlotRegionController::SetSelectedHeroID(int32_t heroID) {
    selectedHeroID_ = heroID;
    Archive::SaveValue(heroID, "PlayerData", "_selectedHeroID", ArchiveType::Player);
}

std::vector<int32_t> PlotRegionController::GetAllHeroIDs() const {
    std::vector<int32_t> ids;
    for (const auto& [heroID, regions] : model_->HeroIDToPlotRegions) ids.push_back(heroID);
    return ids;
}

std::vector<const config::RegionPlotDefine*> PlotRegionController::GetRegionPlotsByHeroID(int32_t heroID) const {
    return model_->HeroIDToPlotRegions.GetOr(heroID);
}

} // namespace client
