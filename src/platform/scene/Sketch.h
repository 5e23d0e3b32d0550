// Simple solids and flat shapes in space, projected onto a canvas. There is no depth buffer: callers draw from far to
// near.
//
//   void Barrel::Draw(Sketch& sketch) const {
//       sketch.Shadow(GetTransform().Position(), 0.5f);
//       sketch.Cone(bottom, top, 0.5f, 0.45f, Color::Hex(0x8B5A2B));
//   }
//
// Round solids are one to three textured quads (render/Stamps.h), which keeps a crowd within a few thousand triangles.
#pragma once

#include "platform/draw/Canvas.h"
#include "platform/math/Frame.h"
#include "platform/render/Facing.h"
#include "platform/render/Stamp.h"

#include <span>
#include <vector>

namespace platform {

class Visual;

// Colour and style of a solid.
struct Ink {
    Color color;
    bool isFlat = false; // without shading and outline
    float grown = 0;     // pixels added on all sides
    constexpr Ink(Color color, bool isFlat = false, float grown = 0) : color(color), isFlat(isFlat), grown(grown) {}
};

// A stamp with its colour and, for Ring and Slash, its shape.
struct Print {
    Stamp stamp = Stamp::Dot;
    Color color;
    float thickness = 0.25f; // fraction of the radius
    float arc = 360;         // degrees around the stamp's top
};

class Sketch {
public:
    // The camera's position and rotation; `scale` is the size in pixels of one unit at a distance of one unit.
    struct Eye {
        Vector3 position;
        Quaternion rotation;
        float scale;
        bool isOrthographic;
        Vector2 middle; // centre of the picture, in pixels
    };
    Sketch(Canvas& canvas, const Eye& eye);

    // Draws visuals sorted by their order, and from far to near within the same order.
    void DrawAll(std::span<const Visual* const> visuals);

    void Ball(Vector3 center, float radius, const Ink& ink);
    // The frame's axes are the ellipsoid's semi-axes.
    void Ellipsoid(const Frame& frame, const Ink& ink);
    // A rod with round ends, whose radii may differ.
    void Rod(Vector3 from, Vector3 to, float fromRadius, float toRadius, const Ink& ink);
    // Like Rod, but with flat ends.
    void Cone(Vector3 from, Vector3 to, float fromRadius, float toRadius, const Ink& ink);
    void Box(Vector3 center, Quaternion rotation, Vector3 size, const Ink& ink);
    // The frame's axes lead from the centre to the faces; `round` is the radius of the edges.
    void Box(const Frame& frame, float round, const Ink& ink);
    void Plate(std::span<const Vector3> corners, const Ink& ink); // `corners` must be convex

    // On the ground, or on the plane given by `rotation`.
    void Disc(Vector3 center, float radius, Color color, Quaternion rotation = {});
    void Ring(Vector3 center, float radius, float width, Color color);
    void Shadow(Vector3 ground, float radius);
    void Polygon(std::span<const Vector3> corners, Color color); // `corners` must be convex
    // The strip between two rows with the same number of points. Its edges aren't smoothed.
    void Band(std::span<const Vector3> oneSide, std::span<const Vector3> otherSide, Color color);
    void Line(std::span<const Vector3> points, float width, Color color);
    struct RibbonPoint {
        Vector3 place;
        float width;
        Color color;
    };
    // A band that faces the camera; `softness` is the fraction of its width that fades out.
    void Ribbon(std::span<const RibbonPoint> points, float softness);
    // `right` and `up` lead from the centre to the edges.
    void Flat(Vector3 center, Vector3 right, Vector3 up, const Print& print);
    // Draws upright text above a point; `size` is its height in world units.
    void Text(Vector3 place, std::string_view text, float size, Color color);

    // Returns unit axes for a flat visual: x to its right, y to its top. `forward` is its direction of movement.
    Frame Face(Facing facing, Quaternion rotation, Vector3 forward) const;
    // Returns the position in pixels, y downwards. Returns false if the point is behind the camera.
    bool Project(Vector3 point, Vector2& pixel) const;
    float Depth(Vector3 point) const { return Vector3::Dot(view_.z, point - view_.origin); }
    float PixelsAt(float depth) const { return eye_.isOrthographic ? eye_.scale : eye_.scale / depth; }
    // The view direction to a point.
    Vector3 Sight(Vector3 point) const { return eye_.isOrthographic ? view_.z : point - view_.origin; }
    // Whether a sphere is at least partly in the picture.
    bool Sees(Vector3 center, float radius) const;
    Canvas& GetCanvas() { return canvas_; }

private:
    static constexpr float Near = 0.05f; // near clipping distance

    Vector3 Seen(Vector3 offset) const {
        return {Vector3::Dot(view_.x, offset), Vector3::Dot(view_.y, offset), Vector3::Dot(view_.z, offset)};
    }
    // Projects a short offset from a point to pixels.
    Vector2 ProjectOffset(Vector3 point, Vector3 offset) const;
    void Trace(std::span<const Vector3> corners); // fills path_
    void FillRows(uint32_t rowLength);
    void StampQuad(Stamp stamp, Vector2 center, Vector2 right, Vector2 up, Color color);
    void Arc(Vector3 center, Vector3 right, Vector3 up, const Print& print);
    void FillGrown(std::span<const Vector2> hull, float pixels, Paint paint);
    void FillOutlined(std::span<const Vector2> hull, float round, float size, Paint paint, const Ink& ink);
    Color Shaded(Color color, Vector3 normal) const;

    Canvas& canvas_;
    Eye eye_;
    Frame view_;          // the camera's axes and position
    Rect bounds_;         // visible part of the canvas
    float pixelsPerUnit_; // of the canvas
    std::vector<Vector2> path_;
    std::vector<Vector2> grown_;
    std::vector<Vertex> vertices_;
    std::vector<uint32_t> indices_;
};

} // namespace platform
