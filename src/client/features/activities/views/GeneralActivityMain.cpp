/*
 * Two windows that host activity pages, one for modules and one for components. Show hands a new
 * page to a window that is already open and otherwise opens one with the page as its parameter.
 * Refresh then has the host show the current page with the helpers for its kind.
 */
#include "client/features/activities/views/GeneralActivityMain.h"

#include "client/features/activities/ActivityScheduleController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(GeneralActivityMain)
VIEW(GeneralActivityComponentMain)

void GeneralActivityMain::Show(ActivityModuleBase& module) {
    // Only one window exists for this UIID, so a second module joins the open one.
    if (const auto open = UIManager::Instance().GetUI<GeneralActivityMain>(UIID::GeneralActivityMain))
        open->Open(module);
    else
        UIManager::Instance().Show(UIID::GeneralActivityMain, Ref<ActivityModuleBase>(&module));
}

void GeneralActivityMain::Refresh() {
    // The server may have sent the activity again.
    const Ref<ActivityModuleBase> module = ActivityScheduleController::Instance().GetCurrent(Current());
    const bool isNew = host_.Show(WndLoader(), module->GetActivityWndUrl(), *module,
                                  &ActivityWndHelperBase::CreateHelpersByModule);
    // The close button belongs to the loaded content, so it is bound only when the host reports
    // new content.
    if (!isNew) return;
    // Not every activity window has this button, so a missing one is skipped.
    if (const auto close = host_.Helper()->Com().GetChild("BtnClose"))
        close->OnClick().Set(Bind<&GeneralActivityMain::CloseSelf>(this));
}

void GeneralActivityComponentMain::Show(ActivityComponent& component) {
    if (const auto open = UIManager::Instance().GetUI<GeneralActivityComponentMain>(UIID::GeneralActivityComponentMain))
        open->Open(component);
    else
        UIManager::Instance().Show(UIID::GeneralActivityComponentMain, Ref<ActivityComponent>(&component));
}

void GeneralActivityComponentMain::OnBind(ui::Component& pane) {
    PagedActivityView::OnBind(pane);
    // Here the button is part of the pane itself, so binding it once is enough.
    pane.GetChild("BtnClose")->OnClick().Set(Bind<&GeneralActivityComponentMain::CloseSelf>(this));
}

void GeneralActivityComponentMain::Refresh() {
    host_.Show(WndLoader(), Current().GetActivityWndUrl(), Current(),
               &ActivityWndHelperBase::CreateHelpersByComponent);
}

} // namespace client
