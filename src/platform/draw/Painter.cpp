#include "platform/draw/Painter.h"

#include <cmath>

namespace platform {

namespace {

constexpr int Divide255(int value) {
    return (value + 128 + ((value + 128) >> 8)) >> 8;
}

void Mix(Color& under, Color over, Blend blend) {
    const int opacity = over.a;
    if (opacity == 0) return;
    if (blend == Blend::Add) {
        const auto add = [opacity](uint8_t below, uint8_t light) {
            return static_cast<uint8_t>(std::min(255, below + Divide255(light * opacity)));
        };
        under = {add(under.r, over.r), add(under.g, over.g), add(under.b, over.b), under.a};
        return;
    }
    if (opacity == 255) {
        under = over;
        return;
    }
    if (under.a == 255) {
        const auto mix = [opacity](int below, int above) {
            return static_cast<uint8_t>(Divide255(above * opacity + below * (255 - opacity)));
        };
        under = {mix(under.r, over.r), mix(under.g, over.g), mix(under.b, over.b), 255};
        return;
    }
    // On a clear ground the colour stays, and only the opacity grows.
    const int below = Divide255(under.a * (255 - opacity));
    const int sum = opacity + below;
    const auto mix = [=](int one, int other) { return static_cast<uint8_t>((other * opacity + one * below) / sum); };
    under = {mix(under.r, over.r), mix(under.g, over.g), mix(under.b, over.b), static_cast<uint8_t>(sum)};
}

// Between the four pixels around a place, given in 1/256 of a pixel.
Color Sample(const Picture& picture, int x, int y) {
    const int left = x >> 8;
    const int top = y >> 8;
    const int right = std::min(left + 1, picture.Width() - 1);
    const int below = std::min(top + 1, picture.Height() - 1);
    const Color* upper = picture.Row(std::max(top, 0));
    const Color* lower = picture.Row(below);
    const Color a = upper[std::max(left, 0)];
    const Color b = upper[right];
    const Color c = lower[std::max(left, 0)];
    const Color d = lower[right];
    const int fx = x & 255;
    const int fy = y & 255;
    const auto mix = [fx, fy](int a, int b, int c, int d) {
        return static_cast<uint8_t>(((a * (256 - fx) + b * fx) * (256 - fy) + (c * (256 - fx) + d * fx) * fy) >> 16);
    };
    return {mix(a.r, b.r, c.r, d.r), mix(a.g, b.g, c.g, d.g), mix(a.b, b.b, c.b, d.b), mix(a.a, b.a, c.a, d.a)};
}

// What changes over a triangle: its value at a corner, and how it grows to the right and downwards.
struct Slope {
    float at;
    float perX;
    float perY;
    float Get(float x, float y) const { return at + perX * x + perY * y; }
};

class TrianglePainter {
public:
    TrianglePainter(Picture& target, const DrawList::Command& command)
        : target_(target), picture_(command.picture), blend_(command.blend) {
        const Rect all{0, 0, static_cast<float>(target.Width()), static_cast<float>(target.Height())};
        clip_ = command.clip.Common(all);
    }

    void Paint(const Vertex& a, const Vertex& b, const Vertex& c) {
        const float area = (b.position.x - a.position.x) * (c.position.y - a.position.y) -
                           (c.position.x - a.position.x) * (b.position.y - a.position.y);
        if (area == 0 || !std::isfinite(area)) return;
        const Vertex* top = &a;
        const Vertex* middle = &b;
        const Vertex* bottom = &c;
        if (middle->position.y < top->position.y) std::swap(middle, top);
        if (bottom->position.y < middle->position.y) std::swap(bottom, middle);
        if (middle->position.y < top->position.y) std::swap(middle, top);

        isPlain_ = a.color == b.color && b.color == c.color;
        isSolid_ = !picture_ || (a.texture == b.texture && b.texture == c.texture);
        const auto slope = [&](float atA, float atB, float atC) {
            const Vector2 ab = b.position - a.position;
            const Vector2 ac = c.position - a.position;
            const float perX = ((atB - atA) * ac.y - (atC - atA) * ab.y) / area;
            const float perY = ((atC - atA) * ab.x - (atB - atA) * ac.x) / area;
            return Slope{atA - perX * a.position.x - perY * a.position.y, perX, perY};
        };
        color_ = a.color;
        if (!isPlain_) {
            red_ = slope(a.color.r, b.color.r, c.color.r);
            green_ = slope(a.color.g, b.color.g, c.color.g);
            blue_ = slope(a.color.b, b.color.b, c.color.b);
            opacity_ = slope(a.color.a, b.color.a, c.color.a);
        }
        if (!isSolid_) {
            const float width = static_cast<float>(picture_->Width()) * 256;
            const float height = static_cast<float>(picture_->Height()) * 256;
            x_ = slope(a.texture.x * width, b.texture.x * width, c.texture.x * width);
            y_ = slope(a.texture.y * height, b.texture.y * height, c.texture.y * height);
        }

        // A pixel belongs to the triangle that holds its middle, so that neighbours share none and leave none out.
        const int first = static_cast<int>(std::ceil(std::max(top->position.y, clip_.y) - 0.5f));
        const int last = static_cast<int>(std::ceil(std::min(bottom->position.y, clip_.Bottom()) - 0.5f));
        for (int y = first; y < last; y++) {
            const float at = static_cast<float>(y) + 0.5f;
            float from = Cross(*top, *bottom, at);
            float to = at < middle->position.y ? Cross(*top, *middle, at) : Cross(*middle, *bottom, at);
            if (from > to) std::swap(from, to);
            const int left = static_cast<int>(std::ceil(std::max(from, clip_.x) - 0.5f));
            const int right = static_cast<int>(std::ceil(std::min(to, clip_.Right()) - 0.5f));
            if (left < right) PaintRow(y, left, right);
        }
    }

private:
    static float Cross(const Vertex& from, const Vertex& to, float y) {
        const float height = to.position.y - from.position.y;
        if (height <= 0) return from.position.x;
        return from.position.x + (to.position.x - from.position.x) * ((y - from.position.y) / height);
    }

    void PaintRow(int y, int left, int right) {
        Color* row = target_.Row(y);
        if (isPlain_ && isSolid_) {
            if (color_.a == 255 && blend_ == Blend::Normal)
                std::fill(row + left, row + right, color_);
            else
                for (int x = left; x < right; x++) Mix(row[x], color_, blend_);
            return;
        }
        const float atX = static_cast<float>(left) + 0.5f;
        const float atY = static_cast<float>(y) + 0.5f;
        // In 1/65536, which is exact enough for a row.
        const auto start = [&](const Slope& slope) {
            return static_cast<int>(std::clamp(slope.Get(atX, atY), 0.0f, 255.0f) * 65536);
        };
        const auto step = [](const Slope& slope) { return static_cast<int>(slope.perX * 65536); };
        const auto byte = [](int value) { return static_cast<uint8_t>(std::clamp(value >> 16, 0, 255)); };
        int color[4] = {};
        int colorStep[4] = {};
        if (!isPlain_) {
            const Slope* slopes[] = {&red_, &green_, &blue_, &opacity_};
            for (int i = 0; i < 4; i++) color[i] = start(*slopes[i]), colorStep[i] = step(*slopes[i]);
        }
        const float textureX = isSolid_ ? 0 : x_.Get(atX, atY) - 128;
        const float textureY = isSolid_ ? 0 : y_.Get(atX, atY) - 128;
        for (int x = left; x < right; x++) {
            Color over = color_;
            if (!isPlain_) {
                over = {byte(color[0]), byte(color[1]), byte(color[2]), byte(color[3])};
                for (int i = 0; i < 4; i++) color[i] += colorStep[i];
            }
            if (!isSolid_) {
                const auto far = static_cast<float>(x - left);
                over = over * Sample(*picture_, static_cast<int>(std::lround(textureX + x_.perX * far)),
                                     static_cast<int>(std::lround(textureY + y_.perX * far)));
            }
            Mix(row[x], over, blend_);
        }
    }

    Picture& target_;
    const Picture* picture_;
    Blend blend_;
    Rect clip_;
    bool isPlain_ = true;
    bool isSolid_ = true;
    Color color_;
    Slope red_{}, green_{}, blue_{}, opacity_{}, x_{}, y_{};
};

} // namespace

void PaintOn(Picture& picture, const DrawList& list) {
    for (const DrawList::Command& command : list.commands) {
        TrianglePainter painter(picture, command);
        const uint32_t* index = &list.indices[command.firstIndex];
        for (uint32_t i = 0; i + 2 < command.indexCount; i += 3)
            painter.Paint(list.vertices[index[i]], list.vertices[index[i + 1]], list.vertices[index[i + 2]]);
    }
    picture.Touch();
}

} // namespace platform
