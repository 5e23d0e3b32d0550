/*
 * Shows one page of a concert, chosen by its type. Show turns the schedule id and type into a
 * module and opens the page with it; Refresh and CloseSelf then ask for the current version of
 * that module. Filling is left to the helper that CreateHelperByBeatModule makes for the module.
 */
#include "client/features/daily/activities/concert/BeatActivityModuleView.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/concert/BeatActivityController.h"
#include "client/features/daily/activities/concert/BeatPages.h"
#include "framework/mvc/Registry.h"
#include "ui/ActivityView.h"

namespace client {

VIEW(BeatActivityModuleView, UICMD::RefreshActivity)

namespace {

ActivityModuleBase* ModuleOf(const BeatActivityData& concert, BeatModuleType type) {
    switch (type) {
    case BeatModuleType::DailyQuest: return concert.DailyQuestModule;
    case BeatModuleType::RewardQuest: return concert.QuestModule1;
    case BeatModuleType::Exchange: return concert.ExchangeModule;
    }
    // A concert may also hold null for a listed type; Show treats both cases alike.
    return nullptr;
}

} // namespace

void BeatActivityModuleView::Show(int32_t scheduleID, BeatModuleType type) {
    const auto concert = BeatActivityController::Instance().GetBeatActivityByScheduleID(scheduleID);
    ActivityModuleBase* module = concert ? ModuleOf(*concert, type) : nullptr;
    if (module) ShowPage<BeatActivityModuleView>(*module);
}

void BeatActivityModuleView::OnBind(ui::Component& pane) {
    PagedActivityView::OnBind(pane);
    pane.As<ui::ActivityView::UI_BeatActivityModuleMain>()->m_BtnClose->OnClick().Set(
        Bind<&BeatActivityModuleView::CloseSelf>(this));
}

void BeatActivityModuleView::CloseSelf() {
    // While the concert runs, the paged close applies. After its end, the qualified call skips
    // PagedActivityView and goes straight to the close of ActivityHostView.
    if (ActivityScheduleController::Instance().GetCurrent(Current())->Parent.IsActive())
        PagedActivityView::CloseSelf();
    else
        ActivityHostView::CloseSelf();
}

void BeatActivityModuleView::Refresh() {
    // The server may have sent the activity again.
    const Ref<ActivityModuleBase> module = ActivityScheduleController::Instance().GetCurrent(Current());
    // The local reference holds the module while the host uses it.
    host_.Show(WndLoader(), module->GetActivityWndUrl(), *module, &CreateHelperByBeatModule);
}

} // namespace client
