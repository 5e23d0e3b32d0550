// A rectangle, given by its top left corner and size.
#pragma once

#include "platform/math/Vector2.h"

#include <algorithm>

namespace platform {

// Tests and combines areas whose left and top edges belong to them and whose right and bottom
// edges don't. The far edges are computed from corner and size on each call, so the fields can be
// changed freely.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    static constexpr Rect Of(Vector2 corner, Vector2 size) { return {corner.x, corner.y, size.x, size.y}; }

    constexpr float Right() const { return x + width; }
    constexpr float Bottom() const { return y + height; }
    constexpr Vector2 Corner() const { return {x, y}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    // Negated so that a NaN size counts as empty too.
    constexpr bool IsEmpty() const { return !(width > 0 && height > 0); }
    constexpr bool Contains(Vector2 point) const {
        // A point on the border of two adjacent rectangles is in just one of them.
        return point.x >= x && point.y >= y && point.x < Right() && point.y < Bottom();
    }
    constexpr bool Overlaps(const Rect& b) const {
        return x < b.Right() && b.x < Right() && y < b.Bottom() && b.y < Bottom();
    }
    // The intersection; empty if they don't overlap.
    constexpr Rect Common(const Rect& b) const {
        // From 0 to 10 and from 6 to 16 have 6 to 10 in common: left 6, width 4.
        const float left = std::max(x, b.x);
        const float top = std::max(y, b.y);
        return {left, top, std::max(0.0f, std::min(Right(), b.Right()) - left),
                std::max(0.0f, std::min(Bottom(), b.Bottom()) - top)};
    }
    // A negative value shrinks it, possibly to a negative size, which IsEmpty reports as empty.
    constexpr Rect Grown(float by) const { return {x - by, y - by, width + by * 2, height + by * 2}; }
    constexpr bool operator==(const Rect&) const = default;
};

} // namespace platform
