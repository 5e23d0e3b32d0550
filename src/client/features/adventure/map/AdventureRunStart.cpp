// Turns the choice of a level into a mode, a seed and a layout. run/RunStart.cpp starts the run.
#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/Floor.h"
#include "battle/levels/Mode.h"
#include "battle/levels/RoguelikeGenerator.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/run/RogueLikeGame.h"
#include "config/records/ChallengeInfluence.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "framework/time/DateTime.h"
#include "platform/time/Time.h"

#include <unordered_set>

namespace client {

namespace {

// Truncates toward zero. A value that no integer can hold gives -1, which is neither an index nor an id.
int32_t InfluenceNumber(float param) {
    // The range test must come before the cast, because converting a float that doesn't fit into
    // int32_t is undefined behaviour. NaN fails both comparisons and gives -1 as well.
    return param > -2e9f && param < 2e9f ? static_cast<int32_t>(param) : -1;
}

} // namespace

void AdventureController::RequestStartFight(int32_t levelID, std::optional<int64_t> fixedSeed) {
    RogueLikeGame::Instance().RequestStartFight(
        {.level = levelID, .seed = fixedSeed, .onStarted = Bind<&AdventureController::StartFightSuccess>(this)});
    // Fires right after the request is handed over and doesn't wait for onStarted.
    GuideManager::Trigger(GuideOccasion::StartBattle);
}

void AdventureController::StartFightSuccess() {
    SendCmd(UICMD::StartFightSuccess);
}

// The first AreaPlusN influence picks the mode by its zero-based index, and further ones are
// ignored. With modes 101, 102 and 103, a Param1 of 2 gives 103. Without such an influence the
// first mode is used.
int32_t AdventureController::GetModeIDBySelectLevel(int32_t levelID) {
    const Ref<LevelData> level = GetLevelData(levelID);
    const config::List<int32_t> modes = level->LevelDefine().Modes;
    const auto influences = level->GetInfluences(config::InfluenceType::AreaPlusN);
    if (influences.empty()) return modes.Get(0);
    const int32_t index = InfluenceNumber(influences[0]->Param1);
    // The -1 that InfluenceNumber gives for an unusable number is caught here too.
    if (index < 0 || index >= modes.Count()) {
        EngineLog::Error(Format("Level {0} has no mode at index {1}; using its first mode.", levelID, index));
        return modes.Get(0);
    }
    GAME_LOG("[challenge] Modes index + {0} id:{1}", index, modes[index]);
    return modes[index];
}

int64_t AdventureController::SeedFromClock() {
    // The clock is read in milliseconds, so two calls within the same millisecond give the same
    // seed.
    return (DateTime::FromUnixMilliseconds(Time::WallMilliseconds()) - DateTime()).Ticks();
}

int64_t AdventureController::GenRandomSeed() const {
    // The debug seed wins over the level's, and 0 there means that none is set.
    if (const ARPGDebugConfig* debug = ARPGDebugConfig::Instance(); debug && debug->Seed != 0) return debug->Seed;
    if (const auto level = battle::ConfigData().GetLevelByID(ChallengeLevelID())) {
        // GameplayType and GameplayID run in parallel: if FixedRandomSeed is entry 1 of the first,
        // entry 1 of the second is the seed.
        const int32_t index = level->GameplayType.IndexOf(config::Gameplay::FixedRandomSeed);
        if (index >= 0) return level->GameplayID.Get(index);
    }
    return SeedFromClock();
}

// Takes a mode's floor ids as consecutive. With a first floor of 1001, progress 3 gives 1003 and
// progress 0 gives 1000, just before the first floor. An unknown mode gives 0. The sum is done in
// 64 bits so that it can't overflow midway.
int32_t AdventureController::GetFloorIDByProgress(int32_t modeID, int32_t modeProgress) {
    const auto mode = battle::ConfigData().GetModeByID(modeID);
    return mode ? static_cast<int32_t>(int64_t{modeProgress} + mode->FirstFloor - 1) : 0;
}

Ref<battle::Mode> AdventureController::GenerateMode(int32_t levelID, int32_t modeID, int64_t seed) {
    return GenerateMode(levelID, modeID, GetFloorIDByProgress(modeID, GetProgress(levelID, modeID)), seed);
}

Ref<battle::Mode> AdventureController::GenerateMode(int32_t levelID, int32_t modeID, int32_t passedFloorID,
                                                    int64_t seed) {
    if (!battle::ConfigData().GetModeByID(modeID)) return nullptr;
    const battle::GameCoreProcessRecorder::Pause silence; // generation is not part of a battle's record
    try {
        const Ref<battle::Mode> layout = battle::RoguelikeGenerator::GenerateMode(modeID, passedFloorID, seed);
        // Rooms are replaced before the JSON round trip, so that the trial covers the layout that
        // will be played.
        ReplaceRoom(levelID, *layout);
        // The parsed copy is thrown away; what counts is whether writing or reading throws, which
        // makes the result null.
        battle::Mode::FromJson(ToJson(*layout)); // the player must not pay for a run that can't be finished or resumed
        return layout;
    } catch (const Exception& error) {
        EngineLog::Error(Format("The mode {0} is refused: {1}", modeID, std::string(error.what())));
        return nullptr;
    }
}

void AdventureController::ReplaceRoom(int32_t levelID, battle::Mode& mode) {
    OrderedMap<int32_t, int32_t> replacements;
    for (const auto* influence : GetLevelData(levelID)->GetInfluences(config::InfluenceType::ChangeRoomID))
        replacements[InfluenceNumber(influence->Param1)] = InfluenceNumber(influence->Param2);
    if (replacements.empty()) return;

    std::unordered_set<const battle::Floor*> seen; // one floor may be listed twice
    for (const Ref<battle::Floor>& floor : mode.FloorList) {
        // A second pass over the same floor could chain replacements: with 5 to 6 and 6 to 7, room
        // 5 would end as 7 and not as 6.
        if (!seen.insert(floor.Get()).second) continue;
        for (const Ref<battle::RoomInfo>& room : floor->RoomList) {
            const int32_t* replacement = replacements.Find(room->RoomID);
            if (!replacement) continue;
            GAME_LOG("[challenge] replace room id:{0} by id:{1}", room->RoomID, *replacement);
            room->RoomID = *replacement;
        }
    }
}

// Challenges at level 0 are off and don't enter the run.
std::vector<battle::ChallengeProto> AdventureController::GetChallengesInGame(int32_t levelID) {
    const Ref<LevelData> level = GetLevelData(levelID);
    std::vector<battle::ChallengeProto> challenges;
    for (const ChallengeItemData& item : level->GetAllChallengeItemData())
        if (item.Level != 0) challenges.push_back({item.ID, item.Level});
    // Trophy levels also take the challenges chosen in the points race, after the level's own.
    if (level->LevelDefine().PlayMode == config::PlayMode::Trophy)
        for (const auto& [id, challengeLv] : PointsRaceController::Instance().Model().GetLevelChallenges())
            if (challengeLv != 0) challenges.push_back({id, challengeLv});
    return challenges;
}

void AdventureController::InitBattle(int32_t modeID) {
    // Cleared before the early return, so that no kind of run starts with the previous battle's
    // win.
    IsPassed = false;
    if (!RogueLikeGame::IsStartedForSinglePlayerMode()) return; // a party or a record plays a level of its own
    const int32_t levelID = ChallengeLevelID();
    // The record must name the mode being played, so a selected level without a record gets one
    // here, with empty progress.
    if (const Maybe<LevelData> level = FindLevelData(levelID))
        level->CurrentModeID = modeID;
    else
        SaveChallengeDataByLevelID(levelID, Make<LevelData>(levelID, modeID, false, LevelData::Progress(), false));
}

} // namespace client
