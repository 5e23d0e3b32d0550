// A run with its real presentation, played by a computer player through the client's inputs.
//
//   ShownRun run(game, {.level = 2, .rooms = {21}});          a boss's room on the first floor
//   run.PlayUntil(ShownRun::IsFighting);
//   run.Play(2);
//   tour.Scene("boss");
#pragma once

#include "client/support/TestGame.h"

#include <functional>
#include <memory>
#include <vector>

namespace battle {
class ComputerPlayer;
}

namespace client {

// A computer player for the run that is on. It also confirms rifts, which the client asks about.
class RunPlayer {
public:
    RunPlayer();
    ~RunPlayer();

    // Before each frame.
    void Act();
    // From now on it dodges that share of the attacks (battle/Reflexes.h).
    void Dodge(float attention);

private:
    std::unique_ptr<battle::ComputerPlayer> player_;
};

struct ShownRunOptions {
    int32_t level = 2;
    std::vector<int32_t> rooms = {}; // by floor, in place of the level's own
    bool isInvulnerable = true;
    bool hasStories = false;
    int64_t seed = 7;
};

class ShownRun {
public:
    // Returns when the first room is loaded.
    ShownRun(TestGame& game, const ShownRunOptions& options = {});
    // Restores the settings. A run that is still going on stays as it is.
    ~ShownRun();

    void Play(double seconds);
    // False if the condition doesn't hold within that time, or the run ends first.
    bool PlayUntil(const std::function<bool()>& condition, double seconds = 120);
    // Leaves without a settlement, and waits for the hall.
    void Leave();

    // A monster has appeared and can be fought.
    static bool IsFighting();

private:
    TestGame& game_;
    RunPlayer player_;
};

} // namespace client
