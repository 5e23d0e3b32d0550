// Configurations for tests: the sample world, which the build creates from data/config/, or custom rows.
//
//   config::UseSample();                                      the current configuration is the sample world
//   config::UseTables({{"Hero", R"([{"ID": 1}])"}});          ... or contains only these rows (and a Global)
//   config::UseSampleWith({{"Hero", R"({"ID": 99}, ...)"}});  the sample world with additional rows
#pragma once

#include "base/Files.h"
#include "config/Archive.h"
#include "config/DataTableManager.h"
#include "config/MessagePackConverter.h"

#include <filesystem>
#include <map>
#include <string>

namespace config {

inline Config::Loader SampleLoader() {
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "data" / "config";
    return [folder](std::string_view name, std::string_view ext) {
        return base::ReadFile(folder / (std::string(name) + (ext.starts_with('.') ? "" : ".") + std::string(ext)));
    };
}

inline void UseSample(int32_t group = 0) {
    DataTableManager::Instance().Init(SampleLoader(), group);
}

using JsonTables = std::map<std::string, std::string>;

// Returns a loader for archives with these tables, one for each group.
inline Config::Loader LoaderOf(const std::map<int32_t, JsonTables>& groups) {
    std::map<std::string, std::string> files = {{"manifest.json", R"({"Path": "tables/data.zip"})"}};
    for (const auto& [group, tables] : groups) {
        Config::TableMap bytes;
        for (const auto& [key, json] : tables) bytes[key] = Config::MessagePackConverter::ConvertTable(key, json);
        files["data" + std::to_string(group) + ".zip"] = WriteArchive(bytes);
    }
    return [files](std::string_view name, std::string_view ext) -> std::optional<std::string> {
        const auto found = files.find(std::string(name) + (ext.starts_with('.') ? "" : ".") + std::string(ext));
        return found == files.end() ? std::nullopt : std::optional(found->second);
    };
}

inline void UseTables(JsonTables tables) {
    tables.try_emplace("Global", "{}");
    DataTableManager::Instance().Init(LoaderOf({{0, tables}}), 0);
}

inline std::string SampleTable(const std::string& key) {
    return SampleLoader()("json/0/" + key, "json").value();
}

// Uses the sample world with some tables replaced.
inline void UseSampleBut(const JsonTables& others) {
    const Config::Loader sample = SampleLoader();
    Config::TableMap tables = ReadArchive(sample("data0", "zip").value());
    for (const auto& [key, json] : others) tables[key] = Config::MessagePackConverter::ConvertTable(key, json);
    const std::string archive = WriteArchive(tables);
    DataTableManager::Instance().Init(
        [=](std::string_view name, std::string_view ext) {
            return name.starts_with("data") ? std::optional(archive) : sample(name, ext);
        },
        0);
}

// Uses the sample world with additional rows.
inline void UseSampleWith(JsonTables rows) {
    for (auto& [key, json] : rows) {
        std::string table = SampleTable(key);
        json = table.replace(table.rfind(']'), std::string::npos, ", " + json + "]");
    }
    UseSampleBut(rows);
}

} // namespace config
