// The player's group of an activity's leaderboard, with the rewards of its places. It fetches itself when it is made
// and at each daily settlement, for as long as its module is active.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/features/adventure/ranks/RankData.h"
#include "client/features/daily/activities/ActivityComponent.h"
#include "client/features/items/stuff/StuffData.h"

#include <optional>
#include <vector>

namespace config {
struct ActivityRankDefine;
}
namespace protocol {
struct GetActivityRankListS2C;
}

namespace client {

class ActivityRankListComponent : public ActivityComponent {
public:
    std::vector<Ref<RankData>> RankList;
    Ref<RankData> SelfRankData;                    // null unless the player is in the list
    std::vector<StuffData::Stuffs> RewardDataList; // by place, from 0
    std::optional<int64_t> NextRefreshTime;        // seconds of game time

    Maybe<const config::ActivityRankDefine> Define() const;
    ActivityComponentEnum TypeEnum() const final { return ActivityComponentEnum::RankList; }
    std::string GetActivityWndUrl() const override;
    // `onRefreshed` also runs on failure, but not while the module is inactive.
    void RequestRefreshRankList(Action onRefreshed = {});
    // Logs and returns null for a place without rewards.
    Maybe<const StuffData::Stuffs> GetRewardListByRankIndex(int32_t rank) const;
    // The rewards of the group that this average score belongs to.
    std::vector<StuffData::Stuffs> RewardsForAverageScore(int64_t averageScore) const;

    // The first time after `now` at which the game's clock shows `timeOfDay` ("5:00", "05:00:30"). Logs and returns
    // nothing for any other text.
    static std::optional<int64_t> NextSettlementTime(std::string_view timeOfDay, int64_t now);

protected:
    ActivityRankListComponent(int32_t componentID, ActivityModuleBase* parent);

private:
    void ApplyRankList(const protocol::GetActivityRankListS2C& reply);
    void ScheduleNextRefresh();

    Subscription settlementTimer_;
    OwnerScope scope_;
};

class CatchMonsterModuleRankListComponent final : public ActivityRankListComponent {
public:
    CatchMonsterModuleRankListComponent(int32_t componentID, ActivityModuleBase* parent)
        : ActivityRankListComponent(componentID, parent) {}

    bool HasRankData() const { return !RankList.empty(); }
};

} // namespace client
