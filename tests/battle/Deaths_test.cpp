// The outcomes of a player's death under the rules of a run. The numbers are steps in the action log: 4 another hero
// takes over, 5 knocked down, 7 revived, 9 ghost, 10 end of the run.
#include "battle/PlayedRun.h"

#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/TriggerSourceType.h"
#include "battle/levels/RacingSubSystem.h"
#include "config/Global.h"
#include "config/enums/RoomCollection.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoomTypeDefine.h"
#include "engine/shell/Settings.h"

#include <gmock/gmock.h>

#include <sstream>

namespace battle {
namespace {

using testing::ElementsAre;

// Plays whole runs and checks what a hero's death leads to under the rules of each level. Begin
// starts a run and stops at its first fight; StepsOfDeath then strikes a hero down and returns
// only the steps that this one blow added to the log. From there a test sends inputs and lets
// frames pass to see who gets up, who takes over and whether the run is over. Hero, Player and
// Steps read the battle that is going on, so they need Begin first.
class Deaths : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    // Starts a run and waits for its first fight.
    void Begin(int32_t levelID, PlayedRun::Options options = {}) {
        // Assigning alone would construct the new run before it destroys the old one, so two
        // battles would share the global subsystems for a moment.
        run = nullptr; // end the previous battle first
        run = std::make_unique<PlayedRun>(levelID, options);
        // Goes frame by frame, so that a test starts in the very frame in which the fight begins.
        // The limit of 600 turns a run that doesn't get there into a failed assertion instead of
        // an endless loop.
        for (int i = 0; i < 600 && GameEnvironment::Status() != GameStatus::Battle; i++) run->battle.Run(1);
        ASSERT_EQ(GameEnvironment::Status(), GameStatus::Battle);
    }
    // Looks the creature up on each call, because another hero may have taken over at this index
    // since the last one.
    PlayerCreature& Hero(int32_t index = 0) const {
        return *GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(index);
    }
    RGPlayer& Player(int32_t index = 0) const { return *run->battle.run->Players[static_cast<size_t>(index)]; }

    // Counts the steps before the blow and returns the rest of the list after it: with five steps
    // already in the log, the result starts at the sixth. Only what happens within GetDamage is
    // included; steps that need further frames have to be read with Steps.
    std::vector<int32_t> StepsOfDeath(int32_t index = 0) {
        const size_t before = Steps().size();
        Hero(index).GetDamage(1000000, 0, {}, 0, true, {});
        const std::vector<int32_t> steps = Steps();
        return {steps.begin() + static_cast<ptrdiff_t>(before), steps.end()};
    }
    // The marker " step:" has six characters, so the number starts at at + 6, and stoi stops at
    // the first character that isn't a digit. Lines without the marker are skipped.
    std::vector<int32_t> Steps() const {
        std::vector<int32_t> steps;
        std::istringstream log(run->battle.ActionLog());
        for (std::string line; std::getline(log, line);)
            if (const size_t at = line.find(" step:"); at != std::string::npos)
                steps.push_back(std::stoi(line.substr(at + 6)));
        return steps;
    }

    // Owns the battle; null until Begin, and again when a test ends the battle itself.
    std::unique_ptr<PlayedRun> run;
};

TEST_F(Deaths, ThatFailLeaveTheCreatureMortal) {
    Begin(1);
    run->battle.Run(90);
    // Holds its own reference, so that the monster can still be asked after its death.
    const Ref<BattleCreature> monster = *GameSystemManager::Get<CreatureSubSystem>()->MonsterCreatures().begin();
    const auto skills = std::exchange(monster->skillDevice, nullptr); // so that its death throws an exception
    // Tries more than once: if a failed death left a mark behind, the next Kill would take the
    // monster for dead and return without throwing.
    for (int i = 0; i < 3; i++) EXPECT_THROW(monster->Kill(), NullReferenceException);
    monster->skillDevice = skills;
    monster->Kill();
    EXPECT_TRUE(monster->IsDead());
}

TEST_F(Deaths, AreTakenBackUntilNoChanceIsLeft) {
    Begin(1);
    // The list ends with 7 and without 10, so this death isn't final. The question to the player
    // has been sent by the time the blow returns.
    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 7));
    EXPECT_EQ(run->client->fallen.size(), 1u) << "asked at once";
    run->battle.Run(90);
    EXPECT_EQ(run->client->fallen.size(), 2u) << "and with a countdown once it lies there";
    run->battle.Input(GameInputType::Revive, {.integer2 = static_cast<int32_t>(ReviveCostType::Fodder)});
    run->battle.Run(5);
    EXPECT_EQ(Hero().state, CharacterState::Fighting);
    EXPECT_GT(Hero().LifeRate(), 0.5);
    EXPECT_TRUE(BattleSettings::Instance().IsCreatureBehaviorsEnabled);

    // Counts this high mean that no chance is left. The same blow now leads past 7 to 10.
    Player().RevivalCount = Player().RelayCount = 99;
    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 8, 10, 11, 12));
    EXPECT_TRUE(run->IsOver());
}

TEST_F(Deaths, AreOverWithTheAnswer) {
    Begin(1);
    StepsOfDeath();
    // Before the death animation has ended.
    ASSERT_TRUE(GameSystemManager::Get<CreatureSubSystem>()->SwitchHero(0, 2));
    // The same 90 frames bring a second question in the test above. Here the switch has already
    // answered, so the count stays at 1.
    run->battle.Run(90);
    EXPECT_EQ(run->client->fallen.size(), 1u) << "the next hero isn't asked if it wants to get up";
}

TEST_F(Deaths, AreAnsweredOnceWithALivingHero) {
    // Sends the choice, gives it time to take effect and returns the hero that the player has
    // then. A refused choice shows as an unchanged ID.
    const auto choose = [&](int32_t heroID) {
        run->battle.Input(GameInputType::SwitchHero, {.integer0 = heroID});
        run->battle.Run(90);
        return Player().HeroID;
    };
    Begin(1, {.heroes = {1, 2, 3}});
    StepsOfDeath();
    EXPECT_EQ(choose(2), 2);
    // Hero 2 is alive by now, so there is no death left that this choice could answer.
    EXPECT_EQ(choose(3), 2) << "a repeated answer";
    StepsOfDeath();
    EXPECT_EQ(choose(1), 2) << "the first hero is dead";
    EXPECT_EQ(choose(Global::Define()->GhostHeroID), 2);
    // Of the four choices only the first was accepted, and only that one is counted.
    EXPECT_EQ(Player().RelayCount, 1);

    Begin(1, {.heroes = {1, 2, 3}});
    // With no chances left the death ends the run at once, so the choice below comes after the end
    // and hero 1 stays.
    Player().RevivalCount = Player().RelayCount = 99;
    StepsOfDeath();
    ASSERT_TRUE(run->IsOver());
    EXPECT_EQ(choose(2), 1) << "a late answer";
}

TEST_F(Deaths, ByAHerosOwnTriggerHappenOnce) {
    // The trigger answers each change of its owner's life with a negative heal, so it takes life
    // while the damage that set it off is still being dealt. The tables have to be in place before
    // the battle starts.
    config::UseSampleWith({{"Trigger", R"({"ID": 900, "Occasion": "AfterSelfHPChange", "ConsequenceOdd": 1,
        "TriggerCD": 9, "Result": [{"Function": "Heal", "DependsParam1": "Owner", "ResultParam1": -2}]})"}});
    Begin(181, {.playerCount = 2, .fightType = FightType::Pve});
    Hero(1).AddTrigger(TriggerSourceType::Relic, 0, 900);
    // The blow itself takes only 1; what kills is the trigger. If the outer damage then let the
    // hero die as well, the steps would appear twice.
    Hero(1).GetDamage(1, 0, {}, 0, true, {});
    EXPECT_THAT(Steps(), ElementsAre(1, 2, 5));
    // The battle has to end before its tables are replaced. The sample is restored so that later
    // tests don't find trigger 900.
    run = nullptr;
    config::UseSample();
}

TEST_F(Deaths, OfOneOfTwoEndNothingAsLongAsTheOtherStands) {
    const PlayedRun::Options together{.playerCount = 2, .fightType = FightType::Pve};
    Begin(181, together);
    EXPECT_THAT(StepsOfDeath(1), ElementsAre(0, 1, 2, 5));
    EXPECT_EQ(Hero(1).state, CharacterState::Knockdown);
    // Without chances hero 0 can't be knocked down like hero 1 before, and as hero 1 is lying on
    // the ground, nobody is left to carry on.
    Player().RescueCount = Player().RevivalCount = Player().RelayCount = 99;
    EXPECT_THAT(StepsOfDeath(0), ElementsAre(0, 1, 2, 8, 10, 11, 12)) << "who lies on the ground doesn't stand";

    Begin(181, together);
    // Set for player 0, yet it decides the death of player 1: where the same blow led to 5 above,
    // it now leads to 8 and 9.
    Player().RescueCount = Player().RevivalCount = Player().RelayCount = 99;
    EXPECT_THAT(StepsOfDeath(1), ElementsAre(0, 1, 2, 8, 9));
    EXPECT_TRUE(Hero(1).IsGhost());
    EXPECT_FALSE(Hero(1).CanBeFoundToAttack()) << "or monsters would fight the ghost for ever";
    EXPECT_FALSE(run->IsOver());
    EXPECT_THAT(StepsOfDeath(0), ElementsAre(0, 1, 2, 8, 10, 11, 12)) << "nor does a ghost";
}

TEST_F(Deaths, OfAllEndTheRunWhenNobodyAnswersTheOffer) {
    constexpr int32_t HardRoom = 4; // that the other one doesn't clear alone
    Begin(181, {.playerCount = 2, .fightType = FightType::Pve, .firstRoomID = HardRoom});
    Player(0).RescueCount = 99; // shared
    StepsOfDeath(1);
    // The waits differ in what they prove: 1800 frames with one hero fighting don't end the run,
    // nor do 60 frames after the second death, but another 1800 without an answer do.
    run->battle.Run(60 * 30);
    EXPECT_FALSE(run->IsOver()) << "the other one still fights";
    StepsOfDeath(0);
    run->battle.Run(2 * 30);
    EXPECT_FALSE(run->IsOver()) << "the offer is open";
    run->battle.Run(60 * 30);
    EXPECT_TRUE(run->IsOver());
}

// A run isn't lost while somebody decides.
TEST_F(Deaths, OfAllEndTheRunThoughOnePlayerDeclinesAgainAndAgain) {
    constexpr int32_t HardRoom = 4;
    Begin(181, {.playerCount = 2, .fightType = FightType::Pve, .firstRoomID = HardRoom});
    Player(0).RescueCount = 99;
    for (const int32_t player : {0, 1}) StepsOfDeath(player);
    // Player 1 declines every 150 frames, up to 20 times, which makes 3000 frames at most, while
    // player 0 says nothing. If each refusal started the wait afresh, the run wouldn't end within
    // the loop.
    for (int i = 0; i < 20 && !run->IsOver(); i++) {
        run->battle.Input(GameInputType::SwitchHero, {.playerIndex = 1, .integer0 = -1});
        run->battle.Run(5 * 30);
    }
    EXPECT_TRUE(run->IsOver());
}

TEST_F(Deaths, AreUndoneByWhoStaysBeside) {
    Begin(181, {.playerCount = 2, .fightType = FightType::Pve});
    run->battle.Run(30);
    // From here on nobody but the test moves hero 0, and no monster takes life from hero 1, which
    // would spoil the measurements below.
    GameSystemManager::Get<CreatureSubSystem>()->EnableMonsterBehaviors(false);
    Hero(0).EnableBehaviorTree(false);
    StepsOfDeath(1);
    // A hero on the ground loses life until somebody helps, so falling life shows that no help is
    // in effect.
    const auto drains = [&](int32_t frames) {
        const FP before = Hero(1).BaseProperty()->CurHP();
        run->battle.Run(frames);
        return Hero(1).BaseProperty()->CurHP() < before;
    };
    // Puts hero 0 at the given distance along x and sends the rescue input, whose integer0 is the
    // index of the fallen player. The two frames let it take effect.
    const auto help = [&](FP distance) {
        Hero(0).transform->SetPosition(Hero(1).transform->Position() + FPVector3(distance, 0, 0));
        run->battle.Input(GameInputType::Rescue, {.playerIndex = 0, .integer0 = 1});
        run->battle.Run(2);
    };
    EXPECT_TRUE(drains(30));
    // 1.6 is too far and 1 is near enough, so the reach lies between them.
    help(1.6);
    EXPECT_TRUE(drains(2)) << "from afar";
    help(1);
    EXPECT_FALSE(drains(80));
    Hero(0).transform->SetPosition(Hero(1).transform->Position() + FPVector3(3, 0, 0));
    EXPECT_TRUE(drains(10)) << "who goes away has to begin anew";
    // A rescue counts from its first tap. After 2 + 40 + 2 + 38 = 82 frames the hero still lies
    // there, and 12 more, 94 in all, are enough. Had the earlier 82 frames counted, it would be up
    // long before; had the second tap started anew, only 52 frames would have passed at the end.
    help(1);
    EXPECT_FALSE(drains(40));
    help(1);
    EXPECT_FALSE(drains(38)) << "more taps change nothing";
    EXPECT_EQ(Hero(1).state, CharacterState::Knockdown);
    run->battle.Run(12);
    EXPECT_EQ(Hero(1).state, CharacterState::Fighting);
    EXPECT_EQ(Hero(1).LifeRate(), FP(Global::Define()->RescueLifeRate));
    EXPECT_EQ(Player(1).RescueCount, 1);
    // Tells whether hero 1 obeys its player: 15 frames after the input it must be more than 1 away
    // from where it was.
    const auto walks = [&] {
        const FPVector3 place = Hero(1).transform->Position();
        run->battle.Input(GameInputType::PlayerMove, {.playerIndex = 1, .vector0 = {0, 1, 0}});
        run->battle.Run(15);
        return (Hero(1).transform->Position() - place).Length() > 1;
    };
    EXPECT_TRUE(walks()) << "a rescued hero needs no rest";

    // A player without help becomes a ghost and is asked about a revival.
    StepsOfDeath(1);
    for (int i = 0; i < 600 && !Hero(1).IsGhost(); i++) run->battle.Run(1);
    EXPECT_TRUE(Hero(1).IsGhost());
    // A single entry: the first fall, which ended in a rescue, asked the player nothing.
    EXPECT_EQ(run->client->fallen, std::vector<int32_t>{1});
    run->battle.Input(GameInputType::Revive, {.playerIndex = 1});
    run->battle.Run(2);
    EXPECT_FALSE(Hero(1).IsGhost());
    EXPECT_TRUE(walks());
}

TEST_F(Deaths, AreUndoneByASecondHelperWhenTheFirstLeaves) {
    Begin(181, {.playerCount = 3, .fightType = FightType::Pve});
    run->battle.Run(30);
    GameSystemManager::Get<CreatureSubSystem>()->EnableMonsterBehaviors(false);
    for (const int32_t helper : {0, 2}) Hero(helper).EnableBehaviorTree(false);
    StepsOfDeath(1);
    const FPVector3 place = Hero(1).transform->Position();
    const auto help = [&](int32_t helper) {
        // helper - 1 gives -1 for hero 0 and 1 for hero 2, so they stand on opposite sides, each
        // at a distance of 1.
        Hero(helper).transform->SetPosition(place + FPVector3(helper - 1, 0, 0));
        run->battle.Input(GameInputType::Rescue, {.playerIndex = helper, .integer0 = 1});
        run->battle.Run(30);
    };
    help(0);
    Hero(0).transform->SetPosition(place + FPVector3(5, 0, 0));
    run->battle.Run(2);
    help(2);
    // Together with the 30 frames in help this makes 95, enough for a whole rescue by hero 2
    // alone. The 30 frames of hero 0 needn't count.
    run->battle.Run(65);
    EXPECT_EQ(Hero(1).state, CharacterState::Fighting);
}

TEST_F(Deaths, ThatEndTheGameAreBeyondHelp) {
    Begin(181, {.playerCount = 2, .fightType = FightType::Pve});
    run->battle.Run(30);
    GameSystemManager::Get<CreatureSubSystem>()->EnableAllBehaviors(false);
    StepsOfDeath(1);
    Hero(0).transform->SetPosition(Hero(1).transform->Position() + FPVector3(1, 0, 0));
    run->battle.Input(GameInputType::Rescue, {.playerIndex = 0, .integer0 = 1});
    run->battle.Run(80);
    // The rescue is under way but not complete after 80 frames. The 30 that follow would complete
    // it if the end of the game didn't come first.
    Hero(1).End();
    run->battle.Run(30);
    EXPECT_TRUE(Hero(1).IsDead());
}

TEST_F(Deaths, ByTheLastBossMayBeTriedAgain) {
    for (const bool again : {true, false}) {
        Begin(111);
        // Asks for the status first and checks roomTypeDef for null before reading it, as the loop
        // calls this in every phase of the run.
        const auto isLastRoom = [&] {
            const Ref<Room> room = run->level->room;
            return GameEnvironment::Status() == GameStatus::Battle && room->roomTypeDef &&
                   room->roomTypeDef->RoomCollection == RoomCollection::FinalBossRoom;
        };
        for (int i = 0; i < 9000 && !isLastRoom(); i++) run->Step();
        ASSERT_TRUE(isLastRoom()) << run->Describe();
        // Starts from 2, so that both answers can be told apart afterwards: yes leaves the number
        // alone, no sets it to 0.
        Player().FinalRoomRechallengeCount = 2;
        EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 6));
        run->battle.Run(60);
        EXPECT_EQ(run->battle.client->Count("OnPlayerRechallengeFinalBossDialog"), 1);
        // The answer travels as a number, 1 for yes and 0 for no.
        run->battle.Input(GameInputType::ConfirmRechallengeFinalBossRoom, {.integer0 = again});
        run->battle.Run(2);
        // The client reloads the room. After declining, there is no other chance in this level.
        EXPECT_EQ(Player().FinalRoomRechallengeCount, again ? 2 : 0);
        EXPECT_EQ(run->IsOver(), !again);
    }
}

TEST_F(Deaths, MakeRoomForTheNextHeroOfATrophyRun) {
    Begin(121, {.prepare = [](RGPlayer& player) {
              player.Heros[0]->TrophyHeroType = TrophyHeroType::A;
              player.Heros[1]->TrophyHeroType = TrophyHeroType::B;
          }});
    // Both are taken before the blow, because afterwards Hero() is the second hero.
    const Ref<HeroProto> first = Player().Heros[0];
    const FP life = Hero().AffectedProperty().RealMaxHP();
    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 3, 4));
    EXPECT_EQ(Hero().heroID, 2);
    EXPECT_EQ(first->Status, HeroStatus::Substitution);
    // The record stores life as the raw value of a fixed-point number, so it is converted before
    // the comparison. The first hero waits with a share of its full life.
    EXPECT_EQ(FP::FromRaw(first->BattleData.CurHP), life * Global::Define()->RacingTrophyRevivedHP);

    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 3, 4));
    run->battle.Run(90);
    EXPECT_EQ(Hero().heroID, 1);
    // The first hero came back after its death, but the second one doesn't: it is Dead and not
    // Substitution. That is why the third death has step 3 without 4.
    EXPECT_EQ(Player().Heros[1]->Status, HeroStatus::Dead);
    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 3, 8, 10, 11, 12)) << "nobody is left to take over";
}

} // namespace
} // namespace battle
