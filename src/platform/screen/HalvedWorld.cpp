/*
 * Paints the world into a picture of half the width and height, and enlarges it smoothly onto the
 * screen. Paint() must run before Enlarge(), which reads the stored picture. Enlarge() blends two
 * rows of it and then neighbouring pixels within the result, four pixels at a time, with bands of
 * rows spread over threads. The setting itself lives in an application service, apart from the
 * pictures.
 */
#include "platform/screen/HalvedWorld.h"

#include "platform/Application.h"
#include "platform/draw/Painter.h"
#include "platform/draw/PainterThreads.h"
#include "platform/draw/Pixels.h"

#include <algorithm>
#include <vector>

namespace platform {

namespace {

struct Use {
    bool isOn = false;
};

// The number of pixels in one Pixels value.
constexpr int Lanes = 4;

Pixels Mean(Pixels a, Pixels b) {
    // Averages each byte without overflow: the shared bits plus half of the differing ones. For
    // 200 and 100 that is 64 + 86 = 150. The mask removes bits shifted in from the neighbouring
    // byte.
    return (a & b) + ((a ^ b) >> 1 & 0x7F7F7F7F);
}

// Three quarters of `near`: the centre of a small pixel lies a quarter of a large one beside the centre of that.
Pixels Mix(Pixels near, Pixels far) {
    // With 100 near and 200 far, the inner mean is 150 and the result 125.
    return Mean(near, Mean(near, far));
}

} // namespace

void HalvedWorld::SetUsed(bool isUsed) {
    Application::Service<Use>().isOn = isUsed;
}
bool HalvedWorld::IsUsed() {
    return Application::Service<Use>().isOn;
}

void HalvedWorld::Paint(const DrawList& world, int screenWidth, int screenHeight) {
    // A row needs at least one full step of four pixels, even if the screen is narrower.
    const int width = std::max((screenWidth + 1) / 2, Lanes);
    const int height = (screenHeight + 1) / 2;
    if (!picture_ || picture_->Width() != width || picture_->Height() != height)
        picture_ = base::Make<Picture>(width, height);
    for (int y = 0; y < height; y++) std::fill_n(picture_->Row(y), width, Color::Black());
    PaintOn(*picture_, world);
}

void HalvedWorld::Enlarge(Picture& screen, std::span<const Rect> areas) const {
    const int width = picture_->Width();
    // The last step is made earlier if it would go beyond the row.
    const auto inSteps = [width](int from, int to, const auto& step) {
        // With a width of 10, the steps start at 0, 4 and 6. Pixels 6 and 7 are computed twice,
        // with the same result.
        for (int x = from; x < to; x += Lanes) step(std::min(x, width - Lanes));
    };
    const auto paintRow = [&](int left, int right, int y) {
        thread_local std::vector<Color> rows;
        // Holds `width` mixed pixels with one more at each end, and 2 * `width` enlarged ones.
        // Each thread reuses its own buffer.
        rows.resize(static_cast<size_t>(3 * width + 2));
        Color* const mixed = rows.data() + 1; // with a neighbour for the first and the last pixel
        Color* const enlarged = mixed + width + 1;
        const Color* const near = picture_->Row(y / 2);
        // Even rows lie nearer to the small row above, odd ones to that below: row 4 mixes 2 with
        // 1, row 5 mixes 2 with 3. At the edges the row is mixed with itself.
        const Color* const far = picture_->Row(std::clamp(y / 2 + (y % 2 == 0 ? -1 : 1), 0, picture_->Height() - 1));
        const int from = left / 2;
        const int to = (right + 1) / 2;
        // One pixel more on each side, because the next pass reads both neighbours.
        inSteps(std::max(0, from - 1), std::min(width, to + 1),
                [=](int x) { StorePixels(mixed + x, Mix(LoadPixels(near + x), LoadPixels(far + x))); });
        mixed[-1] = mixed[0];
        mixed[width] = mixed[width - 1];
        inSteps(from, to, [=](int x) {
            const Pixels middle = LoadPixels(mixed + x);
            const Pixels one = Mix(middle, LoadPixels(mixed + x - 1));
            const Pixels other = Mix(middle, LoadPixels(mixed + x + 1));
            // Alternates the left and right halves of each small pixel, so that pixel x fills 2x
            // and 2x + 1.
            StorePixels(enlarged + 2 * x, __builtin_shufflevector(one, other, 0, 4, 1, 5));
            StorePixels(enlarged + 2 * x + Lanes, __builtin_shufflevector(one, other, 2, 6, 3, 7));
        });
        // The steps may compute more than was asked for, so only the area itself is copied.
        std::copy(enlarged + left, enlarged + right, screen.Row(y) + left);
    };
    constexpr int Band = 64; // rows for one thread
    for (const Rect& area : areas) {
        const int top = static_cast<int>(area.y);
        const int bottom = static_cast<int>(area.Bottom());
        // Rounds up: 130 rows make bands of 64, 64 and 2. No two bands share a row, so threads
        // don't write to the same pixels.
        PainterThreads::Run(static_cast<size_t>((bottom - top + Band - 1) / Band), [&](size_t band) {
            const int first = top + static_cast<int>(band) * Band;
            for (int y = first; y < std::min(bottom, first + Band); y++)
                paintRow(static_cast<int>(area.x), static_cast<int>(area.Right()), y);
        });
    }
}

} // namespace platform
