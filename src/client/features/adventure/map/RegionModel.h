// The tree of chapters and regions, and the player's selections on the map. The tree is rebuilt at every login.
#pragma once

#include "client/archive/Archive.h"
#include "client/features/adventure/map/ChapterData.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "config/enums/DifficultyType.h"
#include "framework/mvc/BaseModel.h"

#include <unordered_map>
#include <unordered_set>

namespace client {

class RegionModel final : public BaseModel, public IExposable {
public:
    // Where a region first appears in the tree. All null for a region that isn't in it.
    struct Place {
        Maybe<ChapterData> Chapter;
        Maybe<ChapterDifficulty> Difficulty;
        Maybe<RegionData> Region;
    };

    int32_t SelectedRegionID = 0; // archived
    int32_t ChallengeRegionID = 0;
    std::vector<Ref<ChapterData>> ChapterDataList;
    std::vector<Ref<RegionData>> AllRegions; // in tree order
    Ref<ChapterDifficulty> SelectedChapterDifficulty;
    OrderedMap<int32_t, config::DifficultyType> RegionToDifficultyTypeDic;      // the type shown; archived
    OrderedMap<int32_t, std::vector<config::DifficultyType>> RegionOpenModeDic; // types ever shown; archived
    OrderedMap<int32_t, Ref<InfiniteModeData>> RegionIDToInfModeData;

    void InitByAdventureData(int32_t challengeRegionID);
    Place Locate(int32_t regionID) const;
    // Logs an error for a region that isn't in the tree.
    Maybe<RegionData> GetRegionData(int32_t regionID) const;
    Maybe<RegionData> FindRegionOfLevel(int32_t levelID) const;
    bool IsBranchLevel(int32_t levelID) const { return branchLevels_.contains(levelID); }

    // The two maps of difficulty types.
    void Save() const;
    void SaveSelection() const;
    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    void ClearTree();
    void AddChapterRow(const config::ChapterDefine& row, int32_t regionsBefore);
    void Index(const Place& place);
    void SelectLastUnlockedRegion();

    std::unordered_map<int32_t, Place> places_;
    std::unordered_map<int32_t, RegionData*> regionOfLevel_;
    std::unordered_set<int32_t> branchLevels_;
};

} // namespace client
