/*
 * Fetches an activity's leaderboard, turns it into rows and rewards, and plans the next fetch. The
 * constructor sends the first request; each reply, good or failed, leads to ScheduleNextRefresh,
 * whose timer sends the next one. The chain stops once the module is inactive or its activity has
 * been replaced. The rewards come from the local tables, picked by the average score in the reply.
 */
#include "client/features/daily/activities/ActivityRankListComponent.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/session/PlayerController.h"
#include "config/records/ActivityRankDefine.h"
#include "config/records/ActivityRankRewardDefine.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeOfDay.h"
#include "framework/time/TimeUtility.h"
#include "network/NetManager.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {

namespace {

// 0 for a score below every threshold.
int32_t RankGroupOf(const std::vector<int32_t>& thresholds, int64_t score) {
    // Needs ascending thresholds. With 100, 200 and 500, a score of 700 gives 500, 250 gives 200
    // because 200 <= 250 < 500, and 50 gives 0.
    if (!thresholds.empty() && thresholds.back() <= score) return thresholds.back();
    for (size_t i = 0; i + 1 < thresholds.size(); i++)
        if (thresholds[i] <= score && score < thresholds[i + 1]) return thresholds[i];
    return 0;
}

} // namespace

ActivityRankListComponent::ActivityRankListComponent(int32_t componentID, ActivityModuleBase* parent)
    : ActivityComponent(componentID, parent) {
    RequestRefreshRankList();
}

Maybe<const config::ActivityRankDefine> ActivityRankListComponent::Define() const {
    return battle::ConfigData().GetActivityRankByID(ComponentID);
}

std::string ActivityRankListComponent::GetActivityWndUrl() const {
    const auto define = Define();
    return define ? ui::Package::ItemUrl("CatchMonster", define->WndUI) : std::string();
}

void ActivityRankListComponent::RequestRefreshRankList(Action onRefreshed) {
    // Without a request there is no reply and so no new timer: an inactive module ends the chain
    // here.
    if (!ActivityComponent::IsActive()) return;
    const auto onReply = [this, onRefreshed](const auto& reply) {
        if (reply)
            ApplyRankList(*reply);
        else
            GAME_ERROR("请求同步排行榜数据失败,Code = {0}", reply.Code);
        // Runs after a failure too, or one lost reply would end the daily refresh.
        ScheduleNextRefresh();
        if (onRefreshed) onRefreshed();
        SendViewCmd(UICMD::OnRefreshRankList);
    };
    network::NetManager::Call<protocol::MessageID::GetActivityRankList>(
        {.ActivityModule = static_cast<int32_t>(ParentModuleBase->ModuleType),
         .ActivityModuleId = ParentModuleBase->ModuleID},
        scope_.Guard(onReply));
}

void ActivityRankListComponent::ApplyRankList(const protocol::GetActivityRankListS2C& reply) {
    RankList.clear();
    SelfRankData = nullptr;
    for (const protocol::RankMember& member : reply.Members) {
        const Ref<RankData>& row = RankList.emplace_back(ToRankData(member));
        // The place follows from the order of the reply, counted from 1; the rewards are indexed
        // from 0.
        row->Rank = static_cast<int32_t>(RankList.size());
        if (!SelfRankData && row->UID == PlayerController::Instance().PlayerID) SelfRankData = row;
    }
    RewardDataList = RewardsForAverageScore(reply.StartAvgScore);
}

std::vector<StuffData::Stuffs> ActivityRankListComponent::RewardsForAverageScore(int64_t averageScore) const {
    const auto define = Define();
    if (!define) return {};
    const auto& rows = battle::ConfigData().ActivityRankReward;
    std::vector<int32_t> thresholds;
    // Collects each NeedValue of this reward group once, in row order. RankGroupOf relies on the
    // rows standing in ascending order.
    for (const config::ActivityRankRewardDefine& row : rows)
        if (row.ID == define->ActivityRankRewardID && std::ranges::count(thresholds, row.NeedValue) == 0)
            thresholds.push_back(row.NeedValue);
    const int32_t group = RankGroupOf(thresholds, averageScore);
    GAME_LOG_T("活动", "活动排行榜分组平均分为:{0},客户端判断进入需求分数为 {1} 的分组", averageScore, group);

    std::vector<StuffData::Stuffs> rewards;
    // For group 0 only rows whose NeedValue is 0 match, so a score below every threshold can yield
    // an empty list.
    for (const config::ActivityRankRewardDefine& row : rows)
        if (row.ID == define->ActivityRankRewardID && row.NeedValue == group)
            rewards.push_back(StuffFactory::GenerateList(row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum));
    return rewards;
}

Maybe<const StuffData::Stuffs> ActivityRankListComponent::GetRewardListByRankIndex(int32_t rank) const {
    // Points into RewardDataList, which the next successful reply replaces, so callers must not
    // keep it.
    if (rank >= 0 && rank < std::ssize(RewardDataList)) return &RewardDataList[rank];
    GAME_ERROR("获取奖励时使用的排名超过奖励列表,排名为:{0},奖励列表长度为:{1}", rank, RewardDataList.size());
    return nullptr;
}

std::optional<int64_t> ActivityRankListComponent::NextSettlementTime(std::string_view timeOfDay, int64_t now) {
    const std::optional<int32_t> seconds = framework::ParseTimeOfDay(timeOfDay);
    if (!seconds) {
        EngineLog::Error(Format("The daily settlement time \"{0}\" is not a time of day.", timeOfDay));
        return {};
    }
    const int64_t today = TimeUtility::ToLocalDateTime(now).Date().Timestamp() + *seconds;
    // Strictly later than now: for "5:00", a call at 4:00 gives today's time and a call at 5:00
    // sharp gives tomorrow's. Otherwise the timer that fires at the settlement would be set for
    // the same moment again.
    return today > now ? today : today + TimeUtility::DaySeconds;
}

void ActivityRankListComponent::ScheduleNextRefresh() {
    const auto define = Define();
    NextRefreshTime =
        define ? NextSettlementTime(define->DailySettlementTime, TimeUtility::GetGameTime()) : std::nullopt;
    if (!NextRefreshTime) return;
    settlementTimer_ = TimeEventController::At(*NextRefreshTime, Bind(this, [this] {
        // A view may still hold an activity that the server has replaced.
        const auto& schedule = ActivityScheduleController::Instance();
        // A replacement has the same schedule id, so only the address tells whether Parent is
        // still the activity in use.
        if (ParentModuleBase &&
            schedule.GetScheduleActivityDataByScheduleID(ParentModuleBase->ScheduleID()) == &ParentModuleBase->Parent)
            RequestRefreshRankList();
    }));
}

} // namespace client
