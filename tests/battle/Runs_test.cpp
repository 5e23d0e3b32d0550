// Complete runs of the sample world by computer players.
#include "battle/NoLoggedErrors.h"
#include "battle/PlayedRun.h"

#include <gtest/gtest.h>

#include <malloc.h>

namespace battle {
namespace {

class Runs : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    const NoLoggedErrors noErrors;
};

TEST_F(Runs, AreWonInEveryPlayMode) {
    for (const int32_t level :
         {1, 2, 3, 4, 5, 12, 13, 22, 31, 41, 51, 61, 101, 102, 111, 121, 131, 134, 141, 151, 191}) {
        PlayedRun run(level, {.strength = 2, .heroes = {1, 2, 3}}); // players have gear
        EXPECT_TRUE(run.Play(1200) && run.client->passed) << "level " << level << " " << run.Describe();
        const BeatResult song = GameCoreFacade::Racing.GetBeatResult();
        EXPECT_EQ(song.Score, song.TotalScore);
    }
}

TEST_F(Runs, AreWonBySeveral) {
    for (const int32_t players : {2, 3}) {
        PlayedRun run(181, {.playerCount = players, .fightType = FightType::Pve});
        EXPECT_TRUE(run.Play(1200) && run.client->passed) << players << " players " << run.Describe();
    }
}

// Endless runs can't be won, and a duel has a loser.
TEST_F(Runs, EndWithADeath) {
    PlayedRun endless(1, {.heroLevel = 10, .infiniteModeID = 1});
    EXPECT_TRUE(endless.Play(2400)) << endless.Describe();
    EXPECT_GT(endless.level->room->location.Cycle, 2);
    EXPECT_FALSE(endless.client->passed);
}

TEST_F(Runs, OfTwoWhoFightEachOtherEndWithADeath) {
    PlayedRun duel(182, {.playerCount = 2, .fightType = FightType::Pvp});
    EXPECT_TRUE(duel.Play(600)) << duel.Describe();
}

TEST_F(Runs, LeaveNothingBehind) {
    size_t before = 0;
    for (int i = 0; i < 8; i++) {
        if (i == 3) before = mallinfo2().uordblks; // after the first runs have filled the caches
        PlayedRun(2).Play(600);
    }
    EXPECT_LT(mallinfo2().uordblks, before + 30000); // a single run needs many times as much
}

} // namespace
} // namespace battle
