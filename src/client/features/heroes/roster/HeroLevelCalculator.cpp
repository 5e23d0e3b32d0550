/*
 * Splits a gain of experience into one entry for each level it touches, either by spending an
 * amount or by filling in the steps between a known start and end. Both ways walk the growth table
 * upwards from the start level and stop at the first level without a row. The entries are
 * therefore consecutive levels, and the getters for start and end need only the first and the last
 * one. Only the start level begins with experience already in it; later levels begin at 0.
 */
#include "client/features/heroes/roster/HeroLevelCalculator.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/heroes/roster/HeroController.h"
#include "config/DataTableManager.h"
#include "config/records/HeroGrowDefine.h"

#include <algorithm>

namespace client {

std::string HeroGrowLv::ToString() const {
    return Format("Lv : {0}\nStartExp : {1}\n最大经验值: {2}\n添加的经验值 : {3}\n起始经验值比例 :{4}\n是否升级 :{5}\n",
                  Lv, StartExp, MaxExp, AddExp, StartExpRatio(), IsUpgrade());
}

// Summed in 64 bits and then clamped, so that a long list of large levels can't overflow the
// result.
int32_t HeroLevelUpgradeInfo::TotalExp() const {
    int64_t total = 0;
    for (const HeroGrowLv& level : GrowLvs) total += level.AddExp;
    return static_cast<int32_t>(std::clamp<int64_t>(total, INT32_MIN, INT32_MAX));
}

std::string HeroLevelUpgradeInfo::ToString() const {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(HeroId);
    std::string text = Format(
        "英雄名称 : {0}\n总经验 : {1}\n起始等级 : {2}  - 经验 : {3}\n结束等级 : {4}    - 经验 : {5}\n"
        "最大等级 : {6}\n",
        hero ? hero->Name() : "", TotalExp(), StartLv(), StartExp(), EndLv(), EndExp(), MaxLv);
    for (const HeroGrowLv& level : GrowLvs) text += level.ToString() + '\n';
    return text;
}

// If level 1 needs 100 and level 2 needs 200, a gain of 100 from level 1 with 40 gives two
// entries: level 1 takes min(100, 60) = 60 and is full, level 2 takes the other 40 and ends at 40
// of 200.
HeroLevelUpgradeInfo HeroLevelCalculator::GetUpgradeInfo(int32_t heroId, int32_t startLv, int32_t startExp,
                                                         int32_t addExp) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    HeroLevelUpgradeInfo info{.HeroId = heroId, .AddExp = addExp, .MaxLv = HeroData::HeroMaxLevel()};
    int64_t remaining = addExp;
    for (int32_t level = startLv; addExp >= 1 && level <= info.MaxLv; level++) {
        const auto row = tables->GetHeroGrowByLevel(level);
        if (!row) break;
        HeroGrowLv& entry = info.GrowLvs.emplace_back(HeroGrowLv{level, level == startLv ? startExp : 0, row->Exp});
        // The maximum level still gets its entry, but with AddExp 0: whatever remains is dropped.
        if (level == info.MaxLv) break;
        entry.AddExp = static_cast<int32_t>(std::min(remaining, int64_t{entry.MaxExp} - entry.StartExp));
        remaining -= entry.AddExp;
        // A gain that exactly fills a level goes round once more, so that the next level gets an
        // entry with 0 added and EndLv gives the level reached.
        if (!entry.IsUpgrade() && remaining < 1) break;
    }
    if (info.GrowLvs.empty())
        EngineLog::Error(Format("upgradeInfo.GrowLvs为空, heroId: {0}, startLv: {1}, startExp: {2}, addExp: {3}",
                                heroId, startLv, startExp, addExp));
    return info;
}

HeroLevelUpgradeInfo HeroLevelCalculator::GetUpgradeInfo(int32_t heroId, int32_t startLv, int32_t startExp,
                                                         int32_t endLv, int32_t endExp) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    HeroLevelUpgradeInfo info{.HeroId = heroId, .MaxLv = HeroData::HeroMaxLevel()};
    for (int32_t level = startLv; level <= endLv; level++) {
        const auto row = tables->GetHeroGrowByLevel(level);
        if (!row) break;
        const int32_t from = level == startLv ? startExp : 0;
        // Levels before the last are filled to their need. From level 1 with 40 of 100 to level 2
        // with 40, the entries add 60 and 40.
        const int32_t to = level == endLv ? endExp : row->Exp;
        info.GrowLvs.push_back({level, from, row->Exp, to - from});
    }
    info.AddExp = info.TotalExp();
    return info;
}

} // namespace client
