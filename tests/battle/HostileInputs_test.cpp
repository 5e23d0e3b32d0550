// Data from other players, the server or files may be malicious. It must not end a battle or cause a desync. `./test
// hostile` runs many more cases.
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
