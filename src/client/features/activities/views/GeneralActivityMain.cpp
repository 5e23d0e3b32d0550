#include "client/features/activities/views/GeneralActivityMain.h"

#include "client/features/activities/ActivityScheduleController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(GeneralActivityMain)
VIEW(GeneralActivityComponentMain)

// --- one module

void GeneralActivityMain::Show(ActivityModuleBase& module) {
    UIManager& views = UIManager::Instance();
    const auto open = views.GetUI<GeneralActivityMain>(UIID::GeneralActivityMain);
    if (!open) {
        views.Show(UIID::GeneralActivityMain, Ref<ActivityModuleBase>(&module));
        return;
    }
    open->pages_.Open(module);
    open->Refresh();
}

void GeneralActivityMain::OnShow() {
    ActivityHostView::OnShow();
    pages_.Clear();
    pages_.Open(*Param<Ref<ActivityModuleBase>>(0));
    Refresh();
}

void GeneralActivityMain::Refresh() {
    // The server may have sent the activity again.
    const Ref<ActivityModuleBase> module = ActivityScheduleController::Instance().GetCurrent(*pages_.Current());
    const bool isNew = host_.Show(WndLoader(), module->GetActivityWndUrl(), *module,
                                  &ActivityWndHelperBase::CreateHelpersByModule);
    if (!isNew) return;
    if (const auto close = host_.Helper()->Com().GetChild("BtnClose"))
        close->OnClick().Set(Bind<&GeneralActivityMain::CloseSelf>(this));
}

void GeneralActivityMain::CloseSelf() {
    if (pages_.Back())
        Refresh();
    else
        ActivityHostView::CloseSelf();
}

// --- one component

void GeneralActivityComponentMain::Show(ActivityComponent& component) {
    UIManager& views = UIManager::Instance();
    const auto open = views.GetUI<GeneralActivityComponentMain>(UIID::GeneralActivityComponentMain);
    if (!open) {
        views.Show(UIID::GeneralActivityComponentMain, Ref<ActivityComponent>(&component));
        return;
    }
    open->pages_.Open(component);
    open->Refresh();
}

void GeneralActivityComponentMain::OnBind(ui::Component& pane) {
    ActivityHostView::OnBind(pane);
    pane.GetChild("BtnClose")->OnClick().Set(Bind<&GeneralActivityComponentMain::CloseSelf>(this));
}

void GeneralActivityComponentMain::OnShow() {
    ActivityHostView::OnShow();
    pages_.Clear();
    pages_.Open(*Param<Ref<ActivityComponent>>(0));
    Refresh();
}

void GeneralActivityComponentMain::Refresh() {
    ActivityComponent& component = *pages_.Current();
    host_.Show(WndLoader(), component.GetActivityWndUrl(), component,
               &ActivityWndHelperBase::CreateHelpersByComponent);
}

void GeneralActivityComponentMain::CloseSelf() {
    if (pages_.Back())
        Refresh();
    else
        ActivityHostView::CloseSelf();
}

} // namespace client
