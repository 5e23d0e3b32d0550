// The element regions, one at a time, with the level to fight there.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ZoneElementRegion {
class UI_ElementRegionMain;
}

namespace client {

class ElementRegionMainView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void RefreshTopBar();
    void RefreshRegions();
    void SelectRegion(int32_t elementRegionID);

    Maybe<ui::ZoneElementRegion::UI_ElementRegionMain> main_;
    int32_t curElementRegionID_ = 0; // kept while the window is closed
};

} // namespace client
