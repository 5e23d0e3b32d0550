// What happens in a series of shared runs. All clients make the same plan from the seed.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace client {

enum class Fate {
    Falls,           // on every client, three seconds after the room begins
    Idles,           // stands still, and answers nothing
    LosesConnection, // and plays on without noticing
    LosesBattle,     // only the connection to the battle server
    ClosesProgram,   // and comes back with the room's number
    StaysAway,       // closes the program, and starts it again for the next run
    GivesUp,         // in the pause menu, which ends the run for all
    GivesUpOffline,
};

struct Incident {
    int player; // the index in the run
    int room;   // counted from 1
    Fate fate;
    int seconds; // how long the player idles or is away
};
std::string ToText(const Incident& incident);

struct RunPlan {
    bool isDuel = false;
    int players = 2;
    bool hasFalseStart = false; // the creator leaves the first room, and makes another
    std::vector<Incident> incidents;
};

std::vector<RunPlan> PlanRuns(uint32_t seed, int runs);

} // namespace client
