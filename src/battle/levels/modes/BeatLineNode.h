// One beat of a chart: when its actors come, when it is shown, and in which windows a command counts.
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
    FP time;                   // seconds on the chart's timer, as all that follow
    std::vector<FP> aheadTime; // by actor
    BitSet32 actorCreatingFlags;
    FP uiTime;
    FP earlyTime;
    FP perfectTimeMin;
    FP perfectTimeMax;
    FP delayTime;
    FP minTime; // the first of all
    bool enteredEarly = false;
    bool checkScoreDone = false;
    bool allActorCreated = false;
    bool showedUI = false;

    BeatLineNode(const BeatLineDefine& line, const BeatDefine& beat);
    void ShiftTime(FP delta); // the time of its cue stays

    // "1:05.250" is 65.25 seconds: what follows the point counts milliseconds. Throws FormatException.
    static FP ParseTime(std::string_view text);

private:
    FP GetMinTime() const;
};
std::string ToText(const BeatLineNode& node);

} // namespace battle
