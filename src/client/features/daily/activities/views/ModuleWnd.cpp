/*
 * Fills a module window by putting a fixed set of named rules before the caller's own and running
 * them all over the window in one pass. The reward track is looked up once, and that result
 * decides the track's visibility, its content and the window's page. The time rule is handed the
 * caller's scope, which bounds its countdown.
 */
#include "client/features/daily/activities/views/ModuleWnd.h"

#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ActivityScheduleDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

void FillModuleWnd(const ui::Component& wnd, const ModuleWndParts& parts, OwnerScope& filled,
                   std::vector<ChildRule> rules) {
    const auto track = parts.Module.CumulativeRewards.find(parts.TrackID);
    const bool hasTrack = track != parts.Module.CumulativeRewards.end();
    const auto fillTrack = [&](ui::Component& com) {
        com.SetVisible(hasTrack);
        // Without a track the iterator is end(), which must not be dereferenced below.
        if (!hasTrack) return;
        // Captures nothing, so it stays valid even if it is kept after this call has returned.
        const auto refresh = [] { LocalActivityController::Instance().OnUpdatedActivity(); };
        ActivityRefreshHelper::RefreshComCumulative(com, CumulativeTrack::Of(*track->second, refresh));
    };
    const std::string title = LocalizedStr(parts.Module.Parent.ScheduleDefine.NameText);
    // These rules refer to locals and to parts, so they can run only while this call lasts.
    const std::vector<ChildRule> common{
        {"title", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, title); }},
        {"desc", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, parts.Desc); }},
        {"time", [&](ui::Component& time) { ActivityRefreshHelper::RefreshAsTime(time, parts.Module, filled); }},
        {"TopBar", [&](ui::General::UI_TopBarCom& bar) { bar.RefreshView(parts.Currencies); }},
        {"ComCumulative", fillTrack}};
    rules.insert(rules.begin(), common.begin(), common.end());
    FillChildren(wnd, rules);
    TrySelectPage(wnd, "CtrlShowCumulative", hasTrack);
}

} // namespace client
