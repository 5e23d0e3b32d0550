// The window of a festival: a tab for each module, and the content of the selected one.
#pragma once

#include "client/features/daily/activities/views/ActivityHostView.h"
#include "client/services/FrameBatch.h"

#include <vector>

namespace platform::ui::ActivityView {
class UI_FestivalActivityMain;
}

namespace client {

class ThemeActivityData;

class FestivalActivityMain final : public ActivityHostView {
public:
    // `onClose` runs once, when the window closes.
    static void Show(int32_t festivalID, Action onClose = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh() override;

    void RefreshTabs();
    void Select(const Ref<ActivityModuleBase>& module);
    // A second after the first module's end.
    void WaitForNextEnd();

    int32_t festivalID_ = 0;
    Action onClose_;
    std::vector<Ref<ActivityModuleBase>> modules_;
    Ref<ActivityModuleBase> selected_;
    Subscription nextEnd_;
    Maybe<ui::ActivityView::UI_FestivalActivityMain> main_;
};

} // namespace client
