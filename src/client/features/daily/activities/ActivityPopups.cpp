#include "client/features/daily/activities/ActivityPopups.h"

#include "client/archive/DailyMark.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/views/HallView.h"

namespace client {

namespace {

// After a login, and on a new day. The others have red dots at their entries.
constexpr int MostActivitiesAtOnce = 2;

} // namespace

bool ActivityPopups::CheckValid(HallNavItem) const {
    const AutoEjectManager& popups = AutoEjectManager::Instance();
    if (LogicDay::IsToday(popups.LastActivityTime) && popups.ActivitiesOnThatDay >= MostActivitiesAtOnce) return false;
    const Maybe<HallView> hall = HallView::Current();
    return !hall || hall->IsHallEntryListShow();
}

bool ActivityPopups::IsDueToday(const Times& times, int32_t id) {
    const int64_t* last = times.Find(id);
    return !last || !LogicDay::IsToday(*last);
}

// Each further window takes a turn of its own, so that it waits while the player is elsewhere.
void ActivityPopups::Eject(ShowEnd end) {
    const std::vector<int32_t> ids = GetPlayable();
    if (ids.empty()) return end();
    AutoEjectManager& popups = AutoEjectManager::Instance();
    if (!LogicDay::IsToday(popups.LastActivityTime)) popups.ActivitiesOnThatDay = 0;
    popups.LastActivityTime = LogicDay::Now();
    popups.ActivitiesOnThatDay++;
    const Action onClosed = Bind(dynamic_cast<Object*>(this), [this, end] {
        if (!GetPlayable().empty()) AutoEjectManager::Instance().AddAutoEject(this, true);
        end();
    });
    ShowPopup(ids.front(), ShowEnd(onClosed));
}

} // namespace client
