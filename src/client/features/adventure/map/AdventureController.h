// The player's levels: their records, the level and mode of the next run, and the start of that run.
//
//   const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
//   if (level->IsUnlocked()) AdventureController::Instance().RequestStartFight(levelID);
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "battle/Names.h"
#include "battle/rundata/ChallengeProto.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/RewardViewData.h"
#include "framework/mvc/BaseController.h"

#include <deque>
#include <span>
#include <unordered_map>

namespace config {
struct Int32Range;
enum class DifficultyType : int32_t;
} // namespace config
namespace protocol {
struct InitGamePlayDataS2C;
struct LevelData_Level;
} // namespace protocol

namespace client {

class AdventureModel;
class HeroData;

// How many in-run (DP) quests are done, and how many there are.
struct DpCollection {
    int32_t Collected = 0;
    int32_t Total = 0;
    bool operator==(const DpCollection&) const = default;
};

// One of a level's recommendations, measured on the player's heroes.
struct Recommendation {
    bool IsReached = true;
    float Value = 0; // the recommended maximum when the check doesn't apply
};

class AdventureController final : public BaseController<AdventureController> {
public:
    using Levels = std::vector<Ref<LevelData>>;
    using Heroes = std::span<const Ref<HeroData>>;

    AdventureController();
    ~AdventureController() override;

    bool IsPassed = false; // the running battle is won

    // --- level records

    void InitWithGamePlayData(const protocol::InitGamePlayDataS2C& data);
    bool HasInitModel() const;
    // Asks the server to unlock every level whose conditions hold.
    void TryUnlockLevel();
    void AddUnlockedLevel(const std::vector<int32_t>& levelIDList);
    void SetAsPassed(int32_t levelID, int32_t passedModeID);

    // Never null: creates a locked record on first use.
    Ref<LevelData> GetLevelData(int32_t levelID);
    void SaveChallengeDataByLevelID(int32_t levelID, Ref<LevelData> data);
    bool IsUnlocked(int32_t levelID) const;
    bool IsLevelPassed(int32_t levelID) const;
    bool IsModeUnlocked(int32_t modeID) const;
    int32_t GetProgress(int32_t levelID, int32_t modeID) const;
    int32_t MaxUnlockedLevelID() const;
    int32_t MaxProgressLevelID() const;
    int32_t MaxProgressFloor() const;
    int32_t GetRoleMaxFloorNo() const;
    OrderedMap<config::DifficultyType, Levels> GetDifficultyTypeToLevelsDicByRegionID(int32_t regionID);

    // --- the level selected for the next run

    int32_t ChallengeLevelID() const;
    // Ignored from the start request of a run until that run ends.
    void SetChallengeLevelID(int32_t levelID);
    Ref<LevelData> ChallengeLevelData();
    int32_t ChallengeModeID() { return ChallengeLevelData()->CurrentModeID; }
    void SetChallengeModeID(int32_t modeID) { ChallengeLevelData()->CurrentModeID = modeID; }
    void SelectChallengeLevel(int32_t levelID, int32_t modeID);
    config::List<int32_t> GetCurrentProgressQuestIDList();
    // Tells the level views that a custom challenge was raised or lowered.
    void NoticeChange(int32_t levelID);
    // Sends the level's custom challenges. `onSaved` doesn't run when the server refuses them.
    void SaveChallengeData(int32_t levelID, Action onSaved = {});

    // --- in-run (DP) quests

    DpCollection GetLevelDpCollection(int32_t levelID) const;
    // The counts before and after a run, for the stars that the region view shows.
    void StartRecordLevelDpNum(int32_t levelID);
    void EndRecordLevelDpNum(int32_t levelID);
    void ClearLevelDpNum();
    int32_t RecordChallengeLevelID = 0;
    int32_t LastChallengeLevelDpNum = 0;
    int32_t CurrentChallengeLevelDpNum = 0;

    std::deque<RewardViewData> RewardViewDataQueue;
    void SetRewardViewData(std::deque<RewardViewData> queue) { RewardViewDataQueue = std::move(queue); }
    bool HasRewardViewData() const { return !RewardViewDataQueue.empty(); }
    void ResetRewardViewData() { RewardViewDataQueue.clear(); }

    // --- starting a run: AdventureRunStart.cpp

    void RequestStartFight(int32_t levelID, std::optional<int64_t> fixedSeed = {});
    int32_t GetModeIDBySelectLevel(int32_t levelID);
    int32_t GetModeIDByCurrentSelectedLevel() { return GetModeIDBySelectLevel(ChallengeLevelID()); }
    // From the clock, unless the selected level or the debug settings fix the seed.
    int64_t GenRandomSeed() const;
    static int64_t SeedFromClock();
    // Null when the mode is unknown or its layout can't be played.
    Ref<battle::Mode> GenerateMode(int32_t levelID, int32_t modeID, int64_t seed);
    Ref<battle::Mode> GenerateMode(int32_t levelID, int32_t modeID, int32_t passedFloorID, int64_t seed);
    static int32_t GetFloorIDByProgress(int32_t modeID, int32_t modeProgress);
    void ReplaceRoom(int32_t levelID, battle::Mode& mode);
    std::vector<battle::ChallengeProto> GetChallengesInGame(int32_t levelID);
    void InitBattle(int32_t modeID);
    void StartFightSuccess();

    // --- whether the heroes are strong enough: LevelDanger.cpp

    // The owned heroes: the fight hero first, then the strongest.
    static std::vector<Ref<HeroData>> BestHeroes();
    static bool IsLevelDangerous(int32_t levelID);
    static Recommendation IsHeroAverLvReachTarget(int32_t levelID, Heroes heroList);
    static Recommendation IsWeaponAverStrengthenLvReachTarget(int32_t levelID, Heroes heroList);
    static Recommendation IsEquipmentAverStrengthenLvReachTarget(int32_t levelID, Heroes heroList);
    static Recommendation IsTalentAverInputNumReachTarget(int32_t levelID, Heroes heroList);
    static bool CheckDisplayConstraint(const config::Int32Range* range);
    void IgnoreLevelDangerous(int32_t levelID);
    bool IsIngoreLevelDangerous(int32_t levelID) const;

    // --- analytics: AdventureAnalytics.cpp

    void TrackStartFight(int32_t nowLevelID, const battle::RGData& rgdata) const;
    // The furthest level, in map order, on which the player has reached a floor.
    int32_t Analytics_GetCurrentLevelID() const { return analytics_.levelID; }
    int32_t Analytics_GetCurrentLevelIDFloorNum() const { return analytics_.floor; }
    void Analytics_RfsCurrentLevelIDAndFloorNum(int32_t currentLevelID, int32_t floorNum);

private:
    struct Analytics {
        std::unordered_map<int32_t, int32_t> levelOrder;
        int32_t levelID = 0;
        int32_t floor = 0;
    };

    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void InitByNetLevelProto(int32_t levelID, const protocol::LevelData_Level& level);
    void InitAnalyticsData();
    Maybe<LevelData> FindLevelData(int32_t levelID) const;
    void OnChallengeDataRefused(int32_t levelID);
    bool HasDpRecord(int32_t levelID);

    Ref<AdventureModel> model_;
    Analytics analytics_;
    int32_t levelChallengeSetWrongTime_ = 0;
    OwnerScope session_;
};

} // namespace client
