/*
 * Paints triangle lists into a picture on the processor, four pixels at a time. PaintOn cuts the
 * wanted areas into slices that lie within bands of rows, sorts the triangles into them and paints
 * band by band, on several threads if there is enough to do. For each slice, a TrianglePainter
 * chooses the cheapest way to colour a triangle, and EachRow yields the pixels that it covers in
 * each row. Within a slice the triangles keep the list's order, which blending depends on. The
 * areas should be disjoint, because a pixel in two of them would be blended twice.
 */
#include "platform/draw/Painter.h"

#include "platform/draw/PainterThreads.h"
#include "platform/draw/Pixels.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <span>
#include <utility>
#include <vector>

namespace platform {

namespace {

using Integers = int32_t __attribute__((vector_size(16)));
using Floats = float __attribute__((vector_size(16)));
using Words = uint16_t __attribute__((vector_size(16)));
using SignedWords = int16_t __attribute__((vector_size(16)));
using Halves = uint64_t __attribute__((vector_size(16)));

// The offsets of four neighbouring pixels from the first one.
constexpr Integers Lanes{0, 1, 2, 3};
constexpr int BandHeight = 32; // rows per unit of work for a thread

// The channels of four pixels, 16 bits each.
struct Channels {
    // Each 8-bit channel has 16 bits of room, so a product with a weight of up to 256 fits: 255 *
    // 256 = 65280.
    Words redBlue;
    Words greenAlpha;

    static Channels Of(Pixels pixels) {
        return {std::bit_cast<Words>(pixels) & 255, std::bit_cast<Words>(pixels) >> 8};
    }
    static Channels Of(Color color) { return Of(Pixels{} + std::bit_cast<uint32_t>(color)); }
    // Needs values of at most 255, or they would spill into the neighbouring channel.
    Pixels Packed() const { return std::bit_cast<Pixels>(redBlue | greenAlpha << 8); }
    Pixels Alphas() const { return std::bit_cast<Pixels>(greenAlpha) >> 16; }
};

// Repeats each pixel's value in both of its words.
Words Twice(Pixels values) {
    return std::bit_cast<Words>(values | values << 16);
}

bool Any(Pixels values) {
    const auto halves = std::bit_cast<Halves>(values);
    return (halves[0] | halves[1]) != 0;
}

// Compares as signed, so that negative results become 0 instead of 255.
Words Clamped(SignedWords values) {
    constexpr SignedWords None{};
    constexpr SignedWords Full = None + 255;
    values = values > None ? values : None;
    return std::bit_cast<Words>(values < Full ? values : Full);
}

// `share` is the weight of `to`, out of 256.
Channels Mix(Channels from, Channels to, Words share) {
    // Both weights add up to 256, which keeps the sum within 16 bits. From 100 to 200 with a share
    // of 64: (100 * 192 + 200 * 64) / 256 = 125.
    const Words rest = 256 - share;
    return {(from.redBlue * rest + to.redBlue * share) >> 8, (from.greenAlpha * rest + to.greenAlpha * share) >> 8};
}

// Adding 1 to the tint makes 255 leave the colour unchanged, while 0 still gives 0. A tint of 128
// turns 200 into 100.
Channels Tinted(Channels color, Channels tint) {
    return {(color.redBlue * (tint.redBlue + 1)) >> 8, (color.greenAlpha * (tint.greenAlpha + 1)) >> 8};
}

// Blends onto pixels that aren't opaque: the colour is weighted by both opacities.
[[gnu::noinline]] Pixels MixOnClear(Pixels unders, Pixels overs, Pixels alphas) {
    for (int i = 0; i < 4; i++) {
        const int alpha = static_cast<int>(alphas[i]);
        // Leaves the pixel as it is, and also keeps the sum below from being 0.
        if (alpha == 0) continue;
        const auto under = std::bit_cast<Color>(uint32_t{unders[i]});
        const auto over = std::bit_cast<Color>(uint32_t{overs[i]});
        // What still shows of the lower pixel: with 128 for both opacities it is 128 * 127 / 255 =
        // 63, and the sum is 191.
        const int below = under.a * (255 - alpha) / 255;
        const int sum = alpha + below;
        const auto mix = [&](int one, int other) { return static_cast<uint8_t>((other * alpha + one * below) / sum); };
        unders[i] = std::bit_cast<uint32_t>(
            Color{mix(under.r, over.r), mix(under.g, over.g), mix(under.b, over.b), static_cast<uint8_t>(sum)});
    }
    return unders;
}

// Changes only the first `count` pixels.
template <Blend blend>
[[gnu::always_inline]] inline Pixels Blended(Pixels under, Channels over, int count) {
    constexpr uint32_t Opaque = 0xFF000000;
    // The comparison gives all ones for the first `count` lanes and zeros for the others. Their
    // opacity becomes 0, and the blending below then gives back the old pixel.
    const Pixels alphas = over.Alphas() & std::bit_cast<Pixels>(Lanes < count);
    // Stretches 0 to 255 to 0 to 256, so that full opacity replaces the lower colour completely:
    // 255 becomes 256, 127 stays 127.
    const Words share = Twice(alphas + (alphas >> 7));
    const Channels below = Channels::Of(under);
    if constexpr (blend == Blend::Add) {
        const auto add = [share](Words one, Words light) {
            // The sum can reach 510 and has to be limited before packing.
            return Clamped(std::bit_cast<SignedWords>(one + ((light * share) >> 8)));
        };
        const Channels sum{add(below.redBlue, over.redBlue), add(below.greenAlpha, over.greenAlpha)};
        // Adding light leaves the opacity of the target as it was.
        return (sum.Packed() & ~Opaque) | (under & Opaque);
    } else {
        // One pixel that isn't opaque sends all four through the slow way, since the quick one
        // assumes an opaque ground.
        if (Any(~under & Opaque)) [[unlikely]]
            return MixOnClear(under, over.Packed(), alphas);
        // The mix has also blended the opacities, which would make an opaque pixel clearer, so
        // full opacity is put back.
        return Mix(below, over, share).Packed() | Opaque;
    }
}

// Rounds without a library call, which would be needed for each row.
int Round(float value) {
    // Gives the first pixel whose centre isn't before the value: 2.5 gives 2, and 2.6 gives 3.
    // Used for both the first pixel and the exclusive end, it assigns a centre that lies exactly
    // on a shared edge to one side only. Values must not be negative beyond a pixel or so, because
    // the conversion cuts towards 0.
    const int whole = static_cast<int>(value - 0.5f);
    return whole + (value - 0.5f > static_cast<float>(whole));
}

// Four values that are interpolated linearly over a triangle, relative to its first corner.
struct Slopes {
    Floats at;
    Floats perX;
    Floats perY;
    Floats Get(Vector2 offset) const { return at + perX * offset.x + perY * offset.y; }
};

// Bilinear texture sampler. Coordinates are in 1/65536 of a pixel.
class Sampler {
public:
    // Keeps a pointer to the first row and steps by the width from there, so the picture must stay
    // alive and its rows must follow each other without gaps.
    explicit Sampler(const Picture& picture)
        : pixels_(picture.Row(0)), width_(picture.Width()), height_(picture.Height()) {}

    // For coordinates whose right and lower neighbours exist.
    [[gnu::always_inline]] Channels Inside(Integers x, Integers y) const {
        // The upper 16 bits are the whole pixel and the lower ones the fraction: 98304 is column 1
        // and a half.
        const Integers column = x >> 16;
        const Integers row = y >> 16;
        const Color* first[4] = {At(column[0], row[0]), At(column[1], row[1]), At(column[2], row[2]),
                                 At(column[3], row[3])};
        const Words across = Shares(x);
        const auto line = [&](int down) __attribute__((always_inline)) {
            const auto pair = [&](int i) {
                uint64_t both;
                // Reads a pixel and its right neighbour at once, which is why that neighbour has
                // to exist.
                std::memcpy(&both, first[i] + down, sizeof both);
                return both;
            };
            const auto one = std::bit_cast<Pixels>(Halves{pair(0), pair(1)});
            const auto other = std::bit_cast<Pixels>(Halves{pair(2), pair(3)});
            // The even places hold the left pixels of the four pairs, the odd ones the right
            // pixels.
            return Mix(Channels::Of(__builtin_shufflevector(one, other, 0, 2, 4, 6)),
                       Channels::Of(__builtin_shufflevector(one, other, 1, 3, 5, 7)), across);
        };
        return Mix(line(0), line(width_), Shares(y));
    }

    // Limits each coordinate to the picture, so its border pixels are repeated outwards. Slower,
    // because every pixel is fetched alone.
    [[gnu::noinline]] Channels Anywhere(Integers x, Integers y) const {
        const auto corner = [&](int right, int down) {
            Pixels pixels{};
            for (int i = 0; i < 4; i++)
                pixels[i] = std::bit_cast<uint32_t>(*At(std::clamp((x[i] >> 16) + right, 0, width_ - 1),
                                                        std::clamp((y[i] >> 16) + down, 0, height_ - 1)));
            return Channels::Of(pixels);
        };
        return Mix(Mix(corner(0, 0), corner(1, 0), Shares(x)), Mix(corner(0, 1), corner(1, 1), Shares(x)), Shares(y));
    }

    bool AreInside(Integers x, Integers y) const {
        // Collects the sign bits: one is set if a coordinate is negative or beyond the last place
        // with a neighbour. With a width of 4, the largest x is 3 * 65536 - 1, in column 2. A
        // picture one pixel wide or high is never inside.
        return !Any(
            std::bit_cast<Pixels>((x | y | (((width_ - 1) << 16) - 1 - x) | (((height_ - 1) << 16) - 1 - y)) >> 31));
    }
    const Color* At(int column, int row) const { return pixels_ + static_cast<ptrdiff_t>(row) * width_ + column; }

private:
    // Takes the upper 8 bits of the fraction as a weight from 0 to 255.
    static Words Shares(Integers places) { return Twice(std::bit_cast<Pixels>(places >> 8 & 255)); }

    const Color* pixels_;
    int width_;
    int height_;
};

Floats Channel(Color color) {
    return __builtin_convertvector(Integers{color.r, color.g, color.b, color.a}, Floats);
}

// Converting a float that doesn't fit into an int is undefined, so values are limited first. A NaN
// fails the first comparison and becomes the upper limit.
Integers Whole(Floats values) {
    constexpr Floats Most = Floats{} + 2e9f;
    values = values < Most ? values : Most;
    return __builtin_convertvector(values > -Most ? values : -Most, Integers);
}

// A shader is called with the start of a row and returns a function that yields the row's colours, four at a time.

// Works in 1/64 of a colour level. Values may wrap outside the triangle, where nothing is painted.
auto Gradient(const Slopes& slopes) {
    // Takes the low word of each of the four channels and repeats it for all four pixels, in the
    // order that Channels uses.
    const auto spread = [](Integers values) {
        const auto words = std::bit_cast<Words>(values);
        return Channels{__builtin_shufflevector(words, words, 0, 4, 0, 4, 0, 4, 0, 4),
                        __builtin_shufflevector(words, words, 2, 6, 2, 6, 2, 6, 2, 6)};
    };
    const Channels one = spread(Whole(slopes.perX * 64));
    // Four pixels times 64. Converting this step on its own loses less than multiplying the
    // already rounded step of one pixel.
    const Channels four = spread(Whole(slopes.perX * 256));
    constexpr Words Steps{0, 0, 1, 1, 2, 2, 3, 3};
    // Each pixel has two words, so the steps come in pairs. The 32 is half a level and makes the
    // later shift by 6 round to the nearest level.
    const Channels lanes{one.redBlue * Steps + 32, one.greenAlpha * Steps + 32};
    return [=](Vector2 start) {
        // Calculated anew for each row, so rounding errors only add up along a single row.
        const Channels first = spread(Whole(slopes.Get(start) * 64));
        return [four, at = Channels{first.redBlue + lanes.redBlue, first.greenAlpha + lanes.greenAlpha}]() mutable {
            const Channels color{Clamped(std::bit_cast<SignedWords>(at.redBlue) >> 6),
                                 Clamped(std::bit_cast<SignedWords>(at.greenAlpha) >> 6)};
            at = {at.redBlue + four.redBlue, at.greenAlpha + four.greenAlpha};
            return color;
        };
    };
}

// The intersection of an edge with a row. Two triangles that share an edge get the same result.
struct Edge {
    Vector2 from;
    float perY;
    // A level edge gets no slope, which avoids a division by 0.
    Edge(Vector2 from, Vector2 to) : from(from), perY(to.y > from.y ? (to.x - from.x) / (to.y - from.y) : 0) {}
    float Get(float row) const { return from.x + (row - from.y) * perY; }
};

// A pixel belongs to the triangle that contains its centre, so neighbouring triangles neither overlap nor leave gaps.
template <class Use>
void EachRow(Rect clip, Vector2 top, Vector2 middle, Vector2 bottom, const Use& use) {
    // Sorts the corners from top to bottom. This also gives a shared edge the same direction in
    // both of its triangles, which Edge needs for equal results.
    if (middle.y < top.y) std::swap(middle, top);
    if (bottom.y < middle.y) std::swap(bottom, middle);
    if (middle.y < top.y) std::swap(middle, top);
    const int last = Round(std::clamp(bottom.y, clip.y, clip.Bottom()));
    // The longest edge in height bounds every row on one side. On the other side, the upper edge
    // is followed by the lower one at the middle corner.
    const Edge whole(top, bottom);
    const Edge upper(top, middle);
    const Edge lower(middle, bottom);
    for (int y = Round(std::clamp(top.y, clip.y, clip.Bottom())); y < last; y++) {
        const float at = static_cast<float>(y) + 0.5f;
        const float one = whole.Get(at);
        const float other = (at < middle.y ? upper : lower).Get(at);
        const float from = std::max(std::min(one, other), clip.x);
        const float to = std::min(std::max(one, other), clip.Right());
        // Written this way round so that NaN skips the row, too.
        if (!(from < to)) continue;
        const int left = Round(from);
        const int right = Round(to);
        if (left < right) use(y, left, right);
    }
}

// Paints the triangles of one command. The clip is in whole pixels.
template <Blend blend>
class TrianglePainter {
public:
    TrianglePainter(Picture& target, const Picture* picture, const Rect& clip)
        : target_(target), picture_(picture), clip_(clip) {}

    void Paint(const Vertex& a, const Vertex& b, const Vertex& c) {
        const Vector2 ab = b.position - a.position;
        const Vector2 ac = c.position - a.position;
        // Twice the area, with a sign that depends on the direction of the corners. The slopes are
        // divided by it, so both directions give the same colours.
        const float area = ab.x * ac.y - ac.x * ab.y;
        if (area == 0 || !std::isfinite(area)) return;
        const float share = 1 / area;
        // Finds the change per pixel from the values at the corners. With ab = (4, 0), ac = (0, 2)
        // and values 0, 8 and 0, the area is 8 and perX is 8 * 2 / 8 = 2.
        const auto slopes = [&](Floats atA, Floats atB, Floats atC) {
            return Slopes{atA, ((atB - atA) * ac.y - (atC - atA) * ab.y) * share,
                          ((atC - atA) * ab.x - (atB - atA) * ac.x) * share};
        };
        const bool isPlain = a.color == b.color && b.color == c.color;
        // If all corners have the same texture coordinates, the picture isn't read, and the vertex
        // colours are painted as they are.
        const bool isSolid = !picture_ || (a.texture == b.texture && b.texture == c.texture);
        if (isPlain && a.color.a == 0) return;
        const auto plain = [color = Channels::Of(a.color)](Vector2) { return [color] { return color; }; };
        if (isSolid && isPlain) {
            // Opaque colours don't need the old pixels, so they are written without blending.
            if (blend == Blend::Normal && a.color.a == 255) return Fill(a, b, c);
            return Shade(a, b, c, plain);
        }
        const auto gradient = [&] { return Gradient(slopes(Channel(a.color), Channel(b.color), Channel(c.color))); };
        if (isSolid) return Shade(a, b, c, gradient());

        const Floats size{static_cast<float>(picture_->Width()), static_cast<float>(picture_->Height())};
        const auto place = [size](const Vertex& vertex) {
            // Pixel centres lie at halves, hence the 0.5. In a picture 64 wide, 0.25 gives 15.5,
            // which is halfway between the centres of pixels 15 and 16.
            return (Floats{vertex.texture.x, vertex.texture.y} * size - 0.5f) * 65536;
        };
        const Slopes places = slopes(place(a), place(b), place(c));
        if (isPlain)
            Shade(a, b, c, Textured(places, plain));
        else
            Shade(a, b, c, Textured(places, gradient()));
    }

private:
    template <class Shader>
    auto Textured(const Slopes& places, Shader tints) const {
        // Letters and unscaled pictures are aligned to whole pixels, except for rounding errors.
        constexpr int Slack = 128;
        // Adding 0.5 before the fraction is cut off rounds steps that aren't negative.
        const Integers step = Whole(places.perX + 0.5f);
        // A step within 8/65536 of one pixel counts as unscaled. The exact step is then used, so
        // the small error doesn't add up along the row.
        const bool isOneForOne = std::abs(step[0] - 65536) < 8 && std::abs(step[1]) < 8;
        const Integers perPixel = isOneForOne ? Integers{65536, 0} : step;
        return [=, sampler = Sampler(*picture_), lanesX = Lanes * perPixel[0],
                lanesY = Lanes * perPixel[1]](Vector2 start) {
            // The slack lifts places that lie just below a whole pixel: 100 units short of it
            // becomes 28 past it, which gives a weight of 0 instead of 255 for the neighbour.
            const Integers first = Whole(places.Get(start)) + Slack;
            // These bits are the weights of the right and lower neighbours. If they are 0 in both
            // directions, a single pixel decides the colour and four can be loaded together.
            const bool isCopy = isOneForOne && ((first[0] | first[1]) & 0xFF00) == 0;
            // The tint starts at the same point and is called once for each four pixels, so it
            // stays in step with the texture.
            return [=, x = lanesX + first[0], y = lanesY + first[1], tint = tints(start)]() mutable {
                Channels color;
                if (!sampler.AreInside(x, y)) [[unlikely]]
                    color = sampler.Anywhere(x, y);
                else
                    color =
                        isCopy ? Channels::Of(LoadPixels(sampler.At(x[0] >> 16, y[0] >> 16))) : sampler.Inside(x, y);
                x += perPixel[0] * 4;
                y += perPixel[1] * 4;
                return Tinted(color, tint());
            };
        };
    }

    template <class Shader>
    [[gnu::flatten]] void Shade(const Vertex& a, const Vertex& b, const Vertex& c, const Shader& shader) {
        const int width = target_.Width();
        EachRow(clip_, a.position, b.position, c.position, [&](int y, int x, int right) {
            Color* const row = target_.Row(y);
            auto next = shader(Vector2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} - a.position);
            // Goes on as long as four pixels fit into the picture's row. With a width of 100, the
            // last possible start is 96. Pixels at or beyond `right` are written back with their
            // old value.
            for (const int end = std::min(right, width - 3); x < end; x += 4)
                StorePixels(row + x, Blended<blend>(LoadPixels(row + x), next(), right - x));
            if (x >= right) return;
            // The next row may belong to another thread.
            Color rest[4];
            // Fewer than four pixels are left at the picture's right border. They are blended in a
            // buffer, and only they are copied back.
            std::copy(row + x, row + right, rest);
            StorePixels(rest, Blended<blend>(LoadPixels(rest), next(), right - x));
            std::copy_n(rest, right - x, row + x);
        });
    }

    void Fill(const Vertex& a, const Vertex& b, const Vertex& c) {
        const Color color = a.color;
        const Pixels pixels = Pixels{} + std::bit_cast<uint32_t>(color);
        EachRow(clip_, a.position, b.position, c.position, [&](int y, int x, int right) {
            Color* const row = target_.Row(y);
            for (; x + 4 <= right; x += 4) StorePixels(row + x, pixels);
            for (; x < right; x++) row[x] = color;
        });
    }

    Picture& target_;
    const Picture* picture_;
    Rect clip_;
};

// Positions in the list's commands and indices, valid as long as the list isn't changed.
struct BinnedTriangle {
    uint32_t command;
    uint32_t firstIndex;
};

// A part of a band of rows, and the triangles that touch it. Painting rewrites up to three pixels to the right of a
// shape, so one thread paints all slices of a band.
struct Slice {
    Rect area;
    std::vector<BinnedTriangle> triangles;
};

// Cuts areas into slices, and sorts a list's triangles into them. Kept between frames to avoid allocations.
class Slices {
public:
    void Cut(std::span<const Rect> areas, const Rect& whole) {
        // Only the count is reset. The slices stay, so the memory of their triangle lists can be
        // used again.
        count_ = 0;
        pixels_ = 0;
        Vector2 low = whole.Size();
        Vector2 high;
        for (const Rect& wanted : areas) {
            const Rect area = wanted.Common(whole);
            if (area.IsEmpty()) continue;
            pixels_ += area.width * area.height;
            low = {std::min(low.x, area.x), std::min(low.y, area.y)};
            high = {std::max(high.x, area.Right()), std::max(high.y, area.Bottom())};
            for (float top = area.y; top < area.Bottom();) {
                // Ends each slice at the next border of a band: rows 20 to 70 become 20 to 32, 32
                // to 64 and 64 to 70.
                const float bottom = std::min(area.Bottom(), static_cast<float>((BandOf(top) + 1) * BandHeight));
                Add({area.x, top, area.width, bottom - top});
                top = bottom;
            }
        }
        bounds_ = Rect::Of(low, high - low);
        // No slice crosses a band, so sorting by the top edge puts those of a band next to each
        // other. Leftovers behind the count are not touched.
        std::sort(slices_.begin(), slices_.begin() + static_cast<ptrdiff_t>(count_),
                  [](const Slice& one, const Slice& other) { return one.area.y < other.area.y; });
        // The count stands for a band without slices. An extra entry at the end lets Band take the
        // difference to the next one even for the last band.
        firstOfBand_.assign(static_cast<size_t>(BandOf(whole.Bottom())) + 2, count_);
        // Runs backwards, so that the first slice of a band is written last and stays.
        for (size_t i = count_; i > 0; i--) firstOfBand_[static_cast<size_t>(BandOf(slices_[i - 1].area.y))] = i - 1;
        // Empty bands take over the start of the next one and so get a length of 0. Two slices in
        // bands 0 and 2 give 0, 2, 1, 2 at first and 0, 1, 1, 2 after this.
        for (size_t band = firstOfBand_.size() - 1; band > 0; band--)
            firstOfBand_[band - 1] = std::min(firstOfBand_[band - 1], firstOfBand_[band]);
    }

    // Drops triangles that contain no row's centre.
    void Sort(const DrawList& list, size_t firstIndex, size_t endIndex) {
        // Goes through commands and indices in order, so each slice receives its triangles in the
        // order of painting.
        for (uint32_t at = 0; at < list.commands.size(); at++) {
            const DrawList::Command& command = list.commands[at];
            const Rect clip = command.clip.Common(bounds_);
            if (clip.IsEmpty()) continue;
            const size_t end = std::min<size_t>(endIndex, command.firstIndex + command.indexCount);
            // The first index has to be the start of a triangle, since the steps of three begin
            // there.
            for (auto i = std::max(command.firstIndex, static_cast<uint32_t>(firstIndex)); i + 2 < end; i += 3) {
                const Vector2 a = list.vertices[list.indices[i]].position;
                const Vector2 b = list.vertices[list.indices[i + 1]].position;
                const Vector2 c = list.vertices[list.indices[i + 2]].position;
                const float top = std::max(std::min(std::min(a.y, b.y), c.y), clip.y);
                const float bottom = std::min(std::max(std::max(a.y, b.y), c.y), clip.Bottom());
                const float left = std::max(std::min(std::min(a.x, b.x), c.x), clip.x);
                const float right = std::min(std::max(std::max(a.x, b.x), c.x), clip.Right());
                if (!(top < bottom && left <= right)) continue;
                // Rounds like EachRow, so both agree about the rows. From 10.6 to 11.4 first is 11
                // and last is 10: the centres at 10.5 and 11.5 are both missed.
                const int first = Round(top);
                const int last = Round(bottom) - 1;
                if (first > last) continue;
                // The start of the band after the last one touched, as an exclusive end.
                const size_t below = firstOfBand_[static_cast<size_t>(last / BandHeight) + 1];
                for (size_t slice = firstOfBand_[static_cast<size_t>(first / BandHeight)]; slice < below; slice++)
                    if (left <= slices_[slice].area.Right() && right >= slices_[slice].area.x)
                        slices_[slice].triangles.push_back({at, i});
            }
        }
    }

    const Rect& Bounds() const { return bounds_; }
    float Pixels() const { return pixels_; }
    size_t CountBands() const { return firstOfBand_.size() - 1; }
    std::span<const Slice> Band(size_t band) const {
        return std::span(slices_).subspan(firstOfBand_[band], firstOfBand_[band + 1] - firstOfBand_[band]);
    }

private:
    static int BandOf(float y) { return static_cast<int>(y) / BandHeight; }
    void Add(const Rect& area) {
        // Adds a slice only if none is left from an earlier call. Clearing the triangles of an old
        // one keeps their memory.
        if (count_ == slices_.size()) slices_.emplace_back();
        slices_[count_].area = area;
        slices_[count_++].triangles.clear();
    }

    std::vector<Slice> slices_; // by band
    std::vector<size_t> firstOfBand_;
    size_t count_ = 0;
    Rect bounds_;
    float pixels_ = 0;
};

void PaintSlice(Picture& picture, const DrawList& list, const Slice& slice) {
    const auto end = slice.triangles.end();
    for (auto triangle = slice.triangles.begin(); triangle != end;) {
        const uint32_t at = triangle->command;
        const DrawList::Command& command = list.commands[at];
        // Moves the outer iterator over all triangles in a row that share a command, so the
        // painter is set up once for them.
        const auto paintAll = [&](auto painter) {
            for (; triangle != end && triangle->command == at; ++triangle) {
                const uint32_t* index = &list.indices[triangle->firstIndex];
                painter.Paint(list.vertices[index[0]], list.vertices[index[1]], list.vertices[index[2]]);
            }
        };
        // Cuts each triangle to the slice, because it may be in the lists of several slices.
        const Rect clip = command.clip.Common(slice.area);
        if (command.blend == Blend::Add)
            paintAll(TrianglePainter<Blend::Add>(picture, command.picture.Get(), clip));
        else
            paintAll(TrianglePainter<Blend::Normal>(picture, command.picture.Get(), clip));
    }
}

} // namespace

void PaintOn(Picture& picture, const DrawList& list) {
    const Rect all{0, 0, static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    PaintOn(picture, list, {&all, 1});
}

void PaintOn(Picture& picture, const DrawList& list, std::span<const Rect> areas, size_t firstIndex, size_t endIndex) {
    // Each calling thread has its own slices and keeps their memory for the next call.
    static thread_local Slices slices;
    slices.Cut(areas, {0, 0, static_cast<float>(picture.Width()), static_cast<float>(picture.Height())});
    if (slices.Pixels() == 0) return;
    slices.Sort(list, firstIndex, endIndex);
    // Threads are faster, but cost more processor time, which matters for small animations that never end.
    constexpr float EnoughPixels = 200'000;
    // The reference is captured explicitly. A thread_local variable that is merely named in the
    // lambda would mean the own, different slices of the thread that runs it.
    const auto paint = [&, &slices = slices](size_t band) {
        for (const Slice& slice : slices.Band(band)) PaintSlice(picture, list, slice);
    };
    if (slices.Pixels() >= EnoughPixels)
        PainterThreads::Run(slices.CountBands(), paint);
    else
        for (size_t band = 0; band < slices.CountBands(); band++) paint(band);
    // Reports one range of rows around all areas, after the painting is done.
    picture.Touch(static_cast<int>(slices.Bounds().y), static_cast<int>(slices.Bounds().Bottom()));
}

// Counts how many triangles cover each pixel, row after row, using the same coverage rules as
// painting. A rectangle made of two triangles adds 1 everywhere, also along its diagonal. Colours
// and opacity play no part, so transparent triangles count as well.
std::vector<uint32_t> CountFragments(const DrawList& list, int width, int height) {
    std::vector<uint32_t> counts(static_cast<size_t>(width) * static_cast<size_t>(height));
    const Rect all{0, 0, static_cast<float>(width), static_cast<float>(height)};
    for (const DrawList::Command& command : list.commands) {
        const Rect clip = command.clip.Common(all);
        if (clip.IsEmpty()) continue;
        for (uint32_t i = command.firstIndex; i + 2 < command.firstIndex + command.indexCount; i += 3) {
            const auto corner = [&](uint32_t at) { return list.vertices[list.indices[i + at]].position; };
            EachRow(clip, corner(0), corner(1), corner(2), [&](int y, int left, int right) {
                uint32_t* const row = &counts[static_cast<size_t>(y) * static_cast<size_t>(width)];
                for (int x = left; x < right; x++) row[x]++;
            });
        }
    }
    return counts;
}

} // namespace platform
