#include "client/features/adventure/pointsrace/PointsRaceController.h"

#include "base/Logger.h"
#include "client/analytics/CountForLog.h"
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/services/NamedSteps.h"
#include "client/session/PlayerController.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "network/PushMessageHandlers.h"
#include "protocol/Push.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

CONTROLLER(PointsRaceController)

using protocol::MessageID;

namespace {

constexpr RequestOptions InBackground(std::string_view failureLog) {
    return {.failureLog = failureLog, .useMask = false, .timeoutSeconds = 0};
}

} // namespace

NAMED_STEP_WITH(PointsRaceController, InitByGroupCompetitionData, protocol::InitGameCompetitionDataS2C) {
    if (data.GroupCompetition) PointsRaceController::Instance().InitByGroupCompetitionData(*data.GroupCompetition);
}

PUSH_STEP(PointsRaceController, ReceivedUpdateCompetitionData, UpdateCompetitionData)

PointsRaceController::PointsRaceController() : model_(Make<PointsRaceModel>()) {}

void PointsRaceController::OnModuleUninitialize() {
    timers_.End();
    requests_.Cancel();
    teamRetry_.Stop();
    unsentScore_ = {};
    scoreTries_ = 0;
}

void PointsRaceController::InitByGroupCompetitionData(const protocol::GroupCompetition& data) {
    model_->InitWithRsp(data);
}

void PointsRaceController::ReceivedUpdateCompetitionData(const protocol::UpdateCompetitionDataS2C& push) {
    const protocol::GroupRank& rank = push.GroupRank.OrEmpty();
    GAME_LOG_T(PointsRaceHelper::LogTag,
               "=======服务器推送消息：UpdateCompetitionData,服务器当前段位：{0}-{1},服务器当前进行的阶段：{2}=======",
               PointsRaceHelper::TypeText(PointsRaceHelper::CastToGroupType(rank.Type)),
               PointsRaceHelper::ClassText(PointsRaceHelper::CastToGroupClass(rank.Class)), push.CurStage);
    if (push.Round > model_->Round) {
        GAME_LOG_T(PointsRaceHelper::LogTag, "服务器Round={0} ＞ 客户端Round={1},更新客户端信息", push.Round,
                   model_->Round);
        model_->UpdateTimestamp(push.StageTime, push.DailyRewardTime);
        RegTimestampEvent();
        RequestGroupCompetitionInfo(); // the player's group of the new round
    }
    SendTimeEventUIChange();
}

// --- requests

void PointsRaceController::RequestRefreshModel() {
    if (!ChallengeController::Instance().GetChallengeState(ChallengeType::RaceRoyal)) return;
    RequestGroupData();
    RequestPlayerRewardRecord();
    RequestGroupCompetitionInfo();
    RequestCompetitionActivityInfo();
    RegTimestampEvent();
}

void PointsRaceController::RequestGroupData() {
    const protocol::ReqGroupDataC2S request{.Round = model_->Round, .GroupId = model_->CurGroupID};
    if (request.GroupId == 0) return;
    const auto apply = [=, this](const Response<MessageID::ReqGroupData>& reply) {
        const bool isLeft = request.Round != model_->Round || request.GroupId != model_->CurGroupID;
        if (!reply || isLeft) return;
        model_->RefreshGroupDataWithRsp(reply->Data.Get());
        GAME_LOG_T(PointsRaceHelper::LogTag, "ReqGroupData消息修改了Round={0},GroupID={1}", reply->Data.OrEmpty().Round,
                   reply->Data.OrEmpty().GroupId);
        SendCmd(UICMD::RaceRoyalGroupDataChanged);
    };
    requests_.Ask<MessageID::ReqGroupData>(request, apply, InBackground("请求更新分组信息失败,错误码{0}"));
}

void PointsRaceController::RequestGroupCompetitionInfo() {
    const auto apply = [this](const Response<MessageID::ReqGroupCompetitionInfo>& reply) {
        if (!reply) return;
        const std::pair known(model_->Round, model_->CurGroupID);
        model_->RefreshWithGroupCompetitionInfo(*reply);
        if (known != std::pair(model_->Round, model_->CurGroupID)) RequestGroupData();
        ResendScore();
    };
    requests_.Ask<MessageID::ReqGroupCompetitionInfo>({}, apply,
                                                      InBackground("更新活动轮次Round和组次GroupID失败,错误码{0}"));
}

void PointsRaceController::RequestCompetitionActivityInfo(Action callback) {
    const protocol::GroupRank own{.Type = PointsRaceHelper::CastToGroupRankType(model_->CurGroupType()),
                                  .Class = PointsRaceHelper::CastToGroupRankClass(model_->CurGroupClass())};
    const auto apply = [this, callback](const Response<MessageID::ReqCompetitionActivityInfo>& reply) {
        if (!reply) return;
        const protocol::GroupRank& rank = reply->GroupRank.OrEmpty();
        const config::GroupType type = PointsRaceHelper::CastToGroupType(rank.Type);
        const config::GroupClass groupClass = PointsRaceHelper::CastToGroupClass(rank.Class);
        if (type != model_->CurGroupType() || groupClass != model_->CurGroupClass())
            return GAME_WARNING(
                "该返回的信息不属于当前积分赛信息 \n 包内groupType:{0} groupClass:{1} "
                "RoundID:{2}\n现在groupType:{3} groupClass:{4} RoundID:{5}",
                type, groupClass, reply->Round, model_->CurGroupType(), model_->CurGroupClass(), model_->Round);
        model_->UpdateTimestamp(reply->StageTime, reply->DailyRewardTime);
        RegTimestampEvent();
        SendTimeEventUIChange();
        if (callback) callback();
    };
    requests_.Ask<MessageID::ReqCompetitionActivityInfo>(
        {.GroupRank = own}, apply, InBackground("消息ReqCompetitionActivityInfo：获取活动时间错误，错误码{0}"));
}

void PointsRaceController::RequestPlayerRewardRecord(Action callback) {
    const auto apply = [this, callback](const Response<MessageID::ReqPlayerRewardRecord>& reply) {
        if (!reply) return;
        model_->InitGroupRewardInfo(reply->Reward.Get());
        if (callback) callback();
    };
    requests_.Ask<MessageID::ReqPlayerRewardRecord>({.Round = model_->Round, .GroupId = model_->CurGroupID}, apply,
                                                    InBackground("请求获取玩家奖励记录失败,错误码{0}"));
}

// --- timers

// Only moments to come: those that have passed are answered by the refresh itself.
void PointsRaceController::RegTimestampEvent() {
    timers_.End();
    const int64_t now = TimeUtility::GetGameTime();
    const auto at = [&](int64_t time, void (PointsRaceController::*action)()) {
        if (time > now) timers_.Add(TimeEventController::At(time, Bind(this, [this, action] { (this->*action)(); })));
    };
    if (IsInRank()) {
        at(now + GetCurrentGroupDailyBonusRemainTime() + 1, &PointsRaceController::OnRewardTime);
        at(model_->EndTimestamp, &PointsRaceController::OnRewardTime);
    }
    at(model_->SettleTimestamp, &PointsRaceController::SendTimeEventUIChange);
    at(model_->EndTimestamp, &PointsRaceController::SendTimeEventUIChange);
    const int64_t begin = now + GetNextRaceStageBeginRemainTime();
    at(begin, &PointsRaceController::OnRoundBegins);
    GAME_LOG_T(PointsRaceHelper::LogTag, "注册下次赛段开始时间{0}", begin);
}

void PointsRaceController::OnRewardTime() {
    const auto now = TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime());
    GAME_LOG_T(PointsRaceHelper::LogTag, "到点从服务器获取玩家奖励信息啦，时间：{0} 星期：{1}", now, now.DayOfWeek());
    RequestPlayerRewardRecord();
    OnRoundBegins(); // one may have begun during a long absence, and its timer is replaced here
    RegTimestampEvent();
}

void PointsRaceController::OnRoundBegins() {
    RequestGroupCompetitionInfo();
    RequestCompetitionActivityInfo();
    SendTimeEventUIChange();
}

void PointsRaceController::SendTimeEventUIChange() {
    SendCmd(UICMD::RaceRoyalTimeEvent);
}

// --- visits

void PointsRaceController::TrackEnterRacingTrophyUI() {
    if (!visit_) visit_ = Visit{};
}

void PointsRaceController::AddViewRacingTrophyRuleTimes() {
    if (visit_) CountForLog(visit_->RuleTimes, "当前 查看奖杯赛规则说明次数:{0}");
}

void PointsRaceController::AddViewRacingTrophyMyGroupTimes() {
    if (visit_) CountForLog(visit_->MyGroupTimes, "当前 查看奖杯赛我的段位次数:{0}");
}

void PointsRaceController::AddViewRacingTrophyDailyClearTimes() {
    if (visit_) CountForLog(visit_->DailyClearTimes, "当前 查看排名奖励规则:{0}");
}

// --- times

RaceStage PointsRaceController::GetCurrentRaceStage() const {
    int64_t remainTime = 0;
    const RaceStage stage = model_->GetCurrentRaceStageAndRemainTime(remainTime);
    if (const auto group = GetCurGroupDefine()) {
        const RaceStage local = WeekPlan(*group).GetCurrentRaceStage();
        if (local != stage)
            GAME_LOG_T(PointsRaceHelper::LogTag,
                       "本地计算的竞赛阶段{0}与服务器的{1}不一致,是否修改了配置时间，当前轮次以服务器为准", local,
                       stage);
    }
    return stage;
}

int64_t PointsRaceController::GetRaceRemainTime(RaceStage stage) const {
    int64_t remainTime = 0;
    return model_->GetCurrentRaceStageAndRemainTime(remainTime) == stage ? remainTime : 0;
}

int64_t PointsRaceController::GetNextRaceStageBeginRemainTime() const {
    const auto group = GetCurGroupDefine();
    return group ? WeekPlan(*group).GetNextRaceStageBeginRemainTime() : 0;
}

int32_t PointsRaceController::GetRankLvInCurrentGroup() const {
    const auto& members = model_->GroupMemberInfos;
    const auto own = std::ranges::find(members, PlayerController::Instance().PlayerID, &GroupMemberInfo::UID);
    return own == members.end() ? 0 : static_cast<int32_t>(own - members.begin()) + 1;
}

} // namespace client
