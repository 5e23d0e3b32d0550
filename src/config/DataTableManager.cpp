#include "config/DataTableManager.h"

#include "base/Exceptions.h"
#include "config/Checker.h"

#include <algorithm>
#include <cstring>

namespace config {

namespace {

// Unchanged tables are shared, so it suffices to compare where they are.
bool HaveSameTables(const Tables& a, const Tables& b) {
    return std::memcmp(&a, &b, sizeof(Tables)) == 0;
}

} // namespace

DataTableManager& DataTableManager::Instance() {
    static DataTableManager manager;
    return manager;
}

void DataTableManager::Init(Loader loader, int32_t group) {
    loader_ = std::move(loader);
    SwitchGroup(group);
}

void DataTableManager::SwitchGroup(int32_t group) {
    currentGroup_ = group;
    if (!loader_) throw base::InvalidOperationException("the configuration has no loader yet");
    auto config = std::make_unique<Config>(pool_);
    config->Init(loader_, group);
    // The constants are required.
    if (!config->Global) throw base::FormatException("the configuration has no table Global that can be read");
#ifndef NDEBUG
    if (const auto logger = DataConfigLogger::Logger)
        for (const std::string& fault : Check(*config)) logger->Warning(fault);
#endif
    // Each start loads the tables, usually the same ones as before. Only a configuration that has changed is kept.
    const auto same = std::ranges::find_if(all_, [&](const auto& known) { return HaveSameTables(*known, *config); });
    if (same != all_.end()) {
        groups_[group] = same->get();
        return;
    }
    groups_[group] = config.get();
    all_.push_back(std::move(config));
}

base::Maybe<const Config> DataTableManager::ConfigData() const {
    const auto found = groups_.find(currentGroup_);
    return found == groups_.end() ? nullptr : found->second;
}

} // namespace config
