/*
 * Hosts the window of one schedule activity. Show passes the activity as the first view parameter,
 * and Refresh reads it back from there, both on opening and when the refresh command arrives.
 */
#include "client/features/activities/views/FodderCollectionView.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UICMD.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(FodderCollectionView)

void FodderCollectionView::Show(ScheduleActivityBase& activity) {
    UIManager::Instance().Show(UIID::FodderCollectionView, Ref<ScheduleActivityBase>(&activity));
}

void FodderCollectionView::OnShow() {
    ActivityHostView::OnShow();
    Refresh();
}

void FodderCollectionView::OnCmd(const ViewCmd& cmd) {
    // The base handles the command first, and the refresh comes on top of that.
    ActivityHostView::OnCmd(cmd);
    if (cmd.Cmd == UICMD::RefreshFodderCollectionView) Refresh();
}

void FodderCollectionView::Refresh() {
    host_.Show(*ContentPanel(), *Param<Ref<ScheduleActivityBase>>(0),
               &ActivityWndHelperBase::CreateHelpersByScheduleActivityData);
}

} // namespace client
