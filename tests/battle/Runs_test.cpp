// Whole runs of the sample world, played by a computer player to their end.
#include "battle/PlayedRun.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

class Runs : public testing::TestWithParam<int32_t> {};

TEST_P(Runs, ComeToTheirEnd) {
    UseBattleSample();
    PlayedRun run(GetParam());
    EXPECT_TRUE(run.Play(1200)) << run.Describe();
}

INSTANTIATE_TEST_SUITE_P(Levels, Runs,
                         testing::Values(1, 2, 3, 11, 12, 13, 21, 22, 31, 41, 51, 61, 101, 111, 121, 131, 141, 191));

} // namespace
} // namespace battle
