// Records runs of every play mode and replays them (battle/Recording.h). `./test replays` does it for all of them:
//
//   replays play FILE...        checks that they still have the same result
//   replays record NAME FOLDER  records a run of the list below again
//   replays names               prints the names in the list
//   replays results FILE...     prints a table of the results, for reviewing a change
//   replays hostile SEED...     sends 2500 malformed inputs, layouts, snapshots and tables for each seed
//                               (battle/HostileInputs.h)
#include "battle/HostileInputs.h"
#include "battle/Recording.h"

#include <chrono>
#include <iostream>
#include <span>

namespace battle {
namespace {

// The mode only goes into the name, while levelID, options and minutes are what Record gets.
// Options that a plan doesn't set keep the defaults of LevelRun::Options.
struct Plan {
    const char* mode;
    int32_t levelID;
    LevelRun::Options options;
    // RecordOne multiplies it by 60, so the default 20 reaches Record as 1200, and the 60 of the
    // endless runs as 3600.
    int32_t minutes = 20; // maximum

    // Neither the level nor the heroes are in the name. Two plans with the same mode, seed and
    // player count would share a name such as together-1-3p, and RecordOne would aim both at the
    // same file.
    std::string Name() const { return Format("{0}-{1}-{2}p", mode, options.seed, options.playerCount); }
};

// Each of the three seeds adds 13 plans, and the second loop adds two endless ones with seed 4,
// which makes 41. No two of them have the same mode, seed and player count, as Name() needs.
std::vector<Plan> Plans() {
    std::vector<Plan> plans;
    for (const int64_t seed : {1, 2, 3}) {
        plans.push_back({"endless", 2, {.seed = seed, .heroLevel = 60, .strength = 30, .infiniteModeID = 1}, 60});
        plans.push_back({"woods", 2, {.seed = seed}});
        plans.push_back({"castle", 3, {.seed = seed, .heroes = {3, 2, 1}}});
        plans.push_back({"race", 101, {.seed = seed}});
        plans.push_back({"bosses", 111, {.seed = seed}});
        plans.push_back({"trophies", 121, {.seed = seed, .heroes = {1, 2, 3}}});
        plans.push_back({"errand", 131, {.seed = seed, .heroes = {1, 2, 3}}});
        plans.push_back({"hunt", 141, {.seed = seed}});
        plans.push_back({"concert", 151, {.seed = seed}});
        plans.push_back({"dream", 51, {.seed = seed}});
        plans.push_back({"together", 181, {.playerCount = 2, .fightType = FightType::Pve, .seed = seed}});
        plans.push_back({"together", 181, {.playerCount = 3, .fightType = FightType::Pve, .seed = seed}});
        plans.push_back({"duel", 182, {.playerCount = 2, .fightType = FightType::Pvp, .seed = seed}});
    }
    for (const int32_t players : {2, 3})
        plans.push_back({"endless",
                         2,
                         {.playerCount = players,
                          .fightType = FightType::Pve,
                          .seed = 4,
                          .heroLevel = 60,
                          .strength = 30,
                          .infiniteModeID = 1},
                         60});
    return plans;
}

// Returns the number of files whose replay differed. main passes it on as the exit status, so 0
// means that all runs are the same.
int Play(std::span<char*> files) {
    int failures = 0;
    for (const char* file : files) {
        const auto start = std::chrono::steady_clock::now();
        const Recording recording = ReadRecording(file);
        const std::string difference = ReplayInEveryWay(recording);
        // An empty string means no difference, so the bool adds 0 or 1.
        failures += !difference.empty();
        const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        // At 30 frames a second, 1800 frames are a minute: a recording of 5400 frames is printed
        // as 3.0 minutes. The seconds also include reading the file.
        std::cout << Format("{0}: {1}, 3 times {2:f1} minutes in {3:f1} s\n", file,
                            difference.empty() ? "the same" : difference, recording.frames / 1800.0, seconds);
    }
    if (failures > 0)
        std::cout << "If you changed a rule on purpose, record the runs again with `./test replays record`.\n";
    return failures;
}

void RecordOne(const std::string& name, const std::filesystem::path& folder) {
    for (const Plan& plan : Plans())
        if (plan.Name() == name)
            WriteFile(folder / (name + ".run"), PackRecording(Record(plan.levelID, plan.options, plan.minutes * 60)));
}

void ShowResults(std::span<char*> files) {
    std::cout << "run\tminutes\tend\tcheck\n";
    for (const char* file : files) {
        const Recording recording = ReadRecording(file);
        std::cout << Format("{0}\t{1:f1}\t{2}\t{3}\n", std::filesystem::path(file).stem().string(),
                            recording.frames / 1800.0, recording.end, recording.checks.back());
    }
}

int SendHostileInputs(std::span<char*> seeds) {
    EngineLog::SetQuiet(true); // most of them are rejected with a log line
    int failures = 0;
    for (const char* seed : seeds) {
        // Each seed gets a HostileInputs of its own, so the seed of a fault can be sent again
        // alone.
        const std::string fault = HostileInputs(static_cast<uint32_t>(std::atoi(seed))).SendAll(2500);
        failures += !fault.empty();
        std::cout << Format("seed {0}: {1}\n", seed,
                            fault.empty() ? "2,500 hostile inputs, no crash, no desync" : fault);
    }
    return failures;
}

} // namespace
} // namespace battle

int main(int count, char** arguments) {
    const std::string command = count > 1 ? arguments[1] : "";
    // Without a command, count is 1 and both ends are arguments + 1, so the span is empty. A plain
    // + 2 would put its start behind its end.
    const std::span<char*> rest(arguments + std::min(count, 2), arguments + count);
    battle::UseBattleSample();
    if (command == "play") return battle::Play(rest);
    if (command == "hostile") return battle::SendHostileInputs(rest);
    if (command == "results") {
        battle::ShowResults(rest);
    } else if (command == "names") {
        for (const battle::Plan& plan : battle::Plans()) std::cout << plan.Name() << "\n";
    } else if (command == "record" && rest.size() == 2) {
        battle::RecordOne(rest[0], rest[1]);
    } else {
        // A record command with more or fewer than two arguments also ends here. The branches
        // above that don't return end main with 0.
        std::cerr << "replays play FILE... | record NAME FOLDER | names | results FILE... | hostile SEED...\n";
        return 2;
    }
}
