/*
 * Keeps the list of interrupted runs free of duplicates as runs are added, and clears the current
 * run's data. Entries are compared by play mode and level together, so one level can appear once
 * for each mode.
 */
#include "client/features/adventure/BattleBreakPointModel.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "framework/mvc/Registry.h"

#include <algorithm>

namespace client {

MODEL(BattleBreakPointModel)

std::string BattleBreakPointModel::Bp::ToString() const {
    return Format("存档：{0}=={1}", PlayMode, LevelID);
}

void BattleBreakPointModel::Init(std::vector<Bp> bps) {
    Bps = std::move(bps);
    // Without a logger, the texts needn't be built.
    if (!Logger::Inst) return;
    for (const Bp& bp : Bps) GAME_LOG_T(LogTag::BattleBreakPoint, bp.ToString());
}

void BattleBreakPointModel::AddBattleBreakPoint(config::PlayMode playMode, int32_t levelID) {
    const Bp added{playMode, levelID};
    if (std::ranges::find(Bps, added) == Bps.end()) Bps.push_back(added);
}

void BattleBreakPointModel::ClearBattleBreakPoint(config::PlayMode playMode, int32_t levelID, bool quitDirectly) {
    Breakpoint = nullptr;
    // The snapshot goes in both cases; only the list entry depends on how the player quit.
    if (!quitDirectly) std::erase(Bps, Bp{playMode, levelID});
}

void BattleBreakPointModel::Reset() {
    LevelID = ModeID = HeroID = TicketsCostNum = 0;
    Mode = nullptr;
    Breakpoint = nullptr;
    Bps.clear();
}

} // namespace client
