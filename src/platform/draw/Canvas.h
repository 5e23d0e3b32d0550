// Draws shapes, pictures and text into a DrawList.
//
//   Canvas canvas(list, {1080, 1920}, pixelsPerUnit);
//   canvas.FillRound({40, 40, 400, 90}, 20, Color::Hex(0x3366CC));
//   {
//       Canvas::Scope scope(canvas);           restores the state at its end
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

// An affine transform: rotation, scale and translation.
struct Placement {
    Vector2 right{1, 0}; // image of the unit vector to the right
    Vector2 down{0, 1};
    Vector2 origin;

    constexpr Vector2 Apply(Vector2 p) const { return right * p.x + down * p.y + origin; }
    constexpr Vector2 ApplyToOffset(Vector2 p) const { return right * p.x + down * p.y; }
    constexpr Placement operator*(const Placement& inner) const {
        return {ApplyToOffset(inner.right), ApplyToOffset(inner.down), Apply(inner.origin)};
    }
    // The inverse transform; if this one is singular, everything maps to the origin.
    Placement Inverse() const;
    bool IsUpright() const { return right.y == 0 && down.x == 0; }
    static Placement Of(Vector2 position, float degrees, Vector2 scale);
    bool operator==(const Placement&) const = default;
};

struct TextStyle {
    const Font* font = nullptr; // null: the default font
    float size = 24;
    Color color = {};
    float outline = 0; // width of a border around each letter
    Color outlineColor = Color::Black();
    Vector2 shadow = {}; // offset of a shadow; zero: none
    Color shadowColor = Color::Hex(0x000000, 0.6f);
    bool italic = false;
};

// A colour, or a vertical gradient.
struct Paint {
    Color top;
    Color bottom;
    constexpr Paint(Color color) : top(color), bottom(color) {}
    constexpr Paint(Color top, Color bottom) : top(top), bottom(bottom) {}
};

// Radius of each corner of a rectangle.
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
    Vector2 pen; // on the base line
};

class Canvas {
public:
    // Where and how it draws.
    struct State {
        Placement placement;
        Rect clip; // whole pixels
        float opacity = 1;
        Color tint;
        bool isGrey = false;
        Blend blend = Blend::Normal;
        bool operator==(const State&) const = default;
    };

    // `size` is in units. One unit is `pixelsPerUnit` pixels; `origin` is the canvas's top left corner in pixels.
    Canvas(DrawList& list, Vector2 size, float pixelsPerUnit = 1, Vector2 origin = {});

    // Restores the canvas's state at the end of the scope.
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
    void Tint(Color color) { state_.tint = state_.tint * color; } // multiplies all colours
    void SetGrey() { state_.isGrey = true; }
    void SetBlend(Blend blend) { state_.blend = blend; }
    // Clips drawing to the rectangle. If it is rotated, its upright bounding box is used.
    void Clip(const Rect& rect);
    // Whether the rectangle is completely clipped, so drawing in it can be skipped.
    bool IsHidden(const Rect& rect) const;
    // Bounding box of the visible area.
    Rect VisibleArea() const;
    const Placement& ToPixels() const { return state_.placement; }
    const State& Current() const { return state_; }
    bool DrawsInto(const DrawList& list) const { return &list_ == &list; }

    void Fill(const Rect& rect, Paint paint);
    void FillRound(const Rect& rect, Corners corners, Paint paint);
    void StrokeRound(const Rect& rect, Corners corners, float width, Color color); // inside the rectangle
    // The shadow of a rectangle, with a soft edge `blur` wide.
    void Shadow(const Rect& rect, Corners corners, float blur, Color color);
    void FillEllipse(const Rect& rect, Paint paint);
    void StrokeEllipse(const Rect& rect, float width, Color color);
    // A sector that starts at `start` and spans `sweep` degrees; 0 is up. An inner radius makes it a ring.
    void FillPie(Vector2 center, float radius, float start, float sweep, Color color, float innerRadius = 0);
    void FillConvex(std::span<const Vector2> corners, Paint paint);
    void Line(std::span<const Vector2> points, float width, Color color, bool isClosed = false);
    void Line(std::initializer_list<Vector2> points, float width, Color color) {
        Line(std::span(points.begin(), points.size()), width, color);
    }

    // Appends a finished list unchanged: its coordinates are already in pixels.
    void Append(const DrawList& drawn) { list_.Append(drawn); }
    void Image(const Sprite& sprite, const Rect& to, Color tint = Color::White());
    // Maps an area of a picture to a quadrilateral. Corners are clockwise from the top left.
    void Image(Picture& picture, const Rect& area, const Vector2 (&corners)[4], Color tint);
    // Draws triangles without smoothed edges. Texture coordinates are in pixels of the picture.
    void Mesh(Picture* picture, std::span<const Vertex> vertices, std::span<const uint32_t> indices);

    // Draws one line of text; `pen` is its start on the base line. Returns the text's width.
    float Text(std::string_view text, Vector2 pen, const TextStyle& style);
    // Draws letters that a text layout has already placed.
    void Text(std::span<const PlacedLetter> letters, const TextStyle& style);

private:
    DrawList::Command& Begin(Picture* picture);
    Color Shown(Color color) const;
    // Whether the upright rectangle, if it is opaque, hides everything that was drawn before.
    bool CoversAll(const Rect& rect) const;
    void AddWall(const Rect& pixels);
    void Polygon(std::span<const Vector2> pixels, Paint paint, float softness);
    void Stroke(std::span<const Vector2> pixels, float width, Color color, bool isClosed);
    void Quad(const Vector2 (&corners)[4], Picture& picture, const Rect& area, Color color);
    void Quad(const Vector2 (&corners)[4], const Sprite& sprite, Color color) {
        Quad(corners, *sprite.picture, sprite.area, color);
    }
    void RoundPath(const Rect& rect, const Corners& corners);
    void EllipsePath(const Rect& rect);

    DrawList& list_;
    Rect whole_; // in pixels
    State state_;
    std::vector<Vector2> path_;
};

} // namespace platform
