// Shows after a run how the player's row rises past those that it has overtaken.
#pragma once

#include "client/ui/battle/results/RankingChange.h"
#include "client/ui/common/FGUIBase.h"

namespace platform {
class Tween;
}
namespace platform::ui::RaceRoyal {
class UI_RankingChangeView;
}

namespace client {

class RankingChangeView final : public FGUIBase {
public:
    // `closeCall` runs after the window has closed, however it closes.
    static void Show(RankingRise change, Action closeCall);
    // In seconds, for so many overtaken members.
    static float CalculateTime(int num);

    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void StartPlay();
    void ShowAt(float share);

    Maybe<ui::RaceRoyal::UI_RankingChangeView> main_;
    RankingRise change_;
    Action closeCall_;
    std::optional<Vector2> playerStart_; // where the layout places the player's row
    Vector2 listStart_;                  // just above it
    float scrollStart_ = 0;
    Ref<Tween> movement_;
};

} // namespace client
