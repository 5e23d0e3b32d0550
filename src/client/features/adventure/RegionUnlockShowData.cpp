#include "client/features/adventure/RegionUnlockShowData.h"

#include "client/features/adventure/RegionController.h"
#include "client/features/adventure/views/RegionUnlockView.h"
#include "client/ui/common/FGUIHelper.h"
#include "framework/mvc/UIID.h"

namespace client {

bool RegionUnlockShowData::CheckValid(HallNavItem page) const {
    const Maybe<FGUIBase> top = FGUIHelper::GetTopUI(framework::Group::Common);
    const Maybe<ChapterDifficulty> chapter = RegionController::Instance().SelectedChapterDifficulty();
    return page == HallNavItem::Adventure && top && top->ID == UIID::HallView && chapter &&
           chapter->ContainsRegionID(RegionID);
}

void RegionUnlockShowData::Eject(ShowEnd end) {
    RegionUnlockView::Show(RegionID, [end] { end(); });
}

} // namespace client
