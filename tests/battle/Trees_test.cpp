// The nodes of the battle's behaviour trees.
#include "battle/TestRoom.h"
#include "battle/TestTrees.h"

#include "battle/ai/BehaviorTreeManager.h"
#include "battle/ai/CreatureBehaviorTree.h"
#include "battle/ai/CreatureNavigator.h"
#include "battle/ai/GuideBehaviorTree.h"
#include "battle/ai/RoguelikeCreatureAgent.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/shell/GameEvents.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillArgument.h"
#include "config/enums/Attribute.h"
#include "config/enums/BeatCommand.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Transform.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace battle {
namespace {

// A monster with a custom tree in an empty room.
class Trees : public testing::Test {
protected:
    // Runs once for the whole suite, so a test that swaps the configs for its own has to load the
    // sample again before it returns. Otherwise the tests after it would read its tables.
    static void SetUpTestSuite() { UseBattleSample(); }
    void SetUp() override { room.creatures->EnableMonsterBehaviors(true); }

    // Starts the tree; its first step is within these frames.
    void Run(const std::string& text, int32_t frames = 2) {
        // The text is both the tree's name and its content, so a test can run several trees in a
        // row without naming them, and AssembleAI() finds each by its own text.
        trees[text] = text;
        monster.AssembleAI(text);
        room.battle.Run(frames);
    }
    // Runs these nodes as a story. Returns true if it ends within these frames.
    bool Tell(const std::string& nodes, int32_t frames = 2) {
        // The caller's first node gets its indentation here; further nodes must bring their own
        // four spaces. End is reached only when the nodes before it have succeeded, so false from
        // Tell() means that one of them failed or is still running.
        trees[nodes] = "Sequence\n    " + nodes + "\n    End\n";
        const Ref<Actor> stage = Make<Actor>();
        const Ref<GuideBehaviorTree> play = stage->AddComponent<GuideBehaviorTree>().Get();
        play->LoadBehavior(nodes, false);
        EXPECT_FALSE(play->HasDone()) << "no tree: " << nodes;
        // Goes frame by frame to stop right where the story ends. What a test checks next is then
        // not blurred by idle frames.
        for (int32_t i = 0; i < frames && !play->HasDone(); i++) room.battle.Run(1);
        // Read before the stage is destroyed, because the tree is a component of it.
        const bool isDone = play->HasDone();
        stage->DestroySelf();
        return isDone;
    }
    // Returns the sounds that the tree has played since the last call.
    std::string Heard() {
        std::string sounds;
        // The names are joined without a separator, so three plays of "x" read "xxx". The Clear()
        // below drops the other recorded calls too, so a test must count those before it calls
        // Heard().
        for (const Call& call : room.battle.client->Calls())
            if (call.operation == "PlaySound") sounds += call.Get<std::string>(0);
        room.battle.client->Clear();
        return sounds;
    }
    // The room's z becomes y here, so checks on Place().y are about the depth of the room.
    FPVector2 Place() const { return XZToVector2(monster.transform->Position()); }
    FP DistanceTo(const BattleCreature& other) const {
        return Distance(monster.transform->Position(), other.transform->Position());
    }

    // The order of these three matters. The trees are built before the room and outlive it, and
    // the monster's reference is filled by calling the room, which must exist by then.
    TestTrees trees;
    TestRoom room;
    // Only a reference: a test in which the monster dies takes a Ref first, to be able to look at
    // it afterwards.
    MonsterCreature& monster = room.Monster(201, {6, 10});
};

TEST_F(Trees, WalkUpToTheNearestEnemyAndAfterIt) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    // With its own tree off, the hero stays where the test puts it, so the distances depend on the
    // monster alone.
    hero.EnableBehaviorTree(false);
    Run(R"(
Sequence
    FindNearestTarget Target=Oppsite Range=30 Width=0.4
    MoveCloser Distance=1
    PlaySound SoundName=there
)",
        40);
    EXPECT_EQ(Heard(), "");
    EXPECT_LT(DistanceTo(hero), 5);
    // The hero jumps to the other side while MoveCloser is still running. The monster can only end
    // within 2 of it if the walk follows the target and not the place where it was first found.
    hero.transform->SetPosition({10, 0, 16});
    room.battle.Run(150);
    // Only the first five letters count: the sequence has no wait at its end, so it may arrive and
    // play the sound again within these frames.
    EXPECT_EQ(Heard().substr(0, 5), "there");
    EXPECT_LT(DistanceTo(hero), 2);
}

TEST_F(Trees, SetOutAgainAfterTheyWereHeld) {
    Run("Sequence\n    SetGridPosition X=6 Z=20\n    NavMeshMovement UseRealtimeTargetPos=false\n"
        "    PlaySound SoundName=there\n    Wait Seconds=99\n",
        20);
    // Stops the tree in the middle of a walk of about ten units. The sound comes only after
    // NavMeshMovement has succeeded, so hearing it shows that the walk was taken up again. The
    // long Wait keeps it to a single sound.
    monster.EnableBehaviorTree(false);
    room.battle.Run(10);
    monster.EnableBehaviorTree(true);
    room.battle.Run(200);
    EXPECT_EQ(Heard(), "there");
}

TEST_F(Trees, KeepAwayAndWalkAround) {
    PlayerCreature& hero = room.Hero(1, {6, 8});
    hero.EnableBehaviorTree(false);
    Run(R"(
Sequence
    FindNearestTarget Target=Oppsite Range=30 Width=0.4
    MoveAway Distance=5 ArriveDistance=0.2
)",
        90);
    // The monster began 2 away from the hero. The bound lies below Distance=5 to leave room for
    // ArriveDistance=0.2.
    EXPECT_GT(DistanceTo(hero), 4.5);

    Run(R"(
Sequence
    FindNearestTarget Target=Oppsite Range=30 Width=0.4
    Parallel
        Wait Seconds=3
        WalkAround AroundDistance=4
)",
        30);
    // At 30 frames a second, the Wait of 3 seconds lasts 90 frames: 30 passed in Run() and 60 pass
    // here, so the checks belong to one walk. In each ten frames the monster must really move, yet
    // stay in a ring around AroundDistance=4.
    for (int i = 0; i < 6; i++) {
        const FPVector2 before = Place();
        room.battle.Run(10);
        EXPECT_GT(Distance(Place(), before), 0.5);
        EXPECT_LT(DistanceTo(hero), 5.5);
        EXPECT_GT(DistanceTo(hero), 3);
    }
}

TEST_F(Trees, TurnToWhatTheyAimAt) {
    PlayerCreature& hero = room.Hero(1, {10, 10});
    hero.EnableBehaviorTree(false);
    Run("Sequence\n    FindNearestTarget Target=Oppsite Range=30 Width=0.4\n    RotateTo Speed=180\n", 8);
    // 180 degrees a second are 6 a frame, so eight frames turn it by 48 degrees at most and it
    // isn't there yet. The 30 frames that follow are enough for a half turn, the longest there can
    // be.
    EXPECT_LT(monster.transform->Forward().x, 0.9);
    room.battle.Run(30);
    EXPECT_GT(monster.transform->Forward().x, 0.999);

    // Relative to its heading; x is to the right.
    struct {
        // The monster stands at (6, 10) and now looks along x. Angle=90 allows 45 degrees to each
        // side: (9, 12.5) is about 40 degrees off and inside, (9, 13.5) about 49 and outside.
        // Axis=180 turns the fan to its back. With AbsolutionAngle the fan opens along the room's
        // z whatever the heading, so (6, 14) is inside. (12.5, 10) is straight ahead, but 6.5
        // away.
        FPVector2 at;
        // The rectangle is in room coordinates, unlike the fan, and its edges belong to it: z = 10
        // passes with Top=10, and 10.1 does not.
        const char* node;
        bool isIn;
    } const cases[] = {
        {{10, 10}, "IsTargetInFanRange Radius=6 Angle=90", true},
        {{9, 12.5}, "IsTargetInFanRange Radius=6 Angle=90", true},
        {{9, 13.5}, "IsTargetInFanRange Radius=6 Angle=90", false},
        {{2, 10}, "IsTargetInFanRange Radius=6 Angle=90", false},
        {{2, 10}, "IsTargetInFanRange Radius=6 Angle=90 Axis=180", true},
        {{6, 14}, "IsTargetInFanRange Radius=6 Angle=90 AbsolutionAngle=true", true},
        {{12.5, 10}, "IsTargetInFanRange Radius=6 Angle=90", false},
        {{2, 10}, "IsTargetInRectRange Left=2 Right=3 Bottom=9 Top=10", true},
        {{2, 10.1}, "IsTargetInRectRange Left=2 Right=3 Bottom=9 Top=10", false},
    };
    for (const auto& one : cases) {
        hero.transform->SetPosition(ToVector3XZ(one.at));
        // Throws away what the tree of the previous case has played, since that tree repeats
        // itself and would be mistaken for this one.
        Heard();
        Run(std::string("Sequence\n    FindNearestTarget Target=Oppsite Range=30 Width=0.4\n    ") + one.node +
            "\n    PlaySound SoundName=in\n");
        EXPECT_EQ(Heard() == "in", one.isIn) << Format("{0} at {1}", one.node, one.at);
    }
}

TEST_F(Trees, RunStraightOrHomeInAndTurnToAHeading) {
    // The grid cell gives Seeking its goal to the right of the monster. The Wait at the end keeps
    // the sequence from starting over and running the node twice.
    const auto once = [&](const std::string& node, int32_t frames) {
        Run("Sequence\n    SetGridPosition X=11 Z=10\n    " + node + "\n    Wait Seconds=99\n", frames);
    };
    once("RotateSpecific Angle=270 AngularSpeed=270", 16);
    // From heading 0, the 270 degrees take 30 frames. After 16 it has turned by roughly 140, where
    // x is about 0.6. The short way would have led through negative x.
    EXPECT_GT(monster.transform->Forward().x, 0.5) << "clockwise, the long way round";
    room.battle.Run(20);
    EXPECT_LT(monster.transform->Forward().x, -0.999);

    once("MoveForward OffsetAngle=90", 20);
    // It looks along negative x, heading 270, and the offset of 90 is added to that. So it runs
    // along z, and x stays as it was.
    EXPECT_NEAR(Place().x.ToDouble(), 6, 0.01);
    EXPECT_GT(Place().y, 10.5);

    once("Seeking TurnSpeed=180", 10);
    // The goal lies behind it, and half a turn at 180 degrees a second takes 30 frames. After ten
    // it is still being carried to the left; only later does it come back past its start.
    EXPECT_LT(Place().x, 6) << "it runs on while it turns";
    room.battle.Run(40);
    EXPECT_GT(Place().x, 6.5);
}

TEST_F(Trees, SeeTheMusicsSignalsForTwoFrames) {
    Run(R"(
Selector
    Sequence
        ReceivedBeat BeatID=3
        PlaySound SoundName=b
    Sequence
        ReceivedBeatCommand cmd=PressBoth
        PlaySound SoundName=c
    Sequence
        ReceivedBeatFeedback BeatID=3 Cmd=PressBoth Occasion=Perfect
        PlaySound SoundName=f
)");
    BehaviorTreeManager& all = BehaviorTreeManager::Instance();
    // Each call takes six frames in all, so the next one starts at the same point in the tree's
    // rhythm. Only framesBefore decides whether the signal is still there when the tree looks:
    // after 1 frame it is, after 2 it is gone.
    const auto heardAfter = [&](int32_t framesBefore, const Action& signal) {
        room.battle.Run(framesBefore);
        signal();
        room.battle.Run(6 - framesBefore);
        return Heard();
    };
    EXPECT_EQ(heardAfter(1, [&] { all.AddReceivedBeatEvent(3); }), "b");
    EXPECT_EQ(heardAfter(2, [&] { all.AddReceivedBeatEvent(3); }), "") << "two frames before it thinks again";
    EXPECT_EQ(heardAfter(1, [&] { all.AddReceivedBeatEvent(4); }), "");
    EXPECT_EQ(heardAfter(1, [&] { all.AddReceivedBeatCommandEvent(BeatCommand::PressBoth); }), "c");
    // The feedback carries the same beat and command as the first two branches wait for, yet
    // neither "b" nor "c" may sound: the three kinds of signal are kept apart.
    for (const BeatOccasion occasion : {BeatOccasion::Early, BeatOccasion::Perfect})
        EXPECT_EQ(heardAfter(1, [&] { all.AddReceivedBeatFeedbackEvent(3, BeatCommand::PressBoth, occasion); }),
                  occasion == BeatOccasion::Perfect ? "f" : "");
}

TEST_F(Trees, ReachOthersByTheirRolesAndTheRoom) {
    MonsterCreature& other = room.Monster(202, {6, 20});
    MonsterCreature& third = room.Monster(205, {2, 20});
    // RoleID takes a list parted by bars, and the blank before 202 does no harm. Monster 205 fails
    // at this first node, so "here" is heard once although both run the tree.
    trees["answer"] = R"(
Sequence
    RoleIDEquals RoleID="7| 202"
    HasRoomFlag Flag=alarm Count=2
    HasBuff BuffID=51
    PlaySound SoundName=here
    Wait Seconds=99
)";
    for (MonsterCreature* one : {&other, &third}) one->AssembleAI("answer");
    const auto armourOf = [](const BattleCreature& one) { return one.AffectedProperty().Get(Attribute::Armor); };
    // Taken before the tree starts, as the yardstick for both: the first is the monster that the
    // affix names by its role, the second one that it must not touch.
    const FP before[] = {armourOf(other), armourOf(third)};
    // There is no hero in the room: used by this monster's tree, Target=Oppsites is expected to
    // reach the other monsters.
    Run(R"(
Sequence
    AddRoomFlag Flag=alarm Count=3
    RemoveRoomFlag Flag=alarm
    ClearRoomFlag Flag=alarm
    AddBuff BuffID=51 Duration=9 Target=Oppsites
    AddAffixe AffixeID=33 Target=Oppsites RoleID=202
    Wait Seconds=0.2
    RemoveAffixe AffixeID=33 Target=Oppsites
    Wait Seconds=99
)",
        4);
    EXPECT_EQ(Heard(), "here");
    EXPECT_GT(armourOf(other), before[0]);
    EXPECT_EQ(armourOf(third), before[1]);
    // Ten frames are more than the 0.2 seconds, or six frames, of the Wait. RemoveAffixe names no
    // role, and the armour must return exactly to its old value.
    room.battle.Run(10);
    EXPECT_EQ(armourOf(other), before[0]);
}

TEST_F(Trees, HearEventsOnlyWhileTheyWaitForThem) {
    // The first of two events that come too early: this one is sent before there is a tree, the
    // next one while the tree is still in its Wait. Neither may be kept for HasReceivedEvent.
    monster.SendBehaviorTreeEvent(CreatureEvent::ReduceHP);
    Run("Sequence\n    Wait Seconds=0.2\n    HasReceivedEvent Event=ReduceHP\n    PlaySound SoundName=ouch\n");
    monster.SendBehaviorTreeEvent(CreatureEvent::ReduceHP);
    room.battle.Run(20);
    EXPECT_EQ(Heard(), "");
    // Now the tree is waiting for the event. Both hits fall before its next step and count as one.
    // After the sound it goes back into its Wait, so there is no second "ouch".
    monster.GetDamage(1, 0, {}, 0, true, {});
    monster.GetDamage(1, 0, {}, 0, true, {});
    room.battle.Run(20);
    EXPECT_EQ(Heard(), "ouch");
}

TEST_F(Trees, RunAsFastAsTheirCreatureReacts) {
    const std::string text =
        "Sequence\n    RandomWait RandomWaitMin=1000 RandomWaitMax=1000\n    PlaySound SoundName=x\n";
    // Equal bounds take the chance out of RandomWait, which makes it one second. 118 frames are
    // just short of four seconds, so three sounds fit in.
    Run(text, 118);
    EXPECT_EQ(Heard(), "xxx");
    // The same text runs again for the same time, so only the attribute can make the difference:
    // three times the speed must give at least three times the three sounds.
    monster.BaseProperty()->Set(Attribute::BehaviorTreeSpeed, 3);
    monster.TriggerPropertyChanged(false);
    Run(text, 118);
    EXPECT_GE(Heard().size(), 9u);
}

TEST_F(Trees, OfAWeakMomentGoOnLongerWithEachHit) {
    // The sound follows Weaken, so silence means that the weak moment still lasts. Every call
    // assembles the tree anew and empties the record, and so doesn't depend on the one before.
    const auto isWeakFor = [&](int32_t hits, int32_t frames) {
        Run("Sequence\n    Weaken Min=1000 Max=1000 Multiple=2\n    PlaySound SoundName=over\n    Wait Seconds=9\n");
        for (int32_t i = 0; i < hits; i++) monster.GetDamage(1, 0, {}, 0, true, {});
        room.battle.Run(frames);
        return Heard().empty();
    };
    // One second is 30 frames, between the 25 and 35 tried here. With Multiple=2 the hits can
    // stretch it to 60 at most, which lies between the 50 and 65 tried below, however many hits
    // there are.
    EXPECT_TRUE(isWeakFor(0, 25));
    EXPECT_FALSE(isWeakFor(0, 35));
    EXPECT_TRUE(isWeakFor(20, 50)) << "each hit adds what its role says";
    EXPECT_FALSE(isWeakFor(20, 65)) << "but no more than that";
}

TEST_F(Trees, CountAndCompute) {
    // Taking 5 from a flag of 2 leaves it in place with a count that meets 0, while b, never
    // added, fails even Count=0. ClearFlag spares the flags it lists and removes others: after
    // "x,b", b is still there and a is gone. A single node that goes otherwise ends the sequence
    // before the sound.
    Run(R"(
Sequence
    AddFlag Flag=a Count=2
    RemoveFlag Flag=a Count=5
    HasFlag Flag=a Count=0
    Not
        HasFlag Flag=b Count=0
    AddFlag Flag=a Count=1
    AddFlag Flag=b Count=1
    ClearFlag Flag="x,b"
    HasFlag Flag=b
    Not
        HasFlag Flag=a
    VariableOperate ResultVariableName=n LeftVariableType=Const LeftConstName=7 Op=Divide RightVariableType=Const RightConstName=2
    VariableOperate ResultVariableName=n LeftVariableName=n Op=Minus RightVariableName=none
    VariableCompare LeftVariableName=n Op=Greater Type=Const RightConstName=3
    VariableCompare LeftVariableName=n Op=LessOrEqual Type=Const RightConstName=4
    PlaySound SoundName=right
    Wait Seconds=1
)");
    // Also proves the arithmetic: 7 / 2 must stay 3.5, because a whole 3 would fail the test for
    // more than 3. Subtracting the variable none, which was never set, must neither fail nor move
    // the result out of that range.
    EXPECT_EQ(Heard(), "right");
}

TEST_F(Trees, DrawTheOrderOfTheirBranches) {
    // Not turns each played sound into a failure, so the selector goes on to its next branch until
    // all three have been tried. Equal bounds make it exactly two rounds.
    Run(R"(
LoopRandomCount Min=2 Max=2
    RandomSelector
        Not
            PlaySound SoundName=a
        Not
            PlaySound SoundName=b
        Not
            PlaySound SoundName=c
)",
        4);
    std::string first = Heard();
    // An assertion, because substr() below throws if the string is shorter than its start.
    ASSERT_EQ(first.size(), 6u);
    // The order is random and can't be checked itself. Sorting each round's three letters shows
    // that no branch was left out or drawn twice.
    for (const size_t round : {0, 3}) {
        std::string order = first.substr(round, 3);
        std::ranges::sort(order);
        EXPECT_EQ(order, "abc");
    }
}

TEST_F(Trees, MayEndTheirOwnCreature) {
    // Keeps the object alive after its death, for IsDead() below.
    const Ref<MonsterCreature> hold = &monster;
    // The buff lasts one second, about as long as the run, so its time goes on after its owner has
    // died.
    Run("Sequence\n    AddBuff BuffID=51 Duration=1\n    KillSelf\n    PlaySound SoundName=never\n", 30);
    EXPECT_TRUE(monster.IsDead());
    EXPECT_EQ(Heard().find("never"), std::string::npos);
}

TEST_F(Trees, AttackWhoTauntsTheirCreature) {
    PlayerCreature& near = room.Hero(1, {6, 9});
    MonsterCreature& other = room.Monster(202, {6, 20});
    // Asks the monster for its tree at each call, since every Run() assembles the AI anew and a
    // kept agent could belong to an earlier tree.
    const auto targetOf = [&] { return monster.behaviorTree->CreatureAgent()->ActorData->GetTargetCreature().Get(); };
    // The taunting monster is 10 away and the hero only 1, so the nearest target would be the
    // hero. The taunt has to win over distance.
    monster.SetTauntCreature(&other);
    Run("FindNearestTarget Target=Oppsite Range=30 Width=0.4");
    EXPECT_EQ(targetOf(), &other);
    // The taunt isn't withdrawn before Release(), so the search itself must notice that this
    // creature has left and fall back on the nearest one. The Ref keeps the object valid
    // meanwhile.
    const Ref<MonsterCreature> hold = &other;
    other.Release(); // it left without dying, as a hero does who is relayed
    Run("FindNearestTarget Target=Oppsite Range=30 Width=0.4");
    EXPECT_EQ(targetOf(), &near);
    monster.SetTauntCreature(nullptr);
    Run("FindNearestTarget Target=Oppsite Range=30 Width=0.4");
    EXPECT_EQ(targetOf(), &near);
}

TEST_F(Trees, UseSkillsUntilTheyEndOrTheTreeGoesOn) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    hero.EnableBehaviorTree(false);
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    const std::string approach = R"(
Sequence
    FindNearestTarget Target=Oppsite Range=30 Width=0.4
    MoveCloser UseNormalAttackMinDistance=true
    IsAvailableDistance
    RotateTo Speed=3600
)";
    // The Parallel is over when its short Wait is, which breaks the attack off before it lands.
    // The sequence must still go on to its sound.
    Run(approach + R"(
    Parallel
        Wait Seconds=0.2
        AttackOffset SkillSlot=0
    PlaySound SoundName=on
    Wait Seconds=9
)",
        2);
    while (Heard().empty() && GameTime::FrameCount() < 300) room.battle.Run(1);
    // Gives an attack that was not really stopped the time to hit. The hero's full life then shows
    // that it was.
    room.battle.Run(20);
    EXPECT_EQ(hero.LifeRate(), 1);
    EXPECT_FALSE(skills->GetUsingSkill(&monster));

    // The same attack without the Parallel: now the sequence stays at AttackOffset until the skill
    // has ended, so at first the skill is in use and nothing is heard.
    Run(approach + "\n    AttackOffset SkillSlot=0\n    PlaySound SoundName=done\n    Wait Seconds=9\n", 10);
    EXPECT_TRUE(skills->GetUsingSkill(&monster));
    EXPECT_EQ(Heard(), "");
    room.battle.Run(30);
    EXPECT_EQ(Heard(), "done");
    EXPECT_LT(hero.LifeRate(), 1);
}

TEST_F(Trees, SendEffectsOffFromWhereTheirCreatureStandsAndLooks) {
    monster.transform->SetForward({1, 0, 0});
    Run("Sequence\n    UseEffect EffectID=1\n    Wait Seconds=9\n", 8);
    const FPVector3 letter = GameSystemManager::Get<SkillSubSystem>()->lastUsedSkill->transform->Position();
    // The monster looks along x from (6, 10), so the effect must keep z = 10 exactly while x
    // grows.
    EXPECT_EQ(letter.z, 10);
    EXPECT_GT(letter.x, 7);
}

TEST_F(Trees, FindPlacesThatSeeTheirTarget) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    hero.EnableBehaviorTree(false);
    const auto goTo = [&](const char* tactic) {
        // Both tactics start 6 away from the hero, so their results can be compared.
        monster.transform->SetPosition({6, 0, 10});
        Run(std::string("Sequence\n    FindNearestTarget Target=Oppsite Range=30 Width=0.4\n"
                        "    IsTargetDistance Range=30 Width=0.4 ReachTargetType=FullyNotBlocked\n"
                        "    SetTargetPosition InnerRadius=2 OutterRadius=3 FindPointTactic=") +
                tactic +
                "\n    NavMeshMovement ArriveDistance=0.1\n    PlaySound SoundName=there\n    Wait Seconds=99\n",
            150);
        EXPECT_EQ(Heard(), "there") << tactic;
        return DistanceTo(hero).ToDouble();
    };
    // The ring from 2 to 3 is 2.5 give or take 0.5; the rest of the tolerance covers
    // ArriveDistance=0.1. The nearest tactic below isn't bound to the ring and may stay at 6.
    EXPECT_NEAR(goTo("NotBlocked"), 2.5, 0.7);
    EXPECT_NEAR(goTo("NotBlockedAndNearest"), 6, 0.2) << "as far as it was";
}

TEST_F(Trees, OfHeroesGoOnAfterTheirSkills) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    trees["roll"] = R"(
Sequence
    PlayerUseSkill SkillType=Dodge Count=2
    PlaySound SoundName=rolled
    PlayerUseSkill SkillType=Special
    PlaySound SoundName=raged
)";
    hero.AssembleAI("roll");
    room.battle.client->Clear();
    while (!room.battle.client->Last("PlaySound") && GameTime::FrameCount() < 300) room.battle.Run(1);
    // Counted before Heard() empties the record. For the same reason the loop above asks Last()
    // for the sound.
    EXPECT_EQ(room.battle.client->Count("OnSkillConstructed"), 2);
    EXPECT_EQ(Heard(), "rolled");
    room.battle.Run(60);
    EXPECT_EQ(Heard().find("raged"), std::string::npos) << "without rage it begins anew";
}

TEST_F(Trees, OfHeroesSpeakWithoutAnInput) {
    trees["speak"] = "Sequence\n    PlayerSendChatBubble BubbleID=4\n    PlayerStopAttack\n";
    room.Hero(1, {6, 21}).AssembleAI("speak");
    room.battle.Run(10);
    // An assertion, because the result of Last() is used below without a check. PlayerStopAttack
    // must also keep the sequence from repeating, or there would be more than one bubble in ten
    // frames.
    ASSERT_EQ(room.battle.client->Count("OnPlayerChatBubble"), 1) << "then the player is in charge";
    EXPECT_EQ(room.battle.client->Last("OnPlayerChatBubble")->Get<int32_t>(1), 4);
    EXPECT_THAT(room.battle.ActionLog(), testing::Not(testing::HasSubstr("PlayerPos")));
}

TEST_F(Trees, OfEffectsMoveAndEndTheirOwner) {
    std::vector<SkillData> effects = SampleTables().effects;
    // The result of the search is used directly, so the sample must contain an effect with this
    // ID.
    std::ranges::find(effects, 206, &SkillData::id)->behavior = "blink";
    ConfigManager::Instance().SetSkillConfigs({}, std::move(effects), {}, {});
    trees["blink"] = R"(
Sequence
    OwnerHasBuff BuffID=51
    SetOwenerPosition Slot=5 X=2 Z=3
    SetGridPosition X=9 Z=3 SlotSave=1
    SetOwnerHeading Slot=1
    Wait Seconds=0.2
    KillOwner
    EndSkill
)";
    const Ref<MonsterCreature> hold = &monster;
    Run("Sequence\n    AddBuff BuffID=51 Duration=9\n    UseEffect EffectID=206\n    Wait Seconds=9\n", 6);
    // Slot 5 was never filled, so X and Z count, and a grid cell means its centre: 2 and 3 become
    // 2.5 and 3.5. Slot 1 holds a cell in the same row further right, hence the heading along x.
    EXPECT_EQ(Place(), FPVector2(2.5, 3.5));
    EXPECT_GT(monster.transform->Forward().x, 0.999);
    room.battle.Run(10);
    EXPECT_TRUE(monster.IsDead());
    UseBattleSample();
}

// Uses two effects that would otherwise stay in place or fly to the right.
TEST_F(Trees, AimEffectsAnew) {
    BattleTables tables = SampleTables();
    for (SkillData& effect : tables.effects)
        if (effect.id == 1 || effect.id == 14) effect.behavior = effect.id == 1 ? "turn" : "jump";
    ConfigManager::Instance().SetConfigs(std::move(tables));
    const std::string find = "Sequence\n    SkillFindTarget Target=Oppsite Range=20 Slot=1\n    ";
    trees["turn"] = find + "ResetSkillTarget Slot=1 LookAtTargetImmediately=true\n    EndSkill\n";
    trees["jump"] = find + "SetEffectPosition Slot=1\n    EndSkill\n";
    // It stands just where the targets will, and could otherwise be found in their place.
    monster.Kill();
    for (const int32_t effectID : {1, 14}) {
        PlayerCreature& hero = room.Hero(2, {6, 4});
        // The target is 6 away along z, at a right angle to this heading. The effect can only hurt
        // it if its tree has aimed it anew.
        hero.transform->SetForward({1, 0, 0});
        MonsterCreature& aim = room.Monster(205, {6, 10});
        GameSystemManager::Get<SkillSubSystem>()->UseSkill(effectID, SkillGroupType::Effect, &hero,
                                                           Make<SkillArgument>());
        room.battle.Run(30);
        EXPECT_LT(aim.LifeRate(), 1) << effectID;
        aim.Kill();
    }
    UseBattleSample();
}

TEST_F(Trees, DirectTheActorsOfAStory) {
    room.Hero(1, {6, 2}).EnableBehaviorTree(false);
    trees["play"] = R"(
Sequence
    CreateActor NickName=Ann RoleID=201 Group=Oppsites Coord="1.5,5" Angle=90
    CreateActor NickName=Bea RoleID=202 Group=Ownsides Coord="1,2" Space=Player
    ActorFindTarget NickName=Bea Target=Actor TargetNickName=Ann
    ActorRotateTo NickName=Bea Speed=720
    ActorMoveToTarget NickName=Ann Coord="1.5,9" ParamValue=4
    ActorMoveToTarget NickName=Ann Coord="1.5,10" ParamValue=500 FuncParamType=Time
    ActorMove NickName=Ann Direction=90 Speed=2 Duration=500
    ModifyActorsName NickName=Ann NewNickName=Cat
    PlaySound SoundName=x
    Wait Seconds=0.1
    DestroyActor NickName=Cat
    End
)";
    // Set up by hand and not with Tell(), because the actors are checked while the story is still
    // running.
    const Ref<Actor> stage = Make<Actor>();
    const Maybe<GuideBehaviorTree> play = stage->AddComponent<GuideBehaviorTree>();
    play->LoadBehavior("play", false);
    room.battle.Run(2);
    const Ref<BattleCreature> ann = room.creatures->GetActorFirstlyMatched("Ann").Get();
    const Ref<BattleCreature> bea = room.creatures->GetActorFirstlyMatched("Bea").Get();
    // A Coord in the room gets half a cell added on both axes: (1.5, 5) becomes (2, 5.5). With
    // Space=Player it is simply added to the hero's place, so (1, 2) from (6, 2) gives (7, 4).
    EXPECT_EQ(ann->transform->Position(), FPVector3(2, 0, 5.5));
    EXPECT_EQ(bea->transform->Position(), FPVector3(7, 0, 4));
    EXPECT_FALSE(ann->behaviorTree && ann->behaviorTree->Enabled());
    while (Heard().empty() && GameTime::FrameCount() < 200) room.battle.Run(1);
    // Four units at speed 4 take 30 frames, and the two moves of 500 milliseconds 15 each.
    // Dividing by ten lets the count be a few frames over 60. The last move covers one unit along
    // x, from (2, 10.5) to (3, 10.5).
    EXPECT_EQ(GameTime::FrameCount() / 10, (30 + 15 + 15) / 10) << "a second on foot, and half a second twice";
    EXPECT_LT(Distance(ann->transform->Position(), {3, 0, 10.5}), 0.2);
    EXPECT_LT(bea->transform->Forward().x, -0.5) << "it looked at Ann when she came";
    EXPECT_FALSE(room.creatures->GetActorFirstlyMatched("Ann"));
    room.battle.Run(10);
    EXPECT_TRUE(ann->IsDead());
    EXPECT_TRUE(play->HasDone());
}

TEST_F(Trees, OfStoriesGoOnWhenTheWayIsBarred) {
    room.Hero(1, {6, 2}).EnableBehaviorTree(false);
    // Neither goal can be reached, but both walks must count as done for the story to get to its
    // effect and to End.
    EXPECT_TRUE(Tell(R"(CreateActor NickName=Ann RoleID=201 Group=Oppsites Coord="1,5"
    ActorMoveToTarget NickName=Ann Coord="30,5" ParamValue=20
    ActorFindTarget NickName=Ann Target=Position X=900 Y=900
    ActorMoveCloser NickName=Ann Distance=0.3
    CreateEffect EffectID=206 Coord="2,3"
    DestroyEffect EffectID=206)",
                     200));
    EXPECT_TRUE(GameSystemManager::Get<SkillSubSystem>()->lastUsedSkill->destroyed);
}

TEST_F(Trees, OfStoriesGoOnWhenTheirActorDies) {
    room.Hero(1, {6, 2}).DestroyBehaviorTree();
    for (const char* node : {"ActorPlayAnim AnimName=Charge", "ActorMoveCloser", "ActorMove Duration=1000",
                             "ActorMoveToTarget Coord=\"4,15\" ParamValue=3", "ActorAttackOffset", "ActorRotateTo"}) {
        ASSERT_TRUE(Tell("CreateActor NickName=Ann RoleID=201 Group=Oppsites Coord=\"1,15\""));
        BattleCreature* ann = room.creatures->GetActorFirstlyMatched("Ann");
        // Set before the story starts, since Tell() only returns when that is over. The death
        // comes after six frames, in the middle of what Ann is doing.
        GameSystemManager::Invoke(0.2, Bind(ann, [ann] { ann->Kill(); }));
        const std::string aim = "ActorFindTarget NickName=Ann Target=Player\n    ";
        EXPECT_TRUE(Tell(aim + node + " NickName=Ann", 60)) << node;
        // Clears the name for the next round. The result isn't checked, as Ann is already dead.
        Tell("DestroyActor NickName=Ann");
    }
}

// The final position of a monster at (6, 10). A hero to its left looks along the room; an effect is at (2, 13).
TEST_F(Trees, FindPlacesToGo) {
    PlayerCreature& hero = room.Hero(1, {4, 10});
    hero.DestroyBehaviorTree();
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    const std::string walk = "\n    NavMeshMovement ArriveDistance=0.1 ArriveTargetPosToEnd=true";
    // The effect is 5 away, so Range=9 finds it and Range=4 doesn't; it is the hero's, so OwnSide
    // doesn't either, and the monster stays put. Axis=180 with both radii 3 means 3 behind the
    // hero: (4, 7). The last one is stopped by the border long before 50.
    const std::pair<std::string, FPVector2> cases[] = {
        {"FindEffect ID=4 Range=9" + walk, {2, 13}},
        {"FindEffect ID=4 Range=4" + walk, {6, 10}},
        {"FindEffect ID=4 Range=9 EffectBelonging=OwnSide" + walk, {6, 10}},
        {"SetTargetPosition Axis=180 InnerRadius=3 OutterRadius=3" + walk, {4, 7}},
        {"MoveAway Distance=50 StopatBorder=true ArriveDistance=0.2", {12.3, 10.3}},
    };
    for (const auto& [nodes, place] : cases) {
        monster.transform->SetPosition({6, 0, 10});
        skills->UseSkill(4, SkillGroupType::Effect, &hero, Make<SkillArgument>());
        const Ref<Skill> thistledown = skills->lastUsedSkill;
        thistledown->transform->SetPosition({2, 0, 13});
        Run("Sequence\n    FindNearestTarget Target=Oppsite Range=30 Width=0.4\n    " + nodes +
            "\n    Wait Seconds=99\n");
        // The two frames of Run() were enough to find the effect. The walk goes on to the place it
        // had, and the next case has only its own effect to find.
        thistledown->DestroySelf(false);
        room.battle.Run(200);
        EXPECT_LT(Distance(Place(), place), 0.4) << nodes << ": " << ToText(Place());
    }
}

TEST_F(Trees, OfStoriesTurnTheirActorsAndDoWithoutThem) {
    ASSERT_TRUE(Tell("CreateActor NickName=Ann RoleID=201 Group=Oppsites Coord=\"1,5\""));
    Transform& ann = *room.creatures->GetActorFirstlyMatched("Ann")->transform;
    for (int32_t heading = 345; heading >= 0; heading -= 15)
        for (const char* anticlockwise : {"false", "true"}) {
            ann.SetRotation(FPQuaternion::Euler(0, heading, 0));
            const FPVector3 forward = ann.Forward();
            // False is right here: the node takes 30 frames and only 16 pass. A full circle would
            // be about half done by then, so an unchanged heading shows that no turn was made in
            // either direction.
            EXPECT_FALSE(
                Tell(Format("ActorRotateToTargetAngle NickName=Ann TargetAngle={0} IsAnticlockwise={1} Duration=1000",
                            heading, anticlockwise),
                     16));
            EXPECT_LT(Distance(ann.Forward(), forward), 0.01) << "already facing " << heading;
        }
    // The loop above ends with heading 0, so one second at 90 degrees brings her to look along x.
    EXPECT_TRUE(Tell("ActorRotate NickName=Ann Speed=90 Duration=1000", 40));
    EXPECT_GT(ann.Forward().x, 0.99);

    // These nodes let the story go on when there is nobody of that name. Those in the next loop
    // hold it up, and End isn't reached.
    for (const char* node : {"ActorRotate Duration=100", "ActorRotateTo", "ActorPlayAnim AnimName=Idle",
                             "ActorStopDisplay", "ActorMoveToTarget", "CameraApplyFollowing", "CameraFocusOn"})
        EXPECT_TRUE(Tell(node + std::string(" NickName=Nobody"), 10)) << node;
    for (const char* node : {"ActorRotateToTargetAngle", "ActorAttackOffset", "ActorMove", "ActorPlayDisplay",
                             "ActorSwitchAI", "ActorFindTarget", "DestroyActor", "ModifyActorsName"})
        EXPECT_FALSE(Tell(node + std::string(" NickName=Nobody"), 10)) << node;
}

TEST_F(Trees, OfGuidesAskTheClientForWhatTheyShow) {
    const std::pair<const char*, const char*> cases[] = {
        {"CameraAdjustDistance DistanceScale=2 Duration=250", "AdjustDistance(2, 0.25)"},
        {"CameraAnnulFollowing", "SetFollowTarget(none, False)"},
        {"CloseUI UI=StoryTitle", "CloseUI(StoryTitle)"},
        {"EnableBulletTime CurveID=3", "BulletTime(3, 0)"},
        {"EnableInput IsClickingEnabled=false", "EnableInput(Drag, True)\nEnableInput(Click, False)"},
        {"PlayMusic BGM=Lullaby", "PlayBgMusic(Lullaby, True)"},
        {"SwitchController UIPath=Hud Index=2", "ExecuteSwitchControl(2, Hud, )"},
    };
    for (const auto& [node, call] : cases) {
        // What is left in the record afterwards belongs to this node alone. Durations are given in
        // milliseconds and reach the client in seconds: 250 becomes 0.25.
        room.battle.client->Clear();
        EXPECT_TRUE(Tell(node, 12)) << node;
        EXPECT_THAT(room.battle.client->Text(), testing::HasSubstr(call));
    }
    EXPECT_TRUE(Tell("SetTextPosition Coord=\"2.25, 3\""));
    EXPECT_EQ(room.battle.client->Last("BindGuideTextPosition")->Get<FPVector2>(0), FPVector2(2.75, 3.5));
}

TEST_F(Trees, OfGuidesEquipAndChargeTheHero) {
    PlayerCreature& hero = room.Hero(1, {6, 21});
    // The same checks stand at the end of the story below, so they must first be seen to fail. The
    // monster count includes equality: the one monster here passes with Count=1, but not with
    // Count=2.
    EXPECT_FALSE(Tell("IsAngerFull"));
    EXPECT_FALSE(Tell("IsWeaponEquipted WeaponID=2"));
    EXPECT_FALSE(Tell("IsMonsterCountGreaterThan Count=2"));
    // A copy, since the weapon switch changes the hero's own list.
    const std::vector<int32_t> knife = hero.normalAttacks;
    EXPECT_TRUE(Tell(R"(SwitchWeapon WeaponID=2
    SwitchSmash StoneID=3
    SwitchSpecial StoneID=12
    ChargePower
    ChargePower
    MaxAnger
    IsAngerFull
    IsWeaponEquipted WeaponID=2
    IsMonsterCountGreaterThan Count=1)"));
    EXPECT_NE(hero.normalAttacks, knife);
    EXPECT_EQ(hero.playerSkill->Power(), hero.playerSkill->MaxPower());
    EXPECT_EQ(room.battle.client->Count("OnSwitchWeapon"), 1);
    // The input alone is not enough for these two: the story has put in their stones and filled
    // power and anger before.
    for (const GameInputType input : {GameInputType::PlayerUseSmash, GameInputType::PlayerUseSpecial}) {
        room.battle.client->Clear();
        room.battle.Input(input);
        room.battle.Run(90);
        EXPECT_GT(room.battle.client->Count("OnSkillConstructed"), 0) << EnumName(input);
    }

    // A hero without a weapon can still walk.
    EXPECT_TRUE(Tell("SwitchWeapon WeaponID=777"));
    EXPECT_FALSE(hero.client->HasMainWeapon());
    EXPECT_TRUE(hero.CNavigator());
}

TEST(CreatureNavigator, TellsHowAWalkEnds) {
    using enum ExecuteState;
    UseBattleSample();
    std::vector<ExecuteState> told; // declared first, because the room's end is reported too
    TestRoom room;
    PlayerCreature& hero = room.Hero(1, {6, 4});
    // The reports must match in number and order. A walk may report Failed and still Success after
    // it, so the first Failed is not the last word. The cases build on each other: the third
    // expects the hero where the second has left it.
    const struct {
        FPVector3 to;
        std::vector<ExecuteState> told;
        FP z;
    } cases[] = {
        {{6, 0, 4}, {Running, Success, Invalid}, 4},
        {{6, 0, 9}, {Running, Failed, Success}, 8.6},
        {{900, 0, 900}, {Running, Failed}, 8.6},
    };
    for (const auto& one : cases) {
        // Comes before clear(), so that a report caused by stopping the last walk isn't counted
        // for this one.
        hero.StopNavigate();
        told.clear();
        hero.Navigate(SparkTarget(one.to), 0.5, [&](BattleCreature*, ExecuteState state) { told.push_back(state); });
        room.battle.Run(120);
        EXPECT_EQ(told, one.told) << ToText(one.to);
        EXPECT_NEAR(hero.transform->Position().z.ToDouble(), one.z.ToDouble(), 0.3);
    }
}

TEST_F(Trees, SendMonstersIntoTheFight) {
    Run("Sequence\n    SpawnMonster ID=211 X=3.5 Z=9\n    Wait Seconds=9\n", 60);
    const std::vector<BattleCreature*> monsters = room.creatures->GetTargetCreatures(&monster, Target::OwnSide);
    const auto soldier =
        std::ranges::find_if(monsters, [](const BattleCreature* one) { return one->externalCfg->ID == 211; });
    // An assertion, because the iterator is dereferenced below. X=3.5 must arrive unchanged:
    // SpawnMonster adds no half cell.
    ASSERT_NE(soldier, monsters.end());
    EXPECT_EQ((*soldier)->transform->Position().x, 3.5);
    EXPECT_TRUE((*soldier)->HasAttribute(CreatureFlag::KeyCreature));
}

TEST_F(Trees, OfGuidesWaitUntilThePlayerDoesWhatTheyAskFor) {
    config::UseSampleWith({{"Room", R"({"ID": 991, "StoryTimeline": ["AfterEnterRoom"], "StoryTimelineParam": [-1],
                                        "StoryBehaviorTree": ["guide"]})"}});
    trees["guide"] = R"(
Sequence
    HasGuideReceivedEvent Event=PlayerAttack
    PlaySound SoundName=hit
    HasGuideReceivedEvent Event=PlayerDodge
    PlaySound SoundName=rolled
    End
)";
    PlayerCreature& hero = room.Hero(1, {6, 21}); // far from everything
    const Ref<Room> place = GameSystemManager::Get<LevelSubSystem>()->room;
    // Must be in place before the two messages, which start the guide named in this definition.
    // Its timeline parameter of -1 has to accept the 0 sent with the event.
    place->extRoomDef = ConfigData().GetRoomByID(991);
    GameSystemManager::SendMessage(GameEventDef::RoomLoading, place, false, false);
    GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::AfterEnterRoom, 0);
    const auto use = [&](int32_t skillID) {
        hero.skillDevice->UseSkill(skillID, Make<SkillArgument>());
        room.battle.Run(30);
        return Heard();
    };
    room.battle.Run(4);
    EXPECT_TRUE(GameEnvironment::IsGuideAwaitingInput()) << "the game stands still";
    // This skill is neither of the two that the guide asks for. It ends the standstill, but the
    // tree stays at its first node.
    EXPECT_EQ(use(1705), "") << "it goes on, but the guide still waits";
    EXPECT_FALSE(GameEnvironment::IsGuideAwaitingInput());
    EXPECT_EQ(use(hero.normalAttacks[0]), "hit");
    EXPECT_EQ(use(1601), "rolled");
    EXPECT_TRUE(GameSystemManager::Get<StorySubSystem>()->AreAllTreesDone());
    // Takes room 991 out again for the tests that follow.
    config::UseSample();
}

} // namespace
} // namespace battle
