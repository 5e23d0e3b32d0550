#include "config/DataTableManager.h"

#include "base/Exceptions.h"
#include "config/Checker.h"

namespace config {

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
    groups_[group] = config.get();
    all_.push_back(std::move(config));
}

base::Maybe<const Config> DataTableManager::ConfigData() const {
    const auto found = groups_.find(currentGroup_);
    return found == groups_.end() ? nullptr : found->second;
}

} // namespace config
