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
    LosesDecision,   // the battle server is out of reach just when the player buys or chooses something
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

// How a player behaves at the keepers, and towards the others.
struct Temper {
    bool isLate = false;     // goes to a keeper when the others' countdown shows the last second
    bool hesitates = false;  // leaves some of a keeper's questions unanswered
    bool isHelpful = true;   // goes to those who have been knocked down
    bool isThorough = false; // taps much before leaving a keeper
};

struct RunPlan {
    bool isDuel = false;
    int players = 2;
    bool hasFalseStart = false; // the creator leaves the first room, and makes another
    std::vector<int32_t> rooms; // by floor, in place of the level's own; may be empty
    std::vector<Temper> tempers;
    std::vector<Incident> incidents;
};

std::vector<RunPlan> PlanRuns(uint32_t seed, int runs);

} // namespace client
