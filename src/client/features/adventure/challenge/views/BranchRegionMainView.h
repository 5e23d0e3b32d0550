// The side ways of all regions, and on a second page the endless modes.
#pragma once

#include "client/features/adventure/map/RegionData.h"
#include "client/ui/common/FGUIBase.h"
#include "config/enums/Token.h"

namespace platform::ui::ZoneBranchLevel {
class UI_BranchRegionWnd;
}

namespace client {

class BranchRegionMainView final : public FGUIBase {
public:
    static void Show();
    void Resume() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void ShowBranchLevels();
    void FillRegions();
    void ScrollToFirstUnClearLevel();
    void ShowInfMode();
    void FillInfModes();
    void OpenInfiniteMode(RegionData* region);
    void ShowTokens(const std::vector<config::Token>& tokens);

    Maybe<ui::ZoneBranchLevel::UI_BranchRegionWnd> main_;
    std::vector<Ref<RegionData>> regions_;
};

} // namespace client
