// The frames of a skill, an effect or anything else that is shown: those of its record, then those of its display,
// sorted by what they wait for. They are sorted once, for all that use the same records.
//
//   for (const FrameData* frame : SparkFrames::Of(skillData, display).timeline) ...
//
// The number of a frame, in animation events too, is its place in the timeline.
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
    // A time of the timeline, for sparks that follow their own clock.
    struct Moment {
        FP time;
        int32_t frameIndex;
        int32_t triggerIndex;
        bool handled = false;
    };

    List timeline;   // by their begin times
    List detections; // those of them that open windows for hits
    // Of an occasion, the last one acts first.
    List end;
    List hit;
    List block;
    List brokenShield;
    std::vector<Moment> moments; // by frame

    // What isn't a skill or an effect has only a display.
    static const SparkFrames& Of(const SkillData* skill, const DisplayConfig& display);

private:
    void Add(const std::vector<FrameData>& frames);
};

} // namespace battle
