#include "client/features/daily/activities/views/ActivityModuleView.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(ActivityModuleView)

void ActivityModuleView::Show(ActivityBaseModule& activityModule) {
    UIManager::Instance().Show<ActivityModuleView>(Ref<ActivityBaseModule>(&activityModule));
}

void ActivityModuleView::OnShow() {
    ActivityHostView::OnShow();
    Refresh();
}

void ActivityModuleView::Refresh() {
    const auto module = Param<Ref<ActivityBaseModule>>(0);
    const bool isNew =
        host_.Show(WndLoader(), module->GetWndUrl(), *module, &ActivityWndHelperBase::CreateHelpersByActivityModule);
    if (!isNew) return;
    if (const auto close = host_.Helper()->Com().GetChild("BtnClose"))
        close->OnClick().Set(Bind<&ActivityModuleView::CloseSelf>(this));
}

} // namespace client
