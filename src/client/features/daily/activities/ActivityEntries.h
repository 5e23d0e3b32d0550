// The running activities, as the hall's activity group lists them. A feature adds its own in its source file:
//
//   ACTIVITY_ENTRIES(WeekendSign, 7) { return OnlyActive(WeekendSignController::Instance().WeekendSignData()); }
//
// The number decides the order: festivals 1, catching 2, collections 3, concerts 4, daily sign-in 5, local activities
// 6, weekend sign-in 7.
#pragma once

#include "client/Names.h"
#include "client/features/daily/activities/IActivityEntry.h"

#include <vector>

namespace client {

struct ActivityEntries {
    using List = std::vector<Ref<IActivityEntry>>;

    static List All();
    // Whether the hall shows the group, and its red dot.
    static bool HasAny() { return !All().empty(); }
    static bool RedPointState();

    static bool Register(int order, List (*entries)());
};

} // namespace client

#define ACTIVITY_ENTRIES(name, order) \
    static client::ActivityEntries::List ActivityEntries_##name(); \
    [[maybe_unused]] static const bool ActivityEntries_##name##_are_registered = \
        client::ActivityEntries::Register(order, &ActivityEntries_##name); \
    static client::ActivityEntries::List ActivityEntries_##name()
