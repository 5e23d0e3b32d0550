// A run through all its rooms to the last gate, with shortened fights.
#include "battle/PlayedRun.h"

#include "battle/levels/Portal.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/RoomChallenge.h"
#include "battle/levels/RoomChallengeMonsterEvent.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCommand.h"
#include "config/records/FloorDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomMonsterEventDefine.h"
#include "engine/core/Transform.h"
#include "engine/shell/Settings.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

// The test advances with battle.Run instead of Step. Tick isn't involved then, so no room is
// loaded until the test calls EnterNextRoom. Each turn clears a room, asks for the gate, puts the
// hero there and loads what lies behind it.
TEST(Level, LeadsFromTheFirstRoomToTheEnd) {
    UseBattleSample();
    PlayedRun run(2); // the first level's first gate waits for lessons
    ASSERT_TRUE(run.loading.IsDone());
    run.loading.Result();
    for (size_t i = 0; i < run.mode->FloorList.size(); i++) {
        SCOPED_TRACE("floor " + std::to_string(i) + " room " + std::to_string(run.level->room->extRoomDef->ID));
        EXPECT_EQ(run.level->room->location.mainPathFloorIndex, static_cast<int32_t>(i));
        run.battle.Input(GameInputType::TryShowingGate); // a late answer from the previous room
        run.battle.Run(1);
        ASSERT_FALSE(run.level->room->IsGateShowing());
        run.ClearRoom();
        const bool isLast = i + 1 == run.mode->FloorList.size();
        // The last room ends the run as soon as it is cleared, so there is no gate to ask for.
        ASSERT_EQ(GameEnvironment::Status(), isLast ? GameStatus::End : GameStatus::Cleared);
        if (isLast) break;
        ASSERT_TRUE(run.Hero());
        run.battle.Input(GameInputType::TryShowingGate, {});
        run.battle.Run(1);
        ASSERT_TRUE(run.level->room->IsGateShowing());
        run.level->room->SetAtGatePos(run.Hero()->transform, true);
        // During these frames OnEnterDoor stores the next location in the client. EnterNextRoom
        // does nothing without it, and the next turn would still find the old floor.
        run.battle.Run(200);
        ASSERT_FALSE(run.level->room->IsGateShowing()); // the players have entered the gate
        run.EnterNextRoom();
    }
    run.battle.Input(GameInputType::Quit);
    // The status is already End when the request to quit is handled.
    run.battle.Run(1);
    EXPECT_FALSE(run.Hero()->IsDead()) << "a won run can't be lost";
}

TEST(Level, GoesOnFromASnapshotAsItWas) {
    UseBattleSample();
    PlayedRun run(4);
    run.ClearRoom();
    // A function rather than a variable, because the system has to be looked up again once the
    // second run exists.
    const auto racing = [] { return GameSystemManager::Get<RacingSubSystem>(); };
    racing()->SetExtraMonsterCounter({5});
    const int32_t silver = run.Hero()->client->Inventory.GetToken(Token::Silver);
    // The counter and the life must be changed before the archive is made, as it records the state
    // of this moment.
    run.Hero()->SetCurHP(7, false);
    const Ref<BreakPoint> snapshot = GameArchive::GenArchive(BreakPointType::Default);

    PlayedRun next(snapshot, run.layout);
    next.battle.Run(1);
    // The first run hasn't moved since the snapshot, so its room still serves for comparison.
    EXPECT_EQ(next.level->room->location, run.level->room->location);
    EXPECT_EQ(next.Hero()->BaseProperty()->CurHP().ToInt(), 7);
    EXPECT_EQ(next.Hero()->client->Inventory.GetToken(Token::Silver), silver);
    EXPECT_THAT(racing()->GetExtraMonsterCounter(), testing::ElementsAre(5));
    // The resumed run has to reach an end within 1200 seconds of battle time, which are 36000
    // frames.
    EXPECT_TRUE(next.Play(1200)) << next.Describe();
}

// Its clock, the monsters that haven't come yet, and an event that waits for a room.
TEST(Level, WhatComesAtIntervalsGoesOnFromASnapshot) {
    UseBattleSample();
    PlayedRun run(5);
    run.ClearRoom();
    const auto racing = [] { return GameSystemManager::Get<RacingSubSystem>(); };
    // Timers are stored as the raw value of a fixed-point number, hence the conversions here and
    // below.
    racing()->SetCycles({{.Fixed_Timer = FP(7).raw, .MonsterID = {212}, .HasEvent = true}});
    const Ref<BreakPoint> snapshot = GameArchive::GenArchive(BreakPointType::Default);

    // No frame may run between this line and the checks, since the timer would move on from 7.
    PlayedRun next(snapshot, run.layout);
    ASSERT_EQ(racing()->GetCycles().size(), 1u);
    const CycleState cycle = racing()->GetCycles()[0];
    EXPECT_EQ(FP::FromRaw(cycle.Fixed_Timer).ToInt(), 7);
    EXPECT_THAT(cycle.MonsterID, testing::ElementsAre(212));
    EXPECT_TRUE(cycle.HasEvent);
}

TEST(Level, IsClearedOnceTheLastMonsterIsGone) {
    UseBattleSample();
    PlayedRun run(1);
    run.ClearRoom();
    // The event comes once per run, not once per wave or monster.
    EXPECT_EQ(run.battle.client->Count("OnFirstMonsterCreated"), 1); // stories depend on this event
    EXPECT_TRUE(GameCoreFacade::Level.IsAllMonsterCleared());
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    creatures->CreateMonster(1, 201, {5, 0, 5}, FPQuaternion::Identity); // not from a wave
    // A monster counts no matter where it came from, even though the status was already Cleared.
    EXPECT_FALSE(GameCoreFacade::Level.IsAllMonsterCleared());
    creatures->KillAllMonsters();
    // Holds at once, without another frame.
    EXPECT_TRUE(GameCoreFacade::Level.IsAllMonsterCleared());
}

// Fractions are rounded down, and the last monster drops the remainder. Challenges would pay more.
TEST(Level, MonstersShareTheSilverOfTheirRoom) {
    UseBattleSample();
    // The replaced first room makes the fight independent of the generated layout.
    PlayedRun run(3, {.playerCount = 2, .fightType = FightType::Pve, .firstRoomID = 101});
    const int32_t silver = run.level->room->GetSumSilver();
    ASSERT_GT(silver, 0);
    // Prepare treats all players alike, so the first one's amount is valid for both.
    const int32_t before = run.battle.run->Players[0]->Inventory.GetToken(Token::Silver);
    run.ClearRoom();
    // Each player gets the full sum; it isn't divided between them.
    for (const Ref<RGPlayer>& player : run.battle.run->Players)
        EXPECT_EQ(player->Inventory.GetToken(Token::Silver), before + silver);
}

// The developer commands for changing floors.
TEST(Level, IsCrossedByCommands) {
    UseBattleSample();
    // Returns whether the command was accepted. There must be no tips in either case, so a refused
    // command is silent.
    const auto order = [](std::string_view command, std::vector<Value> arguments = {}) {
        std::vector<std::string> tips;
        const bool isKnown = GameCommand::HandleCommand(command, arguments, &tips);
        EXPECT_THAT(tips, testing::IsEmpty());
        return isKnown;
    };
    PlayedRun run(1);
    const int32_t last = static_cast<int32_t>(run.mode->FloorList.size()) - 1;
    const auto floorAfter = [&](std::string_view command) {
        EXPECT_TRUE(order(command));
        // The command only orders the change; the new floor is there after these frames.
        run.battle.Run(2);
        return run.level->room->location.mainPathFloorIndex;
    };
    // On the first floor, going back is accepted but leads nowhere.
    EXPECT_EQ(floorAfter("key.cf1"), 0);
    EXPECT_EQ(floorAfter("key.f7"), last);
    EXPECT_EQ(floorAfter("key.cf1"), last - 1);
    // Players count floors from 1, so 2 means index 1. The number is passed as a float.
    EXPECT_TRUE(order("jumpTo", {2.0f}));
    run.battle.Run(2);
    EXPECT_EQ(run.level->room->location.mainPathFloorIndex, 1);
    EXPECT_EQ(floorAfter("key.cf7"), last - 1);
    const size_t relics = run.Hero()->client->Relics.size();
    EXPECT_TRUE(order("attachRelic", {11.0f, 2.0f}));
    EXPECT_EQ(run.Hero()->client->Relics.size(), relics + 1);

    PlayedRun endless(1, {.infiniteModeID = 1});
    // Unlike in the run above, the command is refused on the first floor of an endless run.
    EXPECT_FALSE(order("key.cf1"));
    EXPECT_TRUE(order("jumpTo", {9.0f}));
    endless.battle.Run(2);
    // Floor numbers of an endless run count from 1 as well, so here the argument and the result
    // are equal.
    EXPECT_EQ(endless.level->room->GetInfiniteFloor(), 9);
    EXPECT_TRUE(order("key.cf1"));
    endless.battle.Run(2);
    EXPECT_EQ(endless.level->room->GetInfiniteFloor(), 8);
}

// A room with two layouts. Its waves start when a player comes close, or after a time limit.
TEST(Level, WavesOfSomeRoomsComeWhenTheirTimeIsUp) {
    UseBattleSample();
    PlayedRun run(2, {.firstRoomID = 7});
    const auto monsters = [] { return GameSystemManager::Get<CreatureSubSystem>()->MonsterCreatures().Count(); };
    ASSERT_EQ(run.level->room->spawn->waves.size(), 3u);
    // The first wave waits for a player to come close. Without this move it could start during the
    // next 90 frames, and the check for 0 monsters would fail.
    run.Hero()->transform->SetPosition({6, 0, 3}); // away from the middle, where players start
    run.battle.Run(90);
    ASSERT_EQ(GameEnvironment::Status(), GameStatus::Battle);
    EXPECT_EQ(monsters(), 0);
    // Brings the hero to where he sets off the first wave; the later ones come by their time
    // limit.
    run.level->room->SetAtGatePos(run.Hero()->transform, false);
    // The checks take place 30, 780 and 1530 frames after the hero was moved, so a new wave must
    // arrive within each 25 seconds.
    for (int32_t wave = 1, before = 0; wave <= 3; wave++) {
        run.battle.Run(30);
        EXPECT_EQ(run.level->room->roomSpawning->waveIndex, wave);
        // before gets the new count while the old one is compared. As nobody dies, the number has
        // to grow with each wave.
        EXPECT_GT(monsters(), std::exchange(before, monsters()));
        // Repeated in each turn because the monsters of the new wave have to be stopped too.
        GameSystemManager::Get<CreatureSubSystem>()->EnableAllBehaviors(false); // so that no monster is killed
        run.battle.Run(30 * 24);
    }
}

// Displayed floor numbers and their locations.
TEST(Level, FloorsOfAnEndlessNightAreNumbered) {
    UseBattleSample();
    PlayedRun run(2, {.infiniteModeID = 1});
    const Room& room = *run.level->room;
    const auto floors = static_cast<int32_t>(run.mode->FloorList.size());
    int32_t number = 0;
    // Follows the path through all cycles before the seventh and checks the conversion in both
    // directions, so each number belongs to exactly one location.
    for (RoomTopologyLocation at = RoomTopologyLocation::Default; at.Cycle < 7;
         at = run.mode->FindNextLocation(at, run.level->InfiniteModeDef)) {
        number++;
        ASSERT_EQ(room.GetInfiniteFloorByLocation(at), number) << ToText(at);
        ASSERT_EQ(room.GetLocationByInfiniteFloor(number), at);
    }
    EXPECT_LT(number, 6 * floors); // each loop omits some rooms
    EXPECT_GT(number, 3 * floors);
    const RoomTopologyLocation last = room.GetMaxInfiniteFloorLocation();
    // The numbering has an upper end, and the mode must agree that no floor follows it.
    EXPECT_EQ(last.Cycle, 99);
    EXPECT_TRUE(run.mode->IsLastFloorInCertainPath(last, run.level->InfiniteModeDef));

    // Also for a player who dies in a rift.
    const auto& list = run.mode->FloorList;
    const auto entrance = std::ranges::find_if(list, [](const Ref<Floor>& floor) { return !floor->RiftList.empty(); });
    const auto index = static_cast<int32_t>(entrance - list.begin());
    // The floor of the main path from which the rift starts. Floors inside the rift have no
    // numbers of their own, so a death on either of them is recorded with this one.
    const int32_t reached = room.GetInfiniteFloorByLocation({3, index, 0, 0});
    for (const int32_t riftFloor : {0, 1}) {
        run.level->EnterFloor({3, index, (*entrance)->RiftList[0], riftFloor}, false);
        run.battle.Run(5);
        EXPECT_EQ(GameArchive::GenArchive(BreakPointType::Dead)->Basic.InfiniteModeFloor, reached) << riftFloor;
    }
}

// Two rifts start from the same floor; entering one closes the other.
TEST(Level, OneOfTwoRiftsIsTaken) {
    UseBattleSample();
    PlayedRun run(3);
    const auto& floors = run.mode->FloorList;
    // The layout depends on the seed, so the floor with two rifts has to be searched for.
    const auto fork = std::ranges::find_if(floors, [](const Ref<Floor>& floor) { return floor->RiftList.size() == 2; });
    ASSERT_NE(fork, floors.end());
    const auto index = static_cast<int32_t>(fork - floors.begin());
    const auto states = [&] {
        std::vector<PortalState> list;
        for (const Ref<Portal>& portal : run.level->room->Portals()) list.push_back(portal->state);
        return list;
    };
    using enum PortalState;
    const auto enter = [&](int32_t portal) {
        // integer0 is the index of the portal in the room, not the id of the rift behind it.
        run.battle.Input(GameInputType::ConfirmRiftInteraction, {.integer0 = portal});
        run.battle.Run(1);
        // The confirmation only tells the client where to go. As battle.Run loads no rooms, this
        // call has to follow.
        run.EnterNextRoom();
        run.battle.Run(5);
    };
    run.level->EnterFloor({1, index, 0, 0}, false);
    run.battle.Run(5);
    // Portals are there from the start, but stay shut until the room is cleared and the gate has
    // been requested.
    EXPECT_EQ(states(), (std::vector{NotOpened, NotOpened}));
    run.ClearRoom();
    run.battle.Input(GameInputType::TryShowingGate);
    run.battle.Run(1);
    EXPECT_EQ(states(), (std::vector{Open, Open}));
    enter(0);
    // The third number is the rift and the fourth the floor in it, so this is the first floor of
    // rift 3.
    EXPECT_EQ(run.level->room->location, (RoomTopologyLocation{1, index, 3, 0}));
    run.ClearRoom();
    run.battle.Input(GameInputType::TryShowingGate);
    run.battle.Run(1);
    // A room inside the rift has a single portal, and it leads back to the floor where the rift
    // began.
    EXPECT_EQ(states(), std::vector{Open});
    enter(0);
    EXPECT_EQ(run.level->room->location, (RoomTopologyLocation{1, index, 0, 0}));
    // The floor isn't fought again: its gate shows without a request, and neither rift can be
    // entered a second time.
    EXPECT_EQ(states(), (std::vector{Close, Close}));
    EXPECT_TRUE(run.level->room->IsGateShowing());

    // The other rift would end the level.
    run.level->EnterFloor({1, index, 4, 1}, false);
    run.ClearRoom();
    EXPECT_TRUE(run.client->passed);
}

// Every client asks for the gate when it is ready, and any of them may be late or hostile.
TEST(Level, RepeatedRequestsDontHoldTheGateUp) {
    UseBattleSample();
    PlayedRun run(2, {.playerCount = 2, .fightType = FightType::Pve});
    engine::Settings& settings = engine::Settings::Instance();
    // The settings outlive this test, so the old delay has to be restored, also when an assertion
    // returns early. It is copied into the lambda before the next line changes it.
    const Subscription restoring([&settings, delay = settings.GateDelayTime] { settings.GateDelayTime = delay; });
    settings.GateDelayTime = 1;
    run.ClearRoom();
    int doors = 0;
    for (int i = 0; i < 90; i++) {
        // The players are put back in every frame, so that they can't leave the gate while it
        // waits.
        for (const int32_t player : {0, 1})
            run.level->room->SetAtGatePos(
                GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(player)->transform, true);
        // If a repeated request started the delay anew, the gate would never open during this
        // loop.
        run.battle.Input(GameInputType::TryShowingGate);
        run.battle.Input(GameInputType::UpdateQuestProgress, {.integer0 = i % 2});
        run.battle.Run(1);
        // Taking the value out in each frame counts every report of an opened door, so a second
        // one would be noticed.
        doors += std::exchange(run.client->next, std::nullopt).has_value();
    }
    // Fails with 0 if the requests hold the gate up and with more if the door is reported
    // repeatedly.
    EXPECT_EQ(doors, 1);
}

TEST(Level, APortalAsksOnlyThePlayerWhoStandsOnIt) {
    UseBattleSample();
    PlayedRun run(3, {.playerCount = 2, .fightType = FightType::Pve});
    const auto& floors = run.mode->FloorList;
    const auto fork = std::ranges::find_if(floors, [](const Ref<Floor>& floor) { return floor->RiftList.size() == 2; });
    ASSERT_NE(fork, floors.end());
    run.level->EnterFloor({1, static_cast<int32_t>(fork - floors.begin()), 0, 0}, false);
    run.battle.Run(5);
    run.ClearRoom();
    run.battle.Input(GameInputType::TryShowingGate);
    run.battle.Run(2);
    ASSERT_EQ(run.level->room->Portals()[0]->state, PortalState::Open) << run.Describe();
    const FPVector3 portal = run.level->room->Portals()[0]->transform->Position();
    const auto prompts = [&](int32_t playerIndex, FP distance) {
        const int before = run.battle.client->Count("OpenRiftInteractionUI");
        const auto player = GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(playerIndex);
        // Moves the player along one axis only, so distance is exactly the distance from the
        // portal's center.
        player->transform->SetPosition(portal - FPVector3(0, 0, distance));
        run.battle.Run(5);
        // The difference shows how many prompts came within 5 frames. One means that standing
        // there doesn't repeat it.
        return run.battle.client->Count("OpenRiftInteractionUI") - before;
    };
    // The local player is number 0. Player 1 stays on the portal during the next two checks, which
    // must not cause a prompt either.
    EXPECT_EQ(prompts(1, 0), 0);
    // The edge lies between 1.3 and 1.5.
    EXPECT_EQ(prompts(0, 1.5), 0);
    EXPECT_EQ(prompts(0, 1.3), 1); // already at its edge
}

TEST(Level, AChallengesMonstersKeepTheirPaceInARoomWithoutStartCost) {
    UseBattleSample();
    // Declared before the run so that it is destroyed after it: the room keeps a pointer to this
    // copy from floorDef on.
    FloorDefine floor;
    PlayedRun run(1);
    run.battle.Run(90); // the room's own wave has appeared
    floor = *run.level->room->floorDef;
    // Has to be 0 while the event is constructed, because that is when the interval is derived
    // from the floor's costs.
    floor.StartCost = 0;
    floor.CostSum = 1000;
    run.level->room->floorDef = &floor;
    RoomMonsterEventDefine define = *ConfigData().GetRoomMonsterEventByID(1);
    define.RefreshGap = 5;
    // High enough that the monsters already in the room don't hold new ones back.
    define.MonsterNumLimit = 1000;
    const Ref<RoomChallenge> challenge = Make<RoomChallenge>(*ConfigData().GetRoomChallengeByID(1));
    const Ref<RoomChallengeMonsterEvent> event = Make<RoomChallengeMonsterEvent>(*challenge, define, 0, 0);
    floor.StartCost = 1; // the interval has been set; groups with no cost would be empty

    std::vector<int32_t> secondsOfArrivals;
    for (int32_t second = 1; second <= 6; second++) {
        const auto count = [] { return GameSystemManager::Get<CreatureSubSystem>()->MonsterCreatures().Count(); };
        const auto before = count();
        // The event's clock is moved on by a whole second by hand, while the battle runs just two
        // frames for the monsters to appear.
        event->Run(1);
        run.battle.Run(2);
        if (count() > before) secondsOfArrivals.push_back(second);
    }
    // The first group comes at once and the second in the fifth second. An interval spoilt by the
    // zero cost would show as other seconds.
    EXPECT_THAT(secondsOfArrivals, testing::ElementsAre(1, 5));
}

// Challenges take effect from the first room on.
TEST(Level, ChallengesChangeWhoComesAndWhatOneHas) {
    UseBattleSample();
    const auto start = [](std::vector<ChallengeProto> challenges) {
        // prepare is called in the constructor, before the layout is generated and the level
        // loaded, so the first room is already affected. It refers to the parameter, which is
        // still alive then.
        return std::make_unique<PlayedRun>(2, PlayedRun::Options{.prepare = [&](RGPlayer&) {
                                               RGDataManager::Instance().RGData->Challenges = challenges;
                                           }});
    };
    const auto first = [](PlayedRun& run) {
        run.battle.Run(90);
        // 90 frames are enough for the first wave, so there is a monster to look at.
        return (*GameSystemManager::Get<CreatureSubSystem>()->MonsterCreatures().begin())->externalCfg->ID;
    };
    EXPECT_EQ(first(*start({})), 201);
    // Each pair is a challenge and its level. Together they must change the first monster from 201
    // to 204, give the player one relic and switch on a mode of play.
    const auto run = start({{7, 1}, {8, 1}, {11, 1}});
    EXPECT_EQ(first(*run), 204);
    EXPECT_EQ(run->battle.run->Players[0]->Relics.size(), 1u);
    EXPECT_TRUE(GameCoreFacade::Racing.HasModeEnabled(Gameplay::Cycle));
}

} // namespace
} // namespace battle
