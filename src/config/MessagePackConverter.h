// Converts JSON, one file per table, to the archives that the client loads:
//
//   json/0/Hero.json, json/1/Hero.json ...   a list of rows, or one object for a table with a single record
//   data0.zip, data1.zip ...                 next to them, the archive of each configuration group
#pragma once

#include "config/Config.h"

#include <filesystem>

namespace config {

class Config::MessagePackConverter {
public:
    explicit MessagePackConverter(std::filesystem::path dataFolder = "../output/client/data")
        : dataFolder_(std::move(dataFolder)) {}

    // Converts every group. Throws at the first invalid file, without writing that group's archive.
    std::string ConvertJsonToMessagePack() const;
    // Converts one group: the tables in `path` to the archive `zipName` in `zipPath`.
    std::string ConvertJsonToMessagePackByPath(const std::filesystem::path& path, const std::string& zipName,
                                               const std::filesystem::path& zipPath) const;
    // Returns the binary form of one table.
    static std::string ConvertTable(std::string_view key, std::string_view json);

private:
    std::filesystem::path dataFolder_;
};

} // namespace config
