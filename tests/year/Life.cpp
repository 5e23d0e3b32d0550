/*
 * Runs the parts of a simulated player's day so that a failure in one doesn't end the others. Try
 * takes a part as a callback, reports what it throws and brings the game back to the hall, through
 * LeaveRun if a battle or its results are still on. Report keeps one entry per kind of fault, and
 * WithoutNumbers makes the key for that.
 */
#include "year/Life.h"

#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/app/Stages.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/run/RogueLikeGame.h"
#include "config/records/CatchMonsterRegionDefine.h"

#include <cstdio>
#include <stdexcept>

namespace client {

Life::Life(TestAccount account, const std::string& storage)
    : game_(account, {.isEnglish = true, .replyPatience = 5000, .storage = storage}),
      errands_(
          game_, [](const std::string&) {}, [] {}) {}

// Turns each stretch of digits into one '#': "quest 12 x5" and "quest 7 x30" both become "quest #
// x#".
std::string Life::WithoutNumbers(const std::string& text) {
    constexpr size_t Longest = 400;
    std::string kind;
    for (const char letter : text.substr(0, Longest))
        if (letter < '0' || letter > '9')
            kind += letter == '\n' ? ' ' : letter;
        else if (kind.empty() || kind.back() != '#')
            kind += '#';
    return kind;
}

bool Life::CanHunt() {
    if (!CatchMonsterActivityController::Instance().HasActivity()) return false;
    const int32_t level = battle::ConfigData().GetCatchMonsterRegionByID(1)->LevelID;
    const Ref<LevelData> data = AdventureController::Instance().GetLevelData(level);
    return TokenController::Instance().GetToken(data->EnergyCostType()) >= data->ActualEnergyCost();
}

void Life::LeaveRun() {
    if (game_.IsInBattle()) {
        RogueLikeGame::Instance().RequestQuit(QuitReason::Manual, false);
        game_.RunUntil([this] { return !game_.IsInBattle(); }, 20);
    }
    game_.Settle();
    if (!game_.BackOutUntil([this] { return game_.IsInHall() && !IsInBattleBalanceStage(); }))
        throw std::runtime_error("the results can't be left");
    game_.ReturnToHall();
}

void Life::Try(const std::string& what, const std::function<void()>& part) {
    KeepLog();
    try {
        part();
        return;
    } catch (const std::exception& error) {
        Report(what + ": " + error.what());
    }
    // The way back can throw as well, and then a new login replaces it. What that login throws is
    // not caught here and leaves Try.
    try {
        if (game_.IsInBattle() || IsInBattleBalanceStage()) LeaveRun();
        game_.ReturnToHall();
        if (!game_.IsInHall()) throw std::runtime_error("not in the hall");
    } catch (const std::exception& error) {
        Report(Format("no way back to the hall after {0}: {1}", what, error.what()));
        game_.LogInAgain();
        game_.ReturnToHall();
    }
}

// Each kind once.
void Life::Report(const std::string& fault) {
    // A known kind is dropped before the count, so faults_ counts kinds and not occurrences.
    if (!known_.insert(WithoutNumbers(fault)).second) return;
    faults_++;
    std::printf("day %d: %s\n", day_, fault.c_str());
    std::fflush(stdout);
}

} // namespace client
