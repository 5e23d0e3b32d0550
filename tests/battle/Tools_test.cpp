/*
 * Tests the tools around a battle: timer, list helpers, console commands, the queries of views,
 * the skill preview and the action log. Small tools run in a bare TestBattle, while commands and
 * queries act on a whole PlayedRun, which needs the sample tables to be loaded first. Commands and
 * facades take no battle as an argument; they work on the one whose context is current. The
 * preview launches its own battle, because it has no run to pass on.
 */
#include "battle/PlayedRun.h"

#include "battle/config/SkillTypes.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCommand.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/Timer.h"
#include "battle/util/CoreExtension.h"
#include "config/records/RelicDefine.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/Settings.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace battle {
namespace {

using testing::ElementsAre;

TEST(Timer, StandsStillWhilePaused) {
    TestBattle battle;
    Timer timer;
    timer.Startup(1);
    battle.Run(15);
    timer.Pause();
    const FP remain = timer.GetRemain();
    // Twice the timer's whole second, so it would run out here if paused frames counted.
    battle.Run(60);
    EXPECT_EQ(timer.GetRemain(), remain);
    EXPECT_FALSE(timer.IsTimeOut());
    timer.UnPause();
    // Exactly equal: resuming neither loses nor adds a fraction.
    EXPECT_EQ(timer.GetRemain(), remain);
    battle.Run(15);
    EXPECT_FALSE(timer.TimeOver()); // 30 frames are slightly less than a second
    battle.Run(1);
    EXPECT_TRUE(timer.TimeOver());
    EXPECT_FALSE(timer.IsEnable());
}

TEST(CoreExtension, HelpsWithShortLists) {
    std::vector<float> times;
    // Setting the second entry of an empty list fills the first with 0. Reading it from a list
    // with one entry gives 0.
    SetSecond(times, 2);
    EXPECT_THAT(times, ElementsAre(0, 2));
    EXPECT_EQ(GetSecond(std::vector<float>{1}), 0);

    std::vector<char> letters = {'a', 'b', 'a', 'c', 'b'};
    // The last occurrence of each letter is kept, so a b a c b becomes a c b; keeping the first
    // would give a b c.
    RemoveRepeated(letters);
    EXPECT_THAT(letters, ElementsAre('a', 'c', 'b'));

    // The tolerance lies between about 0.0000001 and 0.00001.
    EXPECT_TRUE(Approxi(0.5f, 0.5000001f));
    EXPECT_FALSE(Approxi(0.5f, 0.50001f));
}

TEST(GameCommand, AnswersOnTheConsole) {
    const TestBattle battle;
    std::vector<std::string> tips;
    const std::vector<Value> one = {1.0f};
    // True means that the word is known, even if the command then refuses: with one number instead
    // of two it only adds a tip, which says that there are fewer than 2 parameters. False is for
    // words that aren't known, and case matters.
    EXPECT_TRUE(GameCommand::HandleCommand("buff", one, &tips));
    EXPECT_THAT(tips, ElementsAre("buff 参数数量小于了2个"));
    EXPECT_FALSE(GameCommand::HandleCommand("Buff", one, &tips));
    EXPECT_EQ(tips.size(), 1u);

    const std::vector<Value> silver = {100.0f, 5.0f};
    // The second number is the amount. The list of tips may be null.
    EXPECT_TRUE(GameCommand::HandleCommand("addAdventureToken", silver, nullptr));
    EXPECT_EQ(battle.run->Players[0]->Inventory.GetToken(Token::Silver), 5);
    const std::vector<Value> words = {100.0f, std::string("many")};
    // Text in place of a number is reported as a tip that begins with the command's word, and the
    // command still counts as handled.
    EXPECT_TRUE(GameCommand::HandleCommand("addAdventureToken", words, &tips));
    EXPECT_THAT(tips.back(), testing::StartsWith("addAdventureToken "));
}

// Runs a console command with numbers, and returns its output.
std::vector<std::string> Type(std::string_view word, std::initializer_list<float> numbers = {}) {
    std::vector<std::string> tips;
    // An empty result therefore means that the command was known and had no complaint, while "no"
    // stands for one that wasn't handled.
    if (!GameCommand::HandleCommand(word, std::vector<Value>(numbers.begin(), numbers.end()), &tips))
        tips.push_back("no");
    return tips;
}

TEST(GameCommand, ChangesARunningBattle) {
    UseBattleSample();
    PlayedRun run(2);
    // The counts of monsters below start from an empty room.
    run.ClearRoom();
    const RGPlayer& player = *run.battle.run->Players[0];
    const auto monsters = [] { return GameSystemManager::Get<CreatureSubSystem>()->MonsterCreatures().Count(); };
    const auto buffs = [&] { return GameCoreFacade::Skill.GetSameBuffCount(run.Hero()->ID, 33); };
    // The cases share one run and build on each other: a relic is attached and then detached, and
    // the monsters go from one to two to none. Numbers are rounded and not cut off: 10.6 attaches
    // relic 11. Adding affix 33 with 0 leaves the one entry in place.
    const struct {
        std::string_view word;
        std::initializer_list<float> numbers;
        std::function<bool()> hasWorked;
    } cases[] = {
        {"reducePercentLife", {0.25f}, [&] { return Abs(run.Hero()->LifeRate() - 0.75) < 0.01; }},
        {"buff", {33, 9}, [&] { return buffs() == 1; }},
        {"attachRelic", {10.6f, 1}, [&] { return player.Relics.size() == 1 && player.Relics[0]->Cfg()->ID == 11; }},
        {"detachRelic", {1}, [&] { return player.Relics.empty(); }},
        {"addAffixe", {33, 2}, [&] { return player.CountedAffixes.size() == 1; }},
        {"addAffixe", {33, 0}, [&] { return player.CountedAffixes.size() == 1; }},
        {"switchWeapon", {2.5f}, [&] { return player.CurrentHero->EquipedMainWeaponID == 2; }},
        {"addtrigger", {5}, [&] { return !run.Hero()->GetTriggers().empty(); }},
        {"removetrigger", {}, [&] { return run.Hero()->GetTriggers().empty(); }},
        {"behavior", {0}, [] { return !BattleSettings::Instance().IsCreatureBehaviorsEnabled; }},
        {"createMonster", {201}, [&] { return monsters() == 1; }},
        {"sommonMonster", {32, 3.5f, 9}, [&] { return monsters() == 2; }},
        {"key.f2", {}, [&] { return monsters() == 0; }},
    };
    for (const auto& one : cases) {
        EXPECT_THAT(Type(one.word, one.numbers), ElementsAre()) << one.word;
        // Three seconds, so that effects which need some frames have happened before the check.
        run.battle.Run(90);
        EXPECT_TRUE(one.hasWorked()) << one.word;
    }
    // The only relic was detached by a case above, so the command answers that there is no
    // matching relic to take off.
    EXPECT_THAT(Type("detachRelic", {1}), ElementsAre("没有对应的圣物卡可以取下"));
    EXPECT_THAT(Type("buffOne", {-5, 33, 1}), ElementsAre("no"));
}

TEST(GameCommand, JumpsFromFloorToFloor) {
    UseBattleSample();
    for (const int32_t infiniteModeID : {0, 1}) {
        PlayedRun run(2, {.infiniteModeID = infiniteModeID});
        // Two frames pass before the floor is read, so that the jump has taken place.
        const auto floorAfter = [&](std::string_view word, std::initializer_list<float> numbers = {}) {
            EXPECT_THAT(Type(word, numbers), ElementsAre()) << word;
            run.battle.Run(2);
            return run.level->room->GetInfiniteFloor();
        };
        // On the starting floor this key has nothing to say in mode 0, but gives a tip in mode 1.
        EXPECT_EQ(Type("key.cf1").empty(), infiniteModeID == 0);
        EXPECT_EQ(floorAfter("jumpTo", {3}), 3);
        // Accepted without a tip, but the floor stays at 3.
        EXPECT_EQ(floorAfter("jumpToRift", {1}), 3) << "outside a rift";
        // One floor back, from 3 to 2.
        EXPECT_EQ(floorAfter("key.cf1"), 2);
        // Goes to the floor before the last; key.f7 then moves one floor on, which leaves a single
        // room.
        const int32_t beforeLast = floorAfter("key.cf7");
        if (infiniteModeID == 0) { // later loops omit the room before the boss
            EXPECT_TRUE(GameCoreFacade::Level.IsNextFinalBossRoom());
        }
        EXPECT_EQ(floorAfter("key.f7"), beforeLast + 1);
        EXPECT_EQ(GameCoreFacade::Level.GetLeftRoomCount(), 1);
    }
}

// Calls all queries of views and panels, including some with invalid events and goods.
void AskEverything() {
    const LevelFacade& level = GameCoreFacade::Level;
    level.GetDroppedStuffListByPassedFloorIndex();
    level.GetKeyData();
    level.IsNextFinalBossRoom();
    level.IsAllMonsterCleared();
    level.ShouldPlayStoryWhenEnterRoom(level.GetCurrentRoomInfo());
    GameCoreFacade::Racing.IsCurrentLastBossRoom();
    GameCoreFacade::Racing.GetScoreStructure();

    const RogueEventFacade& events = GameCoreFacade::RogueEvent;
    events.ComputePriceWithPlayerAttributes(100);
    events.IsInteractingWithKeeper();
    // Runs from -1 up to and including the count, so that one event before the first and one after
    // the last are asked for too. The goods below are treated the same way.
    for (int32_t event = -1; event <= events.GetEventCount(); event++) {
        int32_t original = 0, discounted = 0;
        for (int32_t i = -1; i <= std::ssize(events.GetShowcaseGoodsList(event)); i++)
            events.GetPrice(event, i, original, discounted);
        for (int32_t i = 0; i < 16; i++) events.GetContextParam(event, static_cast<RogueContextParamType>(i));
        events.GetDiceCost(event);
        events.GetShopKeeperNPCTalk(event, 1);
    }

    std::string text;
    GameCoreDebug::GetSkillDebugString(text);
    GameCoreDebug::GetBuffDebugString(text, {}, true);
    GameCoreDebug::GetAllCreatureBuffDebugStr(text, -1, {}, false);
    GameCoreDebug::GetPerformanceInfo(text);
}

// Queries must not affect the battle, because every client calls them at different times.
TEST(Facades, AnswerThroughoutARunAndChangeNothing) {
    UseBattleSample();
    for (const int32_t levelID : {3, 101}) {
        std::string logs[2];
        // Plays each level twice from the same start, first without queries and then with them. A
        // query that changed the battle would make the two action logs differ.
        for (const bool asks : {false, true}) {
            PlayedRun run(levelID);
            const LevelFacade& level = GameCoreFacade::Level;
            // The limit ends a run that gets stuck; the checks after the loop then fail.
            while (run.frames < 30000 && !run.IsOver()) {
                ASSERT_FALSE(level.IsLevelPass());
                // Asks on every seventh frame, so that the queries meet many different moments of
                // the run.
                if (asks && run.frames % 7 == 0) AskEverything();
                run.Step();
            }
            EXPECT_TRUE(level.IsLevelPass() && level.IsLastFloorAndAllBossDead() && !level.HasBoss());
            EXPECT_EQ(level.GetPassedFloorID(), std::ssize(run.mode->FloorList));
            logs[asks] = run.battle.ActionLog();
        }
        // Compares inside EXPECT_TRUE, so that a failure prints the level and not two complete
        // logs.
        EXPECT_TRUE(logs[0] == logs[1]) << "level " << levelID;
    }
}

// A skill preview: a battle without a run, a level or rules.
TEST(Preview, PlaysASkill) {
    UseBattleSample();
    // Takes the place of TestBattle, which always launches with a run. The context must be current
    // before Launch.
    Context context;
    const Context::Scope inside(context);
    const Ref<HeadlessShows> shows = Make<HeadlessShows>();
    shows->log->Start();
    GameCoreFacade::Launch(nullptr, GameMode::SkillPreview, shows, nullptr, 1, PreviewSystems());
    GameTime::SetFPS(30, 60);
    GameCoreDebug::InitNavForPreview();
    // Adding 0.5 puts each small circle in the middle of a cell: -11 tests around -10.5, from
    // -10.7 to -10.3. Three neighbouring cells on either side must each meet exactly one wall,
    // without overlaps.
    for (const int32_t x : {-11, -10, -9, 9, 10, 11}) {
        std::vector<SceneHitResult> walls;
        PhysicsGraph::Instance().CircleTestAll(walls, {x + FP(0.5), 5.5}, 0.2);
        EXPECT_EQ(walls.size(), 1u) << x;
    }
    const auto user = GameCoreDebug::CreatePreviewPlayer(301, {0, 0, 5});
    const auto target = GameCoreDebug::CreateMonster("target", 201, {0, 0, 2}, FPQuaternion::Identity);
    EXPECT_TRUE(GameCoreDebug::UseSkill(3011, SkillGroupType::Skill, user.Get(), target.Get()));
    // Two seconds, stepped like TestBattle::Run but without inputs.
    for (int i = 0; i < 60; i++) {
        const auto [deltaTime, updatesAI] = GameTime::BeginTick(GameTime::LogicFrameInterval());
        GameCoreFacade::Tick(deltaTime, updatesAI);
        GameTime::EndTick();
    }
    EXPECT_GT(shows->log->Count("AnimPlayAction"), 0);
    EXPECT_GT(shows->log->Count("GetDamage"), 0);
    GameCoreFacade::Quit();
}

TEST(ActionLog, AppendsToItsFile) {
    // The process id keeps test processes that run at the same time out of each other's folder.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("action_log_" + std::to_string(getpid()));
    Settings::Instance().InputRecordSavePath = folder.string() + "/";
    // Reads the file anew on each call. An absent file gives an empty string, just as an empty one
    // does.
    const auto text = [&] {
        std::ostringstream all;
        all << std::ifstream(folder / "[Game]7.txt").rdbuf();
        return all.str();
    };
    TestBattle battle;
    GameCoreProcessRecorder::InitInputLogger("[Game]", "7");
    GameCoreProcessRecorder::RecordAction(LogRecordType::GenCreature, 0, {3, 0, 0});
    GameCoreProcessRecorder::SaveLog();
    // Saving again adds nothing, because actions that were already written aren't written twice.
    GameCoreProcessRecorder::SaveLog();
    EXPECT_EQ(text(), "[0]GenCreature playerIndex:0 CfgID:3\n");
    battle.Run(2);
    GameCoreProcessRecorder::RecordAction(LogRecordType::DesCreature, 0, {3, 0, 0});
    GameCoreProcessRecorder::SaveLog();
    // The second line is appended to the first, and its number is the frame of the action: two
    // frames have run.
    EXPECT_EQ(text(), "[0]GenCreature playerIndex:0 CfgID:3\n[2]DesCreature playerIndex:0 CfgID:3\n");

    GameCoreProcessRecorder::InitInputLogger("[Game]", "7"); // starts a new log
    EXPECT_EQ(text(), "");
    GameCoreProcessRecorder::InitInputLogger("[Game]", "../7");
    GameCoreProcessRecorder::SaveLog();
    EXPECT_FALSE(std::filesystem::exists(folder / "7.txt"));

    // Cleared before the folder goes, since `battle` is destroyed only after this and later tests
    // share the settings.
    Settings::Instance().InputRecordSavePath.clear();
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace battle
