/*
 * Paints stamps from formulas. PictureOf picks a size step; on its first use, PaintStamp reserves
 * room in the common atlas and asks StampPixel for each pixel, and the result stays in a static
 * table. Except for Ball and Glow, the opacity comes from the signed distance that ToStamp
 * returns, multiplied by the radius so that soft edges are about one pixel wide at any size.
 */
#include "platform/render/Stamps.h"

#include "platform/draw/Atlas.h"

#include <array>
#include <cmath>
#include <initializer_list>
#include <numbers>

namespace platform {

namespace {

// In pixels, each about 1.4 times the one before. PictureOf needs them in ascending order and
// refers to some by index.
constexpr std::array<float, 12> StampRadii{3, 4, 6, 8, 11, 16, 23, 32, 45, 64, 90, 128};

float Unit(float value) {
    return std::clamp(value, 0.0f, 1.0f);
}

// Shapes are signed distances, negative inside, in a square from -1 to 1 with y upwards.
float ToCircle(Vector2 p, Vector2 center, float radius) {
    return (p - center).Length() - radius;
}

float ToStroke(Vector2 p, Vector2 from, Vector2 to, float fromRadius, float toRadius) {
    const Vector2 way = to - from;
    // Limiting the share to 0 to 1 rounds off both ends. `from` and `to` must differ, or this
    // divides by zero.
    const float share = Unit(Vector2::Dot(p - from, way) / Vector2::Dot(way, way));
    return ToCircle(p, from + way * share, fromRadius + (toRadius - fromRadius) * share);
}

float ToPath(Vector2 p, std::initializer_list<Vector2> points, float radius) {
    // Larger than the distances within a painted image, so the first stroke replaces it. At least
    // two points are needed to get one.
    float distance = 9;
    for (const Vector2* at = points.begin(); at + 1 != points.end(); at++)
        distance = std::min(distance, ToStroke(p, at[0], at[1], radius, radius));
    return distance;
}

// Folds the plane into one of `count` wedges around the upward axis, mirrored.
Vector2 Folded(Vector2 p, int count) {
    const float wedge = 2 * std::numbers::pi_v<float> / static_cast<float>(count);
    // The angle is measured from the upward axis. With five wedges of 72 degrees, a point at 60
    // degrees becomes -12 and then 12, so a shape drawn once around the axis appears five times.
    const float angle = std::abs(std::remainder(std::atan2(p.x, p.y), wedge));
    return Vector2{std::sin(angle), std::cos(angle)} * p.Length();
}

float ToStar(Vector2 p, int points, float inner) {
    const float half = std::numbers::pi_v<float> / static_cast<float>(points);
    // After folding, one edge is left, from the tip at (0, 1) to the notch at radius `inner`. The
    // result is the distance to the endless line through it, which keeps the tips sharp.
    const Vector2 edge = (Vector2{std::sin(half), std::cos(half)} * inner - Vector2{0, 1}).Normalized();
    return Vector2::Dot(Folded(p, points) - Vector2{0, 1}, {-edge.y, edge.x});
}

float ToLens(Vector2 p, float halfWidth) {
    // This radius makes both arcs meet at (0, 1) and (0, -1): a half width of 0.5 gives a radius
    // of 1.25 around x = -0.75, and the tip is 1.25 away from there.
    const float radius = (1 + halfWidth * halfWidth) / (2 * halfWidth);
    return ToCircle({std::abs(p.x), p.y}, {halfWidth - radius, 0}, radius);
}

// Shapes are joined with min, and a part is cut out by taking max with its negated distance.
// Folded or mirrored points need only one part of a symmetric shape.
float ToStamp(Stamp stamp, Vector2 p) {
    const Vector2 mirrored{std::abs(p.x), p.y};
    switch (stamp) {
    case Stamp::Puff: return std::min(ToCircle(Folded(p, 5), {0, 0.55f}, 0.44f), ToCircle(p, {}, 0.6f));
    case Stamp::Spark: return ToStar(p, 4, 0.26f);
    // Subtracting 0.06 moves the edges outwards and fattens the arms. Scaling `p` first makes room
    // for that, so the tips still end at about 1.
    case Stamp::Star: return ToStar(p * 1.12f, 5, 0.48f) - 0.06f;
    case Stamp::Burst: return ToStar(p, 9, 0.55f);
    case Stamp::Streak: return ToStroke(p, {0, 0.7f}, {0, -1}, 0.28f, 0);
    case Stamp::Square: return std::max(std::abs(p.x), std::abs(p.y)) - 0.98f;
    case Stamp::Diamond: return (std::abs(p.x) * 1.35f + std::abs(p.y) - 1) * 0.6f;
    case Stamp::Heart: return ToStroke(mirrored, {0.45f, 0.36f}, {0, -0.82f}, 0.53f, 0.08f);
    case Stamp::Moon: return std::max(ToCircle(p, {}, 0.98f), -ToCircle(p, {0.5f, 0.25f}, 0.8f));
    case Stamp::Drop: return ToStroke(p, {0, -0.38f}, {0, 0.96f}, 0.6f, 0.02f);
    case Stamp::Flame:
        return std::min(ToStroke({p.x + 0.14f * std::sin(p.y * 4), p.y}, {0, -0.38f}, {0, 0.96f}, 0.6f, 0.02f),
                        ToStroke(p, {-0.2f, -0.4f}, {-0.62f, 0.4f}, 0.4f, 0.02f));
    case Stamp::Leaf: return std::max(ToLens(p, 0.55f), -ToStroke(p, {0, -0.7f}, {0, 0.4f}, 0.05f, 0.01f));
    case Stamp::Feather:
        return std::min(ToLens({p.x + 0.2f * p.y * p.y, p.y * 1.2f - 0.2f}, 0.36f),
                        ToPath(p, {{0, -0.4f}, {-0.12f, -0.92f}}, 0.05f));
    case Stamp::Bolt:
        return std::min({ToStroke(p, {0.3f, 0.95f}, {-0.28f, 0.02f}, 0.04f, 0.17f),
                         ToPath(p, {{-0.28f, 0.02f}, {0.28f, 0.02f}}, 0.17f),
                         ToStroke(p, {0.28f, 0.02f}, {-0.3f, -0.95f}, 0.17f, 0.03f)});
    case Stamp::Snow: return ToPath(Folded(p, 6), {{0, 0}, {0, 0.88f}, {0, 0.5f}, {0.22f, 0.72f}}, 0.08f);
    case Stamp::Note:
        return std::min(ToCircle(p, {-0.25f, -0.55f}, 0.4f),
                        ToPath(p, {{0.05f, -0.5f}, {0.05f, 0.85f}, {0.55f, 0.45f}}, 0.11f));
    case Stamp::Zed: return ToPath(p, {{-0.6f, 0.7f}, {0.6f, 0.7f}, {-0.6f, -0.7f}, {0.6f, -0.7f}}, 0.19f);
    case Stamp::Cross: return ToPath(Folded(p, 4), {{0, 0}, {0, 0.7f}}, 0.27f);
    case Stamp::Arrow: return ToPath(mirrored, {{0, -0.75f}, {0, 0.75f}, {0.6f, 0.1f}}, 0.2f);
    // The absolute distance turns the disc into a ring, 0.09 to each side of radius 0.88.
    case Stamp::Bubble: return std::min(std::abs(ToCircle(p, {}, 0.88f)) - 0.09f, ToCircle(p, {-0.35f, 0.38f}, 0.16f));
    case Stamp::Gear:
        return std::max(std::min(ToCircle(p, {}, 0.7f), ToPath(Folded(p, 8), {{0, 0}, {0, 0.82f}}, 0.16f)),
                        -ToCircle(p, {}, 0.28f));
    // Used for Dot, and a full disc also for Ring and Slash if they are requested here.
    default: return ToCircle(p, {}, 1);
    }
}

// A sphere in two tones with a soft transition, lit from the upper left, with a dark outline.
Color BallPixel(Vector2 p, float radius) {
    // Height of the unit sphere above this point. The limit avoids the root of a negative number
    // outside the disc.
    const float depth = std::sqrt(std::max(0.0f, 1 - Vector2::Dot(p, p)));
    const float light = -0.36f * p.x + 0.6f * p.y + 0.71f * depth;
    // Light up to 0.12 gives the full shade and from 0.44 on pure white; 0.28 lies halfway.
    const Color body = Color::Lerp(ShadeTint, Color::White(), Unit((light - 0.12f) / 0.32f));
    const float inside = (1 - p.Length()) * radius;
    return Color::Lerp(OutlineTint, body, Unit(inside - OutlineWidth(radius) + 0.5f)).WithOpacity(Unit(inside + 0.5f));
}

Color StampPixel(Stamp stamp, Vector2 p, float radius) {
    if (stamp == Stamp::Ball) return BallPixel(p, radius);
    if (stamp == Stamp::Glow) {
        const float rest = Unit(1 - Vector2::Dot(p, p));
        return Color::White().WithOpacity(rest * rest * rest);
    }
    // A pixel whose centre is on the edge gets half opacity; half a pixel further in it is opaque,
    // half a pixel further out it is transparent.
    const float cover = Unit(0.5f - ToStamp(stamp, p) * radius);
    if (stamp == Stamp::Puff) return Color::Lerp(ShadeTint, Color::White(), Unit(p.y + 0.9f)).WithOpacity(cover);
    return Color::White().WithOpacity(cover);
}

StampPicture PaintStamp(Stamp stamp, float radius) {
    const bool isTurned = stamp == Stamp::Ball || stamp == Stamp::Dot;
    // Ball and Dot need room for a rotated square: a radius of 8 gives a half size of 14 instead
    // of 10.
    const int half = static_cast<int>(std::ceil((radius + 1) * (isTurned ? std::numbers::sqrt2_v<float> : 1))) + 1;
    const Sprite sprite = Atlas::Common().Reserve(half * 2, half * 2);
    const int left = static_cast<int>(sprite.area.x);
    const int top = static_cast<int>(sprite.area.y);
    for (int y = 0; y < half * 2; y++) {
        Color* row = sprite.picture->Row(top + y) + left;
        for (int x = 0; x < half * 2; x++) {
            // Samples the pixel's centre, with y turned upwards because rows run down.
            const Vector2 offset{static_cast<float>(x - half) + 0.5f, static_cast<float>(half - y) - 0.5f};
            row[x] = StampPixel(stamp, offset / radius, radius);
        }
    }
    sprite.picture->Touch(top, top + half * 2);
    return {sprite.picture.Get(), sprite.area.Center(), radius};
}

} // namespace

const StampPicture& PictureOf(Stamp stamp, float radiusInPixels) {
    static std::array<std::array<StampPicture, StampRadii.size()>, static_cast<size_t>(Stamp::Slash) + 1> all;
    // Symbols change their size constantly, so every other size step is enough; a glow needs even fewer.
    const bool isSolid = stamp == Stamp::Ball || stamp == Stamp::Dot;
    const size_t step = isSolid ? 1 : 2;
    const size_t last = isSolid ? StampRadii.size() - 1 : stamp == Stamp::Glow ? 5 : 9;
    // An image may be enlarged a little before the next step is taken. For 20 pixels, a solid
    // passes 16 (up to 18.4) and takes 23, while a symbol stays at 16 (up to 20.8). Symbols visit
    // odd indices only, so their `last` must be odd to stop the search exactly there.
    size_t index = isSolid ? 0 : 1;
    while (index < last && StampRadii[index] * (isSolid ? 1.15f : 1.3f) < radiusInPixels) index += step;
    // Values outside the enum share the last row instead of reading past the table.
    StampPicture& picture = all[std::min(static_cast<size_t>(stamp), all.size() - 1)][index];
    if (!picture.page) picture = PaintStamp(stamp, StampRadii[index]);
    return picture;
}

} // namespace platform
