#include "sandbox/Clock.h"

#include <chrono>

namespace sandbox {

namespace {
int64_t ahead = 0;
}

int64_t Clock::Milliseconds() {
    return std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1) + ahead * 1000;
}

void Clock::Advance(int64_t seconds) {
    ahead += seconds;
}

} // namespace sandbox
