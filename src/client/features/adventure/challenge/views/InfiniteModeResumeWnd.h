// An interrupted endless run: its floor, heroes and relics, and whether to go on with it.
#pragma once

#include "client/features/adventure/challenge/views/RelicPopInfo.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

struct InfBreakPoint;

class InfiniteModeResumeWnd final : public FGUIBase {
public:
    // The region's record must hold the run's summary.
    static void Show(int32_t regionID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override { relicInfo_.Hide(); }

    void RfsResumeInfo(const InfBreakPoint& run);

    Maybe<ui::Level::UI_InfiniteModeResumeWnd> main_;
    Ref<RegionData> region_;
    RelicPopInfo relicInfo_;
};

} // namespace client
