// Compares the vectorised painter with a simple one that uses doubles and paints one pixel at a time.
#include "platform/draw/Painter.h"

#include <gtest/gtest.h>

#include <array>
#include <optional>
#include <random>

namespace platform {
namespace {

using Levels = std::array<double, 4>;

Levels LevelsOf(Color color) {
    return {static_cast<double>(color.r), static_cast<double>(color.g), static_cast<double>(color.b),
            static_cast<double>(color.a)};
}

// Returns nullopt if the pixel's centre is too close to an edge for a reliable result.
std::optional<Levels> ExpectedPixel(const DrawList& list, Color under, int x, int y) {
    const Vector2 at{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
    // Twice the signed area of a triangle; the products are made in doubles, and the sign tells
    // the direction of its corners.
    const auto area = [](Vector2 a, Vector2 b, Vector2 c) {
        return double{b.x - a.x} * (c.y - a.y) - double{c.x - a.x} * (b.y - a.y);
    };
    const auto& corners = list.vertices;
    Levels color{};
    Vector2 texture;
    for (size_t i = 0; i < 3; i++) {
        const Vector2 next = corners[(i + 1) % 3].position;
        const Vector2 last = corners[(i + 2) % 3].position;
        // A corner's share is the area opposite to it over the whole one, so the signs cancel and
        // either winding works. For corners (0,0), (4,0), (0,4) and the centre (0.5,0.5) the first
        // share is 12/16 = 0.75.
        const double weight = area(at, next, last) / area(corners[i].position, next, last);
        if (std::abs(weight) < 1e-3) return std::nullopt;
        // One negative share is enough to put the pixel outside the triangle.
        if (weight < 0) return LevelsOf(under);
        texture += corners[i].texture * static_cast<float>(weight);
        for (size_t k = 0; k < 4; k++) color[k] += LevelsOf(corners[i].color)[k] * weight;
    }
    if (const Picture* picture = list.commands[0].picture.Get()) {
        // Texel centres lie at halves, and subtracting 0.5 puts them on whole numbers: with a
        // width of 4, 0.5 gives 1.5, an equal mix of columns 1 and 2.
        const double u = texture.x * static_cast<double>(picture->Width()) - 0.5;
        const double v = texture.y * static_cast<double>(picture->Height()) - 0.5;
        Levels texel{};
        for (const double row : {std::floor(v), std::floor(v) + 1}) {
            for (const double column : {std::floor(u), std::floor(u) + 1}) {
                // Coordinates beyond the picture repeat its outermost pixels.
                const Color one = picture->Row(
                    std::clamp(static_cast<int>(row), 0,
                               picture->Height() - 1))[std::clamp(static_cast<int>(column), 0, picture->Width() - 1)];
                for (size_t k = 0; k < 4; k++)
                    texel[k] += LevelsOf(one)[k] * (1 - std::abs(u - column)) * (1 - std::abs(v - row));
            }
        }
        for (size_t k = 0; k < 4; k++) color[k] *= texel[k] / 255;
    }
    Levels result = LevelsOf(under);
    const double alpha = color[3] / 255;
    // Additive blending keeps all of the ground: 200 at half opacity over 100 gives 200, against
    // 150 with normal blending. The ground's alpha is left as it was.
    for (size_t k = 0; k < 3; k++)
        result[k] =
            std::min(255.0, color[k] * alpha + result[k] * (list.commands[0].blend == Blend::Add ? 1 : 1 - alpha));
    return result;
}

TEST(PainterReference, RandomTrianglesMatch) {
    std::mt19937 random(7);
    const auto number = [&](float from, float to) {
        return from + (to - from) * static_cast<float>(random() % 10000) / 10000;
    };
    const auto anyColor = [&] { return Color::Hex(static_cast<uint32_t>(random()), number(0, 1.3f)); };
    for (int round = 0; round < 96; round++) {
        // The small widths run from 37 to 40, so a row leaves each possible remainder when divided
        // by four.
        const int width = round % 8 == 7 ? 431 : 37 + round % 4; // the wide one is painted by several threads
        // The clip is larger than the target, so the target's own bounds must cut the triangle.
        DrawList list{
            .indices = {0, 1, 2},
            .commands = {{.clip = {0, 0, 999, 999}, .blend = round % 3 ? Blend::Normal : Blend::Add, .indexCount = 3}}};
        if (round % 2) {
            const auto picture = base::Make<Picture>(1 + round % 7, 1 + round % 5);
            // One run from the first row fills everything, which relies on the rows lying end to
            // end.
            std::generate_n(picture->Row(0), picture->Width() * picture->Height(), anyColor);
            list.commands[0].picture = picture;
        }
        const Color plain = anyColor();
        // Corners may lie up to 20 pixels outside the target, and texture coordinates 0.2 outside
        // their picture.
        for (int i = 0; i < 3; i++)
            list.vertices.push_back({{number(-20, static_cast<float>(width) + 20), number(-20, 90)},
                                     {number(-0.2f, 1.2f), number(-0.2f, 1.2f)},
                                     round % 5 < 2 ? plain : anyColor()});
        const Color under = Color::Hex(static_cast<uint32_t>(random()));
        const auto target = base::Make<Picture>(width, 70, under);
        PaintOn(*target, list);

        double worst = 0;
        for (int y = 0; y < target->Height(); y++)
            for (int x = 0; x < width; x++)
                if (const auto expected = ExpectedPixel(list, under, x, y))
                    for (size_t k = 0; k < 4; k++)
                        worst = std::max(worst, std::abs((*expected)[k] - LevelsOf(target->Row(y)[x])[k]));
        // Pixels close to an edge are left out above; the others may be off by less than 6 of 255
        // levels in each channel.
        EXPECT_LT(worst, 6) << "round " << round;
    }
}

} // namespace
} // namespace platform
