/*
 * Turns drawing calls into vertices and indices of a DrawList. A call places its points in pixels
 * with the current state, works out the final colours, and asks Begin() for a command that fits
 * the picture, clip and blend; the triangles then go to the end of the list and are counted in
 * that command. Round shapes and lines first collect their outline in the shared `path_`, which
 * the next outline overwrites, and pass it to Polygon() or Stroke(). Smooth edges are made of
 * extra vertices that fade to transparent, about one pixel apart.
 */
#include "platform/draw/Canvas.h"

#include "base/Utf8.h"
#include "platform/draw/Atlas.h"
#include "platform/draw/Font.h"

#include <numbers>

namespace platform {

namespace {

constexpr float Radians = std::numbers::pi_v<float> / 180;
constexpr float SmoothEdge = 1;     // in pixels
constexpr int LargestLetters = 220; // in pixels; larger letters are scaled up
// Sideways shift for each unit of height: a point 10 above the base line moves 2 to the right.
constexpr float Slant = 0.2f;

// 0 degrees is up and angles grow clockwise, because y points down: 90 gives (1, 0) and 180 gives
// (0, 1).
Vector2 OnCircle(float degrees) {
    return {std::sin(degrees * Radians), -std::cos(degrees * Radians)};
}

// Number of segments that makes an arc of this radius look round.
int CornersFor(float radius, float degrees) {
    // Larger circles get smaller steps: a radius of 100 pixels gives 6 degrees, so a quarter has
    // 15 segments. The test for tiny radii also keeps a radius of 0 out of the division.
    const float each = radius < 1 ? 90 : std::clamp(60 / std::sqrt(radius), 3.0f, 45.0f);
    // At least one segment, because callers divide by the result. A negative sweep counts like a
    // positive one.
    return std::max(1, static_cast<int>(std::ceil(std::abs(degrees) / each)));
}

// The offset that moves both edges at a corner outwards by one pixel.
Vector2 Outwards(Vector2 before, Vector2 at, Vector2 after) {
    // Each direction (x, y) is turned to (y, -x), which points outwards if the path runs clockwise
    // on the screen. The sum of both normals is then scaled so that it reaches one pixel beyond
    // each edge: at a right angle the normals (0, -1) and (1, 0) give (1, -1).
    const Vector2 in = (at - before).Normalized();
    const Vector2 out = (after - at).Normalized();
    const Vector2 sum{in.y + out.y, -in.x - out.x};
    const float squared = Vector2::Dot(sum, sum);
    // Where the path almost turns back on itself, the sum is close to 0 and the tip would become
    // very long, so the normal of the outgoing edge is used alone.
    return squared > 0.1f ? sum * (2 / squared) : Vector2{out.y, -out.x};
}

} // namespace

Placement Placement::Inverse() const {
    // The determinant: how much the transform enlarges areas, negative if it mirrors.
    const float area = right.x * down.y - right.y * down.x;
    if (area == 0) return {{0, 0}, {0, 0}, {0, 0}};
    Placement back{{down.y / area, -right.y / area}, {-down.x / area, right.x / area}, {}};
    // Comes last because it needs the inverted axes. It makes the old origin map back to (0, 0).
    back.origin = -back.ApplyToOffset(origin);
    return back;
}

// Scales first, then rotates, then moves. With 90 degrees and a scale of (2, 3), `right` becomes
// about (0, 2) and `down` about (-3, 0).
Placement Placement::Of(Vector2 position, float degrees, Vector2 scale) {
    if (degrees == 0) return {{scale.x, 0}, {0, scale.y}, position};
    const float cosine = std::cos(degrees * Radians);
    const float sine = std::sin(degrees * Radians);
    return {{cosine * scale.x, sine * scale.x}, {-sine * scale.y, cosine * scale.y}, position};
}

Canvas::Canvas(DrawList& list, Vector2 size, float pixelsPerUnit, Vector2 origin) : list_(list) {
    state_.placement = {{pixelsPerUnit, 0}, {0, pixelsPerUnit}, origin};
    // The size is rounded up so that a partly covered last pixel can still be drawn: 100.5 pixels
    // become 101.
    state_.clip = {std::floor(origin.x), std::floor(origin.y), std::ceil(size.x * pixelsPerUnit),
                   std::ceil(size.y * pixelsPerUnit)};
    // Kept unchanged, so that CoversAll() can tell whether the clip has been narrowed since.
    whole_ = state_.clip;
}

namespace {
// The upright bounding box, in the target coordinates. All four corners are needed, because after
// a rotation any of them can be the outermost: a unit square turned by 45 degrees spans x from
// -0.71 to 0.71 and y from 0 to 1.41.
Rect Around(const Placement& placement, const Rect& rect) {
    const Vector2 corners[] = {placement.Apply(rect.Corner()), placement.Apply({rect.Right(), rect.y}),
                               placement.Apply({rect.Right(), rect.Bottom()}),
                               placement.Apply({rect.x, rect.Bottom()})};
    Vector2 low = corners[0];
    Vector2 high = corners[0];
    for (const Vector2 corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return Rect::Of(low, high - low);
}
} // namespace

void Canvas::Clip(const Rect& rect) {
    const Rect pixels = Around(state_.placement, rect);
    // The edges are rounded, not the size, so that two areas with a common edge still meet
    // exactly. Edges at 10.4 and 20.6 give a left of 10 and a width of 11.
    const float left = std::round(pixels.x);
    const float top = std::round(pixels.y);
    // Combined with the present clip instead of replacing it, so nested clips add up. A Scope
    // brings the wider one back.
    state_.clip = state_.clip.Common({left, top, std::round(pixels.Right()) - left, std::round(pixels.Bottom()) - top});
}

bool Canvas::IsHidden(const Rect& rect) const {
    // Compares bounding boxes, so a rotated shape near a corner of the clip may count as visible
    // although none of it is.
    return state_.opacity <= 0 || !state_.clip.Overlaps(Around(state_.placement, rect));
}

bool Canvas::CoversAll(const Rect& rect) const {
    // The opacity isn't tested here; callers must check that the final colours are opaque. A
    // narrowed clip rules it out, because pixels outside the clip would keep their old content.
    if (state_.blend != Blend::Normal || !state_.placement.IsUpright() || state_.clip != whole_) return false;
    const Rect pixels = Around(state_.placement, rect);
    return pixels.x <= whole_.x && pixels.y <= whole_.y && pixels.Right() >= whole_.Right() &&
           pixels.Bottom() >= whole_.Bottom();
}

// Only for large areas, because each change is compared with each wall.
void Canvas::AddWall(const Rect& pixels) {
    constexpr float Least = 0.25f; // of the whole area
    // Rounded inwards, so that only fully covered pixels count: 10.2 to 20.8 becomes 11 to 20.
    const Vector2 from{std::ceil(pixels.x), std::ceil(pixels.y)};
    const Vector2 to{std::floor(pixels.Right()), std::floor(pixels.Bottom())};
    const Rect seen = Rect::Of(from, to - from).Common(state_.clip);
    // Fill() calls this before it appends its own triangles, so the stored number is the index at
    // which the rectangle itself begins.
    if (state_.blend == Blend::Normal && seen.width * seen.height >= whole_.width * whole_.height * Least)
        list_.walls.push_back({seen, static_cast<uint32_t>(list_.indices.size())});
}

Rect Canvas::VisibleArea() const {
    // Maps the clip from pixels back to the caller's units. Under a rotation the result is larger
    // than what can really be seen.
    return Around(state_.placement.Inverse(), state_.clip);
}

Color Canvas::Shown(Color color) const {
    if (state_.tint != Color::White()) color = color * state_.tint;
    if (state_.opacity != 1) color = color.WithOpacity(state_.opacity);
    // Grey comes last, so that the tint loses its hue as well.
    return state_.isGrey ? color.Grey() : color;
}

// Plain shapes use the white area of the current page, so that they don't start a new command.
DrawList::Command& Canvas::Begin(Picture* picture) {
    // Only the last command can be continued, because joining an earlier one would change what is
    // drawn on top of what.
    if (!list_.commands.empty()) {
        DrawList::Command& last = list_.commands.back();
        // No picture means a plain shape, which fits any picture that has a white area.
        const bool fits = picture ? last.picture.Get() == picture : last.picture && last.picture->White();
        if (fits && last.clip == state_.clip && last.blend == state_.blend) return last;
    }
    if (!picture) picture = Atlas::Common().LastPage();
    // A command is a range of indices that starts at the current end and is still empty. Whoever
    // appends indices must raise `indexCount` by the same number.
    return list_.commands.emplace_back(
        DrawList::Command{picture, state_.clip, state_.blend, static_cast<uint32_t>(list_.indices.size()), 0});
}

namespace {

// Appends triangles of one plain shape.
struct Shape {
    DrawList& list;
    DrawList::Command& command;
    // Texture coordinates of the white area, as fractions of the picture's size.
    Vector2 white;
    // Number of the shape's first vertex in the list. Corners are counted from here, so Triangle()
    // and Quad() take small numbers that start at 0.
    uint32_t first;

    // Create it after Begin(), and append no other vertices until the shape is complete, or its
    // corner numbers would point to the wrong ones.
    Shape(DrawList& list, DrawList::Command& command)
        : list(list), command(command), first(static_cast<uint32_t>(list.vertices.size())) {
        white = *command.picture->White() /
                Vector2{static_cast<float>(command.picture->Width()), static_cast<float>(command.picture->Height())};
    }
    void Corner(Vector2 position, Color color) { list.vertices.push_back({position, white, color}); }
    void Triangle(uint32_t a, uint32_t b, uint32_t c) {
        list.indices.insert(list.indices.end(), {first + a, first + b, first + c});
        command.indexCount += 3;
    }
    // The corners must follow each other around the shape, because it is split along the line from
    // `a` to `c`.
    void Quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }
};

} // namespace

void Canvas::Fill(const Rect& rect, Paint paint) {
    if (rect.IsEmpty() || IsHidden(rect)) return;
    // A rotated rectangle has slanted edges that need smoothing, so it is filled as a polygon.
    if (!state_.placement.IsUpright()) {
        const Vector2 corners[] = {
            rect.Corner(), {rect.Right(), rect.y}, {rect.Right(), rect.Bottom()}, {rect.x, rect.Bottom()}};
        FillConvex(corners, paint);
        return;
    }
    const Vector2 from = state_.placement.Apply(rect.Corner());
    const Vector2 to = state_.placement.Apply({rect.Right(), rect.Bottom()});
    const Color top = Shown(paint.top);
    const Color bottom = Shown(paint.bottom);
    // Everything between two opaque colours is opaque too, so the ends of the gradient are enough.
    // This has to come before Begin() and the new triangles, since it concerns what is already in
    // the list.
    if (top.a == 255 && bottom.a == 255) {
        if (CoversAll(rect))
            list_.Cover();
        else
            AddWall(Rect::Of(from, to - from));
    }
    Shape shape(list_, Begin(nullptr));
    shape.Corner(from, top);
    shape.Corner({to.x, from.y}, top);
    shape.Corner(to, bottom);
    shape.Corner({from.x, to.y}, bottom);
    shape.Quad(0, 1, 2, 3);
}

// Leaves the outline in `path_`, in pixels, clockwise from the left end of the top left corner.
void Canvas::RoundPath(const Rect& rect, const Corners& corners) {
    path_.clear();
    const float scale = state_.placement.down.Length();
    // A radius can be at most half the shorter side, or neighbouring arcs would cross. The lower
    // limit of 0 keeps the range valid for a rectangle that shrank below nothing.
    const float largest = std::max(std::min(rect.width, rect.height) / 2, 0.0f);
    const auto corner = [&](float x, float y, float radius, float start) {
        radius = std::clamp(radius, 0.0f, largest);
        // Towards the centre of the rectangle.
        const Vector2 center{x + (x == rect.x ? radius : -radius), y + (y == rect.y ? radius : -radius)};
        // A sharp corner is a single point. A radius of 25 pixels gives steps of 12 degrees, hence
        // 8 segments and 9 points.
        const int count = radius <= 0 ? 0 : CornersFor(radius * scale, 90);
        for (int i = 0; i <= count; i++) {
            const float angle = start + (count == 0 ? 0 : 90.0f * static_cast<float>(i) / static_cast<float>(count));
            const Vector2 at = state_.placement.Apply(center + OnCircle(angle) * radius);
            // Skip duplicate points, because an edge of length 0 has no direction.
            if (path_.empty() || Vector2::Distance(path_.back(), at) > 0.01f) path_.push_back(at);
        }
    };
    corner(rect.x, rect.y, corners.topLeft, -90);
    corner(rect.Right(), rect.y, corners.topRight, 0);
    corner(rect.Right(), rect.Bottom(), corners.bottomRight, 90);
    corner(rect.x, rect.Bottom(), corners.bottomLeft, 180);
    // The last arc can end where the first began, for example if the left side consists only of
    // its two arcs. The outline is closed implicitly, so that point must not appear twice.
    if (path_.size() > 1 && Vector2::Distance(path_.front(), path_.back()) <= 0.01f) path_.pop_back();
}

// Goes clockwise from the top and stops one step before the full turn, so the first point isn't
// repeated. The longer half axis decides the number of points.
void Canvas::EllipsePath(const Rect& rect) {
    path_.clear();
    const Vector2 half = rect.Size() / 2;
    const int count = CornersFor(std::max(half.x, half.y) * state_.placement.down.Length(), 360);
    for (int i = 0; i < count; i++)
        path_.push_back(state_.placement.Apply(
            rect.Center() + OnCircle(360.0f * static_cast<float>(i) / static_cast<float>(count)) * half));
}

void Canvas::FillRound(const Rect& rect, Corners corners, Paint paint) {
    if (rect.IsEmpty() || IsHidden(rect)) return;
    RoundPath(rect, corners);
    Polygon(path_, paint, SmoothEdge);
}

void Canvas::Shadow(const Rect& rect, Corners corners, float blur, Color color) {
    // The soft edge reaches outside the rectangle, so the test must include it.
    if (rect.IsEmpty() || IsHidden(rect.Grown(blur))) return;
    // The radius must be at least the depth, and the depth less than half the shape, or the inner edge would overlap
    // itself at the corners.
    const float depth = std::min({blur, rect.width * 0.48f, rect.height * 0.48f});
    // RoundPath() limits the radius to half the shorter side, which is still more than the depth.
    // For 100 by 40 with a blur of 30, the depth is 19.2, and a radius of 10 grows to 25 and is
    // cut to 20.
    const auto round = [&](float radius) { return std::max(radius + blur / 2, depth); };
    RoundPath(rect,
              {round(corners.topLeft), round(corners.topRight), round(corners.bottomRight), round(corners.bottomLeft)});
    // Doubled because Polygon() puts half of the softness on each side of the outline.
    Polygon(path_, color, depth * 2 * state_.placement.down.Length());
}

void Canvas::FillEllipse(const Rect& rect, Paint paint) {
    if (rect.IsEmpty() || IsHidden(rect)) return;
    EllipsePath(rect);
    Polygon(path_, paint, SmoothEdge);
}

// The corners may run in either direction, because Polygon() finds out which one it is.
void Canvas::FillConvex(std::span<const Vector2> corners, Paint paint) {
    path_.clear();
    for (const Vector2 corner : corners) path_.push_back(state_.placement.Apply(corner));
    Polygon(path_, paint, SmoothEdge);
}

// Fills a convex shape whose edge fades over `softness` pixels, half inside and half outside.
void Canvas::Polygon(std::span<const Vector2> pixels, Paint paint, float softness) {
    const size_t count = pixels.size();
    if (count < 3) return;
    // Becomes twice the enclosed area, positive if the corners run clockwise on the screen.
    float area = 0;
    uint32_t highest = 0;
    float bottom = pixels[0].y;
    for (size_t i = 0; i < count; i++) {
        const Vector2 a = pixels[i];
        const Vector2 b = pixels[(i + 1) % count];
        area += a.x * b.y - b.x * a.y;
        if (a.y < pixels[highest].y) highest = static_cast<uint32_t>(i);
        bottom = std::max(bottom, a.y);
    }
    const float top = pixels[highest].y;
    const Color first = Shown(paint.top);
    const Color last = Shown(paint.bottom);
    // Outwards() expects a clockwise path; for the other direction the sign turns its result
    // around.
    const float half = area > 0 ? softness / 2 : -softness / 2;

    Shape shape(list_, Begin(nullptr));
    for (size_t i = 0; i < count; i++) {
        const Vector2 at = pixels[i];
        // Each corner gives two vertices: number 2i inside in full colour, and 2i + 1 outside and
        // transparent.
        const Vector2 out = Outwards(pixels[(i + count - 1) % count], at, pixels[(i + 1) % count]) * half;
        // The gradient follows the height of the corner. The lower limit avoids a division by 0 if
        // all corners are level.
        const Color color =
            first == last ? first : Color::Lerp(first, last, (at.y - top) / std::max(bottom - top, 1e-3f));
        shape.Corner(at - out, color);
        shape.Corner(at + out, color.WithOpacity(0));
    }
    // Triangulates from top to bottom, because flat triangles are the cheapest to fill.
    const auto corners = static_cast<uint32_t>(count);
    // Two ends walk down the two sides from the highest corner, and each step adds the higher of
    // the next two corners. A square numbered clockwise from its top left gives the triangles 0,
    // 1, 3 and 3, 1, 2.
    uint32_t back = highest;
    uint32_t ahead = (highest + 1) % corners;
    for (uint32_t i = 2; i < corners; i++) {
        const uint32_t nextAhead = (ahead + 1) % corners;
        const uint32_t nextBack = (back + corners - 1) % corners;
        const bool goesAhead = pixels[nextAhead].y < pixels[nextBack].y;
        shape.Triangle(back * 2, ahead * 2, (goesAhead ? nextAhead : nextBack) * 2);
        (goesAhead ? ahead : back) = goesAhead ? nextAhead : nextBack;
    }
    // The fading rim: one quad for each edge, between the inner and outer vertices, with the last
    // joined to the first.
    for (uint32_t i = 0; i < count; i++) {
        const uint32_t next = (i + 1) % static_cast<uint32_t>(count);
        shape.Quad(i * 2, i * 2 + 1, next * 2 + 1, next * 2);
    }
}

void Canvas::StrokeRound(const Rect& rect, Corners corners, float width, Color color) {
    if (rect.IsEmpty() || IsHidden(rect)) return;
    // The path is the middle of the line, so it lies half a width inside. The radii shrink equally
    // to keep the arcs concentric: 10 with a width of 4 becomes 8. RoundPath() raises negative
    // ones to 0.
    const float in = width / 2;
    RoundPath(rect.Grown(-in),
              {corners.topLeft - in, corners.topRight - in, corners.bottomRight - in, corners.bottomLeft - in});
    Stroke(path_, width, color, true);
}

void Canvas::StrokeEllipse(const Rect& rect, float width, Color color) {
    if (rect.IsEmpty() || IsHidden(rect)) return;
    EllipsePath(rect.Grown(-width / 2));
    Stroke(path_, width, color, true);
}

void Canvas::Line(std::span<const Vector2> points, float width, Color color, bool isClosed) {
    path_.clear();
    for (const Vector2 point : points) path_.push_back(state_.placement.Apply(point));
    Stroke(path_, width, color, isClosed);
}

void Canvas::Stroke(std::span<const Vector2> pixels, float width, Color color, bool isClosed) {
    const size_t count = pixels.size();
    if (count < 2) return;
    // The points are already in pixels, but the width is still in units.
    width *= state_.placement.down.Length();
    color = Shown(color);
    if (width < 1) color = color.WithOpacity(width); // lines below one pixel get more transparent instead of thinner
    // Full colour reaches to `inner` on both sides and is gone at `outer`. A width of 5 gives 2
    // and 3, so half the opacity falls at 2.5, the line's true edge.
    const float inner = std::max(0.0f, (width - SmoothEdge) / 2);
    const float outer = inner + SmoothEdge;
    const Color none = color.WithOpacity(0);

    Shape shape(list_, Begin(nullptr));
    for (size_t i = 0; i < count; i++) {
        const Vector2 at = pixels[i];
        // An open end has no neighbour on one side, so the other neighbour is mirrored through it.
        // Both directions are then equal, which cuts the line off at a right angle.
        const Vector2 before = i > 0 ? pixels[i - 1] : isClosed ? pixels[count - 1] : at * 2 - pixels[1];
        const Vector2 after = i + 1 < count ? pixels[i + 1] : isClosed ? pixels[0] : at * 2 - pixels[i - 1];
        const Vector2 out = Outwards(before, at, after);
        shape.Corner(at - out * outer, none);
        shape.Corner(at - out * inner, color);
        shape.Corner(at + out * inner, color);
        shape.Corner(at + out * outer, none);
    }
    // An open line has one segment fewer than points; a closed one also joins the last point to
    // the first.
    for (uint32_t i = 0; i + (isClosed ? 0 : 1) < count; i++) {
        const uint32_t next = (i + 1) % static_cast<uint32_t>(count);
        // Three strips side by side: fading in, full colour, fading out.
        for (uint32_t k = 0; k < 3; k++) shape.Quad(i * 4 + k, i * 4 + k + 1, next * 4 + k + 1, next * 4 + k);
    }
}

void Canvas::FillPie(Vector2 center, float radius, float start, float sweep, Color color, float innerRadius) {
    if (sweep == 0 || radius <= 0) return;
    // Size of a pixel in units, because the points are computed in units and placed afterwards.
    // The limit avoids a division by 0 if the scale is 0.
    const float pixel = 1 / std::max(state_.placement.down.Length(), 1e-6f);
    const int count = CornersFor(radius / pixel, sweep);
    color = Shown(color);
    Shape shape(list_, Begin(nullptr));
    const float edge = pixel * SmoothEdge / 2;
    // One more spoke than segments, each with four vertices from the inside out. In a full circle
    // the last spoke lies on the first.
    for (int i = 0; i <= count; i++) {
        const Vector2 out = OnCircle(start + sweep * static_cast<float>(i) / static_cast<float>(count));
        const auto corner = [&](float distance, Color shown) {
            shape.Corner(state_.placement.Apply(center + out * std::max(0.0f, distance)), shown);
        };
        // Without a hole the middle keeps its full colour, and this corner, limited to a distance
        // of 0, falls on the centre.
        corner(innerRadius - edge, innerRadius > 0 ? color.WithOpacity(0) : color);
        corner(innerRadius + edge, color);
        corner(radius - edge, color);
        corner(radius + edge, color.WithOpacity(0));
    }
    for (uint32_t i = 0; i < static_cast<uint32_t>(count); i++)
        for (uint32_t k = 0; k < 3; k++) shape.Quad(i * 4 + k, i * 4 + k + 1, i * 4 + k + 5, i * 4 + k + 4);
}

void Canvas::Quad(const Vector2 (&corners)[4], Picture& picture, const Rect& area, Color color) {
    DrawList::Command& command = Begin(&picture);
    const auto first = static_cast<uint32_t>(list_.vertices.size());
    const Vector2 size{static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    // `area` is in pixels of the picture, but vertices need fractions: 64 in a picture 256 wide
    // becomes 0.25.
    const Vector2 from = area.Corner() / size;
    const Vector2 to = Vector2{area.Right(), area.Bottom()} / size;
    list_.vertices.insert(list_.vertices.end(), {{corners[0], from, color},
                                                 {corners[1], {to.x, from.y}, color},
                                                 {corners[2], to, color},
                                                 {corners[3], {from.x, to.y}, color}});
    list_.indices.insert(list_.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    command.indexCount += 6;
}

void Canvas::Image(const Sprite& sprite, const Rect& to, Color tint) {
    if (!sprite || IsHidden(to)) return;
    Sprite shown = sprite;
    // A tint only multiplies, so it can't take the colour out of a picture; a grey copy is drawn
    // instead. Pictures with a white area get their colour from the tint, which Shown() has
    // already made grey.
    if (state_.isGrey && !sprite.picture->White()) shown.picture = sprite.picture->Grey();
    const bool isWhole = shown.area == Rect::Of({}, {static_cast<float>(shown.picture->Width()),
                                                     static_cast<float>(shown.picture->Height())});
    // Whether the picture is opaque is known only for all of it, hence the test that the sprite
    // isn't just a part.
    if (isWhole && Shown(tint).a == 255 && CoversAll(to) && shown.picture->IsOpaque()) list_.Cover();
    const Vector2 corners[] = {state_.placement.Apply(to.Corner()), state_.placement.Apply({to.Right(), to.y}),
                               state_.placement.Apply({to.Right(), to.Bottom()}),
                               state_.placement.Apply({to.x, to.Bottom()})};
    Quad(corners, shown, Shown(tint));
}

void Canvas::Image(Picture& picture, const Rect& area, const Vector2 (&corners)[4], Color tint) {
    const Placement& place = state_.placement;
    const Vector2 pixels[] = {place.Apply(corners[0]), place.Apply(corners[1]), place.Apply(corners[2]),
                              place.Apply(corners[3])};
    Quad(pixels, state_.isGrey && !picture.White() ? *picture.Grey() : picture, area, Shown(tint));
}

void Canvas::Mesh(Picture* picture, std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    DrawList::Command& command = Begin(picture);
    const auto first = static_cast<uint32_t>(list_.vertices.size());
    // Taken from the command, because Begin() chooses the picture if none was given.
    const Vector2 size{static_cast<float>(command.picture->Width()), static_cast<float>(command.picture->Height())};
    const Vector2 white = picture ? Vector2() : *command.picture->White() / size;
    for (const Vertex& vertex : vertices)
        list_.vertices.push_back(
            {state_.placement.Apply(vertex.position), picture ? vertex.texture / size : white, Shown(vertex.color)});
    // The caller's indices start at 0 for its own vertices: behind 100 others, index 2 becomes
    // 102.
    for (const uint32_t index : indices) list_.indices.push_back(first + index);
    command.indexCount += static_cast<uint32_t>(indices.size());
}

float Canvas::Text(std::string_view text, Vector2 pen, const TextStyle& style) {
    const Font& font = style.font ? *style.font : Font::Default();
    const float start = pen.x;
    std::vector<PlacedLetter> letters;
    // The number of bytes is enough, because a letter takes at least one byte in UTF-8.
    letters.reserve(text.size());
    while (!text.empty()) {
        const char32_t letter = base::TakeLetter(text);
        letters.push_back({letter, pen});
        pen.x += font.Advance(letter, style.size);
    }
    Text(letters, style);
    return pen.x - start;
}

void Canvas::Text(std::span<const PlacedLetter> letters, const TextStyle& style) {
    const float scale = state_.placement.down.Length();
    // Letters are drawn at a whole pixel size, and `unitsPerPixel` makes up for the rounding and
    // the limit: size 300 at scale 2 would be 600 pixels, so 220 are used, each 1.36 units large.
    const int pixelSize = std::min(LargestLetters, static_cast<int>(std::lround(style.size * scale)));
    if (pixelSize < 2 || state_.opacity <= 0) return;
    const float unitsPerPixel = style.size / static_cast<float>(pixelSize);
    // Only upright, unmirrored letters at their real size can be copied pixel by pixel. At the
    // limit they may have to be enlarged.
    const bool isSharp =
        state_.placement.IsUpright() && !style.italic && state_.placement.right.x > 0 && pixelSize < LargestLetters;
    const Font& font = style.font ? *style.font : Font::Default();

    // Draws the whole text once. Going layer by layer keeps the outline of a letter from covering
    // its neighbour.
    const auto layer = [&](Vector2 offset, int border, Color color) {
        for (const PlacedLetter& one : letters) {
            const Font::Glyph& glyph = font.Draw(one.letter, pixelSize, border);
            if (!glyph.sprite) continue;
            const Vector2 pen = one.pen + offset;
            const Vector2 size = glyph.sprite.area.Size();
            if (isSharp) { // aligned to whole pixels, unscaled
                const Vector2 exact = state_.placement.Apply(pen);
                // The pen is rounded before the letter's own offset is added, so that all letters
                // of a line keep a common base line.
                const Vector2 at{std::round(exact.x) + glyph.left, std::round(exact.y) - glyph.top};
                if (!state_.clip.Overlaps(Rect::Of(at, size))) continue;
                Quad({at, {at.x + size.x, at.y}, at + size, {at.x, at.y + size.y}}, glyph.sprite, color);
                continue;
            }
            const auto corner = [&](float x, float y) {
                const Vector2 from = Vector2{glyph.left + x, y - glyph.top} * unitsPerPixel;
                // Above the base line y is negative, so subtracting moves the tops of italic
                // letters to the right.
                return state_.placement.Apply(pen + Vector2{from.x - (style.italic ? from.y * Slant : 0), from.y});
            };
            Quad({corner(0, 0), corner(size.x, 0), corner(size.x, size.y), corner(0, size.y)}, glyph.sprite, color);
        }
    };
    // In whole pixels: an outline of less than half a pixel disappears.
    const int border = static_cast<int>(std::lround(style.outline * scale));
    // From back to front. The shadow includes the border, so that it matches the outlined letters.
    if (style.shadow != Vector2()) layer(style.shadow, border, Shown(style.shadowColor));
    if (border > 0) layer({}, border, Shown(style.outlineColor));
    layer({}, 0, Shown(style.color));
}

} // namespace platform
