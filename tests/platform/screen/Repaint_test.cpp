// Painting only what has changed must give the same picture as painting everything.
#include "platform/draw/Canvas.h"
#include "platform/draw/Painter.h"
#include "platform/screen/Backdrop.h"
#include "platform/screen/HalvedWorld.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

using namespace platform;

namespace {

// A frame with moving, fading, appearing and vanishing things of all kinds, some of them partly outside the screen.
struct Frame {
    struct Thing {
        Rect place;
        Color color = Color::White();
        int kind = 0;
    };
    std::vector<Thing> things;
    Ref<Picture> photo = base::Make<Picture>(24, 24, Color::Hex(0x336699));

    // Builds a new list on each call, with later things painted over earlier ones. Two calls
    // without a change between them must give lists that compare as equal.
    DrawList Draw() const {
        DrawList list;
        Canvas canvas(list, {500, 500});
        canvas.Fill({0, 0, 500, 500}, {Color::Hex(0x203050), Color::Hex(0x906050)});
        for (const Thing& thing : things) {
            // The scope ends with each thing, so the clip of kind 4 doesn't cut off the things
            // painted after it.
            const Canvas::Scope scope(canvas);
            switch (thing.kind) {
            case 0: canvas.FillRound(thing.place, 8, thing.color); break;
            case 1: canvas.Shadow(thing.place, 8, 12, thing.color); break;
            case 2: canvas.Image(photo, thing.place, thing.color); break;
            case 3: canvas.Text("Start", thing.place.Corner(), {.size = 30, .color = thing.color}); break;
            case 4:
                canvas.Clip(thing.place);
                // The ellipse is larger than the clip around it, so the clip really has something
                // to cut.
                canvas.FillEllipse(thing.place.Grown(20), thing.color);
                break;
            case 5: canvas.Fill({thing.place.x, thing.place.y, 300, 260}, thing.color); break; // may hide the others
            }
        }
        // The lists share one photo, whose pixels can change in place. The versions noted here let
        // ChangesSince see such a change although the drawing commands are the same.
        list.NoteVersions();
        return list;
    }
};

// Returns the largest difference in any red, green or blue value and ignores opacity. Both
// pictures must have the same size, since the loops follow the first one.
int LargestDifference(const Picture& one, const Picture& other) {
    int largest = 0;
    for (int y = 0; y < one.Height(); y++)
        for (int x = 0; x < one.Width(); x++) {
            const Color a = one.Row(y)[x];
            const Color b = other.Row(y)[x];
            largest = std::max({largest, std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
        }
    return largest;
}

TEST(Repaint, GivesTheWholePicture) {
    // The fixed seed gives the same sequence in each run, so a failing step can be repeated.
    std::mt19937 random(7);
    const auto below = [&](int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); };
    // The corner lies between -40 and 519, so things can stick out on each side. Opacity is one of
    // 0, 0.25, 0.5, 0.75 and 1. The braces evaluate their parts from left to right, which keeps
    // the sequence of random numbers fixed.
    const auto thing = [&] {
        return Frame::Thing{{static_cast<float>(below(560) - 40), static_cast<float>(below(560) - 40),
                             static_cast<float>(10 + below(90)), static_cast<float>(10 + below(60))},
                            Color::Hex(random() & 0xFFFFFF).WithOpacity(static_cast<float>(below(5)) / 4),
                            below(6)};
    };
    Frame frame;
    for (int i = 0; i < 30; i++) frame.things.push_back(thing());
    const Ref<Picture> kept = base::Make<Picture>(500, 500, Color::Black());
    DrawList shown;
    Backdrop backdrop;
    for (int step = 0; step < 200; step++) {
        for (int changes = below(4); changes > 0; changes--) {
            // Chosen anew for each change, because inserting or erasing makes older iterators into
            // the vector invalid.
            const auto one = frame.things.begin() + below(static_cast<int>(frame.things.size()));
            switch (below(step < 100 ? 5 : 4)) { // the backdrop is used once no picture changes any more
            case 0: one->place.x += static_cast<float>(below(9)) / 2; break;
            case 1: one->color = one->color.WithOpacity(0.8f); break;
            case 2: frame.things.insert(one, thing()); break;
            case 3: frame.things.erase(one); break;
            case 4:
                std::fill_n(frame.photo->Row(below(24)), 24, thing().color);
                frame.photo->Touch();
                break;
            }
        }
        DrawList next = frame.Draw();
        // The kept picture is never painted afresh by the test, so an area missed in one step
        // stays wrong and can still show up in later ones.
        backdrop.Paint(*kept, next, next.ChangesSince(shown));
        const Ref<Picture> whole = base::Make<Picture>(500, 500, Color::Black());
        PaintOn(*whole, next);
        ASSERT_LE(LargestDifference(*kept, *whole), 1) << "in step " << step;
        // The list is moved only after both paintings have used it. It must describe exactly what
        // the kept picture shows, or the next comparison would start from the wrong state.
        shown = std::move(next);
    }
    EXPECT_TRUE(frame.Draw().ChangesSince(shown).areas.empty());
}

TEST(HalvedWorld, LooksLikeTheWholeOneAndFillsOnlyTheGivenAreas) {
    for (const Vector2 size : {Vector2{500, 500}, Vector2{333, 77}, Vector2{3, 5}}) {
        SCOPED_TRACE(size.x);
        const auto draw = [](Vector2 size) { // a slope from black to white, with a red edge
            DrawList list;
            Canvas canvas(list, size);
            canvas.Fill({0, 0, size.x, size.y}, Paint{Color::Black(), Color::White()});
            canvas.Fill({size.x * 0.9f, 0, size.x, size.y}, Color::Hex(0xFF0000));
            return list;
        };
        const int width = static_cast<int>(size.x);
        const int height = static_cast<int>(size.y);
        HalvedWorld world;
        // The list is drawn at half the size, 166.5 by 38.5 for the second case, while the width
        // and height given are those of the full picture. Odd sizes test the rounding at the
        // edges.
        world.Paint(draw(size / 2), width, height);
        // Pure blue occurs neither in the grey slope nor in the red edge, so it marks pixels that
        // were not filled.
        const Ref<Picture> whole = base::Make<Picture>(width, height, Color::Hex(0x0000FF));
        const Rect all = Rect::Of({}, size);
        world.Enlarge(*whole, {&all, 1});
        const Ref<Picture> full = base::Make<Picture>(width, height, Color::Black());
        PaintOn(*full, draw(size));
        // The tolerance allows for one row's step of the slope: 255 / height is 0, 3 and 51 for
        // the three sizes. The red edge and the outer rows are left out, so for 3 by 5 no pixel
        // remains here and only the check of the areas below applies.
        for (int y = 2; y < height - 2; y++)
            for (int x = 0; x < width * 0.9f - 3; x++)
                ASSERT_NEAR(whole->Row(y)[x].r, full->Row(y)[x].r, 4 + 255 / height) << x << " " << y;

        const Ref<Picture> parts = base::Make<Picture>(width, height, Color::Hex(0x0000FF));
        // Common cuts the areas to the picture. The second one ends exactly in the last corner of
        // 333 by 77 (64 + 269 and 32 + 45), and the third in that of 3 by 5.
        const Rect areas[] = {{0, 0, 1, 2}, Rect{64, 32, 269, 45}.Common(all), Rect{2, 2, 1, 3}.Common(all)};
        world.Enlarge(*parts, areas);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) {
                const bool isInside = std::ranges::any_of(areas, [&](const Rect& area) {
                    return area.Contains({static_cast<float>(x), static_cast<float>(y)});
                });
                ASSERT_EQ(parts->Row(y)[x], isInside ? whole->Row(y)[x] : Color::Hex(0x0000FF)) << x << " " << y;
            }
    }
}

TEST(Repaint, PaintsNothingForChangesBehindAWall) {
    Frame frame;
    // The last thing is the wall: kind 5 ignores the size of 0 and covers x from 100 to 400 and y
    // from 100 to 360. Both other things start entirely behind it.
    frame.things = {{{120, 120, 40, 40}}, {{300, 300, 40, 40}}, {{100, 100, 0, 0}, Color::White(), 5}};
    const DrawList before = frame.Draw();
    frame.things[0].place.x += 20;
    EXPECT_TRUE(frame.Draw().ChangesSince(before).areas.empty());
    frame.things[1].place.y += 50; // below its edge
    EXPECT_FALSE(frame.Draw().ChangesSince(before).areas.empty());
    frame.things.pop_back();
    EXPECT_FALSE(frame.Draw().ChangesSince(before).areas.empty());
}

TEST(Repaint, PaintsSmallChangesFarApartAlone) {
    Frame frame;
    for (const float x : {20.0f, 200.0f, 460.0f}) frame.things.push_back({{x, x, 10, 10}});
    const DrawList before = frame.Draw();
    frame.things.front().place.x += 2;
    frame.things.back().place.y += 2;
    // The areas follow a grid of 32. The first thing's right edge moves from 30 to 32 and so
    // touches the second cell, giving a width of 64. The last one covers 460 to 472 at most and
    // stays within 448 to 480. The unmoved middle one adds nothing.
    EXPECT_EQ(frame.Draw().ChangesSince(before).areas, (std::vector<Rect>{{0, 0, 64, 32}, {448, 448, 32, 32}}));
}

} // namespace
