/*
 * Keeps the client's copy of a player's pass: level, experience, counted extra levels and, for
 * each tier, what was bought and claimed. The level table is built once in the constructor; the
 * player's state comes from the server's record and is then carried forward locally by AddPassExp,
 * OnReward and their like after quests and replies. The CanReceive methods only read that state,
 * and the red dot is derived from them. The last level is the turning point: up to it experience
 * raises the level, and from there on it piles up for extra rewards.
 */
#include "client/features/daily/battlepass/ActivityModuleBattlePass.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/shop/store/ShopController.h"
#include "config/OrEmpty.h"
#include "config/records/BattlePassDefine.h"
#include "config/records/BattlePassRewardDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Package.h"

#include <algorithm>
#include <numeric>

namespace client {

ACTIVITY_MODULE(BattlePass, ActivityModuleBattlePass)

namespace {

// The table's order becomes the level order: the first matching row is level 1, at index 0. Each
// entry refers to its row, so the table has to outlive the module.
std::vector<BattlePassLevelData> LevelsOf(int32_t rewardID) {
    std::vector<BattlePassLevelData> levels;
    for (const config::BattlePassRewardDefine& row : battle::ConfigData().BattlePassReward)
        if (row.ID == rewardID)
            levels.push_back(
                {row,
                 {StuffFactory::GenerateList(row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum),
                  StuffFactory::GenerateList(row.Reward1GoodsType, row.Reward1GoodsID, row.Reward1GoodsNum),
                  StuffFactory::GenerateList(row.Reward2GoodsType, row.Reward2GoodsID, row.Reward2GoodsNum)}});
    return levels;
}

} // namespace

// Define is declared before levels_ and is therefore initialised first, which lets levels_ read
// its RewardID.
ActivityModuleBattlePass::ActivityModuleBattlePass(int32_t moduleID, ScheduleActivityData& schedule,
                                                   const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::BattlePass, moduleID, schedule, dateInfo),
      Define(config::OrEmpty(battle::ConfigData().GetBattlePassByID(moduleID))),
      levels_(LevelsOf(Define.RewardID)) {
    StateOf(PassTier::Free).isPurchased = true;
}

void ActivityModuleBattlePass::RefreshByBattlePassActivityData(const protocol::BattlePassActivityData& data) {
    SetPassLevel(data.Lv);
    passExp_ = std::max(0, data.Exp);
    moreLv_ = std::max(0, data.MoreLv);
    for (const auto& [grade, record] : data.GradeData) {
        // The grade is a plain number used as an index, so one that has no tier is skipped.
        if (grade < 0 || grade >= static_cast<int32_t>(tiers_.size())) continue;
        TierState& tier = tiers_[static_cast<size_t>(grade)];
        // The free tier stays owned whatever its record says.
        tier.isPurchased = record.IsActive || grade == static_cast<int32_t>(PassTier::Free);
        tier.moreRewardTimes = record.MoreRewardTimes;
        for (const auto& [level, isClaimed] : record.LvReward) {
            // The record counts levels from 1, the set holds indices from 0: level 1 is stored as
            // 0.
            if (isClaimed)
                tier.rewarded.insert(level - 1);
            else
                tier.rewarded.erase(level - 1);
        }
    }
}

std::string ActivityModuleBattlePass::GetActivityWndUrl() const {
    return ui::Package::ItemUrl("BattlePass", Define.WndUI);
}

// --- levels

void ActivityModuleBattlePass::SetPassLevel(int32_t level) {
    // At least 1, because passLevel_ - 1 is used as an index. The inner max keeps the upper bound
    // from falling below the lower one when there are no levels, which std::clamp doesn't allow.
    passLevel_ = std::clamp(level, 1, std::max(1, MaxLevel()));
}

int32_t ActivityModuleBattlePass::PassExp() const {
    // Adds the experience already turned into extra levels: 30 left, 2 extra levels and 100 for
    // each give 230.
    return IsMaxLevel() ? passExp_ + moreLv_ * Define.MoreRewardNeedExp : passExp_;
}

void ActivityModuleBattlePass::AddPassExp(int32_t exp) {
    passExp_ += exp;
    // Pays the price of the level being left before moving on. At level 3 with 8 points and 10
    // needed for each level, adding 15 makes 23, which ends at level 5 with 3. At the last level
    // the rest simply accumulates.
    for (; !IsMaxLevel() && passExp_ >= CurLevelMaxExp(); passLevel_++) passExp_ -= CurLevelMaxExp();
}

int32_t ActivityModuleBattlePass::CurLevelMaxExp() const {
    // Without levels IsMaxLevel is true from the start, so the 0 can't make AddPassExp loop.
    return levels_.empty() ? 0 : levels_[static_cast<size_t>(passLevel_) - 1].Define.Exp;
}

// The price of a step is in the row of the level that it leaves.
int32_t ActivityModuleBattlePass::GetTotalCostGem(int32_t addLevel) const {
    int32_t cost = 0;
    // From level 3, two more levels cost the rows of levels 3 and 4. Steps beyond the last level
    // cost nothing.
    for (int32_t level = passLevel_; level < std::min(passLevel_ + addLevel, MaxLevel()); level++)
        cost += levels_[static_cast<size_t>(level) - 1].Define.LevelUpNeedGemNum;
    return cost;
}

// --- tiers

bool ActivityModuleBattlePass::IsSingleTier() const {
    return Define.ShopCommodityID2 == 0;
}

Maybe<Commodity> ActivityModuleBattlePass::TierCommodity(PassTier tier) const {
    return ShopController::Instance().GetCommodity(tier == PassTier::Senior ? Define.ShopCommodityID2
                                                                            : Define.ShopCommodityID1);
}

std::string ActivityModuleBattlePass::PrivilegeName(PassTier tier) const {
    const auto& names = tier == PassTier::Senior ? Define.PrivilegeName2 : Define.PrivilegeName1;
    return names.empty() ? std::string() : LocalizedStr(names[0]);
}

// --- rewards

const StuffData::Stuffs& ActivityModuleBattlePass::RewardsOf(int32_t index, PassTier tier) const {
    // Throws if the index or the tier is out of range.
    return levels_.at(static_cast<size_t>(index)).Rewards.at(static_cast<size_t>(tier));
}

StuffData::Stuffs ActivityModuleBattlePass::ExtraRewardsOf(PassTier tier) const {
    switch (tier) {
    case PassTier::Free:
        return StuffFactory::GenerateList(Define.MoreRewardGoodsType, Define.MoreRewardGoodsID,
                                          Define.MoreRewardGoodsNum);
    case PassTier::Junior:
        return StuffFactory::GenerateList(Define.MoreReward1GoodsType, Define.MoreReward1GoodsID,
                                          Define.MoreReward1GoodsNum);
    case PassTier::Senior:
        return StuffFactory::GenerateList(Define.MoreReward2GoodsType, Define.MoreReward2GoodsID,
                                          Define.MoreReward2GoodsNum);
    }
    return {};
}

bool ActivityModuleBattlePass::CanReceiveReward(int32_t index, PassTier tier) const {
    // At level 3 the indices 0 to 2 are reached. The check against MaxLevel is needed too, as the
    // level is 1 even with an empty table, and it must precede RewardsOf, which would throw.
    return index < passLevel_ && index < MaxLevel() && IsPurchased(tier) && !IsReceivedReward(index, tier) &&
           !RewardsOf(index, tier).empty();
}

// Either an extra level was counted before a tier was bought, or the experience suffices for another one.
bool ActivityModuleBattlePass::CanReceiveExtraReward() const {
    if (!IsMaxLevel() || Define.MoreRewardNeedExp <= 0) return false;
    // Enough experience for one more level raises the mark to the maximum, so a tier qualifies
    // unless it has received them all. With a maximum of 5, a tier at 5 gets nothing more, however
    // much experience is left over.
    const int32_t reached = passExp_ >= Define.MoreRewardNeedExp ? Define.MoreRewardMaxNum : moreLv_;
    return std::ranges::any_of(tiers_, [&](const TierState& tier) {
        return tier.isPurchased && tier.moreRewardTimes < std::max(reached, moreLv_);
    });
}

bool ActivityModuleBattlePass::HasUnReceivedReward() const {
    for (int32_t index = 0; index < passLevel_; index++)
        for (const PassTier tier : PassTiers)
            if (CanReceiveReward(index, tier)) return true;
    return CanReceiveExtraReward();
}

bool ActivityModuleBattlePass::HasUnRewardTrialLevel() const {
    return std::ranges::any_of(Define.LevelID, [](int32_t id) {
        const Ref<LevelData> level = AdventureController::Instance().GetLevelData(id);
        return level->IsUnlocked() && !level->IsPassed;
    });
}

void ActivityModuleBattlePass::OnRewardAll() {
    // Marks each reached index of the bought tiers, even where the level has no reward.
    for (TierState& tier : tiers_)
        for (int32_t index = 0; tier.isPurchased && index < passLevel_; index++) tier.rewarded.insert(index);
    OnExtraReward();
}

// The server turns all experience into extra levels, as far as there are any left.
void ActivityModuleBattlePass::OnExtraReward() {
    // Also keeps the division below from dividing by zero.
    if (!IsMaxLevel() || Define.MoreRewardNeedExp <= 0) return;
    // With 250 points, 100 needed, 4 counted and a maximum of 5, two levels would be affordable
    // but one is added, and 150 points remain.
    const int32_t added =
        std::clamp(passExp_ / Define.MoreRewardNeedExp, 0, std::max(0, Define.MoreRewardMaxNum - moreLv_));
    moreLv_ += added;
    passExp_ -= added * Define.MoreRewardNeedExp;
    // Tiers not yet bought keep their lower count, so they can still claim these extra levels
    // after a purchase.
    for (TierState& tier : tiers_)
        if (tier.isPurchased) tier.moreRewardTimes = moreLv_;
}

} // namespace client
