/*
 * Draws random positions one after another, each avoiding those before it. Positions limits the
 * search to a window around the taken places, ExcludedAround marks what is too close to them, and
 * FreeRanges returns the gaps to draw from.
 */
#include "client/ui/battle/BulletCommentPlacement.h"

#include "platform/time/Random.h"

#include <algorithm>

namespace client::BulletCommentPlacement {

namespace {

// Needs ascending input, since it compares only with the last range. Positions 10 and 15 at
// distance 4 merge into 6 to 19.
std::vector<Range> ExcludedAround(const std::vector<float>& sortedPositions, float distance) {
    std::vector<Range> excluded;
    for (const float position : sortedPositions)
        if (!excluded.empty() && position - distance <= excluded.back().Max)
            excluded.back().Max = position + distance;
        else
            excluded.push_back({position - distance, position + distance});
    return excluded;
}

// A window of 0 to 30 with 6 to 19 excluded leaves 0 to 6 and 19 to 30.
std::vector<Range> FreeRanges(Range window, const std::vector<Range>& excluded) {
    std::vector<Range> free;
    for (const Range& taken : excluded) {
        if (window.Min == taken.Min || window.Max == taken.Max) continue;
        const bool coversStart = window.Min > taken.Min;
        const bool coversEnd = window.Max < taken.Max;
        if (coversStart && coversEnd) return {};
        if (!coversStart) free.push_back({window.Min, coversEnd ? window.Min : taken.Min});
        if (coversEnd) continue;
        window.Min = taken.Max;
        if (&taken == &excluded.back()) free.push_back(window);
    }
    return free;
}

} // namespace

std::vector<float> Positions(int32_t quantity, Range band, Range gap, std::vector<float> taken) {
    using platform::Random;
    std::vector<float> positions;
    for (int32_t i = 0; i < quantity; i++) {
        Range range = band;
        if (!taken.empty()) {
            std::ranges::sort(taken);
            const Range window{std::max(band.Min, taken.front() - gap.Max), std::min(band.Max, taken.back() + gap.Max)};
            const std::vector<Range> free = FreeRanges(window, ExcludedAround(taken, gap.Min));
            // Each free range is equally likely, whatever its length.
            if (!free.empty()) range = free[static_cast<size_t>(Random::Range(0, static_cast<int>(free.size())))];
        }
        positions.push_back(Random::Range(range.Min, range.Max));
        // The next draw must avoid this one too; `taken` is a copy, so the caller's list stays
        // unchanged.
        taken.push_back(positions.back());
    }
    return positions;
}

} // namespace client::BulletCommentPlacement
