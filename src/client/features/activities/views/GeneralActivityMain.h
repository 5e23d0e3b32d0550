// Windows that lead back through what they showed before: one module, or one component of a module.
#pragma once

#include "client/features/activities/ActivityComponent.h"
#include "client/features/activities/views/ActivityHostView.h"

namespace client {

class GeneralActivityMain final : public ActivityHostView {
public:
    static void Show(ActivityModuleBase& module);
    void CloseSelf() override;

private:
    void OnShow() override;
    void Refresh() override;

    PageStack<ActivityModuleBase> pages_;
};

class GeneralActivityComponentMain final : public ActivityHostView {
public:
    static void Show(ActivityComponent& component);
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Refresh() override;

    PageStack<ActivityComponent> pages_;
};

} // namespace client
