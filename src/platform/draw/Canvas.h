// Draws shapes, pictures and text into a DrawList.
//
//   Canvas canvas(list, {1080, 1920}, pixelsPerUnit);
//   canvas.FillRound({40, 40, 400, 90}, 20, Color::Hex(0x3366CC));
//   {
//       Canvas::Scope scope(canvas);           what is set here ends here
//       canvas.Move({40, 40});
//       canvas.Fade(0.5f);
//       canvas.Clip({0, 0, 400, 90});
//       canvas.Text("Start", {20, 60}, {.size = 32});
//   }
//
// Coordinates are in the caller's units, y downwards; angles are in degrees, clockwise. Edges are smooth, but for
// upright rectangles, which fill whole pixels.
#pragma once

#include "platform/draw/DrawList.h"

#include <initializer_list>
#include <span>
#include <string_view>
#include <vector>

namespace platform {

class Font;

// Where a point goes: turned, stretched and moved.
struct Placement {
    Vector2 right{1, 0}; // where one unit to the right leads
    Vector2 down{0, 1};
    Vector2 origin;

    constexpr Vector2 Apply(Vector2 p) const { return right * p.x + down * p.y + origin; }
    constexpr Vector2 ApplyToOffset(Vector2 p) const { return right * p.x + down * p.y; }
    constexpr Placement operator*(const Placement& inner) const {
        return {ApplyToOffset(inner.right), ApplyToOffset(inner.down), Apply(inner.origin)};
    }
    // The way back; a placement that flattens everything leads to the origin.
    Placement Inverse() const;
    bool IsUpright() const { return right.y == 0 && down.x == 0; }
    static Placement Of(Vector2 position, float degrees, Vector2 scale);
    bool operator==(const Placement&) const = default;
};

struct TextStyle {
    const Font* font = nullptr; // none: the default font
    float size = 24;
    Color color = {};
    float outline = 0; // width of a border around each letter
    Color outlineColor = Color::Black();
    Vector2 shadow = {}; // offset of a shadow; zero: none
    Color shadowColor = Color::Hex(0x000000, 0.6f);
    bool italic = false;
};

// A colour, or two that blend from the top of a shape to its bottom.
struct Paint {
    Color top;
    Color bottom;
    constexpr Paint(Color color) : top(color), bottom(color) {}
    constexpr Paint(Color top, Color bottom) : top(top), bottom(bottom) {}
};

// How far each corner of a rectangle is rounded.
struct Corners {
    float topLeft;
    float topRight;
    float bottomRight;
    float bottomLeft;
    constexpr Corners(float all) : topLeft(all), topRight(all), bottomRight(all), bottomLeft(all) {}
    constexpr Corners(float topLeft, float topRight, float bottomRight, float bottomLeft)
        : topLeft(topLeft), topRight(topRight), bottomRight(bottomRight), bottomLeft(bottomLeft) {}
};

struct PlacedLetter {
    char32_t letter;
    Vector2 pen; // where it begins on its base line
};

class Canvas {
    struct State {
        Placement placement;
        Rect clip; // whole pixels
        float opacity = 1;
        Color tint;
        bool isGrey = false;
        Blend blend = Blend::Normal;
    };

public:
    // `size` in units; one unit is `pixelsPerUnit` pixels wide, and the corner lies at `origin`, in pixels.
    Canvas(DrawList& list, Vector2 size, float pixelsPerUnit = 1, Vector2 origin = {});

    // What is set until its end is undone there.
    class Scope {
    public:
        explicit Scope(Canvas& canvas) : canvas_(canvas), state_(canvas.state_) {}
        ~Scope() { canvas_.state_ = state_; }
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

    private:
        Canvas& canvas_;
        State state_;
    };

    void Move(Vector2 by) { state_.placement.origin = state_.placement.Apply(by); }
    void Place(const Placement& placement) { state_.placement = state_.placement * placement; }
    void Fade(float opacity) { state_.opacity *= opacity; }
    void Tint(Color color) { state_.tint = state_.tint * color; } // of everything: black leaves the outlines
    void SetGrey() { state_.isGrey = true; }
    void SetBlend(Blend blend) { state_.blend = blend; }
    // Nothing is drawn outside; a turned rectangle clips to the upright one around it.
    void Clip(const Rect& rect);
    // Nothing drawn in the rectangle would be seen.
    bool IsHidden(const Rect& rect) const;
    // The upright rectangle around all that can be seen.
    Rect VisibleArea() const;
    const Placement& ToPixels() const { return state_.placement; }

    void Fill(const Rect& rect, Paint paint);
    void FillRound(const Rect& rect, Corners corners, Paint paint);
    void StrokeRound(const Rect& rect, Corners corners, float width, Color color); // inside the rectangle
    // What the rectangle's shadow looks like, `blur` wide all around.
    void Shadow(const Rect& rect, Corners corners, float blur, Color color);
    void FillEllipse(const Rect& rect, Paint paint);
    void StrokeEllipse(const Rect& rect, float width, Color color);
    // From `start` on by `sweep` degrees, 0 being upwards; an inner radius leaves a ring.
    void FillPie(Vector2 center, float radius, float start, float sweep, Color color, float innerRadius = 0);
    void FillConvex(std::span<const Vector2> corners, Paint paint);
    void Line(std::span<const Vector2> points, float width, Color color, bool isClosed = false);
    void Line(std::initializer_list<Vector2> points, float width, Color color) {
        Line(std::span(points.begin(), points.size()), width, color);
    }

    // What was drawn before, as it was: its places are pixels already.
    void Append(const DrawList& drawn) { list_.Append(drawn); }
    void Image(const Sprite& sprite, const Rect& to, Color tint = Color::White());
    // An area of a picture between four corners, clockwise from its top left one.
    void Image(Picture& picture, const Rect& area, const Vector2 (&corners)[4], Color tint);
    // Triangles as they are, without smooth edges. Texture coordinates are pixels of the picture.
    void Mesh(Picture* picture, std::span<const Vertex> vertices, std::span<const uint32_t> indices);

    // One line from the pen's place on the base line; answers how far it leads.
    float Text(std::string_view text, Vector2 pen, const TextStyle& style);
    // Letters that a layout has placed.
    void Text(std::span<const PlacedLetter> letters, const TextStyle& style);

private:
    DrawList::Command& Begin(Picture* picture);
    Color Shown(Color color) const;
    void Polygon(std::span<const Vector2> pixels, Paint paint, float softness);
    void Stroke(std::span<const Vector2> pixels, float width, Color color, bool isClosed);
    void Quad(const Vector2 (&corners)[4], Picture& picture, const Rect& area, Color color);
    void Quad(const Vector2 (&corners)[4], const Sprite& sprite, Color color) {
        Quad(corners, *sprite.picture, sprite.area, color);
    }
    void RoundPath(const Rect& rect, const Corners& corners);
    void EllipsePath(const Rect& rect);

    DrawList& list_;
    State state_;
    std::vector<Vector2> path_;
};

} // namespace platform
