/*
 * Works out how many cells fill a bag's list, measuring a cell borrowed from its pool.
 */
#include "client/ui/common/BagGrid.h"

#include <cmath>

namespace client {

int32_t PaddedCellCount(ui::List& list, int32_t items) {
    const Ref<ui::Element> cell = list.GetFromPool();
    if (!cell) return items;
    const Vector2 size = cell->DesignSize();
    list.ReturnToPool(cell);
    if (size.x <= 0 || size.y <= 0) return items;
    const float columnWidth = size.x + list.ColumnGap();
    const float rowHeight = size.y + list.LineGap();
    const int32_t columns =
        list.ColumnCount() > 0
            ? list.ColumnCount()
            : std::max(1, static_cast<int32_t>((list.Width() + list.ColumnGap() + 0.5f) / columnWidth));
    const auto rows = static_cast<int32_t>(std::ceil((list.Height() + list.LineGap()) / rowHeight));
    // With 5 columns and 4 rows in view, 7 items give 20 cells, and 22 items give 25.
    return std::max(columns * rows, (items + columns - 1) / columns * columns);
}

} // namespace client
