#include "client/features/adventure/map/RegionModel.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "config/records/ChapterDefine.h"
#include "config/records/RegionDefine.h"

#include <algorithm>
#include <map>

namespace client {

MODEL(RegionModel)

void RegionModel::InitByAdventureData(int32_t challengeRegionID) {
    ClearTree();
    std::vector<const config::ChapterDefine*> rows;
    for (const config::ChapterDefine& row : battle::ConfigData().Chapter) rows.push_back(&row);
    // Regions are numbered in the order of play: through the easier difficulty of all chapters first.
    std::map<const config::ChapterDefine*, int32_t> regionsBefore;
    std::vector<const config::ChapterDefine*> played = rows;
    std::ranges::stable_sort(played, {}, &config::ChapterDefine::HardLevel);
    int32_t number = 0;
    for (const config::ChapterDefine* row : played)
        regionsBefore[row] = std::exchange(number, number + row->RegionID.Count());
    for (const config::ChapterDefine* row : rows) AddChapterRow(*row, regionsBefore[row]);
    for (const Ref<ChapterData>& chapter : ChapterDataList)
        for (const Ref<ChapterDifficulty>& difficulty : chapter->DifficultyLevel)
            for (const Ref<RegionData>& region : difficulty->Regions) Index({chapter, difficulty, region});
    ChallengeRegionID = challengeRegionID;
    // An archived region may have left the tables since.
    if (!Locate(SelectedRegionID).Region) SelectLastUnlockedRegion();
    SelectedChapterDifficulty = Locate(SelectedRegionID).Difficulty.Get();
}

void RegionModel::AddChapterRow(const config::ChapterDefine& row, int32_t regionsBefore) {
    auto chapter = std::ranges::find(ChapterDataList, row.ID, [](const auto& one) { return one->ID; });
    if (chapter == ChapterDataList.end()) chapter = ChapterDataList.insert(chapter, Make<ChapterData>(row.ID));

    const auto difficulty = Make<ChapterDifficulty>(row);
    for (const int32_t regionID : row.RegionID)
        if (const auto region = battle::ConfigData().GetRegionByID(regionID))
            difficulty->Regions.push_back(Make<RegionData>(*region, ++regionsBefore));
    (*chapter)->DifficultyLevel.push_back(difficulty);
}

void RegionModel::Index(const Place& place) {
    RegionData& region = *place.Region;
    AllRegions.emplace_back(&region);
    places_.try_emplace(region.ID, place);
    for (const int32_t levelID : region.AdventureLevelIDList()) regionOfLevel_.try_emplace(levelID, &region);
    for (const int32_t levelID : region.AllBranchLevelIDs) {
        regionOfLevel_.try_emplace(levelID, &region);
        branchLevels_.insert(levelID);
    }
}

void RegionModel::SelectLastUnlockedRegion() {
    SelectedRegionID = 0;
    for (const config::RegionDefine& row : battle::ConfigData().Region)
        if (const Maybe<RegionData> region = Locate(row.ID).Region; region && region->IsUnlocked())
            SelectedRegionID = row.ID;
    GAME_LOG_T("地区", "获取不到SelectedRegionID，强制设置为: {0}", SelectedRegionID);
}

RegionModel::Place RegionModel::Locate(int32_t regionID) const {
    const auto place = places_.find(regionID);
    return place == places_.end() ? Place() : place->second;
}

Maybe<RegionData> RegionModel::GetRegionData(int32_t regionID) const {
    const Maybe<RegionData> region = Locate(regionID).Region;
    if (!region) EngineLog::Error(Format("获取RegionData失败, ID: {0}", regionID));
    return region;
}

Maybe<RegionData> RegionModel::FindRegionOfLevel(int32_t levelID) const {
    const auto region = regionOfLevel_.find(levelID);
    return region == regionOfLevel_.end() ? nullptr : region->second;
}

void RegionModel::ClearTree() {
    places_.clear();
    regionOfLevel_.clear();
    branchLevels_.clear();
    AllRegions.clear();
    ChapterDataList.clear();
}

void RegionModel::Reset() {
    ClearTree();
    ChallengeRegionID = 0;
    SelectedChapterDifficulty = nullptr;
    RegionToDifficultyTypeDic.Clear();
    RegionOpenModeDic.Clear();
    RegionIDToInfModeData.Clear();
}

void RegionModel::Save() const {
    Archive::SaveObject(RegionToDifficultyTypeDic, "PlayerData", "RegionToDifficultyTypeDic", ArchiveType::Player);
    Archive::SaveObject(RegionOpenModeDic, "PlayerData", "RegionOpenModeDic", ArchiveType::Player);
}

void RegionModel::SaveSelection() const {
    Archive::SaveValue(SelectedRegionID, "PlayerData", "SelectedRegionID", ArchiveType::Player);
}

void RegionModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Value(SelectedRegionID, "SelectedRegionID", "PlayerData", ArchiveType::Player, 0, true);
    walk.Object(RegionToDifficultyTypeDic, "RegionToDifficultyTypeDic", "PlayerData", ArchiveType::Player);
    walk.Object(RegionOpenModeDic, "RegionOpenModeDic", "PlayerData", ArchiveType::Player);
}

} // namespace client
