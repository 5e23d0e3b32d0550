/*
 * Rebuilds the calculation behind a recorded score as rows of text lines. Rows take their totals
 * from the record, except for perception, which is calculated here; the lines come from the base
 * values in Detail, with BonusLine writing out the percentages. A hero's rate is applied first,
 * and the base rate then to the sum that already contains that bonus. Sums stay in FP, and
 * ToDisplayScore rounds them only for display.
 */
#include "client/ui/battle/results/ScoreBreakdown.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "client/Names.h"

#include <cmath>

namespace client {

namespace {

constexpr std::string_view RacingScoreTag = "RacingScore";

std::string ScoreText(FP score) {
    return std::to_string(ToDisplayScore(score));
}

// "(10+5)×20.0% = 3"
ScoreLine BonusLine(ScoreLineType type, std::initializer_list<FP> terms, FP rate) {
    FP sum;
    std::string text;
    for (const FP term : terms) {
        sum += term;
        text += (text.empty() ? "" : "+") + ScoreText(term);
    }
    if (terms.size() > 1) text = "(" + text + ")";
    // Rounds once, from the unrounded terms, so the result can differ from what the shown numbers
    // give: 2.4 and 2.4 at 100% read "(2+2)×100.0% = 5".
    return {type, Format("{0}×{1:F1}% = {2}", text, (rate * 100).ToFloat(), ToDisplayScore(sum * rate))};
}

// No hero rate applies to normal kills, so the base rate is their only bonus.
ScoreRow NormalKillRow(const RunScore& score) {
    const battle::ScoreStructure& detail = score.Detail;
    return {ScorePart::NormalKills,
            ToDisplayScore(score.NotBoss),
            {{ScoreLineType::NormalKills, ScoreText(detail.killNormalMonsterBaseScore), detail.killNormalMonsterCount},
             BonusLine(ScoreLineType::BaseRate, {detail.killNormalMonsterBaseScore}, detail.baseScoreAddRate)}};
}

ScoreRow BossKillRow(const RunScore& score) {
    const FP kills = score.Detail.killBossBaseScore;
    const FP extra = score.Detail.extraBossScoreBase;
    // The attribute includes the whole, hence the minus 1. With kills of 100, an extra of 20, a
    // BossKillRate of 1.5 and a base rate of 0.5, the bonus is 60 and the last line reads
    // "(100+20+60)×50.0% = 90".
    const FP rate = FP(score.BossKillRate) - 1;
    const FP bonus = (kills + extra) * rate;
    GAME_LOG_T(RacingScoreTag, "刷新首领奖分，总分：{0}", score.Boss);
    GAME_LOG_T(RacingScoreTag,
               "\t首领奖分加成：scoreBossAddition({0}) = (scoreBossBase({1}) + _detailScore.extraBossScoreBase({2})) * "
               "bossScoreAddRate({3})",
               bonus, kills, extra, rate);
    return {ScorePart::BossKills,
            ToDisplayScore(score.Boss),
            {{ScoreLineType::BossKills, ScoreText(kills), score.Detail.killBossCount},
             {ScoreLineType::ExtraBossScore, ScoreText(extra)},
             BonusLine(ScoreLineType::BossBonus, {kills, extra}, rate),
             BonusLine(ScoreLineType::BaseRate, {kills, extra, bonus}, score.Detail.baseScoreAddRate)}};
}

ScoreRow QuickKillRow(const RunScore& score) {
    const FP kills = score.Detail.quickKillBaseScore;
    const FP baseRate = score.Detail.baseScoreAddRate;
    const FP rate = FP(score.QuickKillRate) - 1;
    const FP bonus = kills * rate;
    GAME_LOG_T(RacingScoreTag, "连杀得分，总分：{0}", score.Quick);
    GAME_LOG_T(RacingScoreTag,
               "\t连杀奖分加成：quickKillScoreAddition({0}) = quickKillScoreBase({1}) * quickKillScoreAddRate({2})",
               bonus, kills, rate);
    GAME_LOG_T(RacingScoreTag,
               "\t基础得分加成：baseScoreAddition({0}) = (quickKillScoreBase({1}) + quickKillScoreAddition({2})) * "
               "_detailScore.baseScoreAddRate({3})",
               (kills + bonus) * baseRate, kills, bonus, baseRate);
    return {ScorePart::QuickKills,
            ToDisplayScore(score.Quick),
            {{ScoreLineType::QuickKills, ScoreText(kills), score.Detail.getQuickKillScoreCount},
             BonusLine(ScoreLineType::QuickKillBonus, {kills}, rate),
             BonusLine(ScoreLineType::BaseRate, {kills, bonus}, baseRate)}};
}

// Count holds the floor here. A run without revivals gives no lines, by which BreakScoreDown knows
// to leave the row out.
ScoreRow ReviveRow(const RunScore& score) {
    ScoreRow row{ScorePart::Revives, ToDisplayScore(score.ReviveReduction), {}};
    for (const auto& [floor, cost] : score.Detail.reviveFloors)
        row.Lines.push_back({ScoreLineType::ReviveFloor, ScoreText(cost), floor});
    return row;
}

ScoreRow SpecialKillRow(const RunScore& score) {
    const FP kills = score.Detail.specialKillScoreBase;
    const FP rate(score.SpecialKillRate - 1);
    return {ScorePart::SpecialKills,
            ToDisplayScore(score.Special),
            {{ScoreLineType::SpecialKills, ScoreText(kills), score.Detail.specialKillCount},
             BonusLine(ScoreLineType::SpecialBonus, {kills}, rate),
             BonusLine(ScoreLineType::BaseRate, {kills, kills * rate}, score.Detail.baseScoreAddRate)}};
}

ScoreRow PerceptionRow(const RunScore& score) {
    const int32_t perception = score.Bonus.SettlementPerceptionValue;
    const float rate = score.Bonus.SettlementPerceptionExtraRate;
    const FP sum = score.NotBoss + score.Boss + score.Quick + score.ReviveReduction + score.Special;
    // The rate counts once per point of perception, and revivals lower the sum. A sum of 1000 with
    // perception 2 and a rate of 0.25 gives 500, and percent reads "50.0".
    const FP bonus = sum * FP(perception) * FP(rate);
    const std::string percent = Format("{0:F1}", rate * static_cast<float>(perception) * 100);
    return {ScorePart::Perception,
            ToDisplayScore(bonus),
            {{ScoreLineType::Perception, ScoreText(bonus), perception, percent}}};
}

} // namespace

int64_t ToDisplayScore(FP score) {
    const double value = score.ToDouble();
    // 2.5 becomes ceil(2.0) = 2 and 2.6 becomes ceil(2.1) = 3, while -2.5 becomes floor(-2.0) =
    // -2. std::round would turn the halves into 3 and -3.
    return static_cast<int64_t>(value >= 0 ? std::ceil(value - 0.5) : std::floor(value + 0.5));
}

std::vector<ScoreRow> BreakScoreDown(const RunScore& score) {
    // The order of insertion is what is displayed. ScorePart values are page numbers and don't
    // follow it: Perception comes before SpecialKills there, but last here.
    std::vector<ScoreRow> rows{NormalKillRow(score), BossKillRow(score), QuickKillRow(score)};
    if (ScoreRow revives = ReviveRow(score); !revives.Lines.empty()) rows.push_back(std::move(revives));
    rows.push_back(SpecialKillRow(score));
    // UI_RacingScoreWnd::Init picks its opening animation by the same test, so the two have to
    // change together.
    if (score.Bonus.SettlementPerceptionExtraRate != 0) rows.push_back(PerceptionRow(score));
    return rows;
}

} // namespace client
