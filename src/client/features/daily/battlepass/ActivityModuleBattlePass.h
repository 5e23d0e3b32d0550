// A season's pass: daily quests give experience, levels give rewards, and the two paid tiers give more at each level.
// Beyond the last level, experience turns into a limited number of extra rewards.
//
// Levels count from 1; an index counts from 0. A tier is Free, Junior (the first paid one) or Senior.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/items/stuff/StuffData.h"
#include "protocol/Types.h"

#include <array>
#include <set>

namespace config {
struct BattlePassDefine;
struct BattlePassRewardDefine;
} // namespace config

namespace client {

class Commodity;

using PassTier = protocol::BattlePassGrade;
inline constexpr std::array PassTiers{PassTier::Free, PassTier::Junior, PassTier::Senior};
inline constexpr std::array PaidPassTiers{PassTier::Junior, PassTier::Senior};

struct BattlePassLevelData {
    const config::BattlePassRewardDefine& Define;
    std::array<StuffData::Stuffs, PassTiers.size()> Rewards; // by tier
};

class ActivityModuleBattlePass final : public ActivityModuleBase {
public:
    ActivityModuleBattlePass(int32_t moduleID, ScheduleActivityData& schedule,
                             const config::RelativeOpenDateInfo& dateInfo);

    const config::BattlePassDefine& Define;

    // Overwrites the player's state. Claimed rewards that the record doesn't name stay claimed.
    void RefreshByBattlePassActivityData(const protocol::BattlePassActivityData& data);

    // --- levels

    const std::vector<BattlePassLevelData>& PassLevelDataList() const { return levels_; }
    int32_t MaxLevel() const { return static_cast<int32_t>(levels_.size()); }
    int32_t PassLevel() const { return passLevel_; }
    void SetPassLevel(int32_t level);
    bool IsMaxLevel() const { return passLevel_ >= MaxLevel(); }
    // Within the level. At the last level, everything beyond it.
    int32_t PassExp() const;
    // Raises the level as often as the experience suffices.
    void AddPassExp(int32_t exp);
    int32_t CurLevelMaxExp() const;
    int32_t GetTotalCostGem(int32_t addLevel) const;

    // --- tiers

    bool IsSingleTier() const;
    bool IsPurchased(PassTier tier) const { return StateOf(tier).isPurchased; }
    void SetPurchased(PassTier tier) { StateOf(tier).isPurchased = true; }
    // Sells a paid tier; null if the shop doesn't offer it.
    Maybe<Commodity> TierCommodity(PassTier tier) const;
    // The name of what the tier grants besides its rewards; empty if there is nothing.
    std::string PrivilegeName(PassTier tier) const;

    // --- rewards

    const StuffData::Stuffs& RewardsOf(int32_t index, PassTier tier) const;
    StuffData::Stuffs ExtraRewardsOf(PassTier tier) const;
    bool IsReceivedReward(int32_t index, PassTier tier) const { return StateOf(tier).rewarded.contains(index); }
    // Reached, bought, not claimed, and there is something to claim.
    bool CanReceiveReward(int32_t index, PassTier tier) const;
    bool CanReceiveExtraReward() const;
    bool HasUnReceivedReward() const;
    bool HasUnRewardTrialLevel() const;

    void OnReward(int32_t index, PassTier tier) { StateOf(tier).rewarded.insert(index); }
    void OnRewardAll();
    void OnExtraReward();

    bool GetRedDotState() const override { return HasUnReceivedReward() || HasUnRewardTrialLevel(); }
    std::string GetActivityWndUrl() const override;

private:
    struct TierState {
        bool isPurchased = false;
        int32_t moreRewardTimes = 0; // extra rewards received
        std::set<int32_t> rewarded;  // level indices
    };
    TierState& StateOf(PassTier tier) { return tiers_.at(static_cast<size_t>(tier)); }
    const TierState& StateOf(PassTier tier) const { return tiers_.at(static_cast<size_t>(tier)); }

    std::vector<BattlePassLevelData> levels_;
    std::array<TierState, PassTiers.size()> tiers_;
    int32_t passExp_ = 0;
    int32_t passLevel_ = 1;
    int32_t moreLv_ = 0; // extra levels that have been counted
};

} // namespace client
