// The last window before a level of a hero's story.
#pragma once

#include "client/features/adventure/map/LevelData.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ZonePlotLevel {
class UI_PlotLevelWnd;
}

namespace client {

class PlotLevelView final : public FGUIBase {
public:
    static void Show(int32_t levelID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::ZonePlotLevel::UI_PlotLevelWnd> main_;
    Ref<LevelData> level_;
};

} // namespace client
