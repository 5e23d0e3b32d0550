// The rules of the points race: all groups with their thresholds, and what each place of the player's group wins.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::RaceRoyal {
class UI_RaceRoyalRuleMain;
}

namespace client {

class RaceRoyalRuleMainView final : public FGUIBase {
public:
    static constexpr int32_t RuleIntroTab = 0;
    static constexpr int32_t GroupTab = 1;

    static void Show(int32_t tab);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void SwitchTo(int32_t tab);
    void RefreshRuleTab();
    void RefreshGroupTab();

    Maybe<ui::RaceRoyal::UI_RaceRoyalRuleMain> main_;
    int32_t shownTab_ = -1;
};

} // namespace client
