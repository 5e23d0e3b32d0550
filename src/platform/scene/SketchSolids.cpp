// Sketch functions that draw solids.
#include "platform/render/Stamps.h"
#include "platform/scene/Sketch.h"

#include <algorithm>
#include <array>
#include <numbers>

namespace platform {

namespace {

constexpr Vector3 LightInView{-0.36f, 0.6f, -0.71f};
constexpr size_t MostConeCorners = 28;

float Turning(Vector2 from, Vector2 via, Vector2 to) {
    return (via.x - from.x) * (to.y - from.y) - (via.y - from.y) * (to.x - from.x);
}

// The convex hull of a few points, clockwise on the screen.
class ConvexHull {
public:
    void Add(Vector2 point) { points_[count_++] = point; }
    std::span<const Vector2> Close() {
        std::sort(points_.begin(), points_.begin() + static_cast<ptrdiff_t>(count_),
                  [](Vector2 a, Vector2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
        size_t size = 0;
        const auto add = [&](Vector2 point, size_t least) {
            while (size >= least && Turning(hull_[size - 2], hull_[size - 1], point) <= 0.05f) size--;
            hull_[size++] = point;
        };
        for (size_t i = 0; i < count_; i++) add(points_[i], 2);
        const size_t upper = size + 1;
        for (size_t i = count_; i > 1; i--) add(points_[i - 2], upper);
        return {hull_.data(), size > 0 ? size - 1 : 0};
    }

private:
    std::array<Vector2, MostConeCorners * 2> points_;
    std::array<Vector2, MostConeCorners * 4> hull_;
    size_t count_ = 0;
};

} // namespace

void Sketch::Ball(Vector3 center, float radius, const Ink& ink) {
    Vector2 at;
    if (!Project(center, at)) return;
    const float pixels = radius * PixelsAt(Depth(center)) + ink.grown;
    StampQuad(ink.isFlat ? Stamp::Dot : Stamp::Ball, at, {pixels, 0}, {0, -pixels}, ink.color);
}

// The outline is the ellipse of the matrix a·aᵀ + b·bᵀ + c·cᵀ. The symmetric root of that matrix maps the round stamp
// onto the ellipse without rotating the shading.
void Sketch::Ellipsoid(const Frame& frame, const Ink& ink) {
    Vector2 at;
    if (!Project(frame.origin, at)) return;
    float xx = 0;
    float xy = 0;
    float yy = 0;
    for (const Vector3 axis : {frame.x, frame.y, frame.z}) {
        const Vector2 seen = ProjectOffset(frame.origin, axis);
        xx += seen.x * seen.x;
        xy += seen.x * seen.y;
        yy += seen.y * seen.y;
    }
    const float area = std::sqrt(std::max(0.0f, xx * yy - xy * xy));
    const float trace = std::sqrt(xx + yy + 2 * area);
    if (!(trace > 0)) return;
    StampQuad(ink.isFlat ? Stamp::Dot : Stamp::Ball, at, {(xx + area) / trace + ink.grown, xy / trace},
              {-xy / trace, -(yy + area) / trace - ink.grown}, ink.color);
}

// Draws the two halves of the round stamp, with its diameter stretched between them.
void Sketch::Rod(Vector3 from, Vector3 to, float fromRadius, float toRadius, const Ink& ink) {
    Vector2 a;
    Vector2 b;
    if (!Project(from, a) || !Project(to, b)) return;
    const float radiusA = fromRadius * PixelsAt(Depth(from)) + ink.grown;
    const float radiusB = toRadius * PixelsAt(Depth(to)) + ink.grown;
    const float length = Vector2::Distance(a, b);
    if (!bounds_.Grown(length + std::max(radiusA, radiusB)).Contains(a)) return;
    if (length <= std::abs(radiusA - radiusB) + 0.01f) // one end covers the other
        return radiusA > radiusB ? Ball(from, fromRadius, ink) : Ball(to, toRadius, ink);

    const StampPicture& picture =
        PictureOf(ink.isFlat ? Stamp::Dot : Stamp::Ball, (radiusA + radiusB) / 2 * pixelsPerUnit_);
    const float half = picture.radius + 1;
    const Vector2 along = (b - a) / length;
    const Vector2 across{-along.y, along.x};
    const auto corner = [&](Vector2 end, float radius, Vector2 out) {
        return Vertex{end + out * (radius * half / picture.radius), picture.center + out * half, ink.color};
    };
    // The axis has its own vertices, so that the texture of a tapered rod isn't sheared.
    const Vertex vertices[] = {corner(a, radiusA, across - along),
                               corner(a, radiusA, -across - along),
                               corner(a, radiusA, -across),
                               corner(a, radiusA, across),
                               corner(b, radiusB, across),
                               corner(b, radiusB, -across),
                               corner(b, radiusB, along - across),
                               corner(b, radiusB, along + across),
                               corner(a, 0, {}),
                               corner(b, 0, {})};
    static constexpr uint32_t Indices[] = {0, 1, 8, 1, 2, 8, 0, 8, 3, 3, 8, 4, 8, 9, 4,
                                           2, 5, 8, 8, 5, 9, 9, 5, 6, 9, 6, 7, 4, 9, 7};
    static constexpr uint32_t EvenIndices[] = {0, 1, 2, 0, 2, 3, 3, 2, 5, 3, 5, 4, 4, 5, 6, 4, 6, 7};
    if (std::abs(radiusA - radiusB) < 1.5f)
        canvas_.Mesh(picture.page, std::span(vertices, 8), EvenIndices);
    else
        canvas_.Mesh(picture.page, vertices, Indices);
}

void Sketch::Cone(Vector3 from, Vector3 to, float fromRadius, float toRadius, const Ink& ink) {
    const Vector3 axis = (to - from).Normalized();
    const float widest = std::max(fromRadius, toRadius);
    Vector2 ends[2];
    if (!Sees(from, Vector3::Distance(from, to) + widest) || !Project(from, ends[0]) || !Project(to, ends[1])) return;
    const float pixels = widest * PixelsAt(Depth(from));
    // fmin also limits what is no number.
    const auto count = static_cast<size_t>(
        std::fmax(6, std::fmin(std::sqrt(pixels * pixelsPerUnit_) * 3.6f, static_cast<float>(MostConeCorners))));
    const Vector3 u = Vector3::Cross(axis, std::abs(axis.y) < 0.9f ? Vector3::Up() : Vector3::Forward()).Normalized();
    const Vector3 v = Vector3::Cross(axis, u);
    const Vector2 fromU = ProjectOffset(from, u * fromRadius), fromV = ProjectOffset(from, v * fromRadius);
    const Vector2 toU = ProjectOffset(to, u * toRadius), toV = ProjectOffset(to, v * toRadius);
    const bool showsTop = Vector3::Dot(axis, Sight(to)) < 0;
    // The lit side is the part of the surface that faces to the camera's left.
    const float rightU = Vector3::Dot(Seen(u), {0.85f, -0.5f, 0}), rightV = Vector3::Dot(Seen(v), {0.85f, -0.5f, 0});

    ConvexHull whole;
    ConvexHull lit;
    std::array<Vector2, MostConeCorners> cap;
    const float step = 2 * std::numbers::pi_v<float> / static_cast<float>(count);
    const Vector2 turn{std::cos(step), std::sin(step)};
    Vector2 around{1, 0};
    for (size_t i = 0; i < count; i++) {
        const Vector2 lower = ends[0] + fromU * around.x + fromV * around.y;
        const Vector2 upper = ends[1] + toU * around.x + toV * around.y;
        whole.Add(lower);
        whole.Add(upper);
        if (rightU * around.x + rightV * around.y < 0.55f) {
            lit.Add(lower);
            lit.Add(upper);
        }
        cap[i] = showsTop ? upper : lower;
        around = {around.x * turn.x - around.y * turn.y, around.x * turn.y + around.y * turn.x};
    }
    const bool isLarge = pixels * pixelsPerUnit_ > 9;
    const Color side = Color::Lerp(ink.color * ShadeTint, ink.color, 0.7f);
    FillOutlined(whole.Close(), 0, pixels, isLarge ? ink.color * ShadeTint : side, ink);
    if (ink.isFlat) return;
    if (isLarge) canvas_.FillConvex(lit.Close(), side);
    const bool showsCap = showsTop || Vector3::Dot(axis, Sight(from)) > 0;
    if (showsCap && (showsTop ? toRadius : fromRadius) > widest * 0.2f && pixels * pixelsPerUnit_ > 3)
        canvas_.FillConvex(std::span(cap.data(), count), Shaded(ink.color, showsTop ? axis : -axis));
}

void Sketch::Box(Vector3 center, Quaternion rotation, Vector3 size, const Ink& ink) {
    Box(Frame::Of(center, rotation, size / 2), 0, ink);
}

// Draws a smaller box and enlarges its outline by the radius of the edges.
void Sketch::Box(const Frame& frame, float round, const Ink& ink) {
    const Vector3 axes[] = {frame.x, frame.y, frame.z};
    const float lengths[] = {frame.x.Length(), frame.y.Length(), frame.z.Length()};
    if (!Sees(frame.origin, lengths[0] + lengths[1] + lengths[2])) return;
    round = std::min({round, lengths[0] * 0.9f, lengths[1] * 0.9f, lengths[2] * 0.9f});
    Vector3 inner[3];
    for (size_t i = 0; i < 3; i++) inner[i] = lengths[i] > 0 ? axes[i] * (1 - round / lengths[i]) : axes[i];

    ConvexHull whole;
    for (int i = 0; i < 8; i++) {
        const Vector3 corner = frame.origin + (i & 1 ? inner[0] : -inner[0]) + (i & 2 ? inner[1] : -inner[1]) +
                               (i & 4 ? inner[2] : -inner[2]);
        Vector2 pixel;
        if (!Project(corner, pixel)) return;
        whole.Add(pixel);
    }
    const float scale = PixelsAt(Depth(frame.origin));
    const float size = std::min((lengths[0] + lengths[1] + lengths[2]) / 3, 0.5f * frame.MeanScale() + 0.3f) * scale;
    FillOutlined(whole.Close(), round * scale, size, ink.color * ShadeTint, ink);
    if (ink.isFlat) return;

    for (size_t axis = 0; axis < 3; axis++) {
        const Vector3 outwards = axes[axis].Normalized();
        const float sign = Vector3::Dot(outwards, Sight(frame.origin)) < 0 ? 1.0f : -1.0f;
        const Vector3 normal = outwards * sign;
        const Vector3 middle = frame.origin + inner[axis] * sign + normal * (round * 0.3f);
        if (Vector3::Dot(normal, Sight(middle).Normalized()) > -0.04f) continue;
        const Vector3 u = inner[(axis + 1) % 3];
        const Vector3 v = inner[(axis + 2) % 3];
        ConvexHull face;
        for (const Vector3 corner : {middle - u - v, middle + u - v, middle + u + v, middle - u + v}) {
            Vector2 pixel;
            if (Project(corner, pixel)) face.Add(pixel);
        }
        FillGrown(face.Close(), round * 0.66f * scale, Shaded(ink.color, normal));
    }
}

void Sketch::Plate(std::span<const Vector3> corners, const Ink& ink) {
    Trace(corners);
    if (path_.size() < 3) return;
    float area = 0;
    for (size_t i = 2; i < path_.size(); i++) area += Turning(path_[0], path_[i - 1], path_[i]);
    if (area < 0) std::ranges::reverse(path_);
    FillOutlined(path_, 0, std::sqrt(std::abs(area)) / 3, ink.color, ink);
}

void Sketch::FillOutlined(std::span<const Vector2> hull, float round, float size, Paint paint, const Ink& ink) {
    if (ink.isFlat) return FillGrown(hull, round + ink.grown, ink.color);
    const float outline = OutlineWidth(size * pixelsPerUnit_) / pixelsPerUnit_;
    FillGrown(hull, round + outline, ink.color * OutlineTint);
    FillGrown(hull, round, paint);
}

// `hull` must be clockwise on the screen.
void Sketch::FillGrown(std::span<const Vector2> hull, float pixels, Paint paint) {
    if (hull.size() < 2) return;
    if (pixels * pixelsPerUnit_ < 0.3f) return canvas_.FillConvex(hull, paint);
    const auto normalAfter = [hull](size_t i) {
        const Vector2 along = (hull[(i + 1) % hull.size()] - hull[i]).Normalized();
        return Vector2{along.y, -along.x};
    };
    // Subdivides a corner until the distance between its chord and its arc is below half a pixel.
    const float leastCosine = 1 - 1.1f / (pixels * pixelsPerUnit_);
    const auto addArc = [&](auto& self, Vector2 at, Vector2 from, Vector2 to) -> void {
        const float cosine = Vector2::Dot(from, to);
        const Vector2 middle = cosine > -0.95f ? (from + to).Normalized() : Vector2{-from.y, from.x};
        if (cosine >= std::max(leastCosine, -0.1f) || middle == Vector2()) {
            grown_.push_back(at + middle * (pixels / std::sqrt((1 + std::max(cosine, 0.0f)) / 2)));
            return;
        }
        self(self, at, from, middle);
        self(self, at, middle, to);
    };
    grown_.clear();
    Vector2 before = normalAfter(hull.size() - 1);
    for (size_t i = 0; i < hull.size(); i++) {
        const Vector2 after = normalAfter(i);
        if (after == Vector2()) continue;
        addArc(addArc, hull[i], before == Vector2() ? after : before, after);
        before = after;
    }
    canvas_.FillConvex(grown_, paint);
}

Color Sketch::Shaded(Color color, Vector3 normal) const {
    const float light = std::clamp(0.48f + 0.75f * Vector3::Dot(Seen(normal), LightInView), 0.0f, 1.0f);
    return Color::Lerp(color * ShadeTint, color, light);
}

} // namespace platform
