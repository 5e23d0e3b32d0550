/*
 * Marks which square tiles of a picture were touched and turns them back into rectangles. Add sets
 * a flag for each tile that an area touches, in one flat array that holds the grid row after row.
 * Areas reads the flags and leaves them set, so later calls of Add add to what was collected
 * before.
 */
#include "platform/draw/ChangedTiles.h"

#include <algorithm>
#include <cmath>

namespace platform {

ChangedTiles::ChangedTiles(const Rect& bounds)
    : bounds_(bounds),
      columns_(static_cast<int>(std::ceil(bounds.width / Side))),
      rows_(static_cast<int>(std::ceil(bounds.height / Side))),
      isChanged_(static_cast<size_t>(columns_) * static_cast<size_t>(rows_)) {}

void ChangedTiles::Add(const Rect& area) {
    const Rect seen = area.Common(bounds_);
    if (seen.IsEmpty()) return;
    const auto tile = [](float from) { return static_cast<int>(from) / Side; };
    const int left = tile(seen.x - bounds_.x);
    // The right edge is exclusive, so the last touched pixel counts: an edge at 64 gives pixel 63
    // and tile 1, not tile 2.
    const int right = std::min(tile(std::ceil(seen.Right() - bounds_.x) - 1), columns_ - 1);
    const int bottom = std::min(tile(std::ceil(seen.Bottom() - bounds_.y) - 1), rows_ - 1);
    for (int row = tile(seen.y - bounds_.y); row <= bottom; row++)
        std::fill_n(&isChanged_[static_cast<size_t>(row * columns_ + left)], right - left + 1, uint8_t{1});
}

std::vector<Rect> ChangedTiles::Areas() const {
    std::vector<Rect> areas;
    for (int row = 0; row < rows_; row++) {
        const auto begin = isChanged_.begin() + static_cast<ptrdiff_t>(row) * columns_;
        const auto end = begin + columns_;
        for (auto from = std::find(begin, end, 1); from != end;) {
            const auto to = std::find(from, end, 0);
            const auto at = [&](auto column) { return bounds_.x + static_cast<float>((column - begin) * Side); };
            const Rect found =
                Rect{at(from), bounds_.y + static_cast<float>(row * Side), at(to) - at(from), Side}.Common(bounds_);
            // A run extends the rectangle above it only if both have the same left edge and width,
            // so the results stay disjoint.
            const auto above = std::ranges::find_if(areas, [&](const Rect& one) {
                return one.x == found.x && one.width == found.width && one.Bottom() == found.y;
            });
            if (above != areas.end())
                above->height += found.height;
            else
                areas.push_back(found);
            from = std::find(to, end, 1);
        }
    }
    return areas;
}

} // namespace platform
