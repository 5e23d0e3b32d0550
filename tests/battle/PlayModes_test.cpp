// The rules of play modes: races, hunts, relays, time limits, lives of several players, music.
#include "battle/PlayedRun.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/modes/BeatMode.h"
#include "battle/rundata/RGDataManager.h"
#include "config/Global.h"
#include "config/records/BeatDefine.h"
#include "config/records/BeatLineDefine.h"
#include "config/records/GameplayBeatDefine.h"
#include "config/records/GlobalDefine.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

constexpr int32_t HardRoom = 4; // heroes who only defend themselves don't clear it

// There are no computer players; only the test acts.
class PlayModes : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    void Enter(int32_t levelID, const PlayedRun::Options& options = {}) {
        run.reset();
        run = std::make_unique<PlayedRun>(levelID, options);
        racing = GameSystemManager::Get<RacingSubSystem>().Get();
        run->battle.Run(5);
    }
    void EnterFloor(int32_t index) {
        run->level->EnterFloor({1, index, 0, 0}, false);
        run->battle.Run(5);
    }
    void Protect() { run->Hero()->AddAttribute(CreatureFlag::EvadingDamage); }
    // Waits for a condition, at most this many seconds of battle time.
    template <class Condition>
    bool Wait(int32_t seconds, Condition holds) {
        for (int32_t i = 0; i < seconds * 30 && !holds(); i++) run->battle.Run(1);
        return holds();
    }
    bool WaitFor(GameStatus status, int32_t seconds = 30) {
        return Wait(seconds, [&] { return GameEnvironment::Status() == status; });
    }
    int32_t Count(std::string_view operation) const { return run->battle.client->Count(operation); }

    std::unique_ptr<PlayedRun> run;
    RacingSubSystem* racing = nullptr;
};

// The charged boss's score decreases while it is alive; the rest is awarded when it dies.
TEST_F(PlayModes, ARacesBossIsWorthLessTheLongerItLives) {
    Enter(101);
    ASSERT_TRUE(WaitFor(GameStatus::Battle));
    Protect();
    for (int i = 0; i < 3; i++) { // kills charge the boss
        run->ClearRoom();
        EnterFloor(i + 1);
        Protect();
    }
    ASSERT_TRUE(Wait(400, [&] { return racing->IsBossCharged(); }));
    EnterFloor(racing->GetBossFloorIndex());
    Protect();
    ASSERT_TRUE(run->level->room->IsCurrentLastBossRoom());
    ASSERT_TRUE(WaitFor(GameStatus::Battle));
    const FP first = racing->GetTotalBossScore();
    run->battle.Run(30 * 10);
    const FP later = racing->GetTotalBossScore();
    EXPECT_LT(later, first);
    EXPECT_GT(later, racing->GetKillScoreInScoreMode());
    Inventory& inventory = run->battle.run->Players[0]->Inventory;
    inventory.SetToken(Token::ScoreBoss, 0);
    GameSystemManager::Get<CreatureSubSystem>()->KillAllMonsters();
    ASSERT_TRUE(WaitFor(GameStatus::End));
    EXPECT_GT(racing->GetScoreStructure().extraBossScoreBase, 0);
    EXPECT_NEAR(inventory.GetToken(Token::ScoreBoss), later.ToInt(), 1);
}

// As after resuming a snapshot: the boss isn't charged.
TEST_F(PlayModes, ARaceAlsoEndsOnItsVeryLastFloor) {
    Enter(101);
    run->level->EnterLastFloor();
    run->battle.Run(5);
    Protect();
    EXPECT_TRUE(WaitFor(GameStatus::End, 300));
}

// Five kills in a row earn the bonus, and the last one also counts towards the next bonus.
TEST_F(PlayModes, KillsInARowWinMore) {
    Enter(101);
    Protect();
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    const auto kill = [&](int32_t count) {
        for (int32_t i = 0; i < count; i++) creatures->CreateMonster(1, 201, {5, 0, 5}, FPQuaternion::Identity)->Kill();
        return racing->GetScoreStructure().getQuickKillScoreCount;
    };
    EXPECT_EQ(kill(4), 0);
    EXPECT_EQ(kill(1), 1);
    EXPECT_EQ(kill(3), 1);
    EXPECT_EQ(kill(1), 2);
    const Inventory& inventory = run->battle.run->Players[0]->Inventory;
    EXPECT_EQ(inventory.GetTokenFP(Token::Score), (9 * 20 + 2 * 30) * run->level->ScoreRate);

    EXPECT_EQ(kill(3), 2);
    for (BattleCreature* monster : creatures->MonsterCreatures()) monster->AddAttribute(CreatureFlag::ForbidDrop);
    run->battle.Run(30 * 5); // too long for the streak
    EXPECT_EQ(kill(4), 2);
}

TEST_F(PlayModes, TheTimeToFightIsLimited) {
    Enter(131);
    ASSERT_TRUE(WaitFor(GameStatus::Battle));
    GameSystemManager::Get<CreatureSubSystem>()->EnableAllBehaviors(false); // the hero would win by itself
    ASSERT_TRUE(WaitFor(GameStatus::End, 300));
    EXPECT_EQ(racing->GetTimeLimitDuration(), 180);
    EXPECT_EQ(Count("OnRacingEvent"), 5); // one at the start and four near the end
}

// Hero C fights the bosses and A all others; A returns after the boss.
TEST_F(PlayModes, HeroesTakeTurnsForTrophies) {
    Enter(121, {.heroes = {1, 2, 3}});
    const RGPlayer& player = *run->battle.run->Players[0];
    EXPECT_EQ(player.CurrentHero->TrophyHeroType, TrophyHeroType::A);
    run->level->EnterLastFloor();
    ASSERT_TRUE(WaitFor(GameStatus::Battle));
    EXPECT_EQ(player.CurrentHero->TrophyHeroType, TrophyHeroType::C);
    player.GetHeroWithType(TrophyHeroType::A)->Status = HeroStatus::Dead;
    run->Hero()->SetCurRage(40);
    EnterFloor(1);
    EXPECT_EQ(player.CurrentHero->TrophyHeroType, TrophyHeroType::A);
    EXPECT_EQ(run->Hero()->LifeRate(), FP(Global::Define()->RacingTrophyRevivedHP));
    EXPECT_EQ(run->Hero()->BaseProperty()->CurAnger(), 40);
}

TEST_F(PlayModes, AHuntLastsAsLongAsOneIsAwake) {
    Enter(141);
    ASSERT_TRUE(WaitFor(GameStatus::Battle));
    Protect();
    const auto asked = [&] { return Count("OnPurchaseCatchMonsterItemDialog") > 0; };
    const auto buy = [&](PurchaseCatchMonsterItemType type) {
        run->battle.client->Clear();
        run->battle.Input(GameInputType::PurchaseCatchMonsterItem, {.integer0 = static_cast<int32_t>(type)});
    };
    for (int32_t bought = 0; bought < 5; bought++) {
        ASSERT_TRUE(Wait(200, asked)) << bought;
        buy(PurchaseCatchMonsterItemType::Gem);
    }
    EXPECT_TRUE(WaitFor(GameStatus::End, 200)); // the purchase limit is reached
    EXPECT_FALSE(asked());
}

// Players are knocked down first, then have some time for a revival. The run is lost when all have declined.
TEST_F(PlayModes, SeveralPlayersLoseTogether) {
    Enter(181, {.playerCount = 2, .fightType = FightType::Pve, .firstRoomID = HardRoom});
    ASSERT_TRUE(WaitFor(GameStatus::Battle));
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    for (int32_t player = 0; player < 2; player++) {
        EXPECT_EQ(GameEnvironment::Status(), GameStatus::Battle);
        creatures->GetPlayerCreature(player)->Kill();
        ASSERT_TRUE(Wait(60, [&] { return creatures->GetPlayerCreature(player)->IsGhost(); }));
        ASSERT_TRUE(Wait(20, [&] { return Count("OnPlayerResurgenceDialogTimeout") > player; }));
        run->battle.Input(GameInputType::Revive,
                          {.playerIndex = player, .integer0 = static_cast<int32_t>(ReviveType::Forget)});
        run->battle.Run(1);
    }
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::End);
}

// Only the first command for a beat counts: it must be the right one at the right time.
TEST_F(PlayModes, BeatsCountInTheirWindows) {
    const struct {
        FP offset;
        bool isRight;
        int32_t score;
    } cases[] = {{0, true, 10}, {0.1, true, 10}, {0, false, 0}, {-0.2, true, 0}, {0.2, true, 0}};
    for (const auto& one : cases) {
        Enter(151);
        const auto line = ConfigData().GetBeatLineByID(racing->GetBeatResult().Define->LineID->Min);
        const auto beat = ConfigData().GetBeatByID(line->BeatID);
        const FP at = BeatLineNode::ParseTime(line->BeatTime) + one.offset;
        ASSERT_TRUE(Wait(60, [&] { return racing->GetBeatTimer() >= at; }));
        for (const BeatCommand command : {one.isRight ? beat->VldCommand : beat->BadCommand[0], beat->VldCommand}) {
            for (const BeatCommand part : {command, BeatCommand::ReleaseLeft}) // a short tap
                run->battle.Input(GameInputType::BeatCommand, {.integer0 = static_cast<int32_t>(part)});
            run->battle.Run(1);
        }
        EXPECT_EQ(racing->GetBeatResult().Score, one.score) << one.offset.ToFloat() << one.isRight;
    }
}

TEST_F(PlayModes, AConcertNeedsMoreThanTwoGoodBeats) {
    for (const bool isLazy : {false, true}) {
        PlayedRun concert(151, {});
        concert.Play(isLazy ? 5 : 60); // two beats
        concert.players.clear();
        EXPECT_TRUE(concert.Play(60)) << concert.Describe();
        EXPECT_EQ(concert.client->passed, !isLazy);
    }
}

TEST_F(PlayModes, ABeatWithoutAReadableTimeIsLeftOut) {
    config::UseSampleWith({{"BeatLine", R"({"ID": 901, "BeatID": 1, "BeatTime": "soon"},
                                           {"ID": 902, "BeatID": 1, "BeatTime": "0:02.000"})"},
                           {"GameplayBeat", R"({"ID": 9, "LineID": {"Min": 901, "Max": 902}})"}});
    Enter(1);
    const Ref<BeatMode> mode = Make<BeatMode>(*ConfigData().GetGameplayBeatByID(9));
    EXPECT_EQ(mode->GetResult().TotalScore, ConfigData().GetBeatByID(1)->TargetScore);
    EXPECT_EQ(mode->GetCountdown(), FP(2));
}

TEST_F(PlayModes, ABeatHasAnActorForEachTimeAhead) {
    config::UseSampleWith({{"BeatLine", R"({"ID": 901, "BeatTime": "0:02.000", "RoleID": [38, 39], "Ahead": [500]})"}});
    const BeatLineNode node(*ConfigData().GetBeatLineByID(901), *ConfigData().GetBeatByID(1));
    EXPECT_EQ(node.aheadTime, (std::vector<FP>{1.5}));
}

// An automatic hero that gets stuck restarts at the entrance; when the room is cleared, it is moved to the gate.
TEST_F(PlayModes, TheIdleComeUnstuck) {
    Enter(131);
    ASSERT_TRUE(WaitFor(GameStatus::Battle));
    Protect();
    run->Hero()->EnableBehaviorTree(false);
    const FPVector3 corner = run->Hero()->transform->Position() + FPVector3(2, 0, 2);
    run->Hero()->transform->SetPosition(corner);
    EXPECT_TRUE(Wait(60, [&] { return run->Hero()->transform->Position() != corner; }));
    run->ClearRoom();
    const FPVector3 gate = run->level->room->GetGatePosition();
    EXPECT_TRUE(Wait(60, [&] { return (run->Hero()->transform->Position() - gate).Length() < 1; }));
}

// One hero at the gate is enough, also if two arrive at the same time.
TEST_F(PlayModes, TheIdleDontWaitForEachOther) {
    Enter(131, {.heroes = {1, 2, 3}});
    ASSERT_EQ(run->battle.run->PlayerCount(), 3);
    run->ClearRoom();
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    creatures->EnableAllBehaviors(false);
    run->battle.Input(GameInputType::TryShowingGate);
    const Room& room = *run->level->room;
    room.SetAtGatePos(creatures->GetPlayerCreature(0)->transform, true);
    room.SetAtGatePos(creatures->GetPlayerCreature(1)->transform, true);
    room.SetAtEntrancePos(creatures->GetPlayerCreature(2)->transform);
    run->battle.Run(60);
    EXPECT_TRUE(run->client->next);
}

// The heroes don't walk to keepers.
TEST_F(PlayModes, TheIdleLeaveKeepersAlone) {
    for (const int32_t room : {15, 12}) { // before and after the fight
        Enter(131, {.firstRoomID = room});
        Protect();
        EXPECT_TRUE(WaitFor(GameStatus::Cleared, 300)) << run->Describe();
    }
}

} // namespace
} // namespace battle
