// Each kind of level is played until it ends or the hero falls, and is settled.
#include "battle/levels/Mode.h"
#include "client/run/CurrentRun.h"
#include "client/runs/RunTest.h"

#include "battle/shell/GameRisingEvent.h"
#include "client/run/quests/DPTaskEventHandler.h"
#include "client/run/quests/RunQuestEvents.h"
#include "config/enums/Gameplay.h"
#include "config/records/LevelDefine.h"

namespace client {
namespace {

struct PlayedLevel {
    const char* name;
    int32_t level;
    int64_t seed = 7;
    config::PlayMode playMode = config::PlayMode::Others; // the level's own
};

bool IsHeroDead() {
    if (!battle::GameSystemManager::Initialized()) return false;
    const auto hero = battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(0);
    return hero && hero->IsDead();
}

class PlayModesTest : public RunTest, public testing::WithParamInterface<PlayedLevel> {
protected:
    PlayModesTest() : RunTest(TestAccount::Advanced) {}
};

TEST_P(PlayModesTest, TheRunIsSettled) {
    const auto [name, level, seed, playMode] = GetParam();
    RogueLikeGame::Instance().RequestStartFight({.level = level, .seed = seed, .playMode = playMode});
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    runs.Play([] { return IsHeroDead() || Floor() > 12; });
    if (IsInBattleStage()) InputDispacher::Quit();
    PlayToEnd();
    EXPECT_EQ(game.RequestCount("StopFight"), 1);
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
    if (playMode == config::PlayMode::Infinite) return; // its price isn't the level's, which this start has used
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

INSTANTIATE_TEST_SUITE_P(Levels, PlayModesTest,
                         testing::Values(PlayedLevel{"LastNight", 5}, PlayedLevel{"SideWay", 31},
                                         PlayedLevel{"SmallDream", 51}, PlayedLevel{"Race", 101},
                                         PlayedLevel{"BossRush", 111}, PlayedLevel{"Trophy", 121},
                                         PlayedLevel{"Catching", 141}, PlayedLevel{"Concert", 151},
                                         PlayedLevel{"Endless", 3, 7, config::PlayMode::Infinite}),
                         [](const auto& info) { return info.param.name; });

using SeedTest = RunTest;

TEST_F(SeedTest, AFixedSeedIsThatOfTheLevelThatStarts) {
    auto& rule = const_cast<config::Gameplay&>(battle::ConfigData().GetLevelByID(1)->GameplayType[0]);
    const Subscription restoring([&rule, before = rule] { rule = before; });
    rule = config::Gameplay::FixedRandomSeed; // the level's GameplayID is the seed
    AdventureController::Instance().SelectChallengeLevel(2, 2);
    RogueLikeGame::Instance().RequestStartFight({.level = 1});
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    EXPECT_EQ(CurrentRun::Instance().Mode->Seed, battle::ConfigData().GetLevelByID(1)->GameplayID[0]);
}

using RiftTest = RunTest;

// With this seed a keeper in the rift asks for a fight with few hits.
TEST_F(RiftTest, AFailedQuestLeavesAWayOut) {
    int32_t failed = 0;
    scope.Add(
        EventDispatcher::Listen(EventDef::DpTaskFail, [&](int32_t quest) { failed = quest == 301 ? quest : failed; }));
    AdventureController::Instance().RequestStartFight(2, 11);
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    runs.Play([] {
        if (IsFighting())
            battle::GameRisingEvent::TaskEvent()->OnPlayerHasBeenCollected(battle::SourceType::Attack, 1, false);
        return Floor() > 2;
    });
    EXPECT_EQ(Floor(), 3) << runs.Describe();
    EXPECT_EQ(failed, 301);
}

} // namespace
} // namespace client
