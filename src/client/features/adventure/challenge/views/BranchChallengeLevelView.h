// The last window before a side level that the player makes harder first. It starts only at its hardest.
#pragma once

#include "client/features/adventure/map/views/ChallengeEditor.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ZoneBranchLevel {
class UI_BranchChallengeLevelWnd;
}

namespace client {

class BranchChallengeLevelView final : public FGUIBase {
public:
    static void Show(int32_t levelID);
    // Asks about settings that aren't saved.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override { editor_.CloseInfo(); }
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void RefreshRewardList();
    void RefreshPressureProgress();
    void RefreshFightBtn();

    Maybe<ui::ZoneBranchLevel::UI_BranchChallengeLevelWnd> main_;
    Ref<LevelData> level_;
    ChallengeEditor editor_;
};

} // namespace client
