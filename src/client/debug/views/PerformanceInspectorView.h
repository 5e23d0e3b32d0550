// A report of frame rate, battle and object pools over a run. The console command "performance" opens it.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "framework/common/UpdateRunner.h"

namespace platform::ui::BattleInside {
class UI_PerformanceInspectorWnd;
}

namespace client {

class PerformanceInspectorView final : public FGUIBase, public IUpdatable {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void Update() override;

    void OnToggleClick();
    void SetExpanded(bool isExpanded);
    void RefreshView();
    void OnPauseClick();
    void ShowPauseCaption();

    Maybe<ui::BattleInside::UI_PerformanceInspectorWnd> main_;
    bool isExpanded_ = false;
    float timer_ = 0; // seconds of game time since the last refresh
    Subscription pause_;
};

} // namespace client
