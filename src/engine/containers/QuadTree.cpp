#include "engine/containers/QuadTree.h"

namespace engine::detail {

AABB2D QuadTreeBounds::Quadrant(QuadTreeArea area) const {
    switch (area) {
    case QuadTreeArea::LT: return bounds.LT();
    case QuadTreeArea::RT: return bounds.RT();
    case QuadTreeArea::LB: return bounds.LB();
    case QuadTreeArea::RB: return bounds.RB();
    default: return bounds;
    }
}

QuadTreeArea QuadTreeBounds::AreaOf(const AABB2D& rect) const {
    const FPVector2 center = bounds.center;
    const bool isLeft = rect.Right() <= center.x && rect.Left() >= center.x - half.x;
    const bool isRight = rect.Left() >= center.x && rect.Right() <= center.x + half.x;
    if (!isLeft && !isRight) return QuadTreeArea::Self;
    if (rect.Bottom() >= center.y && rect.Top() <= center.y + half.y)
        return isLeft ? QuadTreeArea::LT : QuadTreeArea::RT;
    if (rect.Top() <= center.y && rect.Bottom() >= center.y - half.y)
        return isLeft ? QuadTreeArea::LB : QuadTreeArea::RB;
    return QuadTreeArea::Self;
}

} // namespace engine::detail
