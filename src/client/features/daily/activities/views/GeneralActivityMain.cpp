/*
 * Fills the two paged activity windows, one for modules and one for module components. Both load
 * the content by the URL of the current page and let the host create the matching helper. Opening
 * a page or going back calls Refresh, which shows whatever page is then current.
 */
#include "client/features/daily/activities/views/GeneralActivityMain.h"

#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "framework/mvc/Registry.h"

namespace client {

VIEW(GeneralActivityMain, UICMD::RefreshActivity, UICMD::OnRefreshRankList)
VIEW(GeneralActivityComponentMain, UICMD::RefreshActivity, UICMD::OnRefreshRankList)

void GeneralActivityMain::Show(ActivityModuleBase& module) {
    ShowPage<GeneralActivityMain>(module);
}

void GeneralActivityMain::Refresh() {
    // The server may have sent the activity again.
    const Ref<ActivityModuleBase> module = ActivityScheduleController::Instance().GetCurrent(Current());
    const bool isNew =
        host_.Show(WndLoader(), module->GetActivityWndUrl(), *module, &ActivityWndHelperBase::CreateHelpersByModule);
    // The close button belongs to the loaded content, so it is bound again only when that content
    // is new.
    if (!isNew) return;
    if (const auto close = host_.Helper()->Com().GetChild("BtnClose"))
        close->OnClick().Set(Bind<&GeneralActivityMain::CloseSelf>(this));
}

void GeneralActivityComponentMain::Show(ActivityComponent& component) {
    ShowPage<GeneralActivityComponentMain>(component);
}

void GeneralActivityComponentMain::OnBind(ui::Component& pane) {
    PagedActivityView::OnBind(pane);
    // Here the button is part of the window's own pane, so binding it once is enough, and the pane
    // must have it. CloseSelf goes back a page first, and closes the window when none is left.
    pane.GetChild("BtnClose")->OnClick().Set(Bind<&GeneralActivityComponentMain::CloseSelf>(this));
}

void GeneralActivityComponentMain::Refresh() {
    host_.Show(WndLoader(), Current().GetActivityWndUrl(), Current(), &ActivityWndHelperBase::CreateHelpersByComponent);
}

} // namespace client
