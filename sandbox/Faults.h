// Simulated failures and their probabilities, set in Commands.cpp.
#pragma once

#include "protocol/Code.h"
#include "protocol/MessageID.h"

#include <chrono>
#include <cstdint>
#include <map>
#include <random>
#include <string_view>

namespace sandbox {

struct Faults {
    double lose = 0;                                        // ignore a request
    double drop = 0;                                        // don't send a reply
    double repeat = 0;                                      // send a reply twice
    double reorder = 0;                                     // hold a reply back until the next one
    double cut = 0;                                         // close the connection instead of replying
    double lie = 0;                                         // send invalid bytes instead of a reply
    double refuse = 0;                                      // reject a request with ServerError, without executing it
    int delay = 0;                                          // maximum delay of a reply in milliseconds
    std::map<protocol::MessageID, protocol::Code> refusals; // permanent
    std::multimap<protocol::MessageID, protocol::Code> nextRefusals; // used once each

    using Outages = std::map<int64_t, std::chrono::steady_clock::time_point>; // until when a player can't connect
    Outages outages;                                                          // to the gateway
    Outages battleOutages;                                                    // to the battle server

    // Parses a setting such as "drop=0.1". Returns false if the name or value is invalid.
    bool Set(std::string_view name, std::string_view value);

    bool Happens(double probability) {
        return probability > 0 && std::uniform_real_distribution<>()(random) < probability;
    }
    static bool IsIn(const Outages& outages, int64_t player) {
        const auto outage = outages.find(player);
        return outage != outages.end() && std::chrono::steady_clock::now() < outage->second;
    }
    int Delay() { return delay > 0 ? std::uniform_int_distribution<>(0, delay)(random) : 0; }

    std::mt19937 random{1};
};

} // namespace sandbox
