/*
 * Derives a region's state from its config row and the level records in AdventureController,
 * without keeping any progress itself. Main levels answer the questions on unlocking, news and
 * progress, mostly through AnyMainLevel. Branch levels come from four config rows, which the
 * constructor also joins into one list that serves the search for the first level not yet passed.
 */
#include "client/features/adventure/map/RegionData.h"

#include "client/features/adventure/map/AdventureController.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

RegionData::RegionData(const config::RegionDefine& define, int32_t regionIndex)
    : ID(define.ID), RegionDefine(define), RegionIndex(regionIndex) {
    // Joined row by row, and GetFirstUnClearLevel depends on that order: all of one row comes
    // before the next.
    for (const config::List<int32_t> row : BranchRows())
        AllBranchLevelIDs.insert(AllBranchLevelIDs.end(), row.begin(), row.end());
}

std::array<config::List<int32_t>, 4> RegionData::BranchRows() const {
    return {RegionDefine.BranchLevelID1, RegionDefine.BranchLevelID1_1, RegionDefine.BranchLevelID2,
            RegionDefine.BranchLevelID2_1};
}

config::List<int32_t> RegionData::AdventureLevelIDList() const {
    return RegionDefine.LevelID;
}

config::List<int32_t> RegionData::ShowNeedWorldLvList() const {
    return RegionDefine.ShowNeedWorldLv;
}

std::string RegionData::Name() const {
    return LocalizedStr(RegionDefine.NameText);
}

std::string RegionData::Desc() const {
    return LocalizedStr(RegionDefine.DecText);
}

bool RegionData::AnyMainLevel(bool (*test)(const LevelData& level)) const {
    return std::ranges::any_of(RegionDefine.LevelID, [test](int32_t levelID) {
        // The record is dereferenced unchecked, so each main level in the table needs one.
        return test(*AdventureController::Instance().GetLevelData(levelID));
    });
}

bool RegionData::IsUnlocked() const {
    // The first main level decides for the region. One without main levels counts as locked, and
    // the test for empty has to come before the index.
    return !RegionDefine.LevelID.empty() &&
           AdventureController::Instance().GetLevelData(RegionDefine.LevelID[0])->IsUnlocked();
}

bool RegionData::HasUnlockedNotPassedLevel() const {
    return AnyMainLevel([](const LevelData& level) { return level.IsUnlocked() && !level.IsPassed; });
}

bool RegionData::HasNewLevel() const {
    return AnyMainLevel([](const LevelData& level) { return level.IsNew(); });
}

bool RegionData::HasProgress() const {
    return AnyMainLevel([](const LevelData& level) { return level.GetLevelProgress() != 0; });
}

std::vector<Ref<LevelData>> RegionData::GetLevelsByDifficultyMode(config::DifficultyType type) const {
    std::vector<Ref<LevelData>> levels;
    int32_t number = 0;
    for (const int32_t levelID : RegionDefine.LevelID) {
        const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
        // Numbers are given before the filter, so they don't depend on `type`. The third main
        // level of region 2 gets {2, 3} even if it is the only one returned.
        level->SetLevelNumInfo({RegionIndex, ++number});
        if (level->LevelDefine().Difficulty == type) levels.push_back(level);
    }
    return levels;
}

bool RegionData::IsFinished(config::DifficultyType type) const {
    // A region without levels of this type counts as finished, since all_of is true for an empty
    // list.
    return std::ranges::all_of(GetLevelsByDifficultyMode(type), [](const auto& level) { return level->IsPassed; });
}

bool RegionData::ContainsLevel(int32_t levelID) const {
    return RegionDefine.LevelID.Contains(levelID) || ContainsBranchLevel(levelID).has_value();
}

std::optional<int32_t> RegionData::ContainsBranchLevel(int32_t levelID) const {
    int32_t index = 0;
    for (const config::List<int32_t> row : BranchRows()) {
        // Empty rows keep their index. A level in BranchLevelID2 gives 2 even when
        // BranchLevelID1_1 is empty.
        if (row.Contains(levelID)) return index;
        index++;
    }
    return {};
}

std::optional<RegionData::BranchLevel> RegionData::GetFirstUnClearLevel() const {
    // The list was built from the same rows, so ContainsBranchLevel finds a row for each id. Its
    // index gets 1 added: index 2 becomes row 3.
    for (const int32_t levelID : AllBranchLevelIDs)
        if (!AdventureController::Instance().IsLevelPassed(levelID))
            return BranchLevel{levelID, *ContainsBranchLevel(levelID) + 1};
    return {};
}

int32_t RegionData::GetBranchLevelRowCount() const {
    // Counts the rows that have levels, so with just the first and third filled the result is 2.
    return static_cast<int32_t>(std::ranges::count_if(BranchRows(), [](const auto& row) { return !row.empty(); }));
}

} // namespace client
