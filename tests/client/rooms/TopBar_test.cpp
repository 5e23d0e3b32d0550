#include "client/support/GameTest.h"
#include "client/support/KeeperRun.h"
#include "config/enums/Token.h"

namespace client {
namespace {

using config::Token;
using TopBarTest = AdvancedTest;

TEST_F(TopBarTest, SilverCountsOnFromTheShownValueIntoDebt) {
    KeeperRun run(game, {KeeperRun::Shop});
    game.Run(2);
    const auto shown = [&] { return std::stoi(game.Text("txtSilver")); };
    run.Give(Token::Silver, 1000);
    game.Run(0.3);
    const int32_t onTheWay = shown();
    EXPECT_TRUE(onTheWay > 100 && onTheWay < 900) << onTheWay;
    run.Give(Token::Silver, -1003);
    game.Run(0.05);
    EXPECT_LT(shown(), onTheWay);
    game.Run(1.1);
    EXPECT_EQ(shown(), -3);
    game.Tap("pauseBtn");
    EXPECT_EQ(game.Text("PauseView/txtSilver"), "-3");
}

TEST_F(TopBarTest, ThePauseButtonWorksInAKeepersWindowAndAfterIt) {
    KeeperRun run(game, {KeeperRun::Shop});
    run.Meet("RelicRoomView");
    game.Tap("RelicRoomView/pauseBtn");
    ASSERT_TRUE(game.IsOpen("PauseView"));
    game.PressBack();
    EXPECT_FALSE(game.Find("GameMainView/topbar"));
    ASSERT_TRUE(run.PlayUntil([&] { return !game.IsOpen("RelicRoomView"); }));
    game.Tap("GameMainView/pauseBtn");
    EXPECT_TRUE(game.IsOpen("PauseView"));
}

struct BarOfMode {
    const char* name;
    int32_t level;
    bool hasSilver;
    bool hasCountdown;
    bool hasScore;
    bool hasFloor;
};

struct TopBarModesTest : AdvancedTest, testing::WithParamInterface<BarOfMode> {};

TEST_P(TopBarModesTest, ThePlayModeDecidesWhatIsShown) {
    const BarOfMode& mode = GetParam();
    ShownRun run(game, {.level = mode.level});
    run.Play(6);
    EXPECT_EQ(game.Find("topbar/currencySilver") != nullptr, mode.hasSilver);
    EXPECT_EQ(game.Find("topbar/raceScore") != nullptr, mode.hasScore);
    EXPECT_EQ(game.Find("topbar/stageProgress") != nullptr, mode.hasFloor);
    ASSERT_EQ(game.Find("topbar/Timer") != nullptr, mode.hasCountdown);
    if (!mode.hasCountdown) return;
    const std::string before = game.Text("topbar/Timer");
    run.Play(2);
    EXPECT_EQ(before.find(':'), 2u) << before;
    EXPECT_LT(game.Text("topbar/Timer"), before);
}

INSTANTIATE_TEST_SUITE_P(Levels, TopBarModesTest,
                         testing::Values(BarOfMode{"Adventure", 2, true, false, false, true},
                                         BarOfMode{"PillowFight", 121, true, true, true, true},
                                         BarOfMode{"Race", 101, false, true, true, true},
                                         BarOfMode{"Concert", 151, false, true, false, false}),
                         [](const auto& info) { return info.param.name; });

} // namespace
} // namespace client
