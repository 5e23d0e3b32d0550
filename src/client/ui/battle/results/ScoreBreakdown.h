// The score of a competitive run, taken apart into rows and the lines that show how each row was calculated.
#pragma once

#include "base/math/FP.h"
#include "battle/levels/ScoreStructure.h"
#include "client/ui/battle/results/ScoreFactory.h"

#include <string>
#include <vector>

namespace client {

// Both are the pages of their rows.
enum class ScorePart : int32_t { NormalKills, BossKills, QuickKills, Revives, Perception, SpecialKills };
enum class ScoreLineType : int32_t {
    NormalKills,
    BossKills,
    BossBonus,
    ExtraBossScore,
    QuickKills,
    QuickKillBonus,
    ReviveFloor,
    SpecialKills,
    SpecialBonus,
    Perception,
    BaseRate,
};

struct ScoreLine {
    ScoreLineType Type{};
    std::string Score;
    int32_t Count = 0;     // of kills or perception, or the floor of a revival
    std::string Rate = {}; // of the perception bonus, in percent
};

struct ScoreRow {
    ScorePart Part{};
    int64_t Score = 0;
    std::vector<ScoreLine> Lines;
};

struct RunScore {
    base::FP NotBoss;
    base::FP Boss;
    base::FP Quick;
    base::FP ReviveReduction; // zero or negative
    base::FP Special;
    battle::ScoreStructure Detail;
    // The fight hero's attributes; 1 gives no bonus.
    float BossKillRate = 1;
    float QuickKillRate = 1;
    float SpecialKillRate = 1;
    SettlementScore Bonus;
};

// The nearest whole number; halves go toward zero.
int64_t ToDisplayScore(base::FP score);
// In display order.
std::vector<ScoreRow> BreakScoreDown(const RunScore& score);

} // namespace client
