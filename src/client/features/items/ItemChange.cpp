#include "client/features/items/ItemChange.h"

#include "base/NotBuilt.h"

namespace client {

std::string JoinChangeArgs(const ItemChangeArgs& args) {
    std::string joined;
    for (size_t i = 0; i < args.size(); i++) {
        if (i > 0) joined += '|';
        joined += args[i].Text();
    }
    return joined;
}

void ItemChange::TrackGain() const {
    base::NotBuilt("EventTracker.TrackAddStuff"); // fresh common properties, then the fields in order
}

void ItemChange::TrackUse() const {
    base::NotBuilt("EventTracker.TrackUseStuff"); // fresh common properties, then the fields in order
}

} // namespace client
