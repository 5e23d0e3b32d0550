/*
 * Decides whether the unlock view of a region may be shown now, and shows it.
 */
#include "client/features/adventure/RegionUnlockShowData.h"

#include "client/features/adventure/RegionController.h"
#include "client/features/adventure/views/RegionUnlockView.h"
#include "client/features/hall/views/HallView.h"
#include "client/features/newfeatures/NewFeatureUnlockController.h"

namespace client {

// Valid only on the adventure page, with the hall on top, for a region in the selected chapter
// difficulty that isn't yet in RegionUnlockState.
bool RegionUnlockShowData::CheckValid(HallNavItem page) const {
    if (NewFeatureUnlockController::Instance().RegionUnlockState().contains(RegionID)) return false;
    const Maybe<HallView> hall = HallView::Current();
    const Maybe<ChapterDifficulty> chapter = RegionController::Instance().SelectedChapterDifficulty();
    return page == HallNavItem::Adventure && hall && hall->IsOnTop() && chapter && chapter->ContainsRegionID(RegionID);
}

void RegionUnlockShowData::Eject(ShowEnd end) {
    // The view's callback passes on the end of the show.
    RegionUnlockView::Show(RegionID, [end] { end(); });
}

} // namespace client
