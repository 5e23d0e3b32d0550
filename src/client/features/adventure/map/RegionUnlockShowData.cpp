#include "client/features/adventure/map/RegionUnlockShowData.h"

#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/RegionUnlockView.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/progress/newfeatures/NewFeatureUnlockController.h"

namespace client {

bool RegionUnlockShowData::CheckValid(HallNavItem page) const {
    if (NewFeatureUnlockController::Instance().RegionUnlockState().contains(RegionID)) return false;
    const Maybe<HallView> hall = HallView::Current();
    const Maybe<ChapterDifficulty> chapter = RegionController::Instance().SelectedChapterDifficulty();
    return page == HallNavItem::Adventure && hall && hall->IsOnTop() && chapter && chapter->ContainsRegionID(RegionID);
}

void RegionUnlockShowData::Eject(ShowEnd end) {
    RegionUnlockView::Show(RegionID, [end] { end(); });
}

} // namespace client
