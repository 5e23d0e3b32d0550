// A region's endless mode: the best floor and its rewards, the relics that the next run starts with, and its start.
#pragma once

#include "client/features/adventure/challenge/views/RelicPopInfo.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class InfiniteModeData;
class StuffData;

class InfiniteModeMainWnd final : public FGUIBase {
public:
    static void Show(int32_t regionID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void RfsRewardProgress();
    Ref<StuffData> RewardAt(int index) const;
    void OnRewardItemClickForReward(int index);
    void RfsCost();

    Maybe<ui::Level::UI_InfiniteModeMainWnd> main_;
    Ref<RegionData> region_;
    Ref<InfiniteModeData> mode_;
    RelicPopInfo relicInfo_;
};

} // namespace client
