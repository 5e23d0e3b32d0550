// Refuses a sound that is repeated too often too quickly, so that ten simultaneous hits play one sound.
#pragma once

#include <cstdint>
#include <deque>
#include <string>

namespace client {

class AudioChecker {
public:
    struct Limits {
        int32_t maxRepeatTimes = 0;   // quick repeats allowed in a row
        float minRepeatTimeRatio = 0; // a repeat is quick within this share of the clip's length
        float maxKept = 0;            // sounds remembered
        float clearedAtOnce = 0;      // entries dropped when the list is full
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
