#include "together/Plan.h"

#include "base/Text.h"

#include <algorithm>
#include <iterator>
#include <random>

namespace client {

std::string ToText(const Incident& incident) {
    constexpr std::string_view Names[] = {"falls",
                                          "idles",
                                          "loses the connection",
                                          "loses the battle server",
                                          "loses a decision",
                                          "closes the program",
                                          "stays away",
                                          "gives up",
                                          "gives up offline"};
    return base::Format("player {0} {1} in room {2} ({3} s)", incident.player,
                        Names[static_cast<size_t>(incident.fate)], incident.room, incident.seconds);
}

namespace {

// The others have left the room by the time that the player is back. So a choice could reach another keeper, and the
// call for a hero one who already stands.
void MakeDecisionMatter(RunPlan& plan, Incident lost, bool isChoice) {
    constexpr int32_t RoomWithChoices = 12;
    constexpr int SecondsUntilOthersLeave = 60; // their countdown included
    lost.room = 1;
    if (!isChoice) lost.player = 0; // who has other heroes
    lost.seconds = SecondsUntilOthersLeave;
    plan.incidents = {lost};
    for (Temper& temper : plan.tempers) temper = {.isHelpful = isChoice};
    if (isChoice)
        plan.rooms = {RoomWithChoices, RoomWithChoices, RoomWithChoices};
    else
        plan.incidents.push_back({.player = lost.player, .room = 1, .fate = Fate::Falls, .seconds = 0});
}

} // namespace

std::vector<RunPlan> PlanRuns(uint32_t seed, int runs) {
    constexpr Fate Fates[] = {Fate::Falls,           Fate::Falls,       Fate::Falls,         Fate::Idles,
                              Fate::LosesConnection, Fate::LosesBattle, Fate::LosesDecision, Fate::LosesDecision,
                              Fate::ClosesProgram,   Fate::StaysAway,   Fate::GivesUp,       Fate::GivesUpOffline};
    constexpr int32_t Keepers[] = {11, 12, 13, 14};
    std::mt19937 random(seed);
    const auto below = [&](size_t count) { return static_cast<int>(random() % count); };
    std::vector<RunPlan> plans;
    for (int i = 0; i < runs; i++) {
        RunPlan plan{.isDuel = below(3) == 0};
        plan.players = plan.isDuel ? 2 : 2 + below(2);
        plan.hasFalseStart = below(4) == 0 && !plan.isDuel;
        // In every other run there are more keepers than the level has.
        const bool hasMoreKeepers = !plan.isDuel && below(2) == 0;
        for (int floor = 0; floor < 3 && hasMoreKeepers; floor++)
            plan.rooms.push_back(below(2) == 0 ? 1 + below(4) : Keepers[below(std::size(Keepers))]);
        for (int player = 0; player < plan.players; player++)
            plan.tempers.push_back({.isLate = below(5) == 0,
                                    .hesitates = below(4) == 0,
                                    .isHelpful = below(4) != 0,
                                    .isThorough = below(3) == 0});
        for (int count = below(5); count > 0; count--)
            plan.incidents.push_back({.player = below(static_cast<size_t>(plan.players)),
                                      .room = 1 + below(plan.isDuel ? 1 : 5),
                                      .fate = Fates[below(std::size(Fates))],
                                      .seconds = 2 + below(59)});
        const auto lost = std::ranges::find(plan.incidents, Fate::LosesDecision, &Incident::fate);
        if (lost != plan.incidents.end() && !plan.isDuel) MakeDecisionMatter(plan, Incident(*lost), below(2) == 0);
        plans.push_back(std::move(plan));
    }
    return plans;
}

} // namespace client
