/*
 * Maps each result type to one function: Add enters it, Run looks it up and calls it.
 */
#include "client/features/progress/guide/GuideResults.h"

#include <map>

namespace client {

namespace {

// Filled during static initialisation.
std::map<config::GuideResultEnum, GuideResults::Execute>& AllResults() {
    // Created on first use, so Add works from other files' static initialisers in whatever order
    // they run.
    static std::map<config::GuideResultEnum, GuideResults::Execute> results;
    return results;
}

} // namespace

bool GuideResults::Add(config::GuideResultEnum result, Execute execute) {
    return AllResults().emplace(result, execute).second;
}

bool GuideResults::Run(config::GuideResultEnum result, int32_t target) {
    const auto found = AllResults().find(result);
    if (found == AllResults().end()) return false;
    found->second(target);
    return true;
}

} // namespace client
