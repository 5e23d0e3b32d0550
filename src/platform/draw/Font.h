// Fonts, measured in the units that a layout works in and drawn sharp at every scale.
//
//   const Font& font = Font::Default();
//   float width = font.Width("Enter the hall", 28);
//
// Letters that a font lacks come from the fonts behind it. Where no font is installed, each letter is a box.
#pragma once

#include "base/Object.h"
#include "platform/draw/Picture.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct FontFile {
    std::filesystem::path path;
    int face = 0; // in a collection
};

class Font final : public base::Object {
public:
    // Missing files are passed over.
    explicit Font(std::vector<FontFile> files);
    ~Font() override;

    // Covers Chinese, Latin and common symbols.
    static Font& Default();
    static Font& DefaultBold();
    static FontFile DefaultFile();
    // Fonts by the name that texts use; an unknown name gives the default.
    static void Register(std::string name, Ref<Font> font);
    static Font& Find(std::string_view name);

    // All in the units of `size`, the height of a line's letters.
    float Ascent(float size) const { return ascent_ * size; }
    float Descent(float size) const { return descent_ * size; } // below the base line, positive
    float LineHeight(float size) const { return (ascent_ + descent_) * size; }
    float Advance(char32_t letter, float size) const;
    float Width(std::string_view text, float size) const;

    // A letter's pixels: white, with its opacity. Empty for blanks.
    struct Glyph {
        Sprite sprite;
        float left = 0; // from the pen to the sprite's left edge
        float top = 0;  // from the base line up to its top edge
    };
    // `border` thickens the letter on all sides, as outlines need it; both in pixels.
    const Glyph& Draw(char32_t letter, int pixelSize, int border = 0) const;

private:
    struct Faces;
    std::unique_ptr<Faces> faces_;
    float ascent_ = 0.88f;
    float descent_ = 0.12f;
};

} // namespace platform
