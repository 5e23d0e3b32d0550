// Functions for the times and the order of frames.
#pragma once

#include "base/Enum.h"
#include "battle/config/FrameData.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace battle {

// The meaning of a frame's begin time: a time in the timeline, or an event, stored as -1 to -4.
enum class Occasion : int32_t { Timeline, End, Hit, Block, BrokenShield };
BASE_ENUM(Occasion, Timeline, End, Hit, Block, BrokenShield)

struct SparkUtility {
    static Occasion GetOccasion(FP time);
    static bool IsOccasion(FP time, Occasion occasion) { return GetOccasion(time) == occasion; }

    // Positive if `a` comes after `b`. Timeline frames are sorted by time, end frames are last; others are unordered.
    static int32_t SortAmongFrames(const FrameData& a, const FrameData& b);

    // Sorts frames or pointers to them. Frame indices in animation events depend on this exact order.
    template <class Frame>
    static void SortFrames(std::vector<Frame>& frames) {
        // Standard sorting algorithms don't support a partial order.
        for (size_t i = 1; i < frames.size(); i++)
            for (size_t at = i; at > 0 && SortAmongFrames(Read(frames[at - 1]), Read(frames[at])) > 0; at--)
                std::swap(frames[at - 1], frames[at]);
    }

    // Converts a frame's time to and from its text in the editor: "0.25", or "_END_" and similar for events. The text
    // has the time in the animation; the stored time is scaled by the animation speed.
    static std::string Time2Flag(FP time, float animSpeed);
    static float Flag2Time(std::string_view text, float animSpeed); // 0 if the text is invalid

private:
    static const FrameData& Read(const FrameData& frame) { return frame; }
    static const FrameData& Read(const FrameData* frame) { return *frame; }
};

} // namespace battle
