// The campaign map: looks up chapters and regions, and keeps the selected region and the difficulty type shown in each.
// Lookups return null for what isn't in the tree. Don't keep their results across a login.
#pragma once

#include "client/features/adventure/map/ChapterData.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/run/RunOptions.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <set>

namespace config {
enum class PlayMode : int32_t;
}
namespace protocol {
struct PlayData_Adventure;
struct PlayData_Infinite;
} // namespace protocol

namespace client {

class RegionModel;
class StuffData;
struct RankData;

// The screen that the player last entered the endless mode from, and returns to after the run.
enum class InfiniteModeEntry : int32_t { None, MainLine, Branch };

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
    // Where to go on after a region: the first level that isn't passed, in the order of play from there on. Harder
    // difficulties come last, and what is locked comes after what is open. Null once everything is passed.
    Maybe<LevelData> NextLevelAfterRegion(const RegionData& region, config::DifficultyType type) const;
    // Selects the region to go on with if a run has just passed the last level of this one for the first time.
    void MoveOnFromFinishedRegion(const RegionData& region, config::DifficultyType type);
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
    // So that its region's map lists the level.
    void SelectDifficultyOfLevel(const LevelData& level);
    std::vector<config::DifficultyType> GetUnlockDifficultyTypes(int32_t regionID) const;
    std::vector<Ref<LevelData>> GetLevelsByDifficultyModeAndRegion(int32_t regionID, config::DifficultyType type) const;
    bool IsUnlockedDifficultyTypeInRegionID(int32_t regionID, config::DifficultyType type) const;
    bool IsNeverSwitchToTheDifficultyType(int32_t regionID, config::DifficultyType type) const;
    int32_t GetCompleteDpTaskNumByRegionIDAndDifficulty(int32_t regionID, config::DifficultyType type) const;
    int32_t GetAllRegionDpCollection() const;

    // --- endless mode: RegionInfiniteMode.cpp

    void InitRegionInfiniteModeData(const std::vector<protocol::PlayData_Infinite>& records);
    const OrderedMap<int32_t, Ref<InfiniteModeData>>& GetAllInfiniteModeData() const; // by region id
    // Makes a new record on first use. Null for a region without an endless mode.
    Maybe<InfiniteModeData> TryGetInfiniteModeData(int32_t regionID);
    int32_t GetInfiniteModeReachedFloor(int32_t regionID) const;
    std::vector<RelicData> GetInfiniteModeWaitForUseRelicByRegionID(int32_t regionID) const;
    bool HasInfiniteModeBreakPointByRegionID(int32_t regionID) const;
    // The first reward that is reached and not claimed.
    std::optional<int32_t> HasInfiniteModeProgressRewardByRegionID(int32_t regionID);
    // Tells the client that the endless level was passed for the first time.
    void UnlockRegionInfiniteModeData(int32_t regionID);

    client::InfiniteModeEntry InfiniteModeEntryCode() const { return infiniteModeEntryCode_; }
    void Save_InfiniteModeEntryCode(client::InfiniteModeEntry code);
    // The regions whose endless mode has opened, but hasn't been shown to open.
    bool HasInfModeRegionIDUnlockShow(int32_t regionID) const { return infModeUnlockShows_.contains(regionID); }
    std::optional<int32_t> HasAnyInfModeUnlockShow() const;
    void Add_InfModeRegionIDUnlockShow(int32_t regionID);
    void Remove_InfModeRegionIDUnlockShow(int32_t regionID);

    // Fetches the interrupted run into the region's record.
    Task<bool> RequestGetInfiniteModeBreakPointByRegionID(int32_t regionID);
    // `callback` runs only on success.
    void RequestGetInfiniteModeBreakPointByLevelID(int32_t levelID, Action callback);
    void RequestInheritRelic(int32_t levelID, std::vector<RelicData> relics);
    void RequestInfiniteModeStartFight(int32_t levelID);
    void RequestResumeInfiniteModeBreakPoint(int32_t levelID);
    // Settles the interrupted run where it stands.
    void RequestGiveUpInfiniteModeBreakPoint(int32_t levelID);
    // Forgets an interrupted run that can't be loaded.
    void RequestDropInfiniteModeFight(int32_t levelID);
    // `onGranted` gets the items, which the player has by then. It doesn't run if the server refuses.
    void RequestGetInfiniteModeReward(int32_t levelID, int32_t rewardIndex,
                                      Delegate<void(const std::vector<Ref<StuffData>>&)> onGranted);
    // The best first; nullopt if the request fails.
    Task<std::optional<std::vector<Ref<RankData>>>> RequestGetInfiniteModeRankListByRegionID(int32_t regionID);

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
    void OnModuleUninitialize() override;

    void SaveInfModeUnlockShows() const;
    Task<> InheritRelic(int32_t levelID, std::vector<RelicData> relics);
    Task<> ResumeInfiniteMode(int32_t levelID, BootQuitOption option);
    void PayForInfiniteMode(int32_t regionID);

    Ref<RegionModel> model_;
    client::InfiniteModeEntry infiniteModeEntryCode_ = client::InfiniteModeEntry::None;
    std::set<int32_t> infModeUnlockShows_;
    Subscription firstPass_;
    int32_t firstPassedLevelID_ = 0; // until the player leaves the region's map
    Requests requests_;
    // Empty while their view is closed.
    std::optional<int32_t> viewBranchLevelTimes_;
    std::optional<int32_t> viewLevelTimes_;
    std::optional<int32_t> viewRecommendCultivateTimes_;
};

} // namespace client
