/*
 * Hosts the page of the active hunt: each Refresh passes the page's URL and the activity data to
 * host_, which shows the page through a helper, and the window closes itself once no hunt is
 * active.
 */
#include "client/features/daily/activities/catching/CatchMonsterMainWnd.h"

#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/CatchMonster.h"

namespace client {

VIEW(CatchMonsterMainWnd, UICMD::BattleBackToHall, UICMD::RefreshActivity)

void CatchMonsterMainWnd::Show() {
    UIManager::Instance().Show<CatchMonsterMainWnd>();
}

void CatchMonsterMainWnd::OnShow() {
    ActivityHostView::OnShow();
    Refresh();
}

void CatchMonsterMainWnd::Resume() {
    ActivityHostView::Resume();
    Refresh();
}

void CatchMonsterMainWnd::Refresh() {
    const auto& hunts = CatchMonsterActivityController::Instance();
    // This test also covers the dereference below, as HasActivity is false while there is no
    // activity data.
    if (!hunts.HasActivity()) return CloseSelf();
    CatchMonsterActivityData& hunt = *hunts.GetCurrentActivityData();
    const auto main = ContentPanel()->As<ui::CatchMonster::UI_CatchMonsterMainWnd>();
    const bool isNew = host_.Show(*main->m_LoaderWndUI, hunt.CatchMonster->GetActivityWndUrl(), hunt,
                                  &ActivityWndHelperBase::CreateHelpersByScheduleActivityData);
    // A page that was kept has its close button bound already.
    if (!isNew) return;
    if (const auto close = host_.Helper()->Com().GetChild("BtnClose"))
        close->OnClick().Set(Bind<&CatchMonsterMainWnd::CloseSelf>(this));
}

} // namespace client
