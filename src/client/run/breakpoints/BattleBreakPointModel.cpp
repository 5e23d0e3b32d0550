#include "client/run/breakpoints/BattleBreakPointModel.h"

#include "base/Logger.h"
#include "client/archive/Archive.h"
#include "client/debug/LogTag.h"
#include "client/run/CurrentRun.h"
#include "framework/mvc/Registry.h"

#include <algorithm>

namespace client {

MODEL(BattleBreakPointModel)

namespace {

constexpr std::string_view QuickResumeTable = "BreakPointModel";
constexpr std::string_view QuickResumeLabel = "QuickResumeBp";

} // namespace

std::string BattleBreakPointModel::Bp::ToString() const {
    return Format("存档：{0}=={1}", PlayMode, LevelID);
}

void BattleBreakPointModel::Init(std::optional<std::vector<Bp>> bps) {
    QuickResumeBp.reset();
    Archive::LoadObject(QuickResumeBp, QuickResumeTable, QuickResumeLabel, ArchiveType::Player);
    if (!bps) return;
    Bps = std::move(*bps);
    for (const Bp& bp : Bps) GAME_LOG_T(LogTag::BattleBreakPoint, "{0}", bp.ToString());
    if (QuickResumeBp && std::ranges::count(Bps, *QuickResumeBp) == 0) ClearQuickResumeBp();
    GAME_LOG_T(LogTag::BattleBreakPoint, "客户端本地快速恢复存档:{0}", QuickResumeBp ? QuickResumeBp->ToString() : "");
}

void BattleBreakPointModel::AddBattleBreakPoint(config::PlayMode playMode, int32_t levelID) {
    const Bp added{playMode, levelID};
    if (std::ranges::count(Bps, added) == 0) Bps.push_back(added);
    std::erase(SuspendedBps, added);
}

void BattleBreakPointModel::ClearBattleBreakPoint(config::PlayMode playMode, int32_t levelID, bool quitDirectly) {
    CurrentRun::Instance().Breakpoint = nullptr;
    if (!quitDirectly) std::erase(Bps, Bp{playMode, levelID});
}

void BattleBreakPointModel::SetQuickResumeBp(config::PlayMode playMode, int32_t levelID) {
    QuickResumeBp = Bp{playMode, levelID};
    SaveQuickResumeBp();
}

void BattleBreakPointModel::ClearQuickResumeBp() {
    QuickResumeBp.reset();
    SaveQuickResumeBp();
}

void BattleBreakPointModel::SaveQuickResumeBp() const {
    Archive::SaveObject(QuickResumeBp, QuickResumeTable, QuickResumeLabel, ArchiveType::Player, true);
}

// The next login may be another account's, so nothing of the run is kept.
void BattleBreakPointModel::Reset() {
    CurrentRun::Instance().Forget();
    AwaitingResumePrivilege = false;
    Bps.clear();
    SuspendedBps.clear();
    QuickResumeBp.reset();
    LateRewards.clear();
}

} // namespace client
