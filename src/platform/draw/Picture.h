// Pixels in memory. What is drawn refers to pictures; a window keeps copies of its own and renews them by version.
//
//   Ref<Picture> icon = Picture::Decode(bytes, "icons/sword.png");   null, and one error line, when it is broken
//   picture->Row(3)[7] = Color::Hex(0xFF0000);
//   picture->Touch();                                                 after writing
#pragma once

#include "base/Object.h"
#include "platform/math/Color.h"
#include "platform/math/Rect.h"

#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

using base::Ref;

class Picture final : public base::Object {
public:
    Picture(int width, int height, Color fill = Color::Clear());

    // Reads a PNG or JPEG file of up to the size of the largest screens. The name is for the error line.
    static Ref<Picture> Decode(std::string_view bytes, std::string_view name);
    static Ref<Picture> Load(const std::filesystem::path& file);
    std::string EncodePng() const;
    std::string EncodeJpeg(int quality) const;

    int Width() const { return width_; }
    int Height() const { return height_; }
    Color* Row(int y) { return &pixels_[static_cast<size_t>(y) * static_cast<size_t>(width_)]; }
    const Color* Row(int y) const { return &pixels_[static_cast<size_t>(y) * static_cast<size_t>(width_)]; }
    // After writing to rows `top` to `bottom`, or to any.
    void Touch(int top, int bottom);
    void Touch() { Touch(0, height_); }
    uint32_t Version() const { return version_; }
    // The rows written to since a version.
    struct Rows {
        int top;
        int bottom;
    };
    Rows ChangedSince(uint32_t version) const;
    // A place that stays white: shapes without a picture are drawn from there, in one go with those around them.
    std::optional<Vector2> White() const { return white_; }
    void SetWhite(Vector2 pixel) { white_ = pixel; }

    // Found out once for each version.
    bool IsOpaque();
    // A grey copy, kept until the picture changes.
    Ref<Picture> Grey();
    // Copies, made anew at each call.
    Ref<Picture> Blurred(int radius) const;
    Ref<Picture> Cut(int x, int y, int width, int height) const;

private:
    int width_;
    int height_;
    uint32_t version_ = 0;
    std::array<Rows, 32> changes_{}; // the last ones, by version
    Ref<Picture> grey_;
    uint32_t greyVersion_ = 0;
    std::optional<uint32_t> opaqueVersion_;
    bool isOpaque_ = false;
    std::optional<Vector2> white_;
    std::unique_ptr<Color[], void (*)(void*)> pixels_;
};

// A picture, or a part of one, ready to be drawn.
struct Sprite {
    Ref<Picture> picture;
    Rect area; // in pixels

    Sprite() = default;
    Sprite(Ref<Picture> whole) : picture(std::move(whole)) {
        if (picture) area = {0, 0, static_cast<float>(picture->Width()), static_cast<float>(picture->Height())};
    }
    Sprite(Ref<Picture> page, const Rect& part) : picture(std::move(page)), area(part) {}
    explicit operator bool() const { return static_cast<bool>(picture); }
};

} // namespace platform
