// The small document that says how the archives of the configuration groups are called.
#pragma once

#include "config/Config.h"

namespace config {

class Config::Manifest {
public:
    struct ManifestData {
        std::string Path; // the name pattern: data.zip stands for data0.zip, data1.zip ...
    };

    // Throws when the loader has no manifest, or it can't be read.
    explicit Manifest(const Loader& loader);

    // The text of a document; throws when there is none.
    std::string ReadJson(std::string_view key) const;
    // The tables of a group's own archive; none when there is no archive.
    TableMap ReadCustom(int32_t groups) const;

    ManifestData Data;

private:
    const Loader& loader_;
};

} // namespace config
