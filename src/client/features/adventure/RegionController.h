// The campaign map: looks up chapters and regions, and keeps the selected region and the difficulty type shown in each.
// Lookups return null for what isn't in the tree. Don't keep their results across a login.
#pragma once

#include "client/features/adventure/ChapterData.h"
#include "framework/mvc/BaseController.h"

namespace protocol {
struct PlayData_Adventure;
}

namespace client {

class RegionModel;

class RegionController final : public BaseController<RegionController> {
public:
    using Regions = std::vector<Ref<RegionData>>;

    RegionController();
    ~RegionController() override;

    void InitByAdventureData(const protocol::PlayData_Adventure& adventure);

    // --- selection

    int32_t SelectedRegionID() const;
    void SetSelectedRegionID(int32_t regionID);
    Maybe<ChapterDifficulty> SelectedChapterDifficulty() const;
    void SetSelectedChapterDifficulty(ChapterDifficulty* difficulty);
    // As GetChapterDifficultyByRegionID, but logs a miss.
    Maybe<ChapterDifficulty> GetSelectedChapterDifficultyByRegionID(int32_t regionID) const;
    void SetSelectChapter(int32_t chapterID, int32_t hardLevel);

    // --- lookups

    const std::vector<Ref<ChapterData>>& GetAllChapterData() const;
    // Of every chapter, in map order.
    const Regions& AllRegions() const;
    // Of the selected chapter difficulty only.
    Regions GetAllRegionData() const;
    Maybe<RegionData> GetRegionData(int32_t regionID) const;
    // Only adventure levels belong to a region.
    Maybe<RegionData> GetRegionDataByLevelID(int32_t levelID) const;
    Maybe<ChapterData> GetChapterDataByRegionID(int32_t regionID) const;
    Maybe<ChapterDifficulty> GetChapterDifficultyByRegionID(int32_t regionID) const;
    Maybe<ChapterDifficulty> GetChapterDifficultyByID(int32_t chapterID, int32_t hardLevel) const;
    // The regions with branch levels, up to and including the first whose branch is locked.
    Regions GetBranchRegionDataList() const;
    bool IsBranchLevel(int32_t levelID) const;

    // --- difficulty types of a region

    // The type shown. The first answer is kept until the player picks another.
    config::DifficultyType GetRegionDifficultyType(int32_t regionID);
    void SetDifficultyTypeDirty(int32_t regionID, config::DifficultyType type);
    std::vector<config::DifficultyType> GetUnlockDifficultyTypes(int32_t regionID) const;
    std::vector<Ref<LevelData>> GetLevelsByDifficultyModeAndRegion(int32_t regionID, config::DifficultyType type) const;
    bool IsUnlockedDifficultyTypeInRegionID(int32_t regionID, config::DifficultyType type) const;
    bool IsNeverSwitchToTheDifficultyType(int32_t regionID, config::DifficultyType type) const;
    int32_t GetCompleteDpTaskNumByRegionIDAndDifficulty(int32_t regionID, config::DifficultyType type) const;
    int32_t GetAllRegionDpCollection() const;

    // --- visit counters for the debug log

    void TrackEnterBranchLevelUI() { viewBranchLevelTimes_ = 0; }
    void AddViewBranchLevelTimes();
    void TrackLeaveBranchLevelUI() { viewBranchLevelTimes_.reset(); }
    void TrackEnterLevelSelectUI() { viewLevelTimes_ = viewRecommendCultivateTimes_ = 0; }
    void AddViewLevelTimes();
    void AddViewRecommendCultivateTimes();
    void TrackLeaveLevelSelectUI() { viewLevelTimes_ = viewRecommendCultivateTimes_ = std::nullopt; }

private:
    void OnModuleInitialize() override;

    Ref<RegionModel> model_;
    // Empty while their view is closed.
    std::optional<int32_t> viewBranchLevelTimes_;
    std::optional<int32_t> viewLevelTimes_;
    std::optional<int32_t> viewRecommendCultivateTimes_;
};

} // namespace client
