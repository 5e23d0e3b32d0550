/*
 * Checks the public rankings: how a packed score is taken apart, how long a fetched list is kept,
 * and which scores a tab shows. The first test calls the helper directly; the others open the
 * views and refuse a request first, to see what stays on the screen.
 */
#include "client/features/adventure/ranks/PublicRankController.h"
#include "client/features/adventure/ranks/PublicRankHelper.h"
#include "client/features/adventure/ranks/views/PublicRankCollectionView.h"
#include "client/features/adventure/ranks/views/PublicRankView.h"
#include "client/features/adventure/ranks/views/RankingMainView.h"
#include "client/support/GameTest.h"

namespace client {
namespace {

using PublicRanksTest = AdvancedTest;

// The sample tables weigh regions with 10,000, levels with 100 and floors with 1; errands with 100, 10 and 1.
TEST_F(PublicRanksTest, ScoresAreUnpacked) {
    // 10203 is region 1, level 2, floor 3. In 20105, the first level of region 2 has the ID 3, so
    // the ID isn't simply the middle digits. Without a matching region, as in 99 and 990101, the
    // level is 0 and the floor is still read.
    for (const auto& [score, level, floor] : {std::tuple(10203, 2, 3), {20105, 3, 5}, {99, 0, 99}, {990101, 0, 1}}) {
        const auto progress = PublicRankHelper::GetPublicRankLevelProgressInfoFromScore(score);
        EXPECT_EQ(std::pair(progress.LevelID, progress.Floor), std::pair(level, floor)) << score;
    }
    EXPECT_EQ(PublicRankHelper::GetPublicRankAfkAutoCombatInfoFromScore(100).LevelID, 0);
    EXPECT_NE(PublicRankHelper::GetPublicRankAfkAutoCombatInfoFromScore(110).LevelID,
              PublicRankHelper::GetPublicRankAfkAutoCombatInfoFromScore(101).LevelID);
    EXPECT_EQ(PublicRankHelper::GetPublicRankAfkAutoCombatInfoFromScore(99'900).EventID, 999);
}

TEST_F(PublicRanksTest, AListIsKeptForSomeSecondsAndOpensOnlyOnSuccess) {
    game.RefuseNext("ReqPublicRankList");
    PublicRankView::Show(config::PublicRankType::Racing);
    game.Settle();
    EXPECT_FALSE(game.IsOpen("PublicRankView"));
    game.ReturnToHall();

    // Returns how many requests the opening took: one at first, none while the list is kept, and
    // one again after 60 seconds.
    const auto open = [&] {
        const int before = game.RequestCount("ReqPublicRankList");
        PublicRankView::Show(config::PublicRankType::Racing);
        game.Settle();
        EXPECT_TRUE(game.IsOpen("PublicRankView"));
        return game.RequestCount("ReqPublicRankList") - before;
    };
    EXPECT_EQ(open(), 1);
    EXPECT_EQ(open(), 0);
    game.PassServerTime(60);
    EXPECT_EQ(open(), 1);
}

TEST_F(PublicRanksTest, ATabShowsItsOwnScores) {
    RankingMainView::ShowRankingType(ranking::GameType::BossRush);
    game.Settle();
    ASSERT_TRUE(game.IsOpen("RankingMainView"));
    const std::string best = game.Text("ListRanking/0/TxtPoint");
    game.Command("score $player 3 123456");
    // The refused tab must leave the old scores in place, so the first row still shows the text
    // read before. The second tap fetches the new score.
    game.RefuseNext("GetLeaderboard");
    game.Tap("BtnDailyHighest");
    game.BackOutUntil([&] { return !game.IsOpen("MessageBoxView"); });
    EXPECT_EQ(game.Text("ListRanking/0/TxtPoint"), best);
    game.Tap("BtnDailyHighest");
    EXPECT_EQ(game.Text("PlayerSelfInfo/TxtPoint"), "123456");
}

} // namespace
} // namespace client
