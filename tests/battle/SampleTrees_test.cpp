// The behaviour trees of the sample world: how creatures fight, and the story.
#include "battle/PlayedRun.h"
#include "battle/TestRoom.h"

#include "battle/ai/StorySubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/FriendCreature.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/RoomDefine.h"
#include "engine/core/Transform.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

namespace battle {
namespace {

// Lets behaviour trees steer monsters, bosses, heroes and a story, and checks what comes of it
// within a limited time. Each test of the fixture gets a new room, and RunUntil moves it on frame
// by frame, 30 to the second. Where only the opponent's behaviour counts, the hero's own tree is
// switched off. The last test does without the fixture and plays complete runs.
class SampleTreesAtWork : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    // Runs until the condition is true, or for this many seconds.
    template <class Test>
    bool RunUntil(Test&& test, int32_t seconds) {
        for (int32_t frame = 0; frame < seconds * 30; frame++) {
            if (test()) return true;
            room.battle.Run(1);
        }
        // The condition is tested before each frame and once more after the last: 20 seconds mean
        // 600 frames and up to 601 tests. Some conditions also heal a creature or take a
        // measurement, and rely on being called this often.
        return test();
    }

    TestRoom room;
};

TEST_F(SampleTreesAtWork, MakeEveryMonsterComeAndStrike) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    // The hero stays where it is, so it is the monster that has to close the gap of 10.
    hero.EnableBehaviorTree(false);
    room.creatures->EnableMonsterBehaviors(true);
    // The minimum and maximum distance that each one approaches to.
    struct Case {
        int32_t roleID;
        FP least, most;
    };
    for (const auto& [roleID, least, most] :
         {Case{201, 0, 3}, Case{202, 3, 7}, Case{203, 0, 5}, Case{204, 0, 2}, Case{205, 0, 3}, Case{206, 9, 11},
          Case{212, 3, 7}, Case{213, 0, 3}, Case{214, 0, 3}, Case{301, 0, 5}, Case{302, 0, 9}, Case{303, 0, 9}}) {
        // All cases share one hero. Without its full life back, a wound from the case before would
        // count as a strike at once.
        hero.transform->SetPosition({6, 0, 4});
        hero.SetCurHP(hero.BaseProperty()->RealMaxHP(), false);
        MonsterCreature& monster = room.Monster(roleID, {6, 14});
        // More than the distance at the start, so the first measurement replaces it.
        FP nearest = 99;
        const bool hasStruck = RunUntil(
            [&] {
                monster.SetCurHP(monster.BaseProperty()->RealMaxHP(), false); // the hero fights back
                // Measured before the test for a strike, so the frame of the hit is included.
                nearest = Min(nearest, Distance(monster.transform->Position(), hero.transform->Position()));
                return hero.LifeRate() < 1;
            },
            20);
        EXPECT_TRUE(hasStruck) << roleID;
        // The lower bound keeps shooters at a distance: 206 starts 10 away and must strike without
        // coming nearer than 9, while 202 has to come within 7 but not within 3.
        EXPECT_GE(nearest, least) << roleID;
        EXPECT_LE(nearest, most) << roleID;
        room.creatures->DestroyCreature(&monster, true);
        room.battle.Run(150); // projectiles may still be in flight
    }
}

// The trees for idle players and for computer players.
TEST_F(SampleTreesAtWork, LetEveryHeroWin) {
    room.battle.run->Players[0]->InitHeros({SampleHero(1), SampleHero(2), SampleHero(3)});
    struct Case {
        int32_t heroID;
        const char* tree;
    };
    for (const auto& [heroID, tree] :
         {Case{1, "HeroDagger"}, Case{1, "AutoDagger"}, Case{2, "HeroBow"}, Case{2, "HeroCrossbow"}, Case{2, "AutoBow"},
          Case{2, "AutoCrossbow"}, Case{3, "HeroHeavy"}, Case{3, "AutoHeavy"}}) {
        PlayerCreature& hero = room.Hero(heroID, {6, 4});
        hero.AssembleAI(tree);
        std::vector<Ref<MonsterCreature>> monsters;
        // The last digit spreads the three out: 201 stands at x = 2, 203 at 6 and 214 at 8.
        for (const int32_t roleID : {201, 203, 214})
            monsters.emplace_back(&room.Monster(roleID, {roleID % 10 * 2, 12}));
        room.creatures->EnableMonsterBehaviors(true);
        const auto areDead = [&] { return std::ranges::all_of(monsters, &MonsterCreature::IsDead); };
        EXPECT_TRUE(RunUntil(areDead, 30)) << tree;
        EXPECT_GT(hero.LifeRate(), 0.5) << tree;
        // Makes room for the hero of the next case, which starts at the same place.
        room.creatures->DestroyCreature(&hero, true);
    }
}

TEST_F(SampleTreesAtWork, ChangeABossWithItsLife) {
    room.Hero(1, {6, 4}).EnableBehaviorTree(false);
    room.creatures->EnableMonsterBehaviors(true);
    MonsterCreature& armchair = room.Monster(301, {6, 14});
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    const auto isFurious = [&] { return buffs->HasBuff(&armchair, 51); };
    // The armchair itself counts as one, so a second opponent is its help.
    const auto hasHelp = [&] { return room.creatures->ActiveOppsiteCount() > 1; };
    // At full life neither change may come within 10 seconds. Otherwise the check after the loss
    // of life would prove nothing.
    EXPECT_FALSE(RunUntil([&] { return isFurious() || hasHelp(); }, 10));
    armchair.SetCurHP(armchair.BaseProperty()->RealMaxHP() * 0.3, false);
    EXPECT_TRUE(RunUntil([&] { return isFurious() && hasHelp(); }, 10));
}

// A companion must not keep a boss busy while its hero stands at the other end of the room.
TEST_F(SampleTreesAtWork, LetBossesGoForTheHero) {
    constexpr int32_t Sturdy = 80; // the guard's level
    PlayerCreature& hero = room.Hero(2, {6, 4});
    hero.EnableBehaviorTree(false);
    for (const int32_t roleID : {301, 302, 303, 305, 306, 307, 308, 309}) {
        // The guard stands 3 behind the boss and the hero 14 in front of it, so a boss that simply
        // took the nearest target would turn the wrong way.
        const Ref<FriendCreature> guard =
            room.creatures->CreateFriend(Sturdy, 31, {6, 0, 21}, FPQuaternion::Identity, false, {}, false).Get();
        guard->EnableBehaviorTree(false);
        const Ref<MonsterCreature> boss = &room.Monster(roleID, {6, 18});
        room.creatures->EnableMonsterBehaviors(true);
        const auto hasCome = [&] {
            // Heals the hero before each frame so that it lasts until the boss arrives.
            hero.SetCurHP(hero.BaseProperty()->RealMaxHP(), false);
            // Less than 6 means that the boss has come at least 8 of the 14 towards the hero.
            return Distance(boss->transform->Position(), hero.transform->Position()) < 6;
        };
        EXPECT_TRUE(RunUntil(hasCome, 20)) << roleID;
        room.creatures->DestroyCreature(guard, true);
        // Kills all monsters and not just the boss, since a boss such as 301 can bring helpers.
        room.creatures->KillAllMonsters();
        room.battle.Run(150); // what it has thrown may still be in flight
    }
}

TEST_F(SampleTreesAtWork, TellAHerosStoryAndGiveTheBattleBack) {
    PlayerCreature& hero = room.Hero(2, {6, 4});
    hero.AssembleAI("AutoBow");
    // The room's definition is replaced before RoomLoading is sent, so that handlers of that
    // message find room 41.
    GameSystemManager::Get<LevelSubSystem>()->room->extRoomDef = ConfigData().GetRoomByID(41);
    const Ref<Room> place = GameSystemManager::Get<LevelSubSystem>()->room;
    GameSystemManager::SendMessage(GameEventDef::RoomLoading, place.Get(), false, false);
    GameEnvironment::SetStatus(GameStatus::StartEvent);
    GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::AfterEnterRoom, 0);

    // The player reads everything and selects the second answer.
    const auto& client = room.battle.client;
    const Maybe<StorySubSystem> stories = GameSystemManager::Get<StorySubSystem>();
    std::vector<int32_t> said;
    std::map<InputType, bool> inputs;
    // Gives up after 20 seconds; the check of AreAllTreesDone below tells this apart from a real
    // end.
    for (int32_t frame = 0; frame < 600 && !stories->AreAllTreesDone(); frame++) {
        room.battle.Run(1);
        // Plays the part of the user interface: answers each request of this frame with an input
        // for the next one.
        for (const Call& call : client->Calls()) {
            if (call.operation == "ShowNarrationUI") {
                std::ranges::copy(call.Get<std::vector<int32_t>>(0), std::back_inserter(said));
                room.battle.Input(GameInputType::NarrationEnd);
            } else if (call.operation == "ShowDialogSentence") {
                said.push_back(call.Get<int32_t>(2));
                room.battle.Input(GameInputType::DialogSentenceEnd);
            } else if (call.operation == "ShowChoice") {
                // Answers are counted from 0, so 1 is the second.
                room.battle.Input(GameInputType::StoryChoice, {.integer0 = 1});
            } else if (call.operation == "EnableInput") {
                // A later call overwrites an earlier one, so what remains is the final state of
                // each input.
                inputs[call.Get<InputType>(0)] = call.Get<bool>(1);
            }
        }
        // Without this, the next frame would answer the same requests again and add their texts
        // twice.
        client->Clear();
        // The hero's tree is still assembled and would move it in a fight, so standing still shows
        // that the story holds it back.
        if (GameEnvironment::Status() == GameStatus::Story) {
            EXPECT_LT(Distance(hero.transform->Position(), {6, 0, 4}), 0.5) << "it listens";
        }
    }
    EXPECT_EQ(said, (std::vector<int32_t>{303, 304, 0, 307, 311, 0})); // a symbol and a face have no text
    EXPECT_TRUE(stories->AreAllTreesDone());
    EXPECT_NE(GameEnvironment::Status(), GameStatus::Story);
    // Whatever the story has switched off must be on again at its end.
    for (const auto& [input, isEnabled] : inputs) EXPECT_TRUE(isEnabled) << EnumName(input);
    EXPECT_FALSE(inputs.empty());
}

// Through fights, stories, keepers and bosses with several forms.
TEST(SampleTrees, PlayARunFromItsBeginningToItsEnd) {
    UseBattleSample();
    struct Case {
        int32_t levelID, heroID;
        const char* tree;
    };
    for (const auto& [levelID, heroID, tree] :
         {Case{1, 1, "AutoDagger"}, Case{3, 3, "AutoHeavy"}, Case{42, 2, "AutoBow"}}) {
        PlayedRun run(levelID, {.heroLevel = 1, .heroes = {heroID}});
        EXPECT_TRUE(run.PlayBy(tree, 900)) << tree;
        // The index counts from 0, so it is one less than the number of floors only on the last
        // floor.
        EXPECT_EQ(run.level->room->location.mainPathFloorIndex + 1, static_cast<int32_t>(run.mode->FloorList.size()));
        EXPECT_TRUE(run.Hero() && !run.Hero()->IsDead());
    }
}

} // namespace
} // namespace battle
