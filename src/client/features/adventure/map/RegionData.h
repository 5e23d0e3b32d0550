// A region of the campaign map: its main levels and up to four rows of branch levels. Progress is read from the level
// records on every call.
#pragma once

#include "client/features/adventure/map/LevelData.h"
#include "config/List.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace config {
struct RegionDefine;
enum class DifficultyType : int32_t;
enum class Token : int32_t;
} // namespace config

namespace client {

class RegionData final : public Object {
public:
    struct BranchLevel {
        int32_t LevelID = 0;
        int32_t RowCount = 0; // the level's row, counted from 1
        bool operator==(const BranchLevel&) const = default;
    };

    RegionData(const config::RegionDefine& define, int32_t regionIndex);

    const int32_t ID;
    const config::RegionDefine& RegionDefine;
    const int32_t RegionIndex; // from 1 in the order of play, so that each level has a number of its own
    std::vector<int32_t> AllBranchLevelIDs;

    config::List<int32_t> AdventureLevelIDList() const;
    config::List<int32_t> ShowNeedWorldLvList() const;
    std::string Name() const;
    std::string Desc() const;

    bool IsUnlocked() const;
    bool HasUnlockedNotPassedLevel() const;
    bool HasNewLevel() const;
    bool HasProgress() const;
    // Also gives every main level its display number.
    std::vector<Ref<LevelData>> GetLevelsByDifficultyMode(config::DifficultyType type) const;
    // All levels of that difficulty are passed.
    bool IsFinished(config::DifficultyType type) const;

    bool ContainsLevel(int32_t levelID) const;
    // The index of the row that holds the level, from 0.
    std::optional<int32_t> ContainsBranchLevel(int32_t levelID) const;
    std::optional<BranchLevel> GetFirstUnClearLevel() const;
    bool IsClearAllBranchLevel() const { return !GetFirstUnClearLevel(); }
    int32_t GetBranchLevelRowCount() const;

    // --- the endless mode, which is played on one of the main levels: RegionInfiniteMode.cpp

    bool HasInfiniteMode() const;
    int32_t InfiniteLevelID() const;
    // Open once its level is passed.
    bool CheckInfiniteModeUnlocked() const;
    int32_t GetInfiniteModeReachedFloor() const;
    // The entry costs another token from a certain floor on.
    config::Token InfiniteTicketsTokenID() const;
    int32_t InfTicketsCost() const;
    // The last reward whose floor was reached, or -1.
    int32_t GetInfiniteModeRewardProgressIndex() const;
    int32_t GetInfiniteModeInheritRelicMaxNum() const;
    bool HasInfiniteModeWaitForUseRelicCard() const;
    bool HasInfiniteModeBreakPoint() const;

private:
    std::array<config::List<int32_t>, 4> BranchRows() const;
    bool IsInfiniteModeRepeated() const;
    bool AnyMainLevel(bool (*test)(const LevelData& level)) const;
};

} // namespace client
