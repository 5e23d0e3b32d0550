/*
 * Fills in the end time of a frame and turns frames into text, as a composed name or as a summary
 * of times and triggers.
 */
#include "battle/config/FrameData.h"

#include "base/Text.h"
#include "battle/util/CoreExtension.h"

namespace battle {

// EndTime() reads the second entry of times, so a begin time that is already there has to keep its
// place as the first.
void FrameData::SetEndTime(float time) {
    SetSecond(times, time);
}

std::string FrameData::GetFrameName(int32_t type, int32_t characterId, int32_t dataID, int32_t displayID,
                                    int32_t frameIndex, int32_t triggerIndex) {
    // The underscores keep neighbouring numbers apart: 1 and 23 give 1_23, while 12 and 3 give
    // 12_3.
    return Format("{0}_{1}_{2}_{3}_{4}_{5}", type, characterId, dataID, displayID, frameIndex, triggerIndex);
}

std::string ToText(const FrameData& frame) {
    // The empty() check comes before triggers[0] is read, so a frame without triggers prints an
    // empty type name.
    return Format("begin:{0} end:{1} triggers:{2} first tirgger:{3}", frame.BeginTime(), frame.EndTime(),
                  frame.triggers.size(), frame.triggers.empty() ? "" : EnumName(frame.triggers[0].type));
}

} // namespace battle
