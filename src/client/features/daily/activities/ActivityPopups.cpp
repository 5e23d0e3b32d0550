#include "client/features/daily/activities/ActivityPopups.h"

#include "client/archive/DailyMark.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"

#include <algorithm>

namespace client {

namespace {

// So many activities open by themselves on a day. The others have red dots at their entries.
constexpr std::string_view Places[] = {"FirstActivity", "SecondActivity"};

const std::string_view* FreePlace() {
    const auto isFree = [](std::string_view place) {
        return !AutoEjectManager::Instance().AutoEjectedToday(std::string(place));
    };
    const auto free = std::ranges::find_if(Places, isFree);
    return free == std::end(Places) ? nullptr : &*free;
}

} // namespace

bool ActivityPopups::CheckValid(HallNavItem) const {
    if (!FreePlace() || NewFeatureUnlockController::Instance().HasNewsToday()) return false;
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
    if (const std::string_view* place = FreePlace())
        AutoEjectManager::Instance().RecordAutoEjectTime(std::string(*place));
    const Action onClosed = Bind(dynamic_cast<Object*>(this), [this, end] {
        if (!GetPlayable().empty()) AutoEjectManager::Instance().AddAutoEject(this, true);
        end();
    });
    ShowPopup(ids.front(), ShowEnd(onClosed));
}

} // namespace client
