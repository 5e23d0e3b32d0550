/*
 * Turns one row of a beat chart into absolute times in seconds: creation times for up to 32
 * actors, a cue time and the borders of the early, perfect and late windows. The constructor
 * parses the row's time and derives the others from offsets in milliseconds. The earliest time is
 * worked out again after a shift, because the mode uses it to skip beats that aren't due yet.
 */
#include "battle/levels/modes/BeatLineNode.h"

#include "base/Exceptions.h"
#include "base/Text.h"
#include "config/records/BeatDefine.h"
#include "config/records/BeatLineDefine.h"

#include <algorithm>
#include <charconv>

namespace battle {

namespace {
FP Seconds(int32_t milliseconds) {
    return milliseconds / 1000.0;
}
} // namespace

BeatLineNode::BeatLineNode(const BeatLineDefine& line, const BeatDefine& beat)
    : beatlineDef(&line), beatDef(&beat), time(ParseTime(line.BeatTime)) {
    // There is one flag for each actor.
    for (int32_t i = 0; i < std::min(32, line.Ahead.Count()); i++) aheadTime.push_back(time - Seconds(line.Ahead[i]));
    uiTime = time + Seconds(beat.BeatUITime);
    earlyTime = time - Seconds(beat.EarlyTime);
    perfectTimeMin = time - Seconds(beat.PerfectTime);
    perfectTimeMax = time + Seconds(beat.PerfectTime);
    delayTime = time + Seconds(beat.DelayedTime);
    minTime = GetMinTime();
}

FP BeatLineNode::GetMinTime() const {
    FP min = earlyTime;
    for (const FP ahead : aheadTime) min = std::min(min, ahead);
    return min;
}

void BeatLineNode::ShiftTime(FP delta) {
    for (FP* one : {&time, &earlyTime, &perfectTimeMin, &perfectTimeMax, &delayTime}) *one += delta;
    for (FP& one : aheadTime) one += delta;
    minTime = GetMinTime();
}

// The sign is taken off first, because the minutes of "-0:01.500" would parse as 0 and lose it:
// the parts 0, 1 and 500 give 1.5, then -1.5. The last part counts milliseconds and isn't a
// decimal fraction, so "0:01.5" is 1.005.
FP BeatLineNode::ParseTime(std::string_view text) {
    const char* at = text.data();
    const char* const end = at + text.size();
    const bool isNegative = at != end && *at == '-';
    if (isNegative) at++;
    int32_t parts[3] = {};
    for (int32_t i = 0; i < 3; i++) {
        const auto [next, error] = std::from_chars(at, end, parts[i]);
        // Each number has to be followed by its own separator, and the last one by the end of the
        // text.
        const bool isEnded = i == 2 ? next == end : next != end && *next == ":."[i];
        if (error != std::errc() || !isEnded) throw FormatException(Format("'{0}' is no time of a beat", text));
        at = next + 1;
    }
    const double seconds = (parts[0] * 60000.0 + parts[1] * 1000.0 + parts[2]) / 1000;
    return isNegative ? -seconds : seconds;
}

std::string ToText(const BeatLineNode& node) {
    return Format("BeatLineID:{0} BeatID:{1} allActorCreated:{2} enteredEarly:{3} checkScoreDone:{4}",
                  node.beatlineDef->ID, node.beatDef->ID, node.allActorCreated, node.enteredEarly, node.checkScoreDone);
}

} // namespace battle
