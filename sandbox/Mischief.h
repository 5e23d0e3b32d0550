// What goes wrong on purpose, with what probability. Commands.cpp sets it.
#pragma once

#include "protocol/Code.h"
#include "protocol/MessageID.h"

#include <map>
#include <random>
#include <string_view>

namespace sandbox {

struct Mischief {
    double lose = 0;    // a request is never seen
    double drop = 0;    // an answer is never sent
    double repeat = 0;  // an answer is sent twice
    double reorder = 0; // an answer waits for the next one
    double cut = 0;     // the line ends instead of an answer
    double lie = 0;     // bytes that are no frame come instead of an answer
    double refuse = 0;  // a request is refused with ServerError, and nothing of it done
    int delay = 0;      // milliseconds at most, for each answer
    std::map<protocol::MessageID, protocol::Code> refusals;          // always
    std::multimap<protocol::MessageID, protocol::Code> nextRefusals; // once each

    // "drop=0.1"; false when there is no such mischief or no such number.
    bool Set(std::string_view name, std::string_view value);

    bool Happens(double probability) {
        return probability > 0 && std::uniform_real_distribution<>()(random) < probability;
    }
    int Delay() { return delay > 0 ? std::uniform_int_distribution<>(0, delay)(random) : 0; }

    std::mt19937 random{1};
};

} // namespace sandbox
