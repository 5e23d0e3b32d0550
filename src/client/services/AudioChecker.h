// Refuses a sound that would be heard too often too quickly: ten swords at once are one sound.
#pragma once

#include <cstdint>
#include <deque>
#include <string>

namespace client {

class AudioChecker {
public:
    struct Limits {
        int32_t maxRepeatTimes = 0;   // so many quick repeats in a row pass
        float minRepeatTimeRatio = 0; // of the clip's length: what is further apart is no quick repeat
        float maxKept = 0;            // sounds remembered
        float clearedAtOnce = 0;      // how many are forgotten when there are more
    };

    bool CanPlay(const std::string& clip, float seconds, int64_t milliseconds, const Limits& limits);
    void Store(std::string clip, int64_t milliseconds, const Limits& limits);
    void Release() { played_.clear(); }

private:
    struct Played {
        std::string clip;
        int64_t milliseconds;
    };
    std::deque<Played> played_; // the oldest first
    int32_t curRepeatPlayTimes_ = 0;
};

} // namespace client
