// Makes the archives that the client loads out of JSON, one file a table:
//
//   json/0/Hero.json, json/1/Hero.json ...   a list of rows, or one object for a table with a single record
//   data0.zip, data1.zip ...                 beside them, the archive of each configuration group
#pragma once

#include "config/Config.h"

#include <filesystem>

namespace config {

class Config::MessagePackConverter {
public:
    explicit MessagePackConverter(std::filesystem::path dataFolder = "../output/client/data")
        : dataFolder_(std::move(dataFolder)) {}

    // Every group. Throws at the first file that can't be read as its table; that group's archive isn't written then.
    std::string ConvertJsonToMessagePack() const;
    // One group: the tables under `path`, into the archive `zipName` in `zipPath`.
    std::string ConvertJsonToMessagePackByPath(const std::filesystem::path& path, const std::string& zipName,
                                               const std::filesystem::path& zipPath) const;
    // The bytes of one table.
    static std::string ConvertTable(std::string_view key, std::string_view json);

private:
    std::filesystem::path dataFolder_;
};

} // namespace config
