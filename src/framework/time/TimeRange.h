// A half-open interval of time.
#pragma once

#include <cstdint>

namespace framework {

struct TimeRange {
    int64_t StartTime = 0;
    int64_t EndTime = 0;

    bool InRange(int64_t timestamp) const { return StartTime <= timestamp && timestamp < EndTime; }
};

} // namespace framework
