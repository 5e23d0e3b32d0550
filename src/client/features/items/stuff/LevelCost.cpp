/*
 * Prices level-ups by walking a grow table one level at a time. The two factories differ only in
 * the table that their lambda reads, so an object holds just a function pointer and a fodder id.
 * Between sums rows whatever the player owns, while AffordableLevel spends a local copy of the
 * player's gold and fodder and changes no balance.
 */
#include "client/features/items/stuff/LevelCost.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "config/records/SkillStoneGrowDefine.h"
#include "config/records/WeaponGrowDefine.h"

namespace client {

namespace {

template <class Row>
std::optional<LevelCost> CostOfRow(Maybe<const Row> row) {
    if (!row) return std::nullopt;
    return LevelCost{row->CostGoldNum, row->CostFodderNum};
}

} // namespace

LevelCosts LevelCosts::OfWeapon(int32_t fodderID) {
    return {[](int32_t level) { return CostOfRow(battle::ConfigData().GetWeaponGrowByLevel(level)); }, fodderID};
}

LevelCosts LevelCosts::OfSkillStone(int32_t fodderID) {
    return {[](int32_t level) { return CostOfRow(battle::ConfigData().GetSkillStoneGrowByLevel(level)); }, fodderID};
}

LevelCost LevelCosts::Between(int32_t from, int32_t to) const {
    int64_t gold = 0;
    int64_t fodder = 0;
    // The row of `to` isn't counted: from 3 to 5 adds the rows of 3 and 4. If `from` isn't below
    // `to`, the cost is 0.
    for (int32_t level = from; level < to; level++) {
        const std::optional<LevelCost> cost = rowOf_(level);
        // A missing row ends the sum, which then covers only the steps before it.
        if (!cost) break;
        gold += cost->Gold;
        fodder += cost->FodderNum;
    }
    return {ClampItemCount(gold), ClampItemCount(fodder)};
}

int32_t LevelCosts::AffordableLevel(int32_t from, int32_t maxLevel) const {
    int64_t gold = TokenController::Instance().GetToken(config::Token::Gold);
    int64_t fodder = FodderController::Instance().GetCount(fodderID_);
    int32_t level = from;
    for (; level < maxLevel; level++) {
        const std::optional<LevelCost> cost = rowOf_(level);
        // Both currencies must cover the whole step. With 250 gold and steps of 100 gold each, the
        // walk stops after two, and the 50 left count for nothing.
        if (!cost || cost->Gold > gold || cost->FodderNum > fodder) break;
        gold -= cost->Gold;
        fodder -= cost->FodderNum;
    }
    return level;
}

StuffData::Stuffs LevelCosts::AsStuffs(LevelCost cost) const {
    return {StuffFactory::GenerateToken(config::Token::Gold, cost.Gold),
            StuffFactory::GenerateFodder(fodderID_, cost.FodderNum)};
}

} // namespace client
