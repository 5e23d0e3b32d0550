/*
 * Routes a region's endless mode to one of three windows by testing the region's state in a fixed
 * order and stopping at the first match.
 */
#include "client/features/adventure/challenge/views/InfiniteModeWndHelper.h"

#include "client/features/adventure/challenge/views/InfiniteModeMainWnd.h"
#include "client/features/adventure/challenge/views/InfiniteModeRelicSelectorWnd.h"
#include "client/features/adventure/challenge/views/InfiniteModeResumeWnd.h"
#include "client/features/adventure/map/RegionController.h"

namespace client {

void InfiniteModeWndHelper::ShowView(int32_t regionID, bool showPopTransition) {
    const auto region = RegionController::Instance().GetRegionData(regionID);
    if (!region) return;
    // The window opens from the request's callback, because it reads the break point as soon as it
    // is shown. The callback holds its own copy of regionID, since it may run after this method
    // has returned.
    if (region->HasInfiniteModeBreakPoint())
        return RegionController::Instance().RequestGetInfiniteModeBreakPointByLevelID(
            region->InfiniteLevelID(), [regionID] { InfiniteModeResumeWnd::Show(regionID); });
    if (region->HasInfiniteModeWaitForUseRelicCard())
        return InfiniteModeRelicSelectorWnd::Show(regionID, showPopTransition);
    InfiniteModeMainWnd::Show(regionID);
}

} // namespace client
