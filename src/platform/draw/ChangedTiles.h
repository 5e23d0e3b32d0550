// Collects the parts of a picture that have to be painted again, in square tiles, so that small changes far apart stay
// small.
#pragma once

#include "platform/math/Rect.h"

#include <cstdint>
#include <vector>

namespace platform {

class ChangedTiles {
public:
    static constexpr int Side = 32; // in pixels

    // Areas outside `bounds` are ignored.
    explicit ChangedTiles(const Rect& bounds);
    void Add(const Rect& area);
    // The tiles as few disjoint rectangles, in whole pixels.
    std::vector<Rect> Areas() const;

private:
    Rect bounds_;
    int columns_;
    int rows_;
    std::vector<uint8_t> isChanged_;
};

} // namespace platform
