// What comes from other players, from the server or out of a file may be anything: it ends no battle, and lets no two
// machines see different ones. `./test hostile` sends far more.
#include "battle/HostileInputs.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

TEST(HostileInputs, NeitherEndNorSplitABattle) {
    UseBattleSample();
    EngineLog::SetQuiet(true);
    EXPECT_EQ(HostileInputs(7).SendAll(5000), "");
    EngineLog::SetQuiet(false);
}

} // namespace
} // namespace battle
