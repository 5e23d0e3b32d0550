/*
 * Gathers named values from registered functions and compares two sets of them as text. OfClient
 * runs the listers in order of registration on a fresh object.
 */
#include "client/support/Holdings.h"

#include <vector>

namespace client {

namespace {

std::vector<Holdings::Lister>& HoldingsListers() {
    // Built on first use, so static initializers can register whatever order they run in.
    static std::vector<Holdings::Lister> listers;
    return listers;
}

} // namespace

bool Holdings::Register(Lister lister) {
    HoldingsListers().push_back(lister);
    return true;
}

Holdings Holdings::OfClient() {
    Holdings holdings;
    for (const Lister list : HoldingsListers()) list(holdings);
    return holdings;
}

std::string Holdings::DifferencesFrom(const Holdings& server) const {
    std::map<std::string, std::pair<std::string, std::string>> both;
    for (const auto& [name, value] : values_) both[name] = {value, "none"};
    // A name new to the map starts as {"none", ""}; a client's pair stays, and just its second
    // half is replaced.
    for (const auto& [name, value] : server.values_) both.try_emplace(name, "none", "").first->second.second = value;
    std::string lines;
    for (const auto& [name, values] : both)
        if (values.first != values.second)
            lines += Format("{0}: the client had {1}, a new login gives {2}\n", name, values.first, values.second);
    return lines;
}

} // namespace client
