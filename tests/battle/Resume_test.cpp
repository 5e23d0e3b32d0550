// A run that is interrupted after a cleared room and resumed later has the same result as an uninterrupted one.
#include "battle/BattleState.h"
#include "battle/PlayedRun.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/levels/ItemGenerator.h"
#include "battle/levels/RacingSubSystem.h"
#include "config/records/RelicDefine.h"
#include "config/records/TriggerDefine.h"

#include <gtest/gtest.h>

#include <map>
#include <sstream>

namespace battle {
namespace {

std::string Snapshot(LevelRun& run, BreakPointType type) {
    const Context::Scope inside(run.battle.context);
    const Ref<BreakPoint> snapshot = GameArchive::GenArchive(type);
    snapshot->KeyData.BuffCount = 0; // restored buffs are counted again
    for (BattleTriggerState& state : snapshot->TriggerStates) state.Fixed_Timer.reset(); // time passes differently
    snapshot->Basic.Cycles.clear();
    return ToJson(*snapshot, true);
}
Ref<BreakPoint> Load(const std::string& snapshot) {
    return Make<BreakPoint>(FromJson<BreakPoint>(snapshot));
}

std::vector<CycleState> Cycles(LevelRun& run) {
    const Context::Scope inside(run.battle.context);
    return GameSystemManager::Get<RacingSubSystem>()->GetCycles();
}

// Returns the first line that differs.
std::string Difference(const std::string& one, const std::string& other) {
    std::istringstream ones(one), others(other);
    for (std::string line, otherLine; std::getline(ones, line) && std::getline(others, otherLine);)
        if (line != otherLine) return line + " and " + otherLine;
    return {};
}

// Returns the first open portal that leads into a rift, or out of one.
Maybe<const Portal> OpenPortal(const Room& room, bool isExit) {
    for (const Ref<Portal>& portal : room.Portals())
        if (portal->state == PortalState::Open && room.IsExit(portal->index) == isExit) return portal.Get();
    return nullptr;
}

bool IsWayOpen(LevelRun& run) {
    const Context::Scope inside(run.battle.context);
    const Room& room = *run.level->room;
    return GameEnvironment::Status() == GameStatus::Cleared && (room.IsGateShowing() || OpenPortal(room, true));
}

// Plays until an exit opens or the run ends.
void ClearRoom(PlayedRun& run) {
    for (int i = 0; i < 30 * 300 && !run.IsOver() && !IsWayOpen(run); i++) run.Step();
}

// Leaves the room at once, through a rift portal, the gate or an exit. The players are replaced, to reset their state.
void EnterNext(PlayedRun& run) {
    const Context::Scope inside(run.battle.context);
    const Room& room = *run.level->room;
    const RoomTopologyLocation before = room.location;
    run.players.clear();
    const auto rift = OpenPortal(room, false);
    if (const auto portal = rift || room.IsGateShowing() ? rift : OpenPortal(room, true))
        run.battle.Input(GameInputType::ConfirmRiftInteraction, {.integer0 = portal->index});
    else
        room.SetAtGatePos(run.Hero()->transform, true);
    for (int i = 0; i < 30 * 60 && room.location == before; i++) run.Step();
    EXPECT_NE(room.location, before) << run.Describe();
    // Set both to fixed values, because they change over time.
    run.Hero()->SetCurRage(30);
    run.Hero()->playerSkill->SetPower(5);
    run.SeatPlayers();
}

// Waits until temporary effects are over, whose pulses follow the clock of the battle, and rounds the rage, because
// snapshots store neither exactly.
void Rest(PlayedRun& run) {
    run.battle.Input(GameInputType::PlayerMove);
    run.battle.Run(15 * 30);
    const Context::Scope inside(run.battle.context);
    run.Hero()->SetCurRage(run.Hero()->BaseProperty()->CurAnger().ToInt());
}

// Compares a resumed run with the original one, from the cleared room to the end of the next one.
void ExpectSameWhenResumed(PlayedRun& run) {
    SCOPED_TRACE("level " + std::to_string(run.level->LevelID()) + " " + run.Describe());
    Rest(run);
    const std::string saved = Snapshot(run, BreakPointType::OpenDoor);
    const Ref<BreakPoint> snapshot = Load(saved);
    snapshot->Basic.InfiniteCounter = run.battle.run->InfiniteCounter; // not stored in the snapshot's text
    snapshot->Basic.Cycles = Cycles(run);
    PlayedRun resumed(snapshot, run.layout);
    ClearRoom(resumed);
    ASSERT_EQ(Difference(Snapshot(resumed, BreakPointType::OpenDoor), saved), "");

    EnterNext(run);
    EnterNext(resumed);
    ASSERT_EQ(BattleState(resumed.battle).DifferenceTo(BattleState(run.battle)), "");
    for (PlayedRun* one : {&run, &resumed}) {
        ClearRoom(*one);
        if (!one->IsOver()) Rest(*one);
    }
    ASSERT_EQ(Difference(Snapshot(resumed, BreakPointType::Pass), Snapshot(run, BreakPointType::Pass)), "");
}

// Avoids periodic effects, because the two runs wait for different times before the next room: uses the hero Posy and
// excludes two relics, the hot-water bottle and the alarm clock.
LevelRun::Options WithoutClocks() {
    constexpr int32_t HotWaterBottle = 4, AlarmClock = 12;
    return {.heroes = {2, 1}, .prepare = [](RGPlayer& player) {
                std::erase_if(player.OwnCards,
                              [](int32_t card) { return card == HotWaterBottle || card == AlarmClock; });
            }};
}

TEST(Resume, GoesOnFromEveryKindOfRoom) {
    UseBattleSample();
    int32_t inRifts = 0; // races are missing, as they have a clock that snapshots do not keep
    for (const int32_t levelID : {2, 3, 4, 31, 61, 111, 131, 141}) {
        PlayedRun run(levelID, WithoutClocks());
        for (ClearRoom(run); !run.IsOver();) {
            inRifts += !run.level->room->location.IsInMainPath();
            ASSERT_NO_FATAL_FAILURE(ExpectSameWhenResumed(run));
        }
        EXPECT_TRUE(run.client->passed) << levelID;
    }
    EXPECT_GT(inRifts, 2);
}

TEST(Resume, KeepsWhatAnEndlessNightHasBecome) {
    UseBattleSample();
    LevelRun::Options options = WithoutClocks();
    options.infiniteModeID = 1;
    PlayedRun run(1, options);
    for (ClearRoom(run); run.level->room->location.Cycle < 4;) ASSERT_NO_FATAL_FAILURE(ExpectSameWhenResumed(run));
    EXPECT_EQ(run.battle.run->MonsterPropertyAdditions.size(), 6u); // life and attack, after each boss
}

// Even if the hero fell in the first room of a later loop. The run then starts with that room again.
TEST(Resume, KeepsTheChallengesOfAnEndlessRun) {
    UseBattleSample();
    PlayedRun run(1, {.infiniteModeID = 1});
    run.battle.run->Challenges = {{1, 1}};
    run.level->EnterFloor({2, 0, 0, 0}, false);
    run.battle.Run(5);
    PlayedRun resumed(GameArchive::GenArchive(BreakPointType::Resurgence), run.layout);
    resumed.battle.Run(5);
    EXPECT_EQ(resumed.level->room->location, (RoomTopologyLocation{2, 0, 0, 0}));
    EXPECT_FALSE(resumed.level->room->hasDoneWaves);
    EXPECT_EQ(resumed.battle.run->Challenges.size(), 1u);
}

std::map<int32_t, FP> Cooldowns(LevelRun& run) {
    const Context::Scope inside(run.battle.context);
    std::map<int32_t, FP> timers;
    for (const BattleTrigger* trigger : run.Hero()->GetTriggers())
        if (trigger->HasCooldown()) timers[trigger->config->ID] = trigger->Timer();
    return timers;
}

TEST(Resume, KeepsTheCooldownsOfTriggers) {
    UseBattleSample();
    PlayedRun run(2, {.prepare = [](RGPlayer& player) {
                      Random random(3);
                      for (const config::RelicDefine& relic : ConfigData().Relic)
                          player.Relics.push_back(ItemGenerator::GenerateRelic(relic.ID, 1, random));
                  }});
    ClearRoom(run);
    {
        const Context::Scope inside(run.battle.context);
        int32_t tenths = 0;
        for (BattleTrigger* trigger : run.Hero()->GetTriggers()) trigger->SetTimer(FP(++tenths) / 10);
    }
    const std::map<int32_t, FP> saved = Cooldowns(run);
    ASSERT_FALSE(saved.empty());
    std::string text;
    {
        const Context::Scope inside(run.battle.context);
        text = ToJson(*GameArchive::GenArchive(BreakPointType::OpenDoor));
    }
    PlayedRun resumed(Load(text), run.layout);
    EXPECT_EQ(Cooldowns(resumed), saved);
}

// Returns the hero's triggers in the order in which they act.
std::vector<std::string> TriggersOf(LevelRun& run) {
    const Context::Scope inside(run.battle.context);
    std::vector<std::string> triggers;
    for (const BattleTrigger* trigger : run.Hero()->GetTriggers())
        triggers.push_back(Format("{0} of {1} {2}", trigger->config->ID, trigger->sourceType, trigger->sourceUniqueID));
    return triggers;
}

// A new hero gets its relics before its talents, but the relic that it found during the run came last.
TEST(Resume, KeepsTheOrderOfTriggers) {
    UseBattleSample();
    constexpr int32_t OvenTalent = 17, EmberRelic = 41; // both may set fire to what is hit
    PlayedRun run(2, {.prepare = [](RGPlayer& player) { player.GlobalTalent = {OvenTalent}; }});
    ClearRoom(run);
    std::string text;
    {
        const Context::Scope inside(run.battle.context);
        Random random(3);
        GameCoreFacade::AttachRelic(run.Hero().Get(), ItemGenerator::GenerateRelic(EmberRelic, 1, random));
        text = ToJson(*GameArchive::GenArchive(BreakPointType::OpenDoor));
    }
    PlayedRun resumed(Load(text), run.layout);
    EXPECT_EQ(TriggersOf(resumed), TriggersOf(run));
    EXPECT_EQ(TriggersOf(run).size(), 2u);
}

// Kills the hero in a fight, and returns the last room that was won.
RoomTopologyLocation DieInAFight(PlayedRun& run) {
    RoomTopologyLocation won;
    const auto& room = run.level->room;
    while (GameEnvironment::Status() != GameStatus::Battle || room->location.IsFirstFloor() ||
           !room->location.IsInMainPath()) {
        if (GameEnvironment::Status() == GameStatus::Cleared && room->location.IsInMainPath()) won = room->location;
        run.Step();
    }
    run.Hero()->Kill();
    run.battle.Run(60);
    return won;
}

// A dead player can't be revived by resuming: the run ends in the last room that was won.
TEST(Resume, RevivesNobody) {
    UseBattleSample();
    PlayedRun run(2);
    const RoomTopologyLocation won = DieInAFight(run);
    for (const BreakPointType type : {BreakPointType::Dead, BreakPointType::Resurgence}) {
        PlayedRun resumed(Load(Snapshot(run, type)), run.layout);
        EXPECT_EQ(resumed.level->room->location, won);
        EXPECT_TRUE(resumed.Play(10) && !resumed.client->passed) << EnumName(type) << " " << resumed.Describe();
    }
    run.battle.run->MyOwnPlayer()->RelayCount = run.battle.run->MyOwnPlayer()->RevivalCount = 99;
    PlayedRun resumed(Load(Snapshot(run, BreakPointType::Default)), run.layout);
    EXPECT_TRUE(resumed.Play(10) && !resumed.client->passed) << "no chance is left";
}

TEST(Resume, OffersAnUnansweredRelayAgain) {
    UseBattleSample();
    PlayedRun run(2, {.heroes = {1, 2}});
    const RoomTopologyLocation won = DieInAFight(run);
    std::string saved = Snapshot(run, BreakPointType::Default);
    for (int interruption = 0; interruption < 2; interruption++) { // also if the offer is interrupted again
        PlayedRun resumed(Load(saved), run.layout);
        resumed.battle.Run(120);
        ASSERT_FALSE(resumed.IsOver());
        EXPECT_EQ(resumed.level->room->location, won);
        EXPECT_EQ(resumed.client->fallen.size(), 2u) << "asked at once, and with a countdown once it lies there";
        saved = Snapshot(resumed, BreakPointType::Default);
    }
    PlayedRun resumed(Load(saved), run.layout);
    resumed.battle.Run(120);
    resumed.battle.Input(GameInputType::SwitchHero, {.integer0 = 2});
    resumed.battle.Run(120);
    EXPECT_EQ(resumed.Hero()->heroID, 2);
    EnterNext(resumed);
    EXPECT_NE(resumed.level->room->location, won);
}

} // namespace
} // namespace battle
