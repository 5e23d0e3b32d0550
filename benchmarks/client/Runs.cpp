// The cost of saving and of quests during a run.
#include "battle/levels/ItemGenerator.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameRisingEvent.h"
#include "benchmarks/Bench.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/CurrentRun.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/quests/DPTaskEventHandler.h"
#include "client/support/HeadlessRuns.h"
#include "client/support/TestGame.h"
#include "config/records/RelicDefine.h"

namespace client {
namespace {

using battle::GameCoreFacade;

// Starts a game and brings it into the first fight. The members are built before the constructor
// body runs, so prepare() already finds a game, and it still runs before the fight is requested.
// That lets a caller swap tables that the level will use.
struct RunningFight {
    explicit RunningFight(const std::function<void()>& prepare = [] {}) {
        prepare();
        AdventureController::Instance().RequestStartFight(1, 7);
        game.RunUntil(IsInBattleStage);
        runs.Play([] { return battle::GameEnvironment::Status() == battle::GameStatus::Battle; });
    }

    // Declared before runs, whose callback steps it by a thirtieth of a second. Destruction goes
    // in reverse order, so the callback never outlives the game.
    TestGame game;
    HeadlessRuns runs{[this] { game.Run(1.0 / 30); }};
};

// Saves a run of two hours, with 240 rooms of ten hits each and 100 relics, from the running battle to the files on
// disk.
BENCH("snapshot_save_ms", "ms") {
    RunningFight fight;
    // Plays on until a floor has been passed, so that the snapshot is taken from a run with real
    // progress.
    fight.runs.Play([] { return BattleBreakPointController::Instance().PassedFloorIndex() >= 1; });
    battle::Random random(7);
    const auto& relics = battle::ConfigData().Relic;
    for (int32_t i = 0; i < 100; i++)
        battle::RGDataManager::Instance().MyOwnPlayer()->AttachRelic(
            battle::ItemGenerator::GenerateRelic(relics[random.Next(relics.Count())].ID, 1, random));
    DPTaskArchive quests{.LevelID = 1, .PlayerCollected = {{config::QuestDamageType::Skill}}};
    for (int32_t room = 0; room < 240; room++) {
        // Spreads the rooms so that no two share a location: the first number runs from 1 to 20,
        // the second from 0 to 11. Room 25 becomes {3, 1}.
        const battle::RoomTopologyLocation location{1 + room / 12, room % 12};
        quests.RoomDamageDic.push_back({location, {room, 10}});
        for (int32_t hit = 0; hit < 10; hit++)
            quests.PlayerCollected[0].CollectInfos.push_back({2000 + hit, {}, location});
    }
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    // Set after the playing is over, so that the run can't replace it before the saves are
    // measured. The archive is a copy of quests, 240 rooms with 2400 hits in all.
    CurrentRun::Instance().DpTaskArchive = std::make_shared<const DPTaskArchive>(quests);
    return 1e3 * bench::Fastest(20, [&] {
               // Building the message and writing it are timed together, and the fastest of 20
               // saves counts.
               const PendingSave save =
                   breakPoints.GenBreakPointMsg(battle::BreakPointType::Default, {}, battle::GameStatus::End);
               breakPoints.SaveLocal(save, protocol::Code::Success);
           });
}

// Ten quests that never complete. All listen to kills, hits and tokens, and count the kills in the room.
std::string EndlessQuests() {
    std::string rows;
    // The rows are joined by commas and carry no enclosing brackets. The first row finds an empty
    // string and so gets no comma. The threshold of 9999 kills in a room is what keeps the quests
    // open.
    for (int32_t id = 90000; id < 90010; id++)
        rows += (rows.empty() ? "{\"ID\": " : ", {\"ID\": ") + std::to_string(id) + R"(,
            "Occasion": ["KillMonster", "CollectedBySkillOrEffect", "TokenChangeWithPostfix", "UpdatePerSec"],
            "ConditionRelation": true, "CompleteQuestCondition": 1,
            "Condition": [{"InputValue1": "LevelID", "Operator": "Equal", "InputConstSet": [{"Value": 1}]},
                          {"InputValue1": "RoomKillCount", "Operator": "Greater", "InputConstSet": [{"Value": 9999}]}],
            "Result": {"Result": "TargetCountChange", "InputValue1": "CumulativeChange", "InputConst1": 1}})";
    return rows;
}

// Processor seconds for the frames of the level's first fight.
double FightSeconds(bool hasQuests) {
    // The quest rows are loaded in both variants, so the two fights differ just in whether the
    // quests are accepted, not in their tables.
    RunningFight fight([] { config::UseSampleWith({{"Quest", EndlessQuests()}}); });
    if (hasQuests) {
        for (int32_t id = 90000; id < 90010; id++) battle::GameRisingEvent::TaskEvent()->OnAcceptNPCQuest(id);
        RogueLikeGame::Instance().GetDpCurRoomTypeQuestList();
    }
    // Logging and recording are switched off before the timed loop, as they would add the same
    // cost to both variants and make the share of the quests look smaller.
    fight.runs.shows->log->Stop();
    battle::GameCoreProcessRecorder::DisableLog();
    battle::ComputerPlayer player([](battle::GameInputType type,
                                     const battle::InputArguments& input) { GameCoreFacade::HandleInput(type, input); },
                                  0);
    double seconds = 0;
    // Stops after 3000 frames, or earlier when the fight ends. The result is a sum and not a mean,
    // so two results compare only if both fights last equally many frames.
    for (int i = 0; i < 3000 && battle::GameEnvironment::Status() == battle::GameStatus::Battle; i++) {
        const auto frame = engine::GameTime::BeginTick(engine::GameTime::LogicFrameInterval());
        player.Act();
        // The clock covers the core's tick alone. The player's decision and the input it sends
        // come before it, between the same BeginTick and EndTick.
        seconds += bench::OnOneCore([&] { GameCoreFacade::Tick(frame.realDelta, frame.shouldUpdateAI); });
        engine::GameTime::EndTick();
    }
    return seconds;
}

BENCH("run_quests_overhead_percent", "%") {
    double with = 1e9;
    double without = 1e9;
    // Alternates the variants and keeps the lowest time of each, as other load can only add time.
    // With 1.1 s against 1.0 s the result is 10.
    for (int round = 0; round < 7; round++) {
        with = std::min(with, FightSeconds(true));
        without = std::min(without, FightSeconds(false));
    }
    return 100 * (with / without - 1);
}

} // namespace
} // namespace client
