// The player's state in the points race: trophies, the round with its group and its times, the heroes and relics chosen
// for the runs, and the rewards. Times are in Unix seconds.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/features/adventure/pointsrace/GroupMemberInfo.h"
#include "client/features/adventure/pointsrace/PointsRaceHelper.h"
#include "client/features/adventure/pointsrace/WeekPlan.h"
#include "framework/mvc/BaseModel.h"

namespace config {
struct TrophyScoreChallengeDefine;
}

namespace protocol {
struct GroupCompetition;
struct GroupData;
struct GroupReward;
struct ReqGetCompetitionRewardS2C;
struct ReqGroupCompetitionInfoS2C;
} // namespace protocol

namespace client {

enum class FightSlot : int32_t { Default, Backup, Boss, None = 99 };
BASE_ENUM(FightSlot, Default, Backup, Boss, None)

// What one evening pays.
struct DailyAward {
    int64_t AwardTimestamp = 0;
    int32_t Rank = 0;
    bool IsRewarded = false;
    config::GroupType Type{};
    config::GroupClass Class{};
};

// What the end of a round pays.
struct GroupAward {
    int32_t Round = 0;
    config::GroupType Type{};
    config::GroupClass Class{};
    int32_t Rank = 0;
    int32_t TrophyNum = 0; // known once it is claimed
    bool IsRewarded = true;
};

class PointsRaceModel final : public BaseModel {
public:
    int32_t Round = 0;
    int32_t RewardTrophyNum = 0;
    int32_t HistoryMaxTrophyNum = 0;
    int32_t HistoryMaxScore = 0;
    // Towards the rewards for many draws. They start over when all have been claimed.
    int32_t TotalDrawTimes = 0;
    OrderedMap<int32_t, bool> DrawRewardStates; // step to claimed
    int64_t BeginTimestamp = 0;
    int64_t SettleTimestamp = 0; // the race ends
    int64_t EndTimestamp = 0;    // so does its settlement
    std::vector<int64_t> DailyRewardTime;
    OrderedMap<FightSlot, int32_t> HeroFightConfigDic; // hero ids; 0 for an empty slot
    int32_t CurGroupID = 0;
    std::vector<GroupMemberInfo> GroupMemberInfos; // best first
    std::optional<client::GroupAward> GroupAward;
    std::vector<DailyAward> GroupDailyRewardList;

    void Reset() override;

    // --- the group

    // The row with the highest threshold that so many trophies reach. Null below the first one.
    static Maybe<const config::RacingTrophyGroupsDefine> GetGroupDefineByTrophyNum(int32_t trophies);
    Maybe<const config::RacingTrophyGroupsDefine> GetCurGroupDefineByTrophy() const {
        return GetGroupDefineByTrophyNum(RewardTrophyNum);
    }
    config::GroupType CurGroupType() const;
    config::GroupClass CurGroupClass() const;
    // The player's best in the round. 0: not ranked yet.
    int32_t CurGroupTopScore() const { return curGroupTopScore_; }
    // Raises EventDef::OnRaceRoyalScoreChanged.
    void SetCurGroupTopScore(int32_t score);

    // --- data from the server

    void InitWithRsp(const protocol::GroupCompetition& data);
    void InitGroupRewardInfo(const protocol::GroupReward* reward);
    void RefreshWithGroupCompetitionInfo(const protocol::ReqGroupCompetitionInfoS2C& info);
    void UpdateGroupScore(int32_t score);
    // Ignores a list without all three times.
    void UpdateTimestamp(const std::vector<int64_t>& stageTime, const std::vector<int64_t>& dailyRewardTime);
    void RefreshGroupDataWithRsp(const protocol::GroupData* data);
    void ReceiveGroupReward(const protocol::ReqGetCompetitionRewardS2C& reply);
    void ReceiveDailyReward();

    // --- times

    RaceStage GetCurrentRaceStageAndRemainTime(int64_t& remainTime) const;
    int64_t GetCurrentGroupDailyBonusRemainTime() const;
    int64_t GetTodayGroupDailyBonusTimestamp() const;

    // --- the level, and how often each of its modes was played

    int32_t CurAdventureLevelID();
    void SetCurAdventureLevelID(int32_t levelID);
    // The highest unlocked level of the race.
    void RefreshAdventureLevelID();
    // The least played mode, or any of them. 0 if the level has none.
    int32_t GetCurAdventureModeID();
    void UpdateLevelModeUseRecord(int32_t levelID, int32_t modeID);

    // Lets the fighting hero race unless the player has chosen one.
    void CheckFightSlotInitial();

    // --- the relics that the player takes along, within a budget of points

    // The largest budget that is unlocked, or null.
    static Maybe<const config::TrophyScoreChallengeDefine> GetCurrentTrophyScoreChallengeDefine();
    const OrderedMap<int32_t, int32_t>& GetLevelChallenges() const { return levelChallengeIDToLvDic_; }
    int32_t GetChallengeLv(int32_t levelChallengeID) const { return levelChallengeIDToLvDic_.GetOr(levelChallengeID); }
    int32_t GetCurrentAllChallengePPSum() const;
    // A choice that the tables no longer allow is dropped as a whole.
    void RefreshLevelChallenge(int32_t levelChallengeID, int32_t level);
    void LoadFightDeploy();

    // --- rewards

    bool HasDailyBonusAward() const;
    // Everything that the round has paid is claimed.
    bool IsSeasonRewardAllCleared() const;
    // Forgets the finished round.
    void ClearSeason();

private:
    void ResetModeUseRecords();
    void CheckArchiveValidity();

    int32_t curGroupTopScore_ = 0;
    int32_t curAdventureLevelID_ = 0; // 0: not known yet
    OrderedMap<int32_t, int32_t> modeUseRecordsDic_;
    OrderedMap<int32_t, int32_t> levelChallengeIDToLvDic_;
};

} // namespace client
