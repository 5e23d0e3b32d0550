// The frames of a skill, effect or display: those of its record, then those of its display, grouped by type. They are
// sorted once and shared by all sparks with the same records.
//
//   for (const FrameData* frame : SparkFrames::Of(skillData, display).timeline) ...
//
// A frame's index, also in animation events, is its index in the timeline.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

#include <vector>

namespace battle {

struct DisplayConfig;
struct FrameData;
struct SkillData;

struct SparkFrames {
    using List = std::vector<const FrameData*>;
    // A time in the timeline, for sparks that follow their own clock.
    struct Moment {
        FP time;
        int32_t frameIndex;
        int32_t triggerIndex;
        bool handled = false;
    };

    List timeline;   // sorted by begin time
    List detections; // frames of the timeline that open hit windows
    // Frames for events. The last one is executed first.
    List end;
    List hit;
    List block;
    List brokenShield;
    std::vector<Moment> moments; // by frame

    // `skill` is null for sparks that are neither skills nor effects.
    static const SparkFrames& Of(const SkillData* skill, const DisplayConfig& display);

private:
    void Add(const std::vector<FrameData>& frames);
};

} // namespace battle
