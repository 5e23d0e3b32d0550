#include "platform/scene/Sketch.h"

#include "platform/draw/Font.h"
#include "platform/render/Stamps.h"
#include "platform/scene/Visual.h"

#include <algorithm>
#include <numbers>

namespace platform {

Sketch::Sketch(Canvas& canvas, const Eye& eye)
    : canvas_(canvas),
      eye_(eye),
      view_(Frame::Of(eye.position, eye.rotation)),
      bounds_(canvas.VisibleArea()),
      pixelsPerUnit_(canvas.ToPixels().down.Length()) {}

void Sketch::DrawAll(std::span<const Visual* const> visuals) {
    struct Entry {
        const Visual* visual;
        int order;
        float depth;
    };
    std::vector<Entry> entries;
    entries.reserve(visuals.size());
    for (const Visual* visual : visuals) {
        const float depth = visual->Depth(*this);
        if (std::isfinite(depth)) entries.push_back({visual, visual->Order(), depth});
    }
    std::stable_sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
        return a.order != b.order ? a.order < b.order : a.depth > b.depth;
    });
    const auto draw = [this](auto from, auto to, void (Visual::*pass)(Sketch&) const) {
        for (; from != to; ++from) {
            const Canvas::Scope scope(canvas_);
            canvas_.Tint(from->visual->Tint);
            (from->visual->*pass)(*this);
        }
    };
    const auto aboveShadows =
        std::ranges::find_if(entries, [](const Entry& one) { return one.order > Orders::Shadows; });
    draw(entries.begin(), aboveShadows, &Visual::Draw);
    draw(aboveShadows, entries.end(), &Visual::DrawShadow);
    draw(aboveShadows, entries.end(), &Visual::Draw);
}

bool Sketch::Project(Vector3 point, Vector2& pixel) const {
    const Vector3 seen = Seen(point - view_.origin);
    if (!(seen.z >= Near)) return false;
    const float scale = PixelsAt(seen.z);
    pixel = {eye_.middle.x + seen.x * scale, eye_.middle.y - seen.y * scale};
    return true;
}

Vector2 Sketch::ProjectOffset(Vector3 point, Vector3 offset) const {
    const Vector3 way = Seen(offset);
    if (eye_.isOrthographic) return Vector2{way.x, -way.y} * eye_.scale;
    const Vector3 seen = Seen(point - view_.origin);
    const float nearness = 1 / seen.z;
    // Without this limit, an object beside the camera would be stretched across the whole picture.
    const auto slant = [nearness](float aside) { return std::clamp(aside * nearness, -1.5f, 1.5f); };
    return Vector2{way.x - slant(seen.x) * way.z, slant(seen.y) * way.z - way.y} * (eye_.scale * nearness);
}

bool Sketch::Sees(Vector3 center, float radius) const {
    const float depth = Depth(center);
    if (depth < radius * 2 + Near) return depth > -radius; // too close for a reliable test
    Vector2 at;
    return Project(center, at) && bounds_.Grown(radius * 1.3f * PixelsAt(depth - radius)).Contains(at);
}

Frame Sketch::Face(Facing facing, Quaternion rotation, Vector3 forward) const {
    if (facing == Facing::Object) return Frame::Of({}, rotation);
    if (facing == Facing::Ground) return {rotation * Vector3::Right(), rotation * Vector3::Forward()};
    const Vector2 way = Vector2{Vector3::Dot(view_.x, forward), Vector3::Dot(view_.y, forward)}.Normalized();
    if (facing == Facing::Camera || way == Vector2()) return {view_.x, view_.y};
    return {view_.x * way.y - view_.y * way.x, view_.x * way.x + view_.y * way.y};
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
    Flat(ground, {radius, 0, 0}, {0, 0, radius}, {Stamp::Dot, Color::Hex(0x000000, 0.28f)});
}

void Sketch::Trace(std::span<const Vector3> corners) {
    // Clips the part behind the camera.
    path_.clear();
    const auto add = [this](Vector3 seen) {
        const float scale = PixelsAt(seen.z);
        path_.push_back({eye_.middle.x + seen.x * scale, eye_.middle.y - seen.y * scale});
    };
    if (corners.empty()) return;
    Vector3 before = Seen(corners.back() - view_.origin);
    for (const Vector3 corner : corners) {
        const Vector3 seen = Seen(corner - view_.origin);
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

// Uses plain triangles, because smoothed edges would be visible as seams between the pieces.
void Sketch::Band(std::span<const Vector3> oneSide, std::span<const Vector3> otherSide, Color color) {
    vertices_.clear();
    indices_.clear();
    for (size_t i = 1; i < oneSide.size(); i++) {
        const Vector3 piece[] = {oneSide[i - 1], otherSide[i - 1], otherSide[i], oneSide[i]};
        Trace(piece);
        const auto first = static_cast<uint32_t>(vertices_.size());
        for (const Vector2 pixel : path_) vertices_.push_back({pixel, {}, color});
        for (uint32_t k = 2; k < path_.size(); k++) indices_.insert(indices_.end(), {first, first + k - 1, first + k});
    }
    canvas_.Mesh(nullptr, vertices_, indices_);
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

void Sketch::Ribbon(std::span<const RibbonPoint> points, float softness) {
    path_.clear();
    for (const RibbonPoint& point : points) {
        if (!Project(point.place, path_.emplace_back())) return;
    }
    if (path_.size() < 2) return;
    vertices_.clear();
    indices_.clear();
    for (size_t i = 0; i < points.size(); i++) {
        const Vector2 along = (path_[std::min(i + 1, path_.size() - 1)] - path_[i > 0 ? i - 1 : 0]).Normalized();
        const Vector2 across{-along.y, along.x};
        const float half = points[i].width * PixelsAt(Depth(points[i].place)) / 2;
        const float inner = std::max(0.0f, half * (1 - softness) - 0.5f);
        const Color color = points[i].color;
        for (const float side : {-half - 0.5f, -inner, inner, half + 0.5f})
            vertices_.push_back({path_[i] + across * side, {}, std::abs(side) > inner ? color.WithOpacity(0) : color});
    }
    FillRows(4);
}

// Connects each row of `vertices_` with the next one.
void Sketch::FillRows(uint32_t rowLength) {
    for (uint32_t row = 0; row + rowLength * 2 <= vertices_.size(); row += rowLength)
        for (uint32_t k = row; k + 1 < row + rowLength; k++)
            indices_.insert(indices_.end(), {k, k + 1, k + rowLength + 1, k, k + rowLength + 1, k + rowLength});
    canvas_.Mesh(nullptr, vertices_, indices_);
}

void Sketch::Flat(Vector3 center, Vector3 right, Vector3 up, const Print& print) {
    if (print.color.a == 0) return;
    if (print.stamp == Stamp::Ring || print.stamp == Stamp::Slash) return Arc(center, right, up, print);
    Vector2 at;
    if (Project(center, at))
        StampQuad(print.stamp, at, ProjectOffset(center, right), ProjectOffset(center, up), print.color);
}

void Sketch::StampQuad(Stamp stamp, Vector2 center, Vector2 right, Vector2 up, Color color) {
    const Vector2 reach{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
    const float area = std::abs(right.x * up.y - right.y * up.x);
    if (!(area > 0.02f) || !bounds_.Overlaps(Rect::Of(center - reach, reach * 2))) return;
    const StampPicture& picture = PictureOf(stamp, std::sqrt(area) * pixelsPerUnit_);
    const float half = picture.radius + 1; // including the smooth edge
    right *= half / picture.radius;
    up *= half / picture.radius;
    const Vector2 corners[] = {center - right + up, center + right + up, center + right - up, center - right - up};
    canvas_.Image(*picture.page, {picture.center.x - half, picture.center.y - half, half * 2, half * 2}, corners,
                  color);
}

// Bright at the outer edge and fading inwards. A slash is thickest near its head, at its clockwise end.
void Sketch::Arc(Vector3 center, Vector3 right, Vector3 up, const Print& print) {
    const float radius = std::max(right.Length(), up.Length());
    if (Depth(center) < Near || !Sees(center, radius)) return;
    const float pixels = std::max(1.0f, radius * PixelsAt(Depth(center)));
    const float sweep = std::clamp(print.arc, 0.0f, 360.0f) * std::numbers::pi_v<float> / 180;
    const int steps = static_cast<int>(std::fmax(6, std::fmin(sweep * std::sqrt(pixels) * 0.7f, 64)));
    vertices_.clear();
    indices_.clear();
    for (int i = 0; i <= steps; i++) {
        const float share = static_cast<float>(i) / static_cast<float>(steps);
        const Vector3 out = right * std::sin((share - 0.5f) * sweep) + up * std::cos((share - 0.5f) * sweep);
        const float swell = print.stamp == Stamp::Slash ? std::sin(share * share * std::numbers::pi_v<float>) : 1;
        const float thickness = std::min(1.0f, print.thickness * std::max(swell, 0.0f));
        const Color color = print.color.WithOpacity(std::min(1.0f, swell * 2.5f));
        const float radii[] = {1 - thickness, 1 - thickness * 0.4f, 1, 1 + 1.7f / pixels};
        for (int k = 0; k < 4; k++) {
            Vertex& vertex = vertices_.emplace_back();
            if (!Project(center + out * radii[k], vertex.position)) return;
            vertex.color = k == 0 || k == 3 ? color.WithOpacity(0) : color;
        }
    }
    FillRows(4);
}

void Sketch::Text(Vector3 place, std::string_view text, float size, Color color) {
    Vector2 at;
    if (!Project(place, at)) return;
    const float pixels = std::round(size * PixelsAt(Depth(place)));
    at.x -= Font::DefaultBold().Width(text, pixels) / 2;
    canvas_.Text(text, at, {.font = &Font::DefaultBold(), .size = pixels, .color = color, .outline = 2});
}

} // namespace platform
