// Chooses the heights of one wave of bullet comments.
#pragma once

#include <cstdint>
#include <vector>

namespace client::BulletCommentPlacement {

struct Range {
    float Min = 0;
    float Max = 0;
};

// Random positions inside the band. Each keeps `gap.Min` from the others and from those in `taken`, and lies within
// `gap.Max` of the outermost ones; where no such place is left, it is anywhere in the band.
std::vector<float> Positions(int32_t quantity, Range band, Range gap, std::vector<float> taken = {});

} // namespace client::BulletCommentPlacement
