/*
 * Draws a segment as an arrow from the handles' full positions, with their height.
 */
#include "devtools/scenes/geometry/Places.h"

#include "client/debug/GizmosUtils.h"

namespace scenes {

void Segment::DrawArrow(Color color) const {
    const Vector3 start = from.GetTransform().Position();
    GizmosUtils::DrawVector(start, to.GetTransform().Position() - start, color);
}

} // namespace scenes
