// A window that wants to open by itself in the hall. AutoEjectManager gives each its turn.
#pragma once

#include "client/features/hall/home/HallNavItem.h"
#include "client/services/shows/ShowEnd.h"

#include <string>

namespace client {

// Earlier groups open first.
enum class AutoEjectGroup : int32_t {
    Activity,
    MessageBox,
    NewFeature,
    GrowthReward,
    TriggerGift,
    FirstChargeReward,
    UnlockRegion,
};

class IAutoEject {
public:
    virtual ~IAutoEject() = default;

    // The order of the queue: smaller values first.
    virtual AutoEjectGroup Group() const = 0;
    virtual int32_t Priority() const { return 0; }
    virtual int32_t PriorityID() const { return 0; }

    // The name that the pop-up passes to RecordAutoEjectTime. A recorded name doesn't open again on that day.
    virtual std::string AutoEjectName() const = 0;
    // A recorded name never opens again.
    virtual bool OnlyEjectOnce() const { return false; }
    virtual bool CheckValid([[maybe_unused]] HallNavItem page) const { return true; }

    // Opens the window. The next pop-up follows when `end` is called or dropped, so keep it until the window closes.
    // Don't pass it as a view parameter: a closed view keeps those.
    virtual void Eject(ShowEnd end) = 0;
};

} // namespace client
