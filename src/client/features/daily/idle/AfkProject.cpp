/*
 * Turns the configured rows of a project's levels into the products it yields, and answers what
 * the next level costs and brings. The constructor and Upgrade both settle the level first and
 * then rebuild the products from that level's row, so the list follows the level. The preview of
 * the next level uses the same conversion of a row. Progress isn't part of a row: the constructor
 * fills it in from the server's data, and a rebuild starts again at 0.
 */
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/debug/LogTag.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkModel.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkProjectLevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

std::vector<AfkProduct> AfkProduct::ListOf(const config::AfkProjectLevelDefine& row) {
    constexpr double SecondsOfDay = 86400;
    std::vector<AfkProduct> products;
    for (int32_t i = 0; i < row.RewardGoodsType.Count(); i++) {
        const Ref<StuffData> stuff =
            StuffFactory::Generate(row.RewardGoodsType[i], row.RewardGoodsID.Get(i), row.RewardGoodsNum.Get(i));
        const int32_t cycle = row.CD.Get(i);
        // This check also keeps 0 out of the division below and lets UpdateProducts dereference
        // RewardStuff without asking.
        if (!stuff || !stuff->IsConfigured() || cycle <= 0) continue;
        // Five items in a cycle of 600 seconds give 5 * 86400 / 600 = 720 a day.
        products.push_back({.RewardText = LocalizedStr(row.RewardText.Get(i)),
                            .IconURL = UiFormatExtension::IconUrl(row.Icon.Get(i)),
                            .Decimal = row.Decimal.Get(i),
                            .CD = cycle,
                            .RewardStuff = stuff,
                            .DailyReward = stuff->Num * SecondsOfDay / cycle});
    }
    return products;
}

AfkProject::AfkProject(const config::AfkProjectDefine& define, const protocol::AfkProject& project)
    : Define(define), ID(define.ID), Level(project.Lv) {
    if (Level == 0 && IsUnlock()) {
        GAME_LOG_T(LogTag::AFK, "宝物{0}({1})已解锁但等级为0，请求解锁", Name(), ID);
        AfkController::Instance().ReqAfkUnlockProject(ID);
    }
    UpdateProducts();
    // The index is applied to the sorted list, so UpdateProducts has to run before this loop.
    for (const auto& [index, progress] : project.Process) {
        if (index >= 0 && index < std::ssize(Products))
            Products[static_cast<size_t>(index)].Progress = progress;
        else if (progress > 0)
            GAME_WARNING("产出越界, 宝物: {0}, 下标: {1}, 进度: {2}, 当前宝物产出条数: {3}", ID, index, progress,
                         Products.size());
    }
}

std::string AfkProject::Name() const {
    return LocalizedStr(Define.NameText);
}
std::string AfkProject::Icon() const {
    return UiFormatExtension::IconUrl(Define.Icon);
}
LockGate AfkProject::Gate() const {
    return {Define.UnlockCondition, Define.UnlockConditionOperation, Define.UnlockText};
}
Maybe<const config::AfkProjectLevelDefine> AfkProject::RowOf(int32_t level) const {
    return battle::ConfigData().GetAfkProjectLevel1(ID, level);
}
bool AfkProject::IsMax() const {
    // No maximum is stored: the top level is the one without a row after it.
    return !RowOf(Level + 1);
}

void AfkProject::UpdateProducts() {
    const auto row = RowOf(Level);
    Products = row ? AfkProduct::ListOf(*row) : std::vector<AfkProduct>();
    // Stable, so products that compare as equal keep the order of the row.
    std::ranges::stable_sort(Products, [](const AfkProduct& a, const AfkProduct& b) {
        return GeneralStuffShow::ComparisonByStuff(*a.RewardStuff, *b.RewardStuff) < 0;
    });
}

// Counts up by one instead of taking the new level, so it must be called once per raise. From
// level 0 it leads to level 1.
void AfkProject::Upgrade() {
    Level++;
    UpdateProducts();
    // The level counts for what it unlocks, also if the quests can't be synced now.
    const Action report = [] {
        UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::AfkTreasureLvNeed);
    };
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::AfkTreasureUpgrade, report, report);
}

StuffData::Stuffs AfkProject::GetUpgradeCosts() const {
    // A row holds the price of leaving its level: going from 3 to 4 is paid by row 3.
    const auto row = Level == 0 || IsMax() ? nullptr : RowOf(Level);
    if (!row) return {};
    return StuffFactory::GenerateList(row->UpgradeGoodsType, row->UpgradeGoodsId, row->UpgradeGoodsNum);
}

bool AfkProject::CanUpgrade() const {
    // Level and top are checked apart from the costs, because an empty list of costs doesn't tell
    // whether an upgrade is possible.
    return Level > 0 && !IsMax() && SettlementController::Instance().IsEnough(GetUpgradeCosts());
}

std::vector<AfkProduct> AfkProject::GetNextLvProducts() const {
    const auto next = RowOf(Level + 1);
    return next ? AfkProduct::ListOf(*next) : std::vector<AfkProduct>();
}

} // namespace client
