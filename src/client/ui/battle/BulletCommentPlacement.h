// Chooses the heights of one wave of bullet comments.
#pragma once

#include <cstdint>
#include <vector>

namespace client::BulletCommentPlacement {

struct Range {
    float Min = 0;
    float Max = 0;
};

// Random positions inside the band, in ascending order. Each keeps `gap.Min` from the others and lies within `gap.Max`
// of the outermost ones; where no such place is left, it is anywhere in the band.
std::vector<float> Positions(int32_t quantity, Range band, Range gap);

} // namespace client::BulletCommentPlacement
