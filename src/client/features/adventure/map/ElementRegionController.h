// The element regions: their levels, and the run of one of them.
#pragma once

#include "client/features/adventure/map/ElementRegionModel.h"
#include "client/features/adventure/map/LevelData.h"
#include "framework/mvc/BaseController.h"

namespace client {

class ElementRegionController final : public BaseController<ElementRegionController> {
public:
    static std::span<const config::ElementRegionDefine> Configs() { return ElementRegionModel::Configs(); }
    static Maybe<const config::ElementRegionDefine> FindRegionOfLevel(int32_t levelID);

    // Players have no way in yet; developers open it with ARPGDebugConfig::TestChallenges.
    static bool IsElementRegionEntranceActive();
    void OnAddScheduleModule(ScheduleActivityData& data, ActivityModuleBase& module);
    void SendTimeEventUIChange();

    std::vector<Ref<LevelData>> GetLevelDataByElementRegionID(int32_t id) const;
    bool IsLevelAvailable(int32_t elementRegionID, int32_t levelID) const;
    // The level last started in the region, or 0.
    int32_t GetElementRegionInitLevel(int32_t regionID) const { return model_->GetElementRegionInitLevel(regionID); }
    void SetElementRegionInitLevel(int32_t id, int32_t levelID) { model_->SetElementRegionInitLevel(id, levelID); }

    void RequestStartFight(int32_t levelID);

private:
    void OnModuleInitialize() override { model_ = GetModel<ElementRegionModel>(); }

    Ref<ElementRegionModel> model_ = Make<ElementRegionModel>();
};

} // namespace client
