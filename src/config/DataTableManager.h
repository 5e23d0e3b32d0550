// Where every configuration comes from: one for each configuration group, of which one is current.
//
//   DataTableManager::Instance().Init(loader, 0);
//   const auto hero = DataTableManager::Instance().ConfigData()->GetHeroByID(id);
//   const int32_t max = Global::Define()->EnergyMax;
//
// Group 0 holds every table; any other replaces some of its tables. Records stay readable for as long as the program
// runs, also when their configuration was replaced. Only the main thread loads.
#pragma once

#include "config/Config.h"
#include "config/DataConfigLogger.h"

#include <map>
#include <memory>

namespace config {

class DataTableManager {
public:
    using Loader = Config::Loader;

    static DataTableManager& Instance();

    // Keeps the loader and loads `group` with it.
    void Init(Loader loader, int32_t group);
    // Makes `group` current and loads it anew. When that fails it throws, and what was loaded for the group before
    // stays.
    void SwitchGroup(int32_t group);

    int32_t CurrentGroup() const { return currentGroup_; }
    // None when the current group was never loaded.
    base::Maybe<const Config> ConfigData() const;

    void SetLogger(std::shared_ptr<IDataConfigLogger> logger) { DataConfigLogger::InitLogger(std::move(logger)); }

private:
    Loader loader_;
    int32_t currentGroup_ = 0;
    std::map<int32_t, const Config*> groups_;
    std::vector<std::unique_ptr<const Config>> all_; // somebody may still ask a replaced one
    std::shared_ptr<TablePool> pool_ = std::make_shared<TablePool>();
};

} // namespace config
