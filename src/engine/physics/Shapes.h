// Shapes for the physics: plain values on the ground plane, whose y is the world's z.
//
// "Strictly" means that the outline is excluded. The corners of a box run counter-clockwise from the rear left: rear
// left, rear right, front right, front left.
#pragma once

#include "engine/core/MathExtensions.h"

#include <array>
#include <cstdint>

namespace engine {

using Corners = std::array<FPVector2, 4>;

struct AABB2D {
    FPVector2 center;
    FPVector2 extents; // half the width and half the height

    constexpr FP Left() const { return center.x - extents.x; }
    constexpr FP Right() const { return center.x + extents.x; }
    constexpr FP Bottom() const { return center.y - extents.y; }
    constexpr FP Top() const { return center.y + extents.y; }
    constexpr FP Width() const { return extents.x * 2; }
    constexpr FP Height() const { return extents.y * 2; }
    constexpr void SetWidth(FP width) { extents.x = width * 0.5; }
    constexpr void SetHeight(FP height) { extents.y = height * 0.5; }

    // Boxes that only touch also overlap.
    constexpr bool Overlaps(const AABB2D& other) const {
        return Abs(center.x - other.center.x) <= extents.x + other.extents.x &&
               Abs(center.y - other.center.y) <= extents.y + other.extents.y;
    }
    constexpr bool Contains(const AABB2D& other) const {
        return Left() <= other.Left() && Right() >= other.Right() && Top() >= other.Top() && Bottom() <= other.Bottom();
    }
    // Includes the border.
    constexpr bool Inside(FPVector2 point) const {
        return Left() <= point.x && point.x <= Right() && Bottom() <= point.y && point.y <= Top();
    }
    // Moves a smaller box inside this one. Returns true if it had to move.
    bool Embed(AABB2D& other) const;

    // The quadrants: left or right, top or bottom.
    constexpr AABB2D LT() const { return Quadrant(-1, 1); }
    constexpr AABB2D RT() const { return Quadrant(1, 1); }
    constexpr AABB2D LB() const { return Quadrant(-1, -1); }
    constexpr AABB2D RB() const { return Quadrant(1, -1); }
    constexpr void Split(AABB2D& lt, AABB2D& rt, AABB2D& lb, AABB2D& rb) const {
        lt = LT(), rt = RT(), lb = LB(), rb = RB();
    }
    static Corners ComputeCorner(const AABB2D& box);

    bool operator==(const AABB2D&) const = default;

private:
    constexpr AABB2D Quadrant(int32_t x, int32_t y) const {
        const FPVector2 half = extents * 0.5;
        return {{x < 0 ? center.x - half.x : center.x + half.x, y < 0 ? center.y - half.y : center.y + half.y}, half};
    }
};

struct Circle {
    FPVector2 center;
    FP radius;

    constexpr AABB2D Bounds() const { return {center, {radius, radius}}; }
    // Strictly inside.
    constexpr bool Inside(FPVector2 p) const {
        return (center.x - p.x) * (center.x - p.x) + (center.y - p.y) * (center.y - p.y) < radius * radius;
    }
    bool operator==(const Circle&) const = default;
};

// A segment from `center` to `center + direction`.
struct Ray2D {
    FPVector2 center;
    FPVector2 direction;

    enum class IntersectResult : int32_t { NoIntersect, IntersectInSegment, IntersectOutSegment };

    AABB2D Bounds() const;
    FP Distance(FPVector2 point) const;

    // Intersects the lines at fractions t0 and t1 of the segments. Nearly parallel lines don't intersect.
    static IntersectResult Intersect(const Ray2D& r0, const Ray2D& r1, FP& t0, FP& t1);
    // Intersects the segments.
    static bool Intersect(const Ray2D& r0, const Ray2D& r1, FPVector2& point);

    bool operator==(const Ray2D&) const = default;
};

// A side of a box, with its outward unit normal.
struct Edge {
    FPVector2 p0;
    FPVector2 p1;
    FPVector2 normal;

    // `point` is set if the lines intersect; returns true only if the segments do.
    static bool Intersect(const Edge& edge0, const Edge& edge1, FPVector2& point);

    bool operator==(const Edge&) const = default;
};

struct Obb2D {
    FPVector2 center;
    FPVector2 heading; // a unit vector
    FPVector2 extents; // half the size across the heading, and along it

    enum class EdgeType : int32_t { Top, Bottom, Left, Right };

    // Precomputed values for the separating-axis test. On each axis the box spans origin to origin + 1.
    struct Axes {
        Corners corners;
        std::array<FPVector2, 2> axis;
        std::array<FP, 2> origin;
    };

    constexpr Obb2D() = default;
    constexpr Obb2D(FPVector2 center, FPVector2 extents, FPVector2 normalizedHeading)
        : center(center), heading(normalizedHeading), extents(extents) {}
    // `length` is the size across the heading.
    constexpr Obb2D(FPVector2 center, FP length, FP width, FPVector2 normalizedHeading)
        : Obb2D(center, FPVector2(length * 0.5, width * 0.5), normalizedHeading) {}

    constexpr FP Width() const { return extents.x * 2; }
    constexpr FP Height() const { return extents.y * 2; }
    constexpr void SetWidth(FP width) { extents.x = width * 0.5; }
    constexpr void SetHeight(FP height) { extents.y = height * 0.5; }

    AABB2D Bounds() const;
    constexpr bool IsHeadingOnAxis() const { return (heading.x == 0) != (heading.y == 0); }
    static Corners ComputeCorner(const Obb2D& box);
    static Axes Compute(const Obb2D& box);
    static bool Overlaps1Way(const Axes& box, const Corners& otherCorners);

    bool Overlaps(const Obb2D& other) const;
    // Strictly inside.
    bool Inside(FPVector2 point) const;
    // GetClosestPoint returns a point inside unchanged; GetClosestPointOnEdge only returns points of the outline.
    FPVector2 GetClosestPoint(FPVector2 point) const;
    FPVector2 GetClosestPointOnEdge(FPVector2 point) const;
    Edge GetEdge(EdgeType type) const;
    Ray2D GetBottomEdge() const;
    bool IntersectEdge(EdgeType type, const Ray2D& ray) const;
    // Returns true if a segment lies inside or crosses a side.
    bool OverlayLine(FPVector2 p0, FPVector2 p1) const;

    bool operator==(const Obb2D&) const = default;
};

} // namespace engine
