/*
 * Turns the details of an item change into text and passes gains and uses to analytics with the
 * counts before and after.
 */
#include "client/features/items/stuff/ItemChange.h"

#include "client/analytics/EventTracker.h"

namespace client {

std::string JoinChangeArgs(const ItemChangeArgs& args) {
    std::string joined;
    for (size_t i = 0; i < args.size(); i++) {
        // No separator before the first: one argument gives "7", none gives an empty text.
        if (i > 0) joined += '|';
        joined += args[i].Text();
    }
    return joined;
}

void ItemChange::TrackGain() const {
    EventTracker::TrackAddStuff(Reason, Note, static_cast<int32_t>(Type), ID, Amount, OldNum, NewNum);
}

void ItemChange::TrackUse() const {
    EventTracker::TrackUseStuff(Reason, Note, static_cast<int32_t>(Type), ID, Amount, OldNum, NewNum);
}

} // namespace client
