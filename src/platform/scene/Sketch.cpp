#include "platform/scene/Sketch.h"

#include "platform/draw/Font.h"

#include <algorithm>
#include <numbers>

namespace platform {

namespace {

constexpr float Near = 0.05f; // nothing closer to the eye is drawn
constexpr float Outline = 1.5f;

// Light falls from above: the upper edge of round things is bright, the lower dark.
Paint Round(Color color) {
    return {color.Lit(1.18f), color.Lit(0.72f)};
}

} // namespace

bool Sketch::Project(Vector3 point, Vector2& pixel) const {
    const Vector3 seen = eye_.rotation.Inverse() * (point - eye_.position);
    if (seen.z < Near) return false;
    const float scale = PixelsAt(seen.z);
    pixel = {eye_.middle.x + seen.x * scale, eye_.middle.y - seen.y * scale};
    return true;
}

void Sketch::Ball(Vector3 center, float radius, Color color) {
    Vector2 at;
    if (!Project(center, at)) return;
    const float pixels = radius * PixelsAt(Depth(center));
    const auto around = [at](float r) { return Rect{at.x - r, at.y - r, r * 2, r * 2}; };
    if (color.a == 255) canvas_.FillEllipse(around(pixels + Outline), color.Lit(0.4f));
    canvas_.FillEllipse(around(pixels), Round(color));
}

void Sketch::Rod(Vector3 from, Vector3 to, float fromRadius, float toRadius, Color color) {
    Vector2 a;
    Vector2 b;
    if (!Project(from, a) || !Project(to, b)) return;
    const float radiusA = fromRadius * PixelsAt(Depth(from));
    const float radiusB = toRadius * PixelsAt(Depth(to));
    const Vector2 along = b - a;
    const float length = along.Length();
    if (length <= std::abs(radiusA - radiusB) + 0.01f) { // one end hides the other
        radiusA > radiusB ? Ball(from, fromRadius, color) : Ball(to, toRadius, color);
        return;
    }
    // The line that touches both ends leaves the first one at this angle from the rod.
    const float direction = std::atan2(along.y, along.x);
    const float touch = std::acos((radiusA - radiusB) / length);
    const auto trace = [&](float grown) {
        path_.clear();
        const auto arc = [&](Vector2 center, float radius, float start, float sweep) {
            const int steps =
                std::max(2, static_cast<int>(std::ceil(sweep * std::sqrt(std::max(radius, 1.0f)) * 0.7f)));
            for (int i = 0; i <= steps; i++) {
                const float angle = start + sweep * static_cast<float>(i) / static_cast<float>(steps);
                path_.push_back(center + Vector2{std::cos(angle), std::sin(angle)} * radius);
            }
        };
        constexpr float Turn = 2 * std::numbers::pi_v<float>;
        arc(a, radiusA + grown, direction + touch, Turn - touch * 2);
        arc(b, radiusB + grown, direction - touch, touch * 2);
    };
    if (color.a == 255) {
        trace(Outline);
        canvas_.FillConvex(path_, color.Lit(0.4f));
    }
    trace(0);
    canvas_.FillConvex(path_, Round(color));
}

void Sketch::Box(Vector3 center, Quaternion rotation, Vector3 size, Color color) {
    const Vector3 half = size * 0.5f;
    const Vector3 axes[] = {rotation * Vector3{half.x, 0, 0}, rotation * Vector3{0, half.y, 0},
                            rotation * Vector3{0, 0, half.z}};
    const Vector3 ahead = eye_.rotation * Vector3::Forward();
    for (size_t axis = 0; axis < 3; axis++) {
        for (const float side : {-1.0f, 1.0f}) {
            const Vector3 out = axes[axis] * side;
            const Vector3 middle = center + out;
            const Vector3 sight = eye_.isOrthographic ? ahead : middle - eye_.position;
            if (Vector3::Dot(out, sight) >= 0) continue; // it looks away
            const Vector3 u = axes[(axis + 1) % 3];
            const Vector3 v = axes[(axis + 2) % 3];
            const Vector3 normal = out.Normalized();
            const float light = 0.78f + 0.34f * normal.y + 0.12f * normal.x;
            const Vector3 corners[] = {middle - u - v, middle + u - v, middle + u + v, middle - u + v};
            Polygon(corners, color.Lit(light));
        }
    }
}

void Sketch::Disc(Vector3 center, float radius, Color color, Quaternion rotation) {
    constexpr int Corners = 20;
    Vector3 corners[Corners];
    for (int i = 0; i < Corners; i++) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / Corners;
        corners[i] = center + rotation * Vector3{std::cos(angle) * radius, 0, std::sin(angle) * radius};
    }
    Polygon(corners, color);
}

void Sketch::Ring(Vector3 center, float radius, float width, Color color) {
    constexpr int Corners = 32;
    Vector3 points[Corners + 1];
    for (int i = 0; i <= Corners; i++) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / Corners;
        points[i] = center + Vector3{std::cos(angle) * radius, 0, std::sin(angle) * radius};
    }
    Line(points, width, color);
}

void Sketch::Shadow(Vector3 ground, float radius) {
    Disc(ground, radius, Color::Hex(0x000000, 0.28f));
}

void Sketch::Trace(std::span<const Vector3> corners) {
    // What lies behind the eye is cut off.
    path_.clear();
    const auto add = [this](Vector3 seen) {
        const float scale = PixelsAt(seen.z);
        path_.push_back({eye_.middle.x + seen.x * scale, eye_.middle.y - seen.y * scale});
    };
    const Quaternion back = eye_.rotation.Inverse();
    Vector3 before = back * (corners.back() - eye_.position);
    for (const Vector3 corner : corners) {
        const Vector3 seen = back * (corner - eye_.position);
        if ((seen.z < Near) != (before.z < Near))
            add(Vector3::Lerp(before, seen, (Near - before.z) / (seen.z - before.z)));
        if (seen.z >= Near) add(seen);
        before = seen;
    }
}

void Sketch::Polygon(std::span<const Vector3> corners, Color color) {
    Trace(corners);
    canvas_.FillConvex(path_, color);
}

// Plain triangles: smooth edges would show as seams between its pieces.
void Sketch::Band(std::span<const Vector3> oneSide, std::span<const Vector3> otherSide, Color color) {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    for (size_t i = 1; i < oneSide.size(); i++) {
        const Vector3 piece[] = {oneSide[i - 1], otherSide[i - 1], otherSide[i], oneSide[i]};
        Trace(piece);
        const auto first = static_cast<uint32_t>(vertices.size());
        for (const Vector2 pixel : path_) vertices.push_back({pixel, {}, color});
        for (uint32_t k = 2; k < path_.size(); k++) indices.insert(indices.end(), {first, first + k - 1, first + k});
    }
    canvas_.Mesh(nullptr, vertices, indices);
}

void Sketch::Line(std::span<const Vector3> points, float width, Color color) {
    path_.clear();
    float depth = 0;
    for (const Vector3 point : points) {
        Vector2 pixel;
        if (!Project(point, pixel)) return;
        depth += Depth(point);
        path_.push_back(pixel);
    }
    if (path_.size() > 1)
        canvas_.Line(path_, std::max(1.0f, width * PixelsAt(depth / static_cast<float>(path_.size()))), color);
}

void Sketch::Text(Vector3 place, std::string_view text, float size, Color color) {
    Vector2 at;
    if (!Project(place, at)) return;
    const float pixels = size * PixelsAt(Depth(place));
    at.x -= Font::Default().Width(text, pixels) / 2;
    canvas_.Text(text, at, {.size = pixels, .color = color, .outline = 1});
}

} // namespace platform
