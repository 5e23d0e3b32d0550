// A computer player plays a level with fights, keepers and a boss. The same seed must give the same log, also when
// repeated in the same process and in every build.
#include "battle/PlayedRun.h"
#include "exact/EveryBuild.h"

namespace battle {
namespace {

std::string LogOf(int32_t levelID, int32_t heroID, const std::string& tree) {
    PlayedRun run(levelID, {.heroLevel = 1, .heroes = {heroID}});
    EXPECT_TRUE(run.PlayBy(tree, 900)) << tree;
    return run.battle.ActionLog();
}

TEST(Run, GoesTheSameWayEverywhere) {
    UseBattleSample();
    const std::string first = LogOf(1, 1, "AutoDagger");
    EXPECT_GT(first.size(), 50000u);
    EXPECT_TRUE(LogOf(1, 1, "AutoDagger") == first);
    exact::ExpectSameInEveryBuild("dagger", first);
    exact::ExpectSameInEveryBuild("heavy", LogOf(3, 3, "AutoHeavy"));
}

} // namespace
} // namespace battle
