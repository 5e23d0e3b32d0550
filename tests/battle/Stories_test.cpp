// The stories of a room: when they start, and when the battle waits for them.
#include "battle/PlayedRun.h"
#include "battle/TestBattle.h"
#include "battle/TestTrees.h"
#include "config/Sample.h"

#include "battle/ai/StorySubSystem.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/shell/GameEnvironment.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/RoomDefine.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// Runs the stories of single rooms with just the level, creature and story systems. A test enters
// a room of the table below, reports a point of its timeline, runs some frames and compares the
// sounds heard. `trees` is declared before `battle` and so outlives it. `scope` comes last and is
// destroyed first, while `events`, into which its handlers write, still exists.
class Stories : public testing::Test {
protected:
    static void SetUpTestSuite() {
        // Room 2 has two stories at one point, told apart by their parameter: argument 2 plays
        // "second" and not "first". Room 3 names a tree that the fixture doesn't supply, room 5
        // names none, and the global tree "nowhere" has no text either. Room 6 mixes parameters 0
        // and -1.
        config::UseTables({
            {"Global", R"({"StoryAfterEnterRoom_1": "opening", "StoryAfterEnterRoom_2": "closing",
                           "StoryAfterRoomCleaned_1": "nowhere"})"},
            {"Room", R"([{"ID": 1, "StoryTimeline": ["AfterEnterRoom"], "StoryTimelineParam": [0],
                          "StoryBehaviorTree": ["main"]},
                         {"ID": 2, "StoryTimeline": ["BeforeWaveSpawn", "BeforeWaveSpawn"],
                          "StoryTimelineParam": [1, 2], "StoryBehaviorTree": ["first", "second"]},
                         {"ID": 3, "StoryTimeline": ["AfterRoomCleaned"], "StoryTimelineParam": [0],
                          "StoryBehaviorTree": ["missing"]},
                         {"ID": 4, "StoryTimeline": ["AfterEnterRoom"], "StoryTimelineParam": [-1],
                          "StoryBehaviorTree": ["main"], "StoryHeroID": [7]},
                         {"ID": 5, "StoryTimeline": ["AfterRoomCleaned"]},
                         {"ID": 6, "StoryTimeline": ["AfterEnterRoom", "AfterEnterRoom"],
                          "StoryTimelineParam": [0, -1], "StoryBehaviorTree": ["main", "first"]}])"},
        });
    }

    // The trees log their steps as sounds.
    Stories() {
        // Each tree plays its own name first and then waits 0.1 seconds, which is three logic
        // frames. The order of the sounds is thus the order in which the trees started.
        for (const char* name : {"opening", "main", "closing", "first", "second"})
            trees[name] =
                std::string("Sequence\n    PlaySound SoundName=") + name + "\n    Wait Seconds=0.1\n    End\n";
        // The handler takes any arguments, so that one helper serves messages with different
        // signatures. It keeps only the pointer `text`, which is fine for the literals passed
        // here.
        const auto note = [&](const auto& message, const char* text) {
            scope.Add(GameSystemManager::Subscribe(message, [this, text](auto...) { events.push_back(text); }));
        };
        note(GameEventDef::BeforeMainStoryBegin, "begin");
        note(GameEventDef::BeforeMainStoryEnd, "end");
        note(GameEventDef::StoryEnd, "over");
    }

    // Builds a bare room from its table record, without a generated level. The level system holds
    // the new room before RoomLoading is sent, so that a listener that asks for the current room
    // finds this one and not the last.
    void Enter(int32_t roomID) {
        const Ref<Room> room = Make<Room>();
        room->extRoomDef = ConfigData().GetRoomByID(roomID);
        room->map = Make<GridMap2D>(13, 24);
        GameSystemManager::Get<LevelSubSystem>()->room = room;
        // The tests need a status other than Story here, to see the change into Story and out of
        // it again.
        GameEnvironment::SetStatus(GameStatus::StartEvent);
        GameSystemManager::SendMessage(GameEventDef::RoomLoading, room, false, false);
    }
    // For BeforeWaveSpawn the argument is matched with the story's parameter. The message takes
    // effect before this returns: tests read the status Story straight afterwards, without a frame
    // in between.
    static void Reach(RoomTimeline point, int32_t argument = 0) {
        GameSystemManager::SendMessage(GameEventDef::StoryEvent, point, argument);
    }
    // Returns the sounds since the last call, each followed by a space. It empties the whole log
    // of the client, so later counts of other calls also start from here.
    std::string Heard() {
        std::string sounds;
        for (const Call& call : battle.client->Calls())
            if (call.operation == "PlaySound") sounds += call.Get<std::string>(0) + " ";
        battle.client->Clear();
        return sounds;
    }

    TestTrees trees;
    TestBattle battle{
        {GameSystem<LevelSubSystem>(400), GameSystem<CreatureSubSystem>(10000), GameSystem<StorySubSystem>(14000)}};
    // Initialised after `battle`, whose constructor launches the systems; declared earlier, it
    // would look them up too soon.
    const Maybe<StorySubSystem> stories = GameSystemManager::Get<StorySubSystem>();
    std::vector<std::string> events;
    OwnerScope scope;
};

TEST_F(Stories, PlayBetweenTheTreesOfAllRooms) {
    Enter(1);
    Reach(RoomTimeline::AfterEnterRoom);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Story);
    EXPECT_FALSE(stories->AreAllTreesDone());
    battle.Run(60);
    // The global trees _1 and _2 for AfterEnterRoom enclose the room's own tree.
    EXPECT_EQ(Heard(), "opening main closing ");
    EXPECT_EQ(events, (std::vector<std::string>{"begin", "end", "over"}));
    EXPECT_TRUE(stories->AreAllTreesDone());
    EXPECT_NE(GameEnvironment::Status(), GameStatus::Story);

    // Each story plays once, until the room is entered again.
    Reach(RoomTimeline::AfterInitNPCSpawned);
    battle.Run(10);
    EXPECT_EQ(Heard(), "");
    // Reporting the point again starts over from the opening tree. Four frames let it begin, but
    // are too few for "main" to follow.
    Reach(RoomTimeline::AfterEnterRoom);
    battle.Run(4);
    EXPECT_EQ(Heard(), "opening ");
}

// The closing tree re-enables the player's controls.
TEST_F(Stories, AreClosedWhateverElseHappens) {
    Enter(6);
    Reach(RoomTimeline::AfterEnterRoom);
    battle.Run(60);
    // Both stories of room 6 belong to the same point. The one with parameter -1, "first", plays
    // before "main" with 0, although the table lists it second, and the global pair is heard once
    // around both.
    EXPECT_EQ(Heard(), "opening first main closing ");

    Enter(1);
    Reach(RoomTimeline::AfterEnterRoom);
    // This second point arrives while the stories of the first are still playing. They must
    // neither be cut short nor start again, and the closing tree must still come.
    Reach(RoomTimeline::AfterWaveSpawn);
    battle.Run(60);
    EXPECT_EQ(Heard(), "opening main closing ");
}

TEST_F(Stories, OfAWavePlayBesideTheBattle) {
    Enter(2);
    GameEnvironment::SetStatus(GameStatus::Battle);
    Reach(RoomTimeline::BeforeWaveSpawn, 2);
    // Reaching the same wave twice plays its story once. No global trees are heard around it, and
    // the status stays Battle throughout.
    Reach(RoomTimeline::BeforeWaveSpawn, 2);
    battle.Run(20);
    EXPECT_EQ(Heard(), "second ");
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Battle);
    EXPECT_TRUE(stories->AreAllTreesDone());
}

TEST_F(Stories, ThatAreMissingHoldNobodyUp) {
    for (const int32_t roomID : {3, 5}) {
        Enter(roomID);
        // Room 5 also has a boss whose death is to be shown, so that this wait is covered with no
        // story behind it.
        GameSystemManager::Get<LevelSubSystem>()->room->playBossDead = roomID == 5;
        Reach(RoomTimeline::AfterRoomCleaned);
        EXPECT_EQ(GameEnvironment::Status(), GameStatus::Story);
        // The status becomes Story even when there is nothing to play, and has to be left without
        // help within these three seconds.
        battle.Run(90);
        EXPECT_EQ(events.back(), "over");
        EXPECT_NE(GameEnvironment::Status(), GameStatus::Story);
        events.clear();
    }
}

TEST_F(Stories, WaitForTheDeathOfABossToBeShown) {
    Enter(3);
    // Gives room 3 the tree that it names. Trees are looked up late enough for a text that is set
    // after Enter.
    trees["missing"] = trees["main"];
    GameSystemManager::Get<LevelSubSystem>()->room->playBossDead = true;
    Reach(RoomTimeline::AfterRoomCleaned);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Story);
    EXPECT_FALSE(stories->AreAllTreesDone());
    // The story counts as not done while it waits. It is silent for 70 frames and heard by frame
    // 100, so the wait ends somewhere between them.
    battle.Run(70);
    EXPECT_EQ(Heard(), "");
    battle.Run(30);
    EXPECT_EQ(Heard(), "main ");

    // Leaving the room ends its story.
    Enter(3);
    GameSystemManager::Get<LevelSubSystem>()->room->playBossDead = true;
    Reach(RoomTimeline::AfterRoomCleaned);
    Enter(1);
    // As seen above, 100 frames would be enough for the waiting story to be heard, so silence
    // means that it was dropped with its room.
    battle.Run(100);
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(stories->AreAllTreesDone());
}

TEST_F(Stories, AreForTheHeroesThatTheyNameAndEndWithThem) {
    Enter(4);
    const Ref<HeroProto> hero = Make<HeroProto>();
    battle.run->Players[0]->CurrentHero = hero;
    Reach(RoomTimeline::AfterEnterRoom);
    battle.Run(4);
    EXPECT_EQ(Heard(), "");

    // Changes the hero in place, as CurrentHero refers to the same object. The story of room 4
    // names hero 7, so it played nothing before and plays now. Its parameter is -1, and the global
    // opening tree isn't heard.
    hero->HeroID = 7;
    Reach(RoomTimeline::AfterEnterRoom);
    battle.Run(4);
    EXPECT_EQ(Heard(), "main ");
    hero->HeroID = 8;
    // The ID changes before the message is sent, so that its handlers already see a hero whom the
    // story doesn't name.
    GameSystemManager::SendMessage(GameEventDef::PlayerRoleSwitch, nullptr);
    EXPECT_TRUE(stories->AreAllTreesDone());
    // Counts from the last Heard(), which emptied the log.
    EXPECT_EQ(battle.client->Count("CloseAllUI"), 1);
}

TEST_F(Stories, HearWhatThePlayerAnswers) {
    // The dialog holds the sequence until its sentence is ended, and only then is the choice
    // shown. The Selector plays "no" unless the answer was option 1.
    trees["main"] = R"(
Sequence
    ActorDialog LocalizerID=5
    WaitChoice Option1=11 Option3=13
    Selector
        Sequence
            IsChoice Option=1
            PlaySound SoundName=yes
        PlaySound SoundName=no
    End
)";
    Enter(4);
    battle.run->Players[0]->CurrentHero = Make<HeroProto>();
    battle.run->Players[0]->CurrentHero->HeroID = 7;
    Reach(RoomTimeline::AfterEnterRoom);
    battle.Run(10);
    EXPECT_EQ(battle.client->Count("ShowDialogSentence"), 1);
    EXPECT_EQ(battle.client->Count("ShowChoice"), 0);
    battle.Input(GameInputType::DialogSentenceEnd);
    battle.Run(10);
    // Option2 is left out of the tree, and the list closes up: two entries, without a gap.
    EXPECT_EQ(battle.client->Last("ShowChoice")->Get<std::vector<int32_t>>(0), (std::vector<int32_t>{11, 13}));
    battle.Input(GameInputType::StoryChoice, {.integer0 = 1});
    battle.Run(4);
    EXPECT_EQ(Heard(), "yes ");
    EXPECT_TRUE(stories->AreAllTreesDone());
}

// Returns a room with a keeper before and after the fight, and stories at these points.
std::string RoomWith(const std::string& points, const std::string& parameters, const std::string& trees) {
    // The fragment ends with the brace that closes its event, which is opened where it is
    // inserted. Points and trees are pasted in as they are, so callers pass them already quoted
    // and separated by commas, with one parameter for each.
    const std::string keeper = R"("RoomEventType": ["Therapist"], "EventID": [1], "Weight": [1], "EventCounts": 1,
                                  "ClearEventPosX": 6, "ClearEventPosY": 6})";
    return R"({"ID": 991, "LayoutID": [1], "Landform": "PillowClearing", "AppearRace": ["Woods"], "RoomSize": "S",
               "RoomEvent": [{"EventTimingType": "StartEvent", )" +
           keeper + R"(, {"EventTimingType": "ClearEvent", )" + keeper + R"(], "StoryTimeline": [)" + points +
           R"(], "StoryTimelineParam": [)" + parameters + R"(], "StoryBehaviorTree": [)" + trees + "]}";
}

// Gives up after 4000 steps, so that a story that never returns the room fails the test instead of
// hanging it.
bool LeaveFirstRoom(PlayedRun& run) {
    for (int i = 0; i < 4000 && run.level->room->location.mainPathFloorIndex == 0; i++) run.Step();
    return run.level->room->location.mainPathFloorIndex != 0;
}

TEST(StoriesOfARun, GiveTheRoomBackAtEveryPoint) {
    UseBattleSample();
    TestTrees trees;
    trees["tale"] = "Sequence\n    Wait Seconds=1\n    CreateAttendant RoleID=32\n    End\n";
    trees["call"] = "Sequence\n    Wait Seconds=0.2\n    TriggerBattleStory\n    End\n";
    // Starts at 1, so the enum's value 0 isn't tried. For each point, "tale" plays there and
    // "call" at AfterWaveSpawn; when the point is AfterWaveSpawn itself, both share it.
    for (int32_t i = 1; i <= static_cast<int32_t>(RoomTimeline::BeforeDoorOpen); i++) {
        const std::string point(EnumName(static_cast<RoomTimeline>(i)));
        config::UseSampleWith(
            {{"Room", RoomWith('"' + point + R"(", "AfterWaveSpawn")", "0, 0", R"("tale", "call")")}});
        PlayedRun run(2, {.strength = 5, .firstRoomID = 991});
        EXPECT_TRUE(LeaveFirstRoom(run)) << point << " " << run.Describe();
        // Exactly one follower: the tale got past its wait of a second, and hired only once.
        EXPECT_EQ(run.battle.run->Players[0]->Npcs.size(), 1u) << point;
    }
    // Puts the sample tables back, so that later tests don't find room 991 in them.
    config::UseSample();
}

// A follower hired by a parallel story appears in the next room, and isn't created again when a later story ends.
TEST(StoriesOfARun, BringAFriendOnce) {
    UseBattleSample();
    TestTrees trees({{"tale", "End"}, {"hire", "Sequence\n    CreateAttendant RoleID=32\n    End\n"}});
    config::UseSampleWith({{"Room", RoomWith(R"("AfterEnterRoom", "BeforeDoorOpen")", "0, 0", R"("tale", "hire")")}});
    PlayedRun run(2, {.strength = 5, .firstRoomID = 991});
    ASSERT_TRUE(LeaveFirstRoom(run));
    run.level->EnterFloor({1, 0, 0, 0}, false);
    run.battle.Run(200);
    // A follower created a second time would make this three.
    EXPECT_EQ(GameSystemManager::Get<CreatureSubSystem>()->OwnSideCreatures0().Count(), 2);
    config::UseSample();
}

} // namespace
} // namespace battle
