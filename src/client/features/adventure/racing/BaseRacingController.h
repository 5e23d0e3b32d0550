// What racing and boss rush have in common: the levels of the mode, the best scores, the grades with their rewards, the
// tasks of the day, the challenge chosen for each level, and sweeping. RacingTraits lists the differences.
//
//   RacingController::Instance().HasCanReward()
//   if (const auto race = BaseRacingController::Find(run.PlayMode)) race->UpdateTaskProcess(score);
#pragma once

#include "base/Enum.h"
#include "base/OwnerScope.h"
#include "base/Task.h"
#include "client/features/adventure/racing/RacingModel.h"
#include "client/services/Requests.h"
#include "config/List.h"
#include "config/enums/Privilege.h"
#include "config/enums/PublicRankType.h"
#include "config/enums/UnlockConditionType.h"
#include "framework/event/Event.h"
#include "network/HeartbeatRetry.h"

namespace config {
struct GlobalDefine;
struct LevelDefine;
struct RacingGradeDefine;
} // namespace config

namespace protocol {
struct GetRacingInfoS2C;
struct Stuff;
} // namespace protocol

namespace client {

struct ChallengeItemData;

enum class RacingTaskStatus : int32_t { Doing, Finished, Awarded };
BASE_ENUM(RacingTaskStatus, Doing, Finished, Awarded)

// A task of the day: a score to reach in one run.
struct MinRacingTask {
    int32_t Grade = 0;
    int32_t Index = 0; // within the grade
    int32_t Goal = 0;
    Ref<StuffData> Reward;
    RacingTaskStatus Status{};
};

struct RacingTraits {
    config::PlayMode PlayMode;
    // What a sweep costs besides the level's energy.
    config::List<config::GoodsType> config::GlobalDefine::*MopUpCostGoodsTypes;
    config::List<int32_t> config::GlobalDefine::*MopUpCostIDList;
    config::List<int32_t> config::GlobalDefine::*MopUpCostNumList;
    config::UnlockConditionType HighestScoreCondition;
    config::Privilege OutputIncrease;
    config::Privilege GoalRewardIncrease;
    config::PublicRankType RankType;
};

class BaseRacingController {
public:
    using Levels = std::vector<const config::LevelDefine*>;
    using Tasks = std::vector<MinRacingTask>;
    // Gets what the player has been given. It isn't called if the server refuses.
    using Granted = Delegate<void(const StuffData::Stuffs& rewards)>;

    // Null for a mode that isn't a score race.
    static Maybe<BaseRacingController> Find(config::PlayMode playMode);

    const RacingTraits& Traits() const { return traits_; }
    const BaseRacingModel& Model() const { return *model_; }
    int32_t MaxScoreToday() const { return model_->MaxScoreToday; }
    int32_t MaxScore() const { return model_->MaxScore; }
    int32_t FreeMopUpRemaining() const { return model_->FreeMopUpRemaining(); }

    int32_t LastMaxScoreToday = 0; // up to which the screen has shown the day's progress
    // Of the last run, until the result screen takes them.
    int32_t SettlementPerceptionValue = 0;
    float SettlementPerceptionExtraRate = 0;
    int32_t TopState = 0; // 1: a new best of the day; 2: also of all time

    // --- the state from the server

    void InitWithRsp(const protocol::GetRacingInfoS2C& info);
    // False until the server has told the state.
    bool Initialized() const { return isInitialized_; }
    // `callback` runs only on success. A refused request is repeated later.
    void RequestRacingInfo(Action callback = {});
    Task<bool> RefreshRacingInfo();

    // --- levels

    // In the order of the table.
    Levels AllRacingLevels() const;
    // Whether the screen lists the level. It may still be locked.
    bool IsLevelAvailable(int32_t index) const;
    // Asks the server to unlock a level whose conditions hold.
    bool IsUnlocked(int32_t levelID) const;
    // Tells the open screen that the server has unlocked a level.
    void UnlockLevel(int32_t levelID);
    int32_t ChallengedLevelID() const { return model_->SelectedLevel(); }
    void SetChallengedLevelID(int32_t levelID) { model_->SetSelectedLevel(levelID); }

    // The player's choice of how hard the level is. Call RefreshChallengeSetting after changing it.
    ChallengeItemData& GetChallengeItemData(int32_t levelID);
    void RefreshChallengeSetting(int32_t levelID);
    // The highest challenge level that is open to the player.
    virtual int32_t ChallengeLevelCap(int32_t levelID) const = 0;
    // Whether the player can pay for a run and has room for its finds. Tells what is missing.
    static bool CanStart(int32_t levelID);
    // Tells the server the chosen challenge, then starts the run. `partners` are computer players who fight along.
    void StartFight(int32_t levelID, int32_t modeID, int32_t partners = 0);

    // --- grades

    int32_t MaxRacingGradeID() const;
    int32_t MinRacingGradeID() const;
    Maybe<const config::RacingGradeDefine> GetRacingGradeByID(int32_t gradeID) const;
    int32_t GetMaxRacingGradeIDCanPassToday() const;
    bool IsRacingGradePassed(int32_t gradeID) const;
    bool HasRacingGradeAwarded(int32_t gradeID) const { return model_->GradeIDToMaxRewardGained.GetOr(gradeID); }
    bool RacingGradeCanAward(int32_t gradeID) const;
    void RequestGetRacingGradeReward(int32_t gradeID, Granted onGranted);
    // The grade that the best score is worth, for reports.
    int32_t CurrentGradeID() const;

    // --- tasks of the day

    Tasks GetPresentTasks(int32_t score) const;
    Tasks GetPresentTasksByMaxScoreToday() const { return GetPresentTasks(MaxScoreToday()); }
    bool IsMinTaskAwarded(int32_t index) const { return model_->MinTaskIdxToGained.GetOr(index); }
    bool IsAllMinTasksFinishedToday() const;
    bool HasMinTaskCanReward() const;
    bool HasMaxTaskCanReward() const;
    bool HasCanReward() const { return HasMinTaskCanReward() || HasMaxTaskCanReward(); }
    void RequestGetMinTaskReward(int32_t index, Granted onGranted);
    // Takes the score of a run that has just ended.
    void UpdateTaskProcess(int32_t score);
    // Stores and shows what was earned on an earlier day. Returns false if there is nothing.
    bool TryToShowDelayRewards();

    // --- sweeping

    virtual bool MopUpEnable(int32_t levelID) = 0;
    bool AnyLevelMopUpEnable();
    // Pays, grants the rewards and shows them.
    void RequestMopUp(int32_t count, int32_t levelID, int32_t modeID);

protected:
    explicit BaseRacingController(const RacingTraits& traits);
    ~BaseRacingController() = default;

    void Start(BaseRacingModel* model);
    void Stop();

    Requests requests_;

private:
    std::vector<const config::RacingGradeDefine*> Grades() const;
    // With the mode as its argument.
    void SendModeCmd(const framework::Command<config::PlayMode>& cmd) const;
    void Grant(const std::vector<protocol::Stuff>& items, const Granted& onGranted);
    Task<bool> RequestSetBossChallengeLevel(int32_t levelID);
    Task<> StartFightAsync(int32_t levelID, int32_t modeID, int32_t partners);
    Task<> MopUpAsync(int32_t count, int32_t levelID, int32_t modeID);
    void PayForMopUp(int32_t count, int32_t levelID);

    const RacingTraits traits_;
    Ref<BaseRacingModel> model_;
    bool isInitialized_ = false;
    network::HeartbeatRetry retry_;
    OwnerScope listeners_;
};

} // namespace client
