/*
 * Formats all four fields of a location as text, including the loop, which ToVector leaves out.
 */
#include "battle/levels/RoomTopologyLocation.h"

#include "base/Text.h"

namespace battle {

std::string ToText(const RoomTopologyLocation& location) {
    return Format("cycle:{0} mainPathFloorIndex:{1} riftID:{2} riftFloorIndex:{3}", location.Cycle,
                  location.mainPathFloorIndex, location.riftID, location.riftFloorIndex);
}

} // namespace battle
