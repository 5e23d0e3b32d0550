// The points race: rounds of some days in a group of players, with coins every evening and trophies at the end, which
// decide the next group.
//
//   if (PointsRaceController::Instance().GetCurrentRaceStage() == RaceStage::OnGoing) ...
//   PointsRaceController::Instance().RequestStartFight(energyCost);
//
// The server's times win over those of the tables. Callbacks run on success only.
#pragma once

#include "base/OwnerScope.h"
#include "base/Task.h"
#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"
#include "network/HeartbeatRetry.h"

namespace protocol {
struct UpdateCompetitionDataS2C;
struct UpdateGroupScoreC2S;
} // namespace protocol

namespace client {

class PointsRaceController final : public BaseController<PointsRaceController> {
public:
    PointsRaceController();

    PointsRaceModel& Model() const { return *model_; }

    // Of the last run, until the result screen takes them.
    int32_t SettlementPerceptionValue = 0;
    float SettlementPerceptionExtraRate = 0;

    // --- the round and its group: PointsRaceController.cpp

    void InitByGroupCompetitionData(const protocol::GroupCompetition& data);
    void ReceivedUpdateCompetitionData(const protocol::UpdateCompetitionDataS2C& push);
    // Asks for everything, if the race is open to the player.
    void RequestRefreshModel();
    void RequestGroupData();
    void RequestGroupCompetitionInfo();
    void RequestCompetitionActivityInfo(Action callback = {});
    void RequestPlayerRewardRecord(Action callback = {});

    RaceStage GetCurrentRaceStage() const;
    // In seconds; 0 in another stage.
    int64_t GetCurrentRaceRemainTime() const { return GetRaceRemainTime(RaceStage::OnGoing); }
    int64_t GetCurrentClearRemainTime() const { return GetRaceRemainTime(RaceStage::Clearing); }
    int64_t GetNextRaceStageBeginRemainTime() const;
    int64_t GetCurrentGroupDailyBonusRemainTime() const { return model_->GetCurrentGroupDailyBonusRemainTime(); }

    int32_t RewardedTrophyNum() const { return model_->RewardTrophyNum; }
    int32_t HistoryMaxScore() const { return model_->HistoryMaxScore; }
    // The highest group that the player's trophies reach. Null below the first one.
    Maybe<const config::RacingTrophyGroupsDefine> GetCurGroupDefine() const {
        return model_->GetCurGroupDefineByTrophy();
    }
    const std::vector<GroupMemberInfo>& GetGroupMemberInfoSetOrderByScore() const { return model_->GroupMemberInfos; }
    int32_t GetCurrentGroupMembersNum() const { return static_cast<int32_t>(model_->GroupMemberInfos.size()); }
    // From 1; 0 if the player isn't listed.
    int32_t GetRankLvInCurrentGroup() const;
    // The player has a score in this round.
    bool IsInRank() const { return model_->CurGroupTopScore() > 0; }

    // Count what the player looks at during one visit of the race's screen, for the log.
    void TrackEnterRacingTrophyUI();
    void TrackLeaveRacingTrophyUI() { visit_.reset(); }
    void AddViewRacingTrophyRuleTimes();
    void AddViewRacingTrophyMyGroupTimes();
    void AddViewRacingTrophyDailyClearTimes();

    // --- runs: PointsRaceFights.cpp

    void UnlockLevel(int32_t levelID);
    static bool IsLevelUnlock(int32_t levelID);

    // 0 empties the slot. A hero of another slot changes places. The slot Default never becomes empty.
    void SetFightSlotHero(FightSlot slot, int32_t heroID);
    void RefreshLevelChallenge(int32_t levelChallengeID, int32_t level);
    void RequestStartFight(int32_t costNum);

    // After a run, in this order.
    void UpdateLevelUsedRecord(int32_t levelID, int32_t modeID);
    void UpdateFightScore(int32_t score) { RequestUpdateGroupScore(score); }
    // Sends only a new best of the round. A refused one is sent again with the next refreshes.
    void RequestUpdateGroupScore(int32_t score);
    // Keeps the score on the device, with its round, until the server has it. It is only sent once its run is settled.
    void KeepScore(int32_t score);
    void SendKeptScore();

    // --- rewards: PointsRaceFights.cpp

    bool HasSeasonClearingAward() const { return model_->GroupAward && !model_->GroupAward->IsRewarded; }
    bool HasDailyBonusAward() const { return model_->HasDailyBonusAward(); }
    bool HasAward() const { return HasSeasonClearingAward() || HasDailyBonusAward(); }
    // Negative: lost.
    static int32_t GetGroupTrophyNum(config::GroupType type, config::GroupClass groupClass, int32_t rank,
                                     int32_t members);
    static int32_t GetDailyBonusNum(config::GroupType type, config::GroupClass groupClass, int32_t rank);
    // The coins of all evenings that aren't claimed.
    int32_t GetDailyRewardNum() const;
    // `onRefused` runs if nothing was claimed, whatever the reason.
    void RequestGetDailyReward(Delegate<void(int32_t coins)> callback, Action onRefused = {});
    void RequestGetGroupReward(Action callback, Action onRefused = {});
    // Once everything is claimed: leaves the round behind.
    void CheckSeasonAwardAllGot();

private:
    struct Visit {
        int32_t RuleTimes = 0;
        int32_t MyGroupTimes = 0;
        int32_t DailyClearTimes = 0;
    };
    struct UnsentScore {
        int32_t Round = 0;
        int32_t Score = 0;
        BASE_RECORD(UnsentScore, Round, Score)
    };

    void OnModuleInitialize() override { model_ = GetModel<PointsRaceModel>(); }
    void OnPrepareData() override;
    void OnModuleUninitialize() override;
    void RegTimestampEvent();
    void OnRewardTime();
    void OnRoundBegins();
    void SendTimeEventUIChange();
    int64_t GetRaceRemainTime(RaceStage stage) const;
    void RequestUpdateGroupHeroTeam();
    Task<> StartFightAsync(int32_t costNum);
    void StartFightSuccess(int32_t energyCost);
    void SetUnsentScore(UnsentScore score);
    void SendScore();
    void ResendScore();
    void OnRewardClaimed();

    Ref<PointsRaceModel> model_;
    UnsentScore unsentScore_; // the best one
    int32_t scoreTries_ = 0;  // left for it
    std::optional<Visit> visit_;
    network::HeartbeatRetry teamRetry_{Bind<&PointsRaceController::RequestUpdateGroupHeroTeam>(this)};
    OwnerScope timers_;
    Requests requests_;
};

} // namespace client
