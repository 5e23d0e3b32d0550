#include "platform/draw/Painter.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <thread>
#include <utility>
#include <vector>

namespace platform {

namespace {

// Pixels are handled two channels at a time: red and blue, green and opacity.
constexpr uint32_t Odd = 0x00FF00FF;

uint32_t Bits(Color color) {
    return std::bit_cast<uint32_t>(color);
}
Color FromBits(uint32_t bits) {
    return std::bit_cast<Color>(bits);
}

// `share` of 256 of one colour, the rest of the other.
uint32_t Mix(uint32_t under, uint32_t over, uint32_t share) {
    const uint32_t rest = 256 - share;
    const uint32_t even = ((under & Odd) * rest + (over & Odd) * share) >> 8 & Odd;
    const uint32_t odd = ((under >> 8 & Odd) * rest + (over >> 8 & Odd) * share) & ~Odd;
    return even | odd;
}

void MixOnClear(Color& under, Color over) {
    // The colour stays, and only the opacity grows.
    const int below = under.a * (255 - over.a) / 255;
    const int sum = over.a + below;
    const auto mix = [&](int one, int other) { return static_cast<uint8_t>((other * over.a + one * below) / sum); };
    under = {mix(under.r, over.r), mix(under.g, over.g), mix(under.b, over.b), static_cast<uint8_t>(sum)};
}

void Put(Color& under, Color over, Blend blend) {
    const uint32_t share = over.a + (over.a >> 7u);
    if (share == 0) return;
    if (blend == Blend::Add) {
        const auto add = [share](uint32_t below, uint32_t light) {
            return static_cast<uint8_t>(std::min(255u, below + (light * share >> 8)));
        };
        under = {add(under.r, over.r), add(under.g, over.g), add(under.b, over.b), under.a};
    } else if (share == 256) {
        under = over;
    } else if (under.a == 255) {
        over.a = 255;
        under = FromBits(Mix(Bits(under), Bits(over), share));
    } else {
        MixOnClear(under, over);
    }
}

// Between the four pixels around a place, given in 1/256 of a pixel.
Color Sample(const Picture& picture, int x, int y) {
    const auto inside = [](int at, int count) { return std::clamp(at, 0, count - 1); };
    const int left = inside(x >> 8, picture.Width());
    const int right = inside((x >> 8) + 1, picture.Width());
    const Color* upper = picture.Row(inside(y >> 8, picture.Height()));
    const Color* lower = picture.Row(inside((y >> 8) + 1, picture.Height()));
    const auto shareX = static_cast<uint32_t>(x & 255);
    const auto shareY = static_cast<uint32_t>(y & 255);
    return FromBits(Mix(Mix(Bits(upper[left]), Bits(upper[right]), shareX),
                        Mix(Bits(lower[left]), Bits(lower[right]), shareX), shareY));
}

// Plain conversions: the library's rounding costs a call for each row.
int RoundUp(float value) {
    const int whole = static_cast<int>(value);
    return whole + (value > static_cast<float>(whole));
}
int Round(float value) {
    return RoundUp(value - 0.5f);
}

// What changes over a triangle: its value at the origin, and how it grows to the right and downwards.
struct Slope {
    float at;
    float perX;
    float perY;
    float Get(float x, float y) const { return at + perX * x + perY * y; }
};

class TrianglePainter {
public:
    TrianglePainter(Picture& target, const DrawList::Command& command, const Rect& area)
        : target_(target), picture_(command.picture), blend_(command.blend), clip_(command.clip.Common(area)) {}

    bool IsEmpty() const { return clip_.IsEmpty(); }

    void Paint(const Vertex& a, const Vertex& b, const Vertex& c) {
        const Vertex* top = &a;
        const Vertex* middle = &b;
        const Vertex* bottom = &c;
        if (middle->position.y < top->position.y) std::swap(middle, top);
        if (bottom->position.y < middle->position.y) std::swap(bottom, middle);
        if (middle->position.y < top->position.y) std::swap(middle, top);
        if (!(top->position.y < clip_.Bottom() && bottom->position.y > clip_.y)) return;

        // A pixel belongs to the triangle that holds its middle, so that neighbours share none and leave none out.
        const int first = Round(std::max(top->position.y, clip_.y));
        const int last = Round(std::min(bottom->position.y, clip_.Bottom()));
        if (first >= last) return;
        bool isReady = false;
        const Edge whole(*top, *bottom);
        const Edge upper(*top, *middle);
        const Edge lower(*middle, *bottom);
        for (int y = first; y < last; y++) {
            const float at = static_cast<float>(y) + 0.5f;
            float from = whole.Get(at);
            float to = (at < middle->position.y ? upper : lower).Get(at);
            if (from > to) std::swap(from, to);
            const int left = Round(std::max(from, clip_.x));
            const int right = Round(std::min(to, clip_.Right()));
            if (left >= right) continue;
            if (!isReady && !(isReady = Prepare(a, b, c))) return; // many a thin triangle holds no pixel at all
            PaintRow(y, left, right);
        }
    }

private:
    // How colour and texture change over the triangle; false for one without an area.
    bool Prepare(const Vertex& a, const Vertex& b, const Vertex& c) {
        const Vector2 ab = b.position - a.position;
        const Vector2 ac = c.position - a.position;
        const float area = ab.x * ac.y - ac.x * ab.y;
        if (area == 0 || !std::isfinite(area)) return false;
        const float share = 1 / area;
        const auto slope = [&](float atA, float atB, float atC) {
            if (atA == atB && atB == atC) return Slope{atA, 0, 0};
            const float perX = ((atB - atA) * ac.y - (atC - atA) * ab.y) * share;
            const float perY = ((atC - atA) * ab.x - (atB - atA) * ac.x) * share;
            return Slope{atA - perX * a.position.x - perY * a.position.y, perX, perY};
        };
        isPlain_ = a.color == b.color && b.color == c.color;
        isSolid_ = !picture_ || (a.texture == b.texture && b.texture == c.texture);
        color_ = a.color;
        if (!isPlain_) {
            channels_[0] = slope(a.color.r, b.color.r, c.color.r);
            channels_[1] = slope(a.color.g, b.color.g, c.color.g);
            channels_[2] = slope(a.color.b, b.color.b, c.color.b);
            channels_[3] = slope(a.color.a, b.color.a, c.color.a);
        }
        if (isSolid_) return true;
        const float width = static_cast<float>(picture_->Width()) * 256;
        const float height = static_cast<float>(picture_->Height()) * 256;
        x_ = slope(a.texture.x * width, b.texture.x * width, c.texture.x * width);
        y_ = slope(a.texture.y * height, b.texture.y * height, c.texture.y * height);
        return true;
    }

    // Where it crosses a row. Two triangles with a common edge compute the same.
    struct Edge {
        float x;
        float y;
        float perY;
        Edge(const Vertex& from, const Vertex& to) : x(from.position.x), y(from.position.y) {
            const float height = to.position.y - y;
            perY = height > 0 ? (to.position.x - x) / height : 0;
        }
        float Get(float row) const { return x + (row - y) * perY; }
    };

    void PaintRow(int y, int left, int right) {
        const Vector2 start{static_cast<float>(left) + 0.5f, static_cast<float>(y) + 0.5f};
        Color* row = target_.Row(y) + left;
        const int count = right - left;
        Color color = color_;
        int channels[4] = {};
        int steps[4] = {};
        bool isPlain = true;
        if (!isPlain_) { // in 1/65536, which is exact enough for a row
            for (size_t i = 0; i < 4; i++) {
                channels[i] = static_cast<int>(std::clamp(channels_[i].Get(start.x, start.y), 0.0f, 255.0f) * 65536);
                steps[i] = static_cast<int>(channels_[i].perX * 65536);
                isPlain &= steps[i] * count / 65536 == 0;
            }
            color = At(channels);
        }
        if (isSolid_) {
            if (isPlain)
                PaintPlain(row, count, color);
            else
                for (int x = 0; x < count; x++) Put(row[x], Next(channels, steps), blend_);
            return;
        }

        const int fromX = Round(x_.Get(start.x, start.y)) - 128;
        const int fromY = Round(y_.Get(start.x, start.y)) - 128;
        const int stepX = Round(x_.perX);
        const int stepY = Round(y_.perX);
        if (isPlain && stepX == 256 && stepY == 0 && ((fromX | fromY) & 255) == 0 && fromX >= 0 && fromY >= 0) {
            const int column = fromX >> 8;
            const Color* source = picture_->Row(std::min(fromY >> 8, picture_->Height() - 1)) + column;
            for (int x = 0; x < std::min(count, picture_->Width() - column); x++)
                if (source[x].a != 0) Put(row[x], source[x] * color, blend_);
            return;
        }
        for (int x = 0; x < count; x++) {
            const auto far = static_cast<float>(x);
            const Color texture =
                Sample(*picture_, fromX + static_cast<int>(x_.perX * far), fromY + static_cast<int>(y_.perX * far));
            const Color tint = isPlain ? color : Next(channels, steps);
            if (texture.a != 0) Put(row[x], texture * tint, blend_);
        }
    }

    void PaintPlain(Color* row, int count, Color color) const {
        if (color.a == 255 && blend_ == Blend::Normal)
            std::fill_n(row, count, color);
        else if (color.a != 0)
            for (int x = 0; x < count; x++) Put(row[x], color, blend_);
    }

    static Color At(const int (&channels)[4]) {
        const auto byte = [](int value) { return static_cast<uint8_t>(std::clamp(value >> 16, 0, 255)); };
        return {byte(channels[0]), byte(channels[1]), byte(channels[2]), byte(channels[3])};
    }
    static Color Next(int (&channels)[4], const int (&steps)[4]) {
        const Color color = At(channels);
        for (size_t i = 0; i < 4; i++) channels[i] += steps[i];
        return color;
    }

    Picture& target_;
    const Picture* picture_;
    Blend blend_;
    Rect clip_;
    bool isPlain_ = true;
    bool isSolid_ = true;
    Color color_;
    Slope channels_[4] = {};
    Slope x_{};
    Slope y_{};
};

void PaintArea(Picture& picture, const DrawList& list, const Rect& area) {
    for (const DrawList::Command& command : list.commands) {
        TrianglePainter painter(picture, command, area);
        if (painter.IsEmpty()) continue;
        const uint32_t* index = &list.indices[command.firstIndex];
        for (uint32_t i = 0; i + 2 < command.indexCount; i += 3)
            painter.Paint(list.vertices[index[i]], list.vertices[index[i + 1]], list.vertices[index[i + 2]]);
    }
}

} // namespace

void PaintOn(Picture& picture, const DrawList& list) {
    PaintOn(picture, list, {0, 0, static_cast<float>(picture.Width()), static_cast<float>(picture.Height())});
}

void PaintOn(Picture& picture, const DrawList& list, const Rect& wanted) {
    const Rect area = wanted.Common({0, 0, static_cast<float>(picture.Width()), static_cast<float>(picture.Height())});
    if (area.IsEmpty()) return;
    // Each thread takes a strip; a small area isn't worth a thread.
    constexpr float EnoughPixels = 100'000;
    const float most = std::clamp(static_cast<float>(std::thread::hardware_concurrency()), 1.0f, 4.0f);
    const float strips = std::clamp(std::floor(area.width * area.height / EnoughPixels), 1.0f, most);
    const float height = std::ceil(area.height / strips);
    const auto paint = [&](float top) { PaintArea(picture, list, Rect{area.x, top, area.width, height}.Common(area)); };
    std::vector<std::thread> threads;
    for (float top = area.y + height; top < area.Bottom(); top += height) threads.emplace_back(paint, top);
    paint(area.y);
    for (std::thread& thread : threads) thread.join();
    picture.Touch(static_cast<int>(area.y), static_cast<int>(area.Bottom()));
}

} // namespace platform
