/*
 * Registers the element region module under its type, and describes its time window as text in
 * local time, with the end that currently applies.
 */
#include "client/features/daily/activities/ActivityModuleElementRegion.h"

#include "base/Text.h"
#include "framework/time/TimeUtility.h"

namespace client {

ACTIVITY_MODULE(ElementRegion, ActivityModuleElementRegion)

std::string ActivityModuleElementRegion::ToString() const {
    return Format("玩法入口开放时间:开始={0},结束={1}\n", TimeUtility::ToLocalDateTime(BeginTimestamp),
                  TimeUtility::ToLocalDateTime(EndTimestamp()));
}

} // namespace client
