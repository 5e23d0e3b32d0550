/*
 * Keeps a table from item URLs to the factories of hand-written classes.
 */
#include "platform/ui/Completion.h"

namespace platform::ui {

namespace {

std::map<std::string_view, Package::Factory>& Completed() {
    static auto* const completed = new std::map<std::string_view, Package::Factory>(); // filled before main, not freed
    return *completed;
}

} // namespace

bool Completion::Add(std::string_view url, Package::Factory make) {
    // The first factory for a URL stays; a second one is dropped and gives false.
    return Completed().emplace(url, make).second;
}

Package::Factory Completion::Find(std::string_view url) {
    const auto found = Completed().find(url);
    return found == Completed().end() ? nullptr : found->second;
}

} // namespace platform::ui
