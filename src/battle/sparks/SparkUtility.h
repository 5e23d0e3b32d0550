// The times of frames, and their order.
#pragma once

#include "base/Enum.h"
#include "battle/config/FrameData.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace battle {

// What the begin time of a frame stands for: a moment on the timeline, or one of these, as -1 to -4.
enum class Occasion : int32_t { Timeline, End, Hit, Block, BrokenShield };
BASE_ENUM(Occasion, Timeline, End, Hit, Block, BrokenShield)

struct SparkUtility {
    static Occasion GetOccasion(FP time);
    static bool IsOccasion(FP time, Occasion occasion) { return GetOccasion(time) == occasion; }

    // Above 0 when `a` comes after `b`: moments by their times, and the end behind all else. Others have no order.
    static int32_t SortAmongFrames(const FrameData& a, const FrameData& b);

    // The one order of frames, also of pointers to them. The numbers of frames in animation events rely on it.
    template <class Frame>
    static void SortFrames(std::vector<Frame>& frames) {
        // No library sort bears an order in which some have none.
        for (size_t i = 1; i < frames.size(); i++)
            for (size_t at = i; at > 0 && SortAmongFrames(Read(frames[at - 1]), Read(frames[at])) > 0; at--)
                std::swap(frames[at - 1], frames[at]);
    }

    // The time of a frame as authors write it: "0.25", or "_END_" and the like for an occasion. Moments are written as
    // they are in the animation, and stored as they are at its speed.
    static std::string Time2Flag(FP time, float animSpeed);
    static float Flag2Time(std::string_view text, float animSpeed); // 0 for what is no time

private:
    static const FrameData& Read(const FrameData& frame) { return frame; }
    static const FrameData& Read(const FrameData* frame) { return *frame; }
};

} // namespace battle
