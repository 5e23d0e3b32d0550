// One level of any play mode: its configuration joined with the player's progress and challenge settings.
// AdventureController holds the records.
#pragma once

#include "base/Object.h"
#include "base/OrderedMap.h"
#include "client/Names.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace config {
struct ChallengeInfluence;
struct LevelChallengeDefine;
struct LevelDefine;
struct ModeDefine;
enum class InfluenceType : int32_t;
enum class LevelTable : int32_t;
enum class Token : int32_t;
template <class T>
class List;
} // namespace config

namespace client {

class RegionData;

struct ChallengeItemData {
    int32_t ID = 0;
    int32_t Level = 0; // 0: not selected
    bool operator==(const ChallengeItemData&) const = default;
};

// The "2-3" of a level's title. Both count from 1; (0, 0) for a level outside the regions.
struct LevelNumber {
    int32_t Region = 0;
    int32_t Level = 0;
    bool operator==(const LevelNumber&) const = default;
};

class LevelData final : public Object {
public:
    using Progress = OrderedMap<int32_t, int32_t>;

    // An id that isn't in the level table gives a record with an empty configuration that stays locked.
    explicit LevelData(int32_t levelID);
    LevelData(int32_t levelID, int32_t currentModeID, bool isPassed, Progress modeIDToProgressDic, bool isRepeatEnter);

    int32_t CurrentModeID = 0;
    bool IsPassed = false;
    bool IsRepeatEnter = false;
    int32_t PassedMaxPP = 0;
    std::optional<Progress> ModeIDToProgressDic; // mode id to highest floor; absent until the server unlocks the level
    Progress PPValueToProgressDic;               // pressure value to highest floor

    // --- configuration

    int32_t ID() const { return id_; }
    bool HasDefine() const { return define_ != nullptr; }
    const config::LevelDefine& LevelDefine() const;
    Maybe<const config::ModeDefine> FirstModeDefine() const { return firstMode_; }
    std::string Name() const;
    std::vector<std::string> Descs() const;
    std::vector<std::string> DescIcons() const;
    std::string IconUrl() const;
    int32_t CurrentMonsterLv() const;
    config::Token EnergyCostType() const;
    int32_t EnergyCost() const;
    int32_t EnergyCostRepeat() const;
    int32_t ActualEnergyCost() const { return IsRepeatEnter ? EnergyCostRepeat() : EnergyCost(); }
    int32_t MaxFloor() const;
    config::List<int32_t> ProgressQuestID() const;
    config::List<int32_t> ChallengeProQuestID() const;

    // --- place on the map

    int32_t RegionID() const; // 0: none
    int32_t BelongChapterID() const;
    Maybe<RegionData> GetBelongRegionData() const;
    config::LevelTable LevelTable() const;
    LevelNumber LevelNumInfo() const;
    void SetLevelNumInfo(LevelNumber number) { levelNumInfo_ = number; }
    bool IsBranchLevel() const;
    bool IsPlotLevel() const;
    bool IsHeroTestLevel() const;
    bool IsBattlePassTrialLevel() const;

    // --- progress, in floors counted from 1; 0 while the level is locked

    bool IsUnlocked() const;
    bool IsNew() const;
    int32_t GetLevelProgress() const;
    int32_t GetCurrentModeProgress() const;
    int32_t GetModeProgress(int32_t modeID) const;
    int32_t GetForemostProgress() const;
    // Progress only grows.
    void SetModeProgress(int32_t modeID, int32_t floor);
    void SetPPProgress(int32_t pp, int32_t floor);

    // --- challenges

    std::vector<ChallengeItemData> FixedChallengeItems() const;
    const std::vector<ChallengeItemData>& CustomChallengeItems() const { return customChallengeItems_; }
    // The pointer is valid until the custom list is added to or replaced.
    Maybe<ChallengeItemData> GetCusChallengeItemData(int32_t id);
    void AddCustomChallengeItem(ChallengeItemData item) { customChallengeItems_.push_back(item); }
    void SetCustomChallengeItemList(std::vector<ChallengeItemData> list) { customChallengeItems_ = std::move(list); }
    std::vector<ChallengeItemData> GetAllChallengeItemData() const;
    // The pressure value of the selected challenges.
    int32_t GetSumChallengeValue() const;
    std::vector<const config::ChallengeInfluence*> GetInfluences(config::InfluenceType type) const;
    std::vector<int32_t> GetChallengeJackpotIDs() const;
    std::vector<int32_t> GetJackpotIDs() const;
    // Changes when the custom challenges change.
    size_t GetKeyCode() const;

private:
    bool IsAdventure() const;
    std::vector<const config::LevelChallengeDefine*> SelectedChallenges() const;

    int32_t id_;
    const config::LevelDefine* define_;
    const config::ModeDefine* firstMode_ = nullptr;
    std::vector<ChallengeItemData> customChallengeItems_;
    mutable LevelNumber levelNumInfo_;
};

} // namespace client
