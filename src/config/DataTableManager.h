// Loads and owns the configurations: one for each configuration group, one of which is current.
//
//   DataTableManager::Instance().Init(loader, 0);
//   const auto hero = DataTableManager::Instance().ConfigData()->GetHeroByID(id);
//   const int32_t max = Global::Define()->EnergyMax;
//
// Group 0 contains every table; other groups override some of them. Records stay readable until the program ends, even
// after their configuration was replaced. Only the main thread may load.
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

    // Stores the loader and loads `group` with it.
    void Init(Loader loader, int32_t group);
    // Makes `group` current and reloads it. On failure it throws, and the group's previous configuration is kept.
    void SwitchGroup(int32_t group);

    int32_t CurrentGroup() const { return currentGroup_; }
    // Returns null if the current group was never loaded.
    base::Maybe<const Config> ConfigData() const;

    void SetLogger(std::shared_ptr<IDataConfigLogger> logger) { DataConfigLogger::InitLogger(std::move(logger)); }

private:
    Loader loader_;
    int32_t currentGroup_ = 0;
    std::map<int32_t, const Config*> groups_;
    std::vector<std::unique_ptr<const Config>> all_; // replaced configurations may still be in use
    std::shared_ptr<TablePool> pool_ = std::make_shared<TablePool>();
};

} // namespace config
