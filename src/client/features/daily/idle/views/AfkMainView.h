// The screen of idle production: what the team yields, what waits to be claimed, and the scene in which events arrive.
#pragma once

#include "client/features/daily/idle/Production.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::AfkSystem {
class UI_AfkMainWnd;
}

namespace client {

class AfkMainView final : public FGUIBase {
public:
    // Refreshes the data first. The view opens whatever the answer.
    static void Show(bool triggerAfkEvent = false, Action callback = {});
    // From a button that shows the state of idle production.
    static void ShowFromEntry();
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnUnbind() override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override { TryTriggerEvent(); }
    void OnGetFocus() override;
    void OnLoseFocus() override;
    void OnCmd(const ViewCmd& cmd) override;

    void RefreshView();
    void RefreshRate();
    void RefreshAfkTime();
    void RefreshEntries();
    bool RefreshTreasureButton();
    bool RefreshTeamButton();
    void RefreshProductionList();
    void RefreshRewards();
    void RefreshAccelerateButton();
    void RefreshEvent();
    void TryTriggerEvent();
    void CollectRewards();
    void RequestRefresh();
    void ScheduleRefresh();

    Maybe<ui::AfkSystem::UI_AfkMainWnd> main_;
    OwnerScope focus_; // ends when another window covers this one
    Subscription nextRefresh_;
};

} // namespace client
