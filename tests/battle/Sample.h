// The sample world for tests of the battle: the configuration, and the battle's own tables.
//
//   UseBattleSample();
//   TestBattle battle({...});
#pragma once

#include "base/Files.h"
#include "base/Json.h"
#include "battle/config/ConfigManager.h"
#include "config/Sample.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <vector>

namespace battle {

// All files of data/battletables/, joined.
inline BattleTables SampleTables() {
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::directory_iterator("data/battletables"))
        if (file.path().extension() == ".json") files.push_back(file.path());
    std::ranges::sort(files);

    BattleTables all;
    const auto join = [](auto& list, auto& more) { std::ranges::move(more, std::back_inserter(list)); };
    for (const std::filesystem::path& file : files) {
        auto tables = FromJson<BattleTables>(ReadFile(file).value());
        join(all.skills, tables.skills);
        join(all.effects, tables.effects);
        join(all.buffs, tables.buffs);
        join(all.characters, tables.characters);
        join(all.rooms, tables.rooms);
        join(all.displays, tables.displays);
        join(all.animations, tables.animations);
        join(all.monsterGroups, tables.monsterGroups);
        join(all.shakes, tables.shakes);
    }
    return all;
}

inline void UseBattleSample() {
    config::UseSample();
    ConfigManager::Instance().SetConfigs(SampleTables());
}

} // namespace battle
