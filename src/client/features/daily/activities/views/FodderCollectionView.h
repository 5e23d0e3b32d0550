// The window of an activity that collects items. Its helper fills the window's own component.
#pragma once

#include "client/features/daily/activities/views/ActivityHostView.h"

namespace client {

class FodderCollectionView final : public ActivityHostView {
public:
    static void Show(int32_t scheduleID);

private:
    void OnShow() override;
    void OnHide() override { host_.Close(); }
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh() override;
};

} // namespace client
