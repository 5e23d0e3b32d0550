/*
 * Turns the end of an activity or module into the pages of two controllers and a time text. The
 * eternal page is settled first and, if it applies, ends the refresh there. Otherwise the time
 * left picks between running, just ended and over. Nothing here ticks, so the text is as old as
 * the last RfsTime.
 */
#include "client/features/daily/activities/views/TimeDecorator.h"

#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/activities/quests/ActivityModuleQuest.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/enums/RefreshType.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Members.h"

#include <algorithm>

namespace client {

namespace {

// The values are page indices of CtrlEnd, so their order has to match the pages.
enum ActivityEndPage { ActivityRunning, ActivityJustEnded, ActivityOver };

// Modules other than quest modules have no refresh, which None stands for.
config::RefreshType NextRefreshOf(const ActivityModuleBase& module) {
    const auto* quests = dynamic_cast<const ActivityModuleQuest*>(&module);
    return quests ? quests->NextClosestRefreshType() : config::RefreshType::None;
}

} // namespace

void TimeDecorator::OnInitializeComponent() {
    time_ = GetComponent<ui::TextField>("TxtTime");
    timeAfter_ = GetComponent<ui::TextField>("TxtTimeAfter");
    end_ = GetController("CtrlEnd");
    eternal_ = GetController("CtrlEternal");
}

void TimeDecorator::RfsTime(const ActivityModuleBase& module) {
    const config::RefreshType refresh = NextRefreshOf(module);
    const bool refreshes = refresh != config::RefreshType::None;
    const bool ends = module.EndTimestamp() != 0;
    eternal_->SetSelectedIndex(!refreshes && !ends);
    if (!refreshes && !ends) return;

    // With no end, the largest value stands in, so that the minimum below is the time to the
    // refresh. With an end in 500 and a refresh in 300, remaining is 300; with an end in 200, it
    // is 200.
    int64_t remaining = ends ? module.EndTime() : INT64_MAX;
    if (refreshes) remaining = std::min(remaining, TimeUtility::GetNextRefreshTimeDiffByRefreshType(refresh));
    if (remaining > 0)
        return ShowRunning(refreshes ? TimeFormulateHelper::TimeFormulate1(remaining) : module.EndTimeText());
    // Exactly 0 is the moment of the end. Less than 0 falls through to the page for an activity
    // that is over, which has its own text field.
    if (remaining == 0) return end_->SetSelectedIndex(ActivityJustEnded);
    end_->TrySetSelectedIndex(ActivityOver);
    UiToolkitExtension::RefreshValue(timeAfter_, "time", module.EndTimeText());
}

void TimeDecorator::RfsTime(const ScheduleActivityBase& activity) {
    eternal_->SetSelectedIndex(activity.Eternal());
    if (activity.Eternal()) return;
    // Only 0 counts as ended here; any other value is shown as running.
    if (activity.ScheduleData->EndTime() == 0) return end_->SetSelectedIndex(ActivityJustEnded);
    ShowRunning(activity.EndTimeText());
}

void TimeDecorator::ShowRunning(const std::string& time) {
    end_->SetSelectedIndex(ActivityRunning);
    UiToolkitExtension::RefreshValue(time_, "time", time);
}

} // namespace client
