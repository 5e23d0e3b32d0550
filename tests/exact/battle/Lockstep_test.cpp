// Several players, each with a separate battle and the same inputs in the same frames: all battles must be identical,
// regardless of the local player.
#include "battle/Recording.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

TEST(Lockstep, LetsEverybodySeeTheSameBattle) {
    UseBattleSample();
    for (const char* name : {"together-1-2p", "together-1-3p", "duel-1-2p"}) {
        SCOPED_TRACE(name);
        const Recording recording = ReadRecording(std::string("tests/replays/") + name + ".run");
        std::vector<std::unique_ptr<ReplayedRun>> battles;
        for (int32_t player = 0; player < recording.options.playerCount; player++)
            battles.push_back(std::make_unique<ReplayedRun>(recording, player));
        std::string difference;
        while (battles[0]->frames < recording.frames && difference.empty()) {
            for (const auto& battle : battles) battle->Step();
            const BattleState first(battles[0]->battle);
            for (size_t i = 1; i < battles.size() && difference.empty(); i++)
                difference = first.DifferenceTo(BattleState(battles[i]->battle));
        }
        EXPECT_EQ(difference, "") << "in frame " << battles[0]->frames;
        while (!battles.empty()) battles.pop_back(); // in reverse order, because the last one is current
    }
}

} // namespace
} // namespace battle
