#include "client/features/daily/activities/ActivityEntries.h"

#include "platform/loop/Loop.h"

#include <algorithm>
#include <map>

namespace client {

namespace {

// Filled during static initialisation; never freed.
std::multimap<int, ActivityEntries::List (*)()>& Sources() {
    static auto* const sources = new std::multimap<int, ActivityEntries::List (*)()>();
    return *sources;
}

} // namespace

bool ActivityEntries::Register(int order, List (*entries)()) {
    Sources().emplace(order, entries);
    return true;
}

// A feature that fails leaves the others in the list.
ActivityEntries::List ActivityEntries::All() {
    List all;
    for (const auto& [order, entries] : Sources())
        Loop::Fence("ActivityEntries", [&] { std::ranges::copy(entries(), std::back_inserter(all)); });
    return all;
}

bool ActivityEntries::RedPointState() {
    return std::ranges::any_of(All(), [](const auto& entry) { return entry->RedPointState(); });
}

} // namespace client
