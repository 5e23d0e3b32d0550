// The window of a concert, which plays its music.
#pragma once

#include "client/features/daily/activities/views/ActivityHostView.h"

namespace client {

class BeatActivityMainView final : public ActivityHostView {
public:
    // `onClose` runs once, when the window closes.
    static void Show(int32_t scheduleID, Action onClose = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void Resume() override;
    void Refresh() override;

    int32_t scheduleID_ = 0;
    Action onClose_;
};

} // namespace client
