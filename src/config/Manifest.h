// The small document that says how the archives of the configuration groups are called.
#pragma once

#include "config/Config.h"

namespace config {

class Config::Manifest {
public:
    // Throws when the loader has no manifest, or it can't be read.
    explicit Manifest(const Loader& loader);

    // The tables of a group's own archive; none when there is no archive.
    TableMap ReadCustom(int32_t groups) const;

private:
    const Loader& loader_;
    std::string path_; // the name pattern: data.zip stands for data0.zip, data1.zip ...
};

} // namespace config
