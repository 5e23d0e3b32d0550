// The last window before a plain side level.
#pragma once

#include "client/features/adventure/map/LevelData.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ZoneBranchLevel {
class UI_BranchLevelWnd;
}

namespace client {

class BranchLevelView final : public FGUIBase {
public:
    static void Show(int32_t levelID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::ZoneBranchLevel::UI_BranchLevelWnd> main_;
    Ref<LevelData> level_;
};

} // namespace client
