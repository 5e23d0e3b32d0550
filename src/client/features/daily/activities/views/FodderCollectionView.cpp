/*
 * Shows one collection activity, found by the schedule ID that Show passes as the only parameter.
 * Opening the window and the command RefreshFodderCollectionView both lead to Refresh, which looks
 * the activity up again and hands it to the host.
 */
#include "client/features/daily/activities/views/FodderCollectionView.h"

#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/collection/FodderCollectionActivityController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(FodderCollectionView, UICMD::RefreshActivity, UICMD::RefreshFodderCollectionView)

void FodderCollectionView::Show(int32_t scheduleID) {
    UIManager::Instance().Show<FodderCollectionView>(scheduleID);
}

void FodderCollectionView::OnShow() {
    ActivityHostView::OnShow();
    Refresh();
}

void FodderCollectionView::OnCmd(const ViewCmd& cmd) {
    ActivityHostView::OnCmd(cmd);
    // The base class gets the command first; this one is then handled here in addition.
    if (cmd.Cmd == UICMD::RefreshFodderCollectionView) Refresh();
}

void FodderCollectionView::Refresh() {
    // The server may have sent the activity again.
    const auto& activities = FodderCollectionActivityController::Instance();
    // Keeps the ID rather than the object, so a replaced activity is picked up. If the ID no
    // longer finds one, the window closes itself.
    if (const auto activity = activities.GetFodderCollectionDataByScheduleID(Param<int32_t>(0)))
        host_.Show(*ContentPanel(), *activity, &ActivityWndHelperBase::CreateHelpersByScheduleActivityData);
    else
        CloseSelf();
}

} // namespace client
