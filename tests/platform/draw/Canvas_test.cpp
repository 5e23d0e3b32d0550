/*
 * Checks drawing pixel by pixel, and the reading and writing of pictures. In the canvas tests,
 * calls on a Canvas fill a DrawList, and Sheet::Paint then paints that list onto a black picture
 * whose pixels are compared. Canvas coordinates are units that the scale turns into pixels, so
 * expected positions are often worked out from both. The picture tests pass PNG and JPEG data
 * through Picture, including data that is cut off, oversized or costly to decode, which must be
 * refused without hanging.
 */
#include "platform/draw/Canvas.h"
#include "base/EngineLog.h"
#include "base/Files.h"
#include "platform/draw/Atlas.h"
#include "platform/draw/Font.h"
#include "platform/draw/Painter.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace platform;
using namespace std::string_literals;

namespace {

// The list comes first because the canvas is built on it and records into it.
struct Sheet {
    DrawList list;
    Canvas canvas;
    Ref<Picture> picture;

    // Width and height are in pixels, and the canvas gets them divided by the scale: 100 pixels at
    // scale 2 are 50 units.
    Sheet(int width, int height, float scale = 1)
        : canvas(list, {static_cast<float>(width) / scale, static_cast<float>(height) / scale}, scale),
          picture(base::Make<Picture>(width, height, Color::Black())) {}
    const Picture& Paint() {
        PaintOn(*picture, list);
        // If SHOTS names a folder, each painted sheet is also saved there under the name of its
        // test, to be looked at.
        if (const char* folder = std::getenv("SHOTS")) {
            const auto* test = testing::UnitTest::GetInstance()->current_test_info();
            base::WriteFile(std::string(folder) + "/" + test->name() + ".png", picture->EncodePng());
        }
        return *picture;
    }
};

TEST(Canvas, NeighboursShareNoPixelAndLeaveNoneOut) {
    Sheet sheet(64, 64);
    // Half white over black gives 128. A pixel painted by two triangles would come out near 192
    // and one left out would stay 0, so a single comparison finds both mistakes.
    const Color half = Color::White().WithOpacity(0.5f);
    // Eight triangles around a point between pixels.
    const Vector2 middle{31.3f, 32.7f};
    const Vector2 rim[] = {{0, 0}, {32, 0}, {64, 0}, {64, 32}, {64, 64}, {32, 64}, {0, 64}, {0, 32}};
    for (size_t i = 0; i < 8; i++) {
        // The remainder closes the ring: the last slice joins rim 7 to rim 0.
        const Vertex slice[] = {{middle, {}, half}, {rim[i], {}, half}, {rim[(i + 1) % 8], {}, half}};
        const uint32_t indices[] = {0, 1, 2};
        sheet.canvas.Mesh(nullptr, slice, indices);
    }
    const Picture& picture = sheet.Paint();
    for (int y = 0; y < 64; y++)
        for (int x = 0; x < 64; x++) ASSERT_EQ(picture.Row(y)[x], (Color{128, 128, 128, 255})) << x << ", " << y;
}

TEST(Canvas, FragmentsAreCountedWhereTheyWouldBePainted) {
    Sheet sheet(40, 30);
    sheet.canvas.Fill({0, 0, 20, 20}, Color::White());
    {
        const Canvas::Scope scope(sheet.canvas);
        sheet.canvas.Clip({0, 0, 30, 15});
        sheet.canvas.SetBlend(Blend::Add);
        sheet.canvas.Fill({10, 10, 100, 100}, Color::White());
    }
    // The second rectangle reaches to 110 but is clipped to x below 30 and y below 15. So (12, 12)
    // counts 2, (25, 12) and (12, 17) count 1, and (35, 5) counts 0. Blending has no effect on the
    // count.
    const std::vector<uint32_t> counts = CountFragments(sheet.list, 40, 30);
    for (int y = 0; y < 30; y++)
        for (int x = 0; x < 40; x++) {
            const uint32_t expected = (x < 20 && y < 20) + (x >= 10 && x < 30 && y >= 10 && y < 15);
            ASSERT_EQ(counts[static_cast<size_t>(y * 40 + x)], expected) << x << ", " << y;
        }
}

TEST(Canvas, AGlowOnlyFadesOutwards) {
    Sheet sheet(300, 300, 2.0f / 3);
    // A corner of 85 on a side of 170 makes the shape a circle. Its centre is at 140 + 85 = 225
    // units, which is pixel 150 at a scale of 2/3, the middle of the picture.
    sheet.canvas.Shadow({140, 140, 170, 170}, 85, 90, Color::White());
    const Picture& picture = sheet.Paint();
    const auto brightness = [&](int x, int y) { return picture.Row(y)[x].r; };
    for (int y = 0; y < 300; y++)
        for (int x = 151; x < 299; x++) {
            // From the middle column to the right each step leads away from the centre, in any
            // row. A difference of 1 is allowed for rounding, and the second check does the same
            // down the columns.
            ASSERT_GE(brightness(x, y) + 1, brightness(x + 1, y)) << x << ", " << y;
            ASSERT_GE(brightness(y, x) + 1, brightness(y, x + 1)) << y << ", " << x;
        }
}

TEST(Canvas, ClipsPlacesAndFades) {
    Sheet sheet(100, 100, 2);
    {
        Canvas::Scope scope(sheet.canvas);
        sheet.canvas.Move({10, 10});
        // The clip is relative to the move before it: units 10 to 20, or pixels 20 to 39 at scale
        // 2. The pixels checked below lie on either side of these borders.
        sheet.canvas.Clip({0, 0, 10, 10});
        sheet.canvas.Fade(0.5f);
        sheet.canvas.Fill({-5, -5, 50, 50}, Color::White());
        // This starts exactly where the clip ends, so touching the border counts as hidden.
        EXPECT_TRUE(sheet.canvas.IsHidden({10, 0, 5, 5}));
    }
    // After the scope the move, clip and fade are gone, so this lands on pixels 80 to 89 in full
    // red.
    sheet.canvas.Fill({40, 40, 5, 5}, Color::Hex(0xFF0000));
    const Picture& picture = sheet.Paint();
    EXPECT_EQ(picture.Row(19)[19], Color::Black());
    EXPECT_EQ(picture.Row(20)[20], (Color{128, 128, 128, 255}));
    EXPECT_EQ(picture.Row(39)[39], (Color{128, 128, 128, 255}));
    EXPECT_EQ(picture.Row(40)[40], Color::Black());
    EXPECT_EQ(picture.Row(80)[89], Color::Hex(0xFF0000));
}

TEST(Canvas, AFrameTooNarrowForItsCornersStandsUpright) {
    Sheet sheet(60, 60);
    // Two corners of 12 don't fit a width of 4. The frame spans y from 10 to 50, so rows 18 and 41
    // mirror each other around 30 and must be equal if top and bottom are narrowed alike.
    sheet.canvas.StrokeRound({28, 10, 4, 40}, 12, 8, Color::White());
    const Picture& picture = sheet.Paint();
    for (int x = 0; x < 60; x++) EXPECT_EQ(picture.Row(18)[x], picture.Row(41)[x]) << x;
}

TEST(Canvas, ShapesTextAndIconsAreDrawnInOneGo) {
    Sheet sheet(200, 100);
    auto icon = base::Make<Picture>(16, 16, Color::White());
    const Sprite sprite = Atlas::Common().Add(*icon);
    sheet.canvas.FillRound({0, 0, 200, 50}, 10, Color::Hex(0x204060));
    sheet.canvas.Text("Start 开始", {10, 30}, {});
    sheet.canvas.Image(sprite, {150, 10, 16, 16});
    // A shape, glyphs from two scripts and an icon from the common atlas must share one command.
    // Anything that needed a texture of its own would add another.
    EXPECT_EQ(sheet.list.commands.size(), 1u);
}

// To view it: SHOTS=/tmp build/dev/bin/test_platform --gtest_filter=Canvas.Gallery
TEST(Canvas, Gallery) {
    Sheet sheet(900, 700, 1);
    Canvas& canvas = sheet.canvas;
    canvas.Fill({0, 0, 900, 700}, {Color::Hex(0x24304A), Color::Hex(0x10141F)});
    canvas.Shadow({60, 64, 300, 90}, 24, 16, Color::Hex(0x000000, 0.6f));
    canvas.FillRound({60, 60, 300, 90}, 24, {Color::Hex(0x5AA0F0), Color::Hex(0x2C5FB8)});
    canvas.StrokeRound({60, 60, 300, 90}, 24, 4, Color::Hex(0xBFE0FF));
    canvas.Text("Enter 进入大厅", {96, 118}, {.size = 36, .outline = 2});
    canvas.FillEllipse({420, 60, 90, 90}, Color::Hex(0xE0A030));
    canvas.StrokeEllipse({420, 60, 90, 90}, 6, Color::White());
    canvas.FillPie({600, 105}, 45, 0, 250, Color::Hex(0x60D080));
    canvas.FillPie({720, 105}, 45, -90, 300, Color::Hex(0xD06080), 30);
    canvas.Line({{60, 200}, {200, 260}, {340, 190}, {480, 250}}, 5, Color::Hex(0xFFE080));
    canvas.Line({{60, 210}, {200, 270}, {340, 200}, {480, 260}}, 0.5f, Color::White());
    {
        Canvas::Scope scope(canvas);
        canvas.Place(Placement::Of({640, 260}, 25, {1.5f, 1.5f}));
        canvas.FillRound({-60, -20, 120, 40}, {20, 0, 20, 0}, Color::Hex(0x8050C0));
        canvas.Text("转动 turned", {-50, 8}, {.size = 20});
    }
    float y = 340;
    // The line distance grows with the size. After all five, y is 340 + 1.5 * 136 = 544, still
    // above the grey button at 600.
    for (const float size : {14.0f, 18.0f, 24.0f, 32.0f, 48.0f}) {
        canvas.Text("The hero has 12,300 coins. 英雄获得了金币★→", {60, y}, {.size = size, .shadow = {1, 2}});
        y += size * 1.5f;
    }
    {
        Canvas::Scope scope(canvas);
        canvas.SetGrey();
        canvas.FillRound({60, 600, 200, 60}, 16, {Color::Hex(0xE08040), Color::Hex(0xA04010)});
        canvas.Text("Greyed", {100, 640}, {.font = &Font::DefaultBold(), .size = 28, .italic = true});
    }
    // The ellipse has its centre at (465, 105), so this pixel is well inside its outline and must
    // have the plain fill colour.
    const Color lit = sheet.Paint().Row(100)[465];
    EXPECT_EQ(lit, Color::Hex(0xE0A030));
}

TEST(Picture, IsWrittenAndReadAndRefusesRubbish) {
    Picture picture(3, 2, Color::Hex(0x102030, 0.5f));
    picture.Row(1)[2] = Color::Hex(0xFFEEDD);
    const auto read = Picture::Decode(picture.EncodePng(), "test");
    ASSERT_TRUE(read);
    // The half transparent pixel must come back exactly, so neither its colour nor its opacity may
    // suffer on the way through the file.
    EXPECT_EQ(read->Row(0)[0], picture.Row(0)[0]);
    EXPECT_EQ(read->Row(1)[2], Color::Hex(0xFFEEDD));
    base::EngineLog::SetQuiet(true);
    EXPECT_FALSE(Picture::Decode("no picture", "broken"));
    EXPECT_FALSE(Picture::Decode("", "empty"));
    base::EngineLog::SetQuiet(false);
}

TEST(Picture, FromOutsideIsRefusedUnlessItIsSoundAndFitsAScreen) {
    base::EngineLog::SetQuiet(true);
    const Picture picture(40, 30, Color::Hex(0x102030));
    const std::string png = picture.EncodePng();
    const std::string jpeg = picture.EncodeJpeg(80);
    ASSERT_TRUE(Picture::Decode(jpeg, "jpeg"));
    EXPECT_EQ(Picture::Decode(jpeg, "jpeg")->Width(), 40);
    // The library would wait for ever for the rest of some of these.
    for (size_t size = 0; size < png.size(); size++)
        EXPECT_FALSE(Picture::Decode(png.substr(0, size), "cut off")) << size;
    // No result is expected for a JPEG that is cut off. What counts is that each call returns.
    for (size_t size = 0; size < jpeg.size(); size++) Picture::Decode(jpeg.substr(0, size), "cut off");
    EXPECT_FALSE(Picture::Decode("GIF89a" + png, "another format"));

    std::string huge = png;
    // A PNG starts with 8 bytes of signature, then the first chunk has 4 bytes of length and 4 of
    // type. The width follows at 16 and the height at 20.
    constexpr size_t width = 16; // of the first chunk
    // The sides are 2147483647 and 16384. The lengths are given because a view of a plain literal
    // would end at its first zero byte.
    for (const std::string_view side : {std::string_view("\x7F\xFF\xFF\xFF", 4), std::string_view("\0\0\x40\0", 4)}) {
        huge.replace(width, 4, side);
        huge.replace(width + 4, 4, side);
        EXPECT_FALSE(Picture::Decode(huge, "huge"));
    }

    // A JPEG that is too high, and behind it one that isn't. A marker that has no length seems to skip the first.
    std::string high = jpeg;
    ASSERT_NE(high.find("\xFF\xC0"), high.npos);
    // After the two marker bytes come two of length and one of precision, so the height is at 5.
    // It becomes 0x2001, or 8193.
    high.replace(high.find("\xFF\xC0") + 5, 2, "\x20\x01");
    EXPECT_FALSE(Picture::Decode(high, "high"));
    for (const std::string_view marker :
         {std::string_view("\xFF\xD0"), std::string_view("\xFF\x01"), std::string_view("\xFF\0", 2)}) {
        std::string both = jpeg.substr(0, 2).append(marker);
        // These two bytes look like the length of a segment. Such a length includes itself, so 2
        // plus the size of the high picture without its first two bytes is just that picture's
        // size. A reader that believed it would land on the harmless JPEG behind and miss the high
        // one.
        both += {static_cast<char>(high.size() >> 8), static_cast<char>(high.size() & 0xFF)};
        EXPECT_FALSE(Picture::Decode(both + high.substr(2) + jpeg.substr(2), "high behind a marker"));
    }

    // Grey pixels, encoded progressively: each scan takes as long as the whole picture.
    const std::string noMoreLengths(15, '\0');
    // The suffix s keeps the zero bytes inside the literals, which would otherwise end the
    // strings.
    const std::string start = "\xFF\xD8\xFF\xDB\0\x43\0"s + std::string(64, '\1') +
                              "\xFF\xC2\0\x0B\x08\0\x08\0\x08\1\1\x11\0\xFF\xC4\0\x14\0\1"s + noMoreLengths +
                              "\4\xFF\xDA\0\x08\1\1\0\0\0\0?\xFF\xC4\0\x14\x10\1"s + noMoreLengths + '\0';
    const auto withScans = [&start](int count) {
        std::string all = start;
        // Each scan adds only 11 bytes, so a tiny file can demand a lot of work. With the one in
        // the beginning, 90 make 91 scans, which is still accepted, and 110 make 111.
        for (int i = 0; i < count; i++) all += "\xFF\xDA\0\x08\1\1\0\1?\0\x7F"s;
        return all + "\xFF\xD9";
    };
    EXPECT_TRUE(Picture::Decode(withScans(90), "some scans"));
    EXPECT_FALSE(Picture::Decode(withScans(110), "too many scans"));
    base::EngineLog::SetQuiet(false);
}

TEST(Picture, TellsWhichRowsChanged) {
    Picture picture(8, 100);
    const uint32_t before = picture.Version();
    picture.Touch(10, 20);
    picture.Touch(15, 30);
    // Both touches are joined into one range from 10 to 30.
    EXPECT_EQ(picture.ChangedSince(before).top, 10);
    EXPECT_EQ(picture.ChangedSince(before).bottom, 30);
    // After this many changes the old version is no longer remembered in detail. The joined range
    // would end at 30, but the answer is the whole height of 100, which repaints too much rather
    // than too little.
    for (int i = 0; i < 100; i++) picture.Touch(1, 2);
    EXPECT_EQ(picture.ChangedSince(before).bottom, 100);
}

} // namespace
