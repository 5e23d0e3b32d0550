/*
 * Chooses the mode for a level, starts the run and generates its layout. RequestStartFight stores
 * the selection and hands RogueLikeGame a callback; once that delivers a seed, the fight is
 * requested, and StartFightSuccess goes out when it has started. GenRandomSeed reads the stored
 * selection, so a level has to be selected before a seed is drawn.
 */
#include "client/features/adventure/AdventureController.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/Mode.h"
#include "battle/levels/RoguelikeGenerator.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "client/run/RogueLikeGame.h"
#include "config/enums/Gameplay.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UICMD.h"
#include "platform/time/Time.h"

namespace client {

CONTROLLER(AdventureController)

void AdventureController::RequestStartFight(int32_t levelID) {
    const int32_t modeID = GetModeIDBySelectLevel(levelID);
    SelectChallengeLevel(levelID, modeID);
    RogueLikeGame::Instance().Setup(BootGameOption::Single, [=, this](int32_t, int64_t seed) {
        const auto onStarted = [this] { SendCmd(UICMD::StartFightSuccess); };
        RogueLikeGame::Instance().RequestStartFight(levelID, modeID, seed, onStarted);
    });
}

int32_t AdventureController::GetModeIDBySelectLevel(int32_t levelID) const {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    // The first mode listed counts; an unknown level gives 0.
    return level ? level->Modes.Get(0) : 0;
}

// The time in pieces of 100 nanoseconds since the year 1, unless the level is always the same.
int64_t AdventureController::GenRandomSeed() const {
    constexpr int64_t MillisecondsBefore1970 = 62'135'596'800'000;
    if (const auto level = battle::ConfigData().GetLevelByID(ChallengeLevelID)) {
        // GameplayType and GameplayID are parallel lists: if FixedRandomSeed stands at index 2,
        // the seed is GameplayID 2.
        const int32_t place = level->GameplayType.IndexOf(config::Gameplay::FixedRandomSeed);
        if (place >= 0) return level->GameplayID.Get(place);
    }
    // One millisecond is 10,000 pieces, so clock seeds are multiples of 10,000; a clock at 0 gives
    // 621,355,968,000,000,000, well within 64 bits.
    return (Time::WallMilliseconds() + MillisecondsBefore1970) * 10'000;
}

Ref<battle::Mode> AdventureController::GenerateMode(int32_t /*levelID*/, int32_t modeID, int64_t seed) const {
    const auto mode = battle::ConfigData().GetModeByID(modeID);
    if (!mode) return nullptr;
    const battle::GameCoreProcessRecorder::Pause silence; // no part of a battle
    try {
        const Ref<battle::Mode> layout = battle::RoguelikeGenerator::GenerateMode(modeID, mode->FirstFloor - 1, seed);
        // The parsed copy is dropped and the generated layout returned; only an exception counts,
        // and it becomes a null result that callers must check for.
        battle::Mode::FromJson(ToJson(*layout)); // nobody pays for a run that couldn't be played to its end, or resumed
        return layout;
    } catch (const Exception& error) {
        EngineLog::Error(Format("The mode {0} is refused: {1}", modeID, std::string(error.what())));
        return nullptr;
    }
}

} // namespace client
