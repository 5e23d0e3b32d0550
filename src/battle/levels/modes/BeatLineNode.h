// A beat of a chart: the times when its actors are created and its cue is shown, and the time windows for the command.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"
#include "engine/containers/BitSet.h"

#include <string_view>
#include <vector>

namespace config {
struct BeatDefine;
struct BeatLineDefine;
} // namespace config

namespace battle {

struct BeatLineNode {
    const BeatLineDefine* beatlineDef;
    const BeatDefine* beatDef;
    FP time;                   // seconds on the chart's timer, like the following times
    std::vector<FP> aheadTime; // by actor
    BitSet32 actorCreatingFlags;
    FP uiTime;
    FP earlyTime;
    FP perfectTimeMin;
    FP perfectTimeMax;
    FP delayTime;
    FP minTime; // the earliest of all
    bool enteredEarly = false;
    bool checkScoreDone = false;
    bool allActorCreated = false;
    bool showedUI = false;

    BeatLineNode(const BeatLineDefine& line, const BeatDefine& beat);
    void ShiftTime(FP delta); // except the time of its cue

    // Parses "1:05.250" as 65.25 seconds; the part after the point is in milliseconds. Throws FormatException.
    static FP ParseTime(std::string_view text);

private:
    FP GetMinTime() const;
};
std::string ToText(const BeatLineNode& node);

} // namespace battle
