/*
 * Plays one seeded monkey in a child process and prints what its records tell. The child reports
 * pairs of kind and text, from which main builds a numbered history, a count of views and the list
 * of faults. The exit code is 0 without faults, 1 with some and 2 for wrong arguments.
 */
#include "base/ParseNumber.h"
#include "client/support/ChildProcesses.h"
#include "monkey/Monkey.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr int DefaultSteps = 2000;
constexpr size_t StepsToPrint = 200;

} // namespace

int main(int count, char** arguments) {
    const auto seedArgument = count > 1 ? base::ParseNumber<uint32_t>(arguments[1]) : std::nullopt;
    const auto stepsArgument = count > 2 ? base::ParseNumber<int>(arguments[2]) : std::optional(DefaultSteps);
    if (count > 3 || !seedArgument || !stepsArgument) {
        std::fputs("monkey SEED [STEPS]\n", stderr);
        return 2;
    }
    const uint32_t seed = *seedArgument;
    const int steps = *stepsArgument;
    const auto result = client::ChildProcesses::Run({[=] { client::Monkey(seed).Play(steps); }}, 1).at(0);

    int taken = 0;
    int views = 0;
    std::vector<std::string> history;
    std::vector<std::string> faults;
    for (const auto& [kind, text] : result.records) {
        if (kind == "step") history.push_back(std::to_string(++taken) + ": " + text);
        if (kind == "note") history.push_back(text);
        if (kind == "view") views++;
        if (kind == "fault") faults.push_back(text);
    }
    // A child that ends badly counts as one more fault, after those that it reported itself.
    if (!result.failure.empty()) faults.push_back(result.failure);
    if (!faults.empty()) {
        std::printf("The last steps of seed %u:\n", seed);
        // The smaller of both sizes is taken off, so the unsigned difference can't wrap: 250
        // entries start at 50, and 30 start at 0.
        for (size_t i = history.size() - std::min(history.size(), StepsToPrint); i < history.size(); i++)
            std::printf("  %s\n", history[i].c_str());
        for (const std::string& fault : faults) std::printf("%s\n", fault.c_str());
    }
    std::printf("monkey %u: %d steps, %d views seen, %zu faults\n", seed, taken, views, faults.size());
    return faults.empty() ? 0 : 1;
}
