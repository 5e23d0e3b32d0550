/*
 * Plays one seeded list of plans from three seats against a shared sandbox server, then merges
 * what the seats recorded. Records of kind "fault" are taken over as they are, those of kind
 * "room" are compared between the seats, and the failure text of a job counts as a fault too. The
 * exit code is 0 without faults, 1 with some and 2 for wrong arguments.
 */
#include "base/ParseNumber.h"
#include "client/support/ChildProcesses.h"
#include "network/SandboxServer.h"
#include "together/Partner.h"

#include <cstdio>
#include <cstdlib>
#include <map>

int main(int count, char** arguments) {
    const auto seed = base::ParseNumber<uint32_t>(count > 1 ? arguments[1] : "1");
    const auto runs = base::ParseNumber<int>(count > 2 ? arguments[2] : "2");
    if (count > 3 || !seed || !runs) {
        std::fputs("together [SEED [RUNS]]\n", stderr);
        return 2;
    }
    constexpr int MostPlayers = 3;
    // Always in the morning. A new day would begin on the server a little after it has on clients whose clock is
    // stepped.
    network::SandboxServer server(1'700'000'000);
    const std::vector<client::RunPlan> plans = client::PlanRuns(*seed, *runs);
    std::vector<std::function<void()>> jobs;
    // The seat is captured by value because the loop variable is gone when the job runs. The
    // server, the seed and the plans are captured by reference and have to outlive the Run call
    // below.
    for (int seat = 0; seat < MostPlayers; seat++)
        jobs.push_back([&, seat] { client::Partner(seat, *seed, server.Url(), server.DataFolder()).Play(plans); });
    const auto results = client::ChildProcesses::Run(jobs, jobs.size());

    std::vector<std::string> faults;
    std::map<std::string, std::string> rooms; // what the first client computed there
    for (const auto& result : results) {
        for (const auto& [kind, text] : result.records) {
            if (kind == "fault") faults.push_back(text);
            if (kind != "room") continue;
            // The room is the text before the first space. Without a space, the whole text is the
            // room.
            const std::string room = text.substr(0, text.find(' '));
            // try_emplace keeps the first text of a room. That first record is thus compared with
            // itself, and each later one with it.
            if (rooms.try_emplace(room, text).first->second != text)
                faults.push_back("two clients' battles differ in room " + room);
        }
        if (!result.failure.empty()) faults.push_back(result.failure);
    }
    if (!faults.empty() || std::getenv("TOGETHER_VERBOSE")) {
        for (const client::RunPlan& plan : plans) {
            std::printf("%s of %d:\n", plan.isDuel ? "a duel" : "a shared run", plan.players);
            for (const client::Incident& incident : plan.incidents)
                std::printf("  %s\n", client::ToText(incident).c_str());
        }
        for (const auto& result : results)
            for (const auto& [kind, text] : result.records) std::printf("%s: %s\n", kind.c_str(), text.c_str());
        for (const std::string& fault : faults) std::printf("%s\n", fault.c_str());
    }
    std::printf("together: %d runs, %zu faults\n", *runs, faults.size());
    return faults.empty() ? 0 : 1;
}
