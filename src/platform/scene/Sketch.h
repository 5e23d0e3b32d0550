// Simple solids in space, drawn so that shape, place and direction are plain from above. Cameras sort and light them.
//
//   void Barrel::Draw(Sketch& sketch) const {
//       sketch.Shadow(GetTransform().Position(), 0.5f);
//       sketch.Rod(bottom, top, 0.5f, 0.45f, Color::Hex(0x8B5A2B));
//   }
#pragma once

#include "platform/draw/Canvas.h"
#include "platform/math/Quaternion.h"

#include <span>
#include <vector>

namespace platform {

class Sketch {
public:
    // The eye's place and turn; `scale` is how many pixels one unit takes at one unit's distance.
    struct Eye {
        Vector3 position;
        Quaternion rotation;
        float scale;
        bool isOrthographic;
        Vector2 middle; // of the picture, in pixels
    };
    Sketch(Canvas& canvas, const Eye& eye) : canvas_(canvas), eye_(eye) {}

    void Ball(Vector3 center, float radius, Color color);
    // Round from end to end; the ends may differ.
    void Rod(Vector3 from, Vector3 to, float fromRadius, float toRadius, Color color);
    void Box(Vector3 center, Quaternion rotation, Vector3 size, Color color);
    // Flat on the ground, or upright on whatever plane `rotation` turns it to.
    void Disc(Vector3 center, float radius, Color color, Quaternion rotation = {});
    void Ring(Vector3 center, float radius, float width, Color color);
    void Shadow(Vector3 ground, float radius);
    void Polygon(std::span<const Vector3> corners, Color color); // a convex one
    // The band between two rows of equally many points, however it bends. Its edges aren't smoothed.
    void Band(std::span<const Vector3> oneSide, std::span<const Vector3> otherSide, Color color);
    void Line(std::span<const Vector3> points, float width, Color color);
    // Upright letters above a place, as high as `size` at its distance.
    void Text(Vector3 place, std::string_view text, float size, Color color);

    // In pixels, y downwards; false behind the eye.
    bool Project(Vector3 point, Vector2& pixel) const;
    float Depth(Vector3 point) const { return (eye_.rotation.Inverse() * (point - eye_.position)).z; }

private:
    float PixelsAt(float depth) const { return eye_.isOrthographic ? eye_.scale : eye_.scale / depth; }
    void Trace(std::span<const Vector3> corners); // into path_

    Canvas& canvas_;
    Eye eye_;
    std::vector<Vector2> path_;
};

} // namespace platform
