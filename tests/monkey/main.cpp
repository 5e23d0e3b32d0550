#include "client/support/ChildProcesses.h"
#include "monkey/Monkey.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

namespace {

constexpr int DefaultSteps = 2000;
constexpr size_t StepsToPrint = 200;

template <class T>
bool ReadNumber(std::string_view text, T& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

} // namespace

int main(int count, char** arguments) {
    uint32_t seed = 0;
    int steps = DefaultSteps;
    if (count < 2 || count > 3 || !ReadNumber(arguments[1], seed) || (count == 3 && !ReadNumber(arguments[2], steps))) {
        std::fputs("monkey SEED [STEPS]\n", stderr);
        return 2;
    }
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
    if (!result.failure.empty()) faults.push_back(result.failure);
    if (!faults.empty()) {
        std::printf("The last steps of seed %u:\n", seed);
        for (size_t i = history.size() - std::min(history.size(), StepsToPrint); i < history.size(); i++)
            std::printf("  %s\n", history[i].c_str());
        for (const std::string& fault : faults) std::printf("%s\n", fault.c_str());
    }
    std::printf("monkey %u: %d steps, %d views seen, %zu faults\n", seed, taken, views, faults.size());
    return faults.empty() ? 0 : 1;
}
