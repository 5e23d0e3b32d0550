/*
 * Opens a series of activity windows one after another. Eject takes the ids once from GetPlayable,
 * and ShowNext opens one and passes itself on as the step to run when that window ends. The
 * caller's end runs after the last id, or at once for an empty list.
 */
#include "client/features/activities/ActivityPopups.h"

#include "client/archive/DailyMark.h"
#include "client/features/hall/views/HallView.h"
#include "framework/mvc/UIManager.h"

namespace client {

bool ActivityPopups::CheckValid(HallNavItem) const {
    const Maybe<HallView> hall = HallView::Current();
    return !hall || hall->IsHallEntryListShow();
}

bool ActivityPopups::IsDueToday(const Times& times, int32_t id) {
    const int64_t* last = times.Find(id);
    return !last || !LogicDay::IsToday(*last);
}

void ActivityPopups::Eject(ShowEnd end) {
    ShowNext(GetPlayable(), 0, end);
}

// A series that is left for another screen ends there.
void ActivityPopups::ShowNext(const std::vector<int32_t>& ids, size_t index, const ShowEnd& end) {
    const bool isLeft = UIManager::Instance().ClosingUI() || !HallView::Current();
    if (index >= ids.size() || isLeft) return end();
    // The closure copies ids and end because it can run after this call has returned.
    const Action next = Bind(dynamic_cast<Object*>(this), [this, ids, index, end] { ShowNext(ids, index + 1, end); });
    ShowPopup(ids[index], ShowEnd(next));
}

} // namespace client
