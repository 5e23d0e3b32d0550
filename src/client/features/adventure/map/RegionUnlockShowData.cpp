#include "client/features/adventure/map/RegionUnlockShowData.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/RegionUnlockView.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "config/records/ChapterDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"

#include <algorithm>

namespace client {

std::vector<RegionUnlockShowData::Announced> RegionUnlockShowData::AllAnnounced() {
    const config::Config& tables = battle::ConfigData();
    std::vector<Announced> regions;
    for (int32_t i = 1; i < tables.Region.Count(); i++) {
        const config::RegionDefine& region = tables.Region[i];
        const auto beginsWithRegion = [&](const auto& chapter) { return chapter.RegionID.Get(0) == region.ID; };
        if (region.LevelID.empty() || std::ranges::any_of(tables.Chapter, beginsWithRegion)) continue;
        if (const auto firstLevel = tables.GetLevelByID(region.LevelID[0])) regions.push_back({region.ID, *firstLevel});
    }
    return regions;
}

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
