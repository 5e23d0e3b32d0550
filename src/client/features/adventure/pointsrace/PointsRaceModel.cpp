#include "client/features/adventure/pointsrace/PointsRaceModel.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/archive/Archive.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "config/enums/PlayMode.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "config/records/TrophyScoreChallengeDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/time/TimeOfDay.h"
#include "framework/time/TimeUtility.h"
#include "platform/time/Random.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(PointsRaceModel)

using config::GroupClass;
using config::GroupType;

namespace {

constexpr std::string_view ChallengeLabel = "_levelChallengeIDToLvDic";

} // namespace

void PointsRaceModel::Reset() {
    Round = RewardTrophyNum = HistoryMaxTrophyNum = HistoryMaxScore = TotalDrawTimes = CurGroupID = 0;
    BeginTimestamp = SettleTimestamp = EndTimestamp = 0;
    curGroupTopScore_ = curAdventureLevelID_ = 0;
    DrawRewardStates.clear();
    DailyRewardTime.clear();
    HeroFightConfigDic.clear();
    GroupMemberInfos.clear();
    GroupAward.reset();
    GroupDailyRewardList.clear();
    modeUseRecordsDic_.clear();
    levelChallengeIDToLvDic_.clear();
}

// --- the group

Maybe<const config::RacingTrophyGroupsDefine> PointsRaceModel::GetGroupDefineByTrophyNum(int32_t trophies) {
    const config::RacingTrophyGroupsDefine* reached = nullptr;
    for (const config::RacingTrophyGroupsDefine& group : battle::ConfigData().RacingTrophyGroups)
        if (group.GroupNeedTrophy <= trophies && (!reached || group.GroupNeedTrophy >= reached->GroupNeedTrophy))
            reached = &group;
    return reached;
}

GroupType PointsRaceModel::CurGroupType() const {
    const auto group = GetCurGroupDefineByTrophy();
    return group ? group->GroupType : GroupType::Nova;
}

GroupClass PointsRaceModel::CurGroupClass() const {
    const auto group = GetCurGroupDefineByTrophy();
    return group ? group->GroupClass : GroupClass::Primary;
}

void PointsRaceModel::SetCurGroupTopScore(int32_t score) {
    curGroupTopScore_ = score;
    EventDispatcher::TriggerEvent(EventDef::OnRaceRoyalScoreChanged);
}

// --- data from the server

void PointsRaceModel::InitWithRsp(const protocol::GroupCompetition& data) {
    RewardTrophyNum = data.Trophy;
    HistoryMaxTrophyNum = data.HistoryTopTrophy;
    Round = data.Round;
    CurGroupID = data.GroupId;
    SetCurGroupTopScore(data.TopScore);
    HistoryMaxScore = data.HistoryTopScore;
    TotalDrawTimes = data.DrawTimes;
    DrawRewardStates = data.DrawRewardState;

    if (std::exchange(curAdventureLevelID_, data.LevelId) != data.LevelId) ResetModeUseRecords();
    for (const auto& [mode, count] : data.UseModelRecord) modeUseRecordsDic_[mode] = count;
    HeroFightConfigDic.clear();
    for (const auto& [slot, heroID] : data.HeroTeam)
        if (slot >= 0 && slot <= static_cast<int32_t>(FightSlot::Boss)) HeroFightConfigDic[FightSlot{slot}] = heroID;
    CheckFightSlotInitial();
    InitGroupRewardInfo(data.Reward.Get());
}

void PointsRaceModel::InitGroupRewardInfo(const protocol::GroupReward* reward) {
    if (!reward) return;
    GroupDailyRewardList.clear();
    GroupAward.reset();
    if (const protocol::GroupRank* rank = reward->GroupRank.Get()) {
        const GroupType type = PointsRaceHelper::CastToGroupType(rank->Type);
        const GroupClass groupClass = PointsRaceHelper::CastToGroupClass(rank->Class);
        for (const auto& [time, day] : reward->DailyRewardData)
            GroupDailyRewardList.push_back({.AwardTimestamp = day.RewardTimestamp,
                                            .Rank = day.RewardRank,
                                            .IsRewarded = day.RewardState,
                                            .Type = type,
                                            .Class = groupClass});
        if (reward->StageRewardRank != 0)
            GroupAward = {.Round = reward->Round,
                          .Type = type,
                          .Class = groupClass,
                          .Rank = reward->StageRewardRank,
                          .IsRewarded = reward->StageRewardState};
    } else {
        GAME_ERROR("积分赛奖励信息段位信息GroupReward.GroupRank为空");
    }
    EventDispatcher::TriggerEvent(EventDef::OnRaceRoyalAwardChanged);
    SendEvent(ModelEvent::OnPointsRaceModelChanged);
}

void PointsRaceModel::RefreshWithGroupCompetitionInfo(const protocol::ReqGroupCompetitionInfoS2C& info) {
    if (Round != info.Round || CurGroupID != info.GroupId) GroupMemberInfos.clear();
    Round = info.Round;
    CurGroupID = info.GroupId;
    SetCurGroupTopScore(info.TopScore);
    EndTimestamp = info.EndTimestamp;
    InitGroupRewardInfo(info.Reward.Get());
    GAME_LOG_T(PointsRaceHelper::LogTag,
               "ReqGroupCompetitionInfo消息修改了Round={0},GroupID={1},CurGroupTopScore={2},EndTimestamp={3}", Round,
               CurGroupID, curGroupTopScore_, EndTimestamp);
}

void PointsRaceModel::UpdateGroupScore(int32_t score) {
    if (score > curGroupTopScore_) SetCurGroupTopScore(score);
    HistoryMaxScore = std::max(HistoryMaxScore, score);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::TrophyHighestScoreNeed);
}

void PointsRaceModel::UpdateTimestamp(const std::vector<int64_t>& stageTime,
                                      const std::vector<int64_t>& dailyRewardTime) {
    const auto at = [&](protocol::GroupRacingStage stage) { return stageTime[static_cast<size_t>(stage)]; };
    if (stageTime.size() <= static_cast<size_t>(protocol::GroupRacingStage::EndStage)) return;
    BeginTimestamp = at(protocol::GroupRacingStage::BeginStage);
    SettleTimestamp = at(protocol::GroupRacingStage::SettlementStage);
    EndTimestamp = at(protocol::GroupRacingStage::EndStage);
    DailyRewardTime = dailyRewardTime;
}

void PointsRaceModel::RefreshGroupDataWithRsp(const protocol::GroupData* data) {
    if (!data) return;
    CurGroupID = data->GroupId;
    Round = data->Round;
    if (const protocol::GroupRank* rank = data->GroupRank.Get()) {
        if (PointsRaceHelper::CastToGroupType(rank->Type) != CurGroupType())
            GAME_ERROR(
                "返回的GroupData数据中GroupType:{0}段位与客户端本地GroupType:{1}不一致，可能是客户端服务器数据不"
                "一致",
                static_cast<int32_t>(rank->Type), CurGroupType());
        if (PointsRaceHelper::CastToGroupClass(rank->Class) != CurGroupClass())
            GAME_ERROR(
                "返回的GroupData数据中GroupClass:{0}段位与客户端本地GroupClass:{1}不一致，可能是客户端服务器数据"
                "不一致",
                static_cast<int32_t>(rank->Class), CurGroupClass());
    }
    GroupMemberInfos.clear();
    for (const protocol::GroupMemberInfo& member : data->Members)
        GroupMemberInfos.push_back(GroupMemberInfo::From(member));
    std::ranges::stable_sort(GroupMemberInfos, [](const GroupMemberInfo& a, const GroupMemberInfo& b) {
        return a.Score != b.Score ? a.Score > b.Score : a.Timestamp < b.Timestamp;
    });
}

void PointsRaceModel::ReceiveGroupReward(const protocol::ReqGetCompetitionRewardS2C& reply) {
    if (!GroupAward) GroupAward.emplace().Round = Round;
    if (const protocol::CompetitionStageReward* reward = reply.StageReward.Get()) {
        if (const protocol::GroupRank* rank = reward->GroupRank.Get()) {
            GroupAward->Type = PointsRaceHelper::CastToGroupType(rank->Type);
            GroupAward->Class = PointsRaceHelper::CastToGroupClass(rank->Class);
        }
        GroupAward->Rank = reward->Rank;
        GroupAward->TrophyNum = reward->TrophyChange;
        RewardTrophyNum += reward->TrophyChange;
        HistoryMaxTrophyNum = std::max(HistoryMaxTrophyNum, RewardTrophyNum);
    }
    GroupAward->IsRewarded = true;
    GAME_LOG_T(PointsRaceHelper::LogTag, "领完赛段奖杯奖励，Round={0},GroupID={1}", Round, CurGroupID);
}

void PointsRaceModel::ReceiveDailyReward() {
    for (DailyAward& award : GroupDailyRewardList) award.IsRewarded = true;
    GAME_LOG_T(PointsRaceHelper::LogTag, "领取每日奖励，Round={0},GroupID={1}", Round, CurGroupID);
}

// --- times

RaceStage PointsRaceModel::GetCurrentRaceStageAndRemainTime(int64_t& remainTime) const {
    const int64_t now = TimeUtility::GetGameTime();
    if (BeginTimestamp <= now && now < SettleTimestamp) {
        remainTime = SettleTimestamp - now;
        return RaceStage::OnGoing;
    }
    if (SettleTimestamp <= now && now < EndTimestamp) {
        remainTime = EndTimestamp - now;
        return RaceStage::Clearing;
    }
    remainTime = 0;
    const auto group = GetCurGroupDefineByTrophy();
    if (!group) return RaceStage::None;
    const WeekPlan plan(*group);
    const RaceStage stage = plan.GetCurrentRaceStage();
    remainTime =
        stage == RaceStage::None ? plan.GetNextRaceStageBeginRemainTime() : plan.GetCurrentRaceStageRemainTime();
    return stage;
}

int64_t PointsRaceModel::GetCurrentGroupDailyBonusRemainTime() const {
    const int64_t now = TimeUtility::GetGameTime();
    std::optional<int64_t> next;
    for (const int64_t time : DailyRewardTime)
        if (time > now) next = std::min(time, next.value_or(time));
    if (next) return *next - now;
    GAME_LOG_T(
        PointsRaceHelper::LogTag,
        "此时已经到积分赛赛段最后一天的每日结算之后，现使用客户端计算的当前赛段配置的下一个每日结算奖励剩余时间");
    const auto group = GetCurGroupDefineByTrophy();
    return group ? WeekPlan(*group).GetCurrentGroupDailyBonusRemainTime() : 0;
}

int64_t PointsRaceModel::GetTodayGroupDailyBonusTimestamp() const {
    const auto today = TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime()).Date();
    for (const int64_t time : DailyRewardTime)
        if (TimeUtility::ToLocalDateTime(time).Date().Timestamp() == today.Timestamp()) return time;
    const auto group = GetCurGroupDefineByTrophy();
    const int64_t time =
        today.Timestamp() + (group ? framework::ParseTimeOfDay(group->DailyBonusSettlementTime).value_or(0) : 0);
    GAME_LOG_T(PointsRaceHelper::LogTag, "服务器里没有今天的结算时间，使用客户端计算 今天结算时间戳为{0}", time);
    return time;
}

// --- the level

int32_t PointsRaceModel::CurAdventureLevelID() {
    if (curAdventureLevelID_ == 0) RefreshAdventureLevelID();
    return curAdventureLevelID_;
}

void PointsRaceModel::SetCurAdventureLevelID(int32_t levelID) {
    if (levelID <= curAdventureLevelID_) return;
    curAdventureLevelID_ = levelID;
    ResetModeUseRecords();
}

void PointsRaceModel::RefreshAdventureLevelID() {
    int32_t highest = 0;
    for (const config::LevelDefine& level : battle::ConfigData().Level)
        if (level.PlayMode == config::PlayMode::Trophy && level.ID > highest && LockGate::Of(level).IsOpen())
            highest = level.ID;
    if (highest == 0 || highest == curAdventureLevelID_) return;
    curAdventureLevelID_ = highest;
    ResetModeUseRecords();
}

void PointsRaceModel::ResetModeUseRecords() {
    modeUseRecordsDic_.clear();
    if (const auto level = battle::ConfigData().GetLevelByID(curAdventureLevelID_))
        for (const int32_t mode : level->Modes) modeUseRecordsDic_[mode] = 0;
}

int32_t PointsRaceModel::GetCurAdventureModeID() {
    if (modeUseRecordsDic_.empty()) ResetModeUseRecords();
    int32_t fewest = INT32_MAX;
    for (const auto& [mode, count] : modeUseRecordsDic_) fewest = std::min(fewest, count);
    std::vector<int32_t> modes;
    for (const auto& [mode, count] : modeUseRecordsDic_)
        if (count == fewest) modes.push_back(mode);
    return modes.empty() ? 0 : modes[static_cast<size_t>(Random::Range(0, static_cast<int>(modes.size())))];
}

void PointsRaceModel::UpdateLevelModeUseRecord(int32_t levelID, int32_t modeID) {
    int32_t* count = levelID == curAdventureLevelID_ ? modeUseRecordsDic_.Find(modeID) : nullptr;
    if (count)
        ++*count;
    else
        GAME_LOG_T(PointsRaceHelper::LogTag, "当前积分赛关卡ID:{0}，关卡{1}的ModeID{2}不用更新到客户端本地",
                   curAdventureLevelID_, levelID, modeID);
}

void PointsRaceModel::CheckFightSlotInitial() {
    const int32_t heroID = HeroController::Instance().FightHeroID();
    if (!HeroFightConfigDic.Contains(FightSlot::Default) && heroID != 0)
        HeroFightConfigDic[FightSlot::Default] = heroID;
}

// --- relics

Maybe<const config::TrophyScoreChallengeDefine> PointsRaceModel::GetCurrentTrophyScoreChallengeDefine() {
    const config::TrophyScoreChallengeDefine* largest = nullptr;
    for (const config::TrophyScoreChallengeDefine& row : battle::ConfigData().TrophyScoreChallenge)
        if ((!largest || row.PPmax >= largest->PPmax) && LockGate::Of(row).IsOpen()) largest = &row;
    return largest;
}

int32_t PointsRaceModel::GetCurrentAllChallengePPSum() const {
    int32_t sum = 0;
    if (const auto budget = GetCurrentTrophyScoreChallengeDefine())
        for (const int32_t id : budget->LevelChallengeID)
            if (const auto challenge = battle::ConfigData().GetLevelChallenge1(id, GetChallengeLv(id)))
                sum += challenge->PP;
    return sum;
}

void PointsRaceModel::CheckArchiveValidity() {
    if (levelChallengeIDToLvDic_.empty()) return;
    const auto budget = GetCurrentTrophyScoreChallengeDefine();
    const auto isAllowed = [&](const std::pair<int32_t, int32_t>& choice) {
        const int32_t place = budget ? budget->LevelChallengeID.IndexOf(choice.first) : -1;
        return place >= 0 && choice.second >= 0 && choice.second <= budget->LevelChallengeIDMaxLv.Get(place);
    };
    if (std::ranges::all_of(levelChallengeIDToLvDic_, isAllowed) && GetCurrentAllChallengePPSum() <= budget->PPmax)
        return;
    levelChallengeIDToLvDic_.clear();
    Archive::SaveObject(levelChallengeIDToLvDic_, ArchiveTableName::PointsRaceModel, ChallengeLabel,
                        ArchiveType::Player);
}

void PointsRaceModel::RefreshLevelChallenge(int32_t levelChallengeID, int32_t level) {
    levelChallengeIDToLvDic_[levelChallengeID] = level;
    CheckArchiveValidity();
    Archive::SaveObject(levelChallengeIDToLvDic_, ArchiveTableName::PointsRaceModel, ChallengeLabel,
                        ArchiveType::Player);
}

void PointsRaceModel::LoadFightDeploy() {
    Archive::LoadObject(levelChallengeIDToLvDic_, ArchiveTableName::PointsRaceModel, ChallengeLabel,
                        ArchiveType::Player);
    CheckArchiveValidity();
}

// --- rewards

bool PointsRaceModel::HasDailyBonusAward() const {
    return std::ranges::any_of(GroupDailyRewardList, [](const DailyAward& award) { return !award.IsRewarded; });
}

bool PointsRaceModel::IsSeasonRewardAllCleared() const {
    return GroupAward && GroupAward->IsRewarded && !HasDailyBonusAward();
}

void PointsRaceModel::ClearSeason() {
    SetCurGroupTopScore(0);
    ResetModeUseRecords();
    GroupMemberInfos.clear();
    GAME_LOG_T(PointsRaceHelper::LogTag, "赛段奖励和该赛段的每日奖励都已领取完，清除所有赛季信息");
}

} // namespace client
