// The manifest, which names the archives of the configuration groups.
#pragma once

#include "config/Config.h"

namespace config {

class Config::Manifest {
public:
    struct ManifestData {
        std::string Path; // name pattern: data.zip stands for data0.zip, data1.zip ...
    };

    // Throws if the loader has no manifest or it can't be parsed.
    explicit Manifest(const Loader& loader);

    // Returns the text of a JSON file; throws if it doesn't exist.
    std::string ReadJson(std::string_view key) const;
    // Returns the tables of a group's archive; empty if the group has no archive.
    TableMap ReadCustom(int32_t groups) const;
    // Throws if a table of the base group is missing or damaged. Config tolerates that.
    void CheckTables() const;

    ManifestData Data;

private:
    const Loader& loader_;
};

} // namespace config
