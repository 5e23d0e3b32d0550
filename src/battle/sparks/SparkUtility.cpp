#include "battle/sparks/SparkUtility.h"

namespace battle {

Occasion SparkUtility::GetOccasion(FP time) {
    for (const Occasion occasion : {Occasion::End, Occasion::Hit, Occasion::Block, Occasion::BrokenShield})
        if (time == -static_cast<int32_t>(occasion)) return occasion;
    return Occasion::Timeline;
}

int32_t SparkUtility::SortAmongFrames(const FrameData& a, const FrameData& b) {
    const Occasion first = GetOccasion(a.BeginTime());
    const Occasion second = GetOccasion(b.BeginTime());
    if (first != second) return (first == Occasion::End) - (second == Occasion::End);
    if (first != Occasion::Timeline) return 0;
    return (a.BeginTime() > b.BeginTime()) - (a.BeginTime() < b.BeginTime());
}

} // namespace battle
