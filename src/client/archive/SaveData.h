// The base of records that the client saves as a whole.
#pragma once

#include <cstdint>
#include <string>

namespace client {

struct SaveData {
    std::string UniqueKey;
    int64_t CreatedTime = 0;
    std::string Version;

    // Called after loading and before saving.
    void ExposeData() {}
};

} // namespace client
