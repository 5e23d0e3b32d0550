// Activities whose windows open by themselves in the hall, one after the other. A controller derives from it beside its
// own base, and HallView queues it with AutoEjectManager.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/hall/autopopups/IAutoEject.h"

#include <vector>

namespace client {

class ActivityPopups : public IAutoEject {
public:
    AutoEjectGroup Group() const override { return AutoEjectGroup::Activity; }
    // On pages of the hall that show the activities' entry, until a few have opened, and not on a day with new
    // features.
    bool CheckValid(HallNavItem page) const override;
    void Eject(ShowEnd end) final;

protected:
    // When each activity last opened by itself, in logic time. An activity opens once a logic day.
    using Times = OrderedMap<int32_t, int64_t>;
    static bool IsDueToday(const Times& times, int32_t id);

    // The activities to show now, in their order.
    virtual std::vector<int32_t> GetPlayable() const = 0;
    // Records the time first, so that the activity is no longer playable, then opens the window. The next one follows
    // when `end` is called or dropped.
    virtual void ShowPopup(int32_t id, ShowEnd end) = 0;
};

} // namespace client
