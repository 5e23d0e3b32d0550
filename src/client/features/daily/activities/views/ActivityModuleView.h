// Shows one part of a local activity, such as the turntable's shop.
#pragma once

#include "client/features/daily/activities/local/ActivityModules.h"
#include "client/features/daily/activities/views/ActivityHostView.h"

namespace client {

class ActivityModuleView final : public ActivityHostView {
public:
    static void Show(ActivityBaseModule& activityModule);

private:
    void OnShow() override;
    void OnHide() override { host_.Close(); }
    void Refresh() override;
};

} // namespace client
