/*
 * Gives the rectangle of a quadrant, from which the tree creates the child node there; Self gives
 * the whole rectangle.
 */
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

} // namespace engine::detail
