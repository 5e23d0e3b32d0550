#include "RunFlowTest.h"

#include "battle/shell/GameEnvironment.h"
#include "client/run/InputDispacher.h"
#include "client/support/HeadlessRuns.h"

namespace client {
namespace {

class LessonsTest : public RunFlowTest {
protected:
    LessonsTest() : RunFlowTest(TestAccount::Fresh) {}
    bool Teaches(std::string_view lesson) {
        return game.RunUntil([&] { return game.Shows(lesson); }, 10);
    }
};

TEST_F(LessonsTest, EachHintOfTheFirstFightStaysUntilThePlayerHasDoneIt) {
    ASSERT_TRUE(Teaches("拖动"));
    game.Run(30);
    EXPECT_TRUE(game.Shows("拖动")) << "the monsters don't come to the hero";
    InputDispacher::PlayerMove({0, 1});
    game.Run(1.5);
    InputDispacher::PlayerMove({});

    ASSERT_TRUE(Teaches("重击"));
    game.Run(10);
    EXPECT_TRUE(game.Shows("重击"));
    InputDispacher::PlayerSmash();

    ASSERT_TRUE(Teaches("翻滚"));
    InputDispacher::PlayerRoll({1, 0, 0});
    ASSERT_TRUE(Teaches("举起盾牌"));
    InputDispacher::PlayerShield();
    EXPECT_TRUE(game.RunUntil([&] { return !game.Shows("举起盾牌"); }, 5));
}

// A player who only strikes is through the first monsters before the second hint.
TEST_F(LessonsTest, SomebodyIsAwakeForEachLessonOfAQuickPlayer) {
    RunPlayer player;
    for (const std::string_view lesson : {"重击", "翻滚", "举起盾牌"}) {
        for (int frame = 0; frame < 60 * 30 && !game.Shows(lesson); frame++) {
            player.Act();
            game.Step(1.0 / 30);
        }
        ASSERT_TRUE(game.Shows(lesson)) << lesson;
        EXPECT_TRUE(ShownRun::IsFighting()) << lesson;
    }
    const auto isWon = [&] {
        player.Act();
        return battle::GameEnvironment::Status() != battle::GameStatus::Battle;
    };
    EXPECT_TRUE(game.RunUntil(isWon, 60));
    EXPECT_FALSE(game.Shows("举起盾牌"));
}

} // namespace
} // namespace client
