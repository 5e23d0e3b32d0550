// A run of two players through several rooms with shops, rifts and bosses. The same seed and inputs must give the same
// log, also when repeated in the same process and with another run in parallel.
#include "battle/PlayedRun.h"
#include "exact/EveryBuild.h"

namespace battle {
namespace {

TEST(PlayedRun, GoesTheSameWayEverywhere) {
    UseBattleSample();
    const PlayedRun::Options options{.playerCount = 2, .fightType = FightType::Pve, .heroLevel = 12};
    constexpr int32_t frames = 3000;
    std::string first;
    {
        PlayedRun run(5, options);
        for (int32_t i = 0; i < frames; i++) run.Step();
        first = run.battle.ActionLog();
    }
    PlayedRun again(5, options);
    PlayedRun beside(3);
    for (int32_t i = 0; i < frames; i++) {
        again.Step();
        beside.Step();
    }
    EXPECT_GT(first.size(), 100000u);
    EXPECT_TRUE(again.battle.ActionLog() == first);
    exact::ExpectSameInEveryBuild("several", first);
}

} // namespace
} // namespace battle
