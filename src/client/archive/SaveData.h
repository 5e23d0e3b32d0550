// What all records have that the client keeps as a whole.
#pragma once

#include <cstdint>
#include <string>

namespace client {

struct SaveData {
    std::string UniqueKey;
    int64_t CreatedTime = 0;
    std::string Version;

    // After it was loaded, or before it is saved.
    void ExposeData() {}
};

} // namespace client
