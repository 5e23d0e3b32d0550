// The regions that tell the heroes' stories, by hero.
#pragma once

#include "client/Names.h"
#include "framework/mvc/BaseController.h"

#include <unordered_set>
#include <vector>

namespace config {
struct RegionPlotDefine;
}

namespace client {

class PlotRegionModel;

class PlotRegionController final : public BaseController<PlotRegionController> {
public:
    PlotRegionController();
    ~PlotRegionController() override;

    // At each login, once the tables and the player's archive are loaded.
    void Init();

    // The hero whose regions are shown; 0 until one was picked. Kept in the player's archive.
    int32_t SelectedHeroID() const { return selectedHeroID_; }
    void SetSelectedHeroID(int32_t heroID);

    // In table order.
    std::vector<int32_t> GetAllHeroIDs() const;
    std::vector<const config::RegionPlotDefine*> GetRegionPlotsByHeroID(int32_t heroID) const;
    bool IsPlotLevel(int32_t levelID) const { return plotLevelIDs_.contains(levelID); }

private:
    void OnModuleInitialize() override;

    Ref<PlotRegionModel> model_;
    int32_t selectedHeroID_ = 0;
    std::unordered_set<int32_t> plotLevelIDs_;
};

} // namespace client
