// An element region on its screen: its button, and the pager through its levels.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/adventure/map/LevelData.h"
#include "ui/ZoneElementRegion.h"

namespace config {
struct ElementRegionDefine;
}

namespace platform::ui::ZoneElementRegion {

class UI_ElementLevelItem : public UI_ElementLevelItemBase {
public:
    void Refresh(client::LevelData* level);
    base::Ref<client::LevelData> LevelData;
};

class UI_ElementRegionInfo : public UI_ElementRegionInfoBase {
public:
    // Opens on the level that the player last fought in the region.
    void Refresh(int32_t elementRegionID);
    void Dispose() override;

protected:
    void OnConstruct() override;

private:
    void InitLevels();
    void LocateDefault();
    void Turn(int step);
    void RefreshAll();
    void RefreshRewardList(const client::LevelData& level);
    void RefreshDesc();

    Maybe<const config::ElementRegionDefine> elementRegionCfg_;
    std::vector<base::Ref<client::LevelData>> levelDataList_;
    int curPage_ = 0;
    base::OwnerScope infoSwitch_;
};

} // namespace platform::ui::ZoneElementRegion
