/*
 * Decides whether a clip may sound now, judging by the clips played before. CanPlay only asks and
 * Store records, so a caller has to store what it plays. Entries are appended in order of time,
 * which lets the search stop at the first one that is too old. One repeat counter serves all
 * clips.
 */
#include "client/services/AudioChecker.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>

namespace client {

namespace {

constexpr int64_t SameMoment = 25; // milliseconds: the ear doesn't tell such sounds apart

bool StartsWith(const std::string& text, const std::string& start) {
    return text.size() >= start.size() && std::equal(start.begin(), start.end(), text.begin(), [](char a, char b) {
               return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
           });
}

} // namespace

// Searches from the newest sound backwards, and skips the oldest entry.
bool AudioChecker::CanPlay(const std::string& clip, float seconds, int64_t milliseconds, const Limits& limits) {
    // Several copies that start together only make the sound louder.
    const auto isSameMoment = [&](const Played& one) {
        // A stored "Hit_02" matches a request for "hit", but not the other way round.
        return std::abs(milliseconds - one.milliseconds) < SameMoment && StartsWith(one.clip, clip);
    };
    if (std::ranges::any_of(played_, isSameMoment)) return false;
    const float length = seconds * 1000;
    for (size_t i = played_.size(); i-- > 1;) {
        const auto passed = static_cast<float>(milliseconds - played_[i].milliseconds);
        if (StartsWith(played_[i].clip, clip)) {
            // For a clip of 2 seconds and a ratio of 0.5, a match from 600 ms ago counts as a
            // repeat, and one from 1000 ms ago resets the counter.
            if (passed >= limits.minRepeatTimeRatio * length) break;
            if (curRepeatPlayTimes_ >= limits.maxRepeatTimes) return false;
            curRepeatPlayTimes_++;
            return true;
        }
        if (passed > length) break;
    }
    curRepeatPlayTimes_ = 0;
    return true;
}

void AudioChecker::Store(std::string clip, int64_t milliseconds, const Limits& limits) {
    if (static_cast<float>(played_.size()) > limits.maxKept) {
        // Kept between 0 and the number of entries, so the erase stays in range.
        const auto count = std::min(played_.size(), static_cast<size_t>(std::max(0.0f, limits.clearedAtOnce)));
        played_.erase(played_.begin(), played_.begin() + static_cast<ptrdiff_t>(count));
    }
    played_.push_back({std::move(clip), milliseconds});
}

} // namespace client
