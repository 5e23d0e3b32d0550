// What comes from other players, from the server or out of a file may be anything: it ends no battle, and lets no two
// machines see different ones. `./test strangers` sends far more.
#include "battle/Strangers.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

TEST(Strangers, NeitherEndNorSplitABattle) {
    UseBattleSample();
    EngineLog::SetQuiet(true);
    EXPECT_EQ(Strangers(7).SendAll(5000), "");
    EngineLog::SetQuiet(false);
}

} // namespace
} // namespace battle
