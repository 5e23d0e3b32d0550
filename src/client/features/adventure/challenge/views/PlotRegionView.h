// The heroes with a story of their own, and the regions of the selected one.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ZonePlotLevel {
class UI_PlotRegionWnd;
}

namespace client {

class PlotRegionView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void Refresh();
    void FillRegions(int32_t heroID);
    void OnHeroClicked(ui::EventContext& context);

    Maybe<ui::ZonePlotLevel::UI_PlotRegionWnd> main_;
};

} // namespace client
