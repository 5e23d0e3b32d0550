// Presents a newly unlocked region. Closing it records the show as played and turns the map to the region.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::VFX {
class UI_RegionUnlockMain;
}

namespace client {

class RegionUnlockView final : public FGUIBase {
public:
    // `onEnd` runs when the player closes it, or at once for a region that isn't in the table.
    static void Show(int32_t regionID, Action onEnd = {});
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    Maybe<ui::VFX::UI_RegionUnlockMain> main_;
    HostedModel model_;
    Action onEnd_;
};

} // namespace client
