// Fonts, measured in layout units and drawn sharp at any scale.
//
//   const Font& font = Font::Default();
//   float width = font.Width("Enter the hall", 28);
//
// Letters missing from a font are taken from its fallback fonts. If no font is installed, each letter is a box.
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
    int face = 0; // index in a font collection
};

class Font final : public base::Object {
public:
    // The first file has priority; missing files are skipped.
    explicit Font(std::vector<FontFile> files);
    ~Font() override;

    // Covers Chinese, Latin and common symbols.
    static Font& Default();
    static Font& DefaultBold();
    static FontFile DefaultFile();
    // Registers a font under the name that texts use. Find returns the default font for unknown names.
    static void Register(std::string name, Ref<Font> font);
    static Font& Find(std::string_view name);

    // All results are in the same units as `size`, the font size.
    float Ascent(float size) const { return ascent_ * size; }
    float Descent(float size) const { return descent_ * size; } // below the base line, positive
    float Advance(char32_t letter, float size) const;
    float Width(std::string_view text, float size) const;

    // A letter's bitmap: white, with alpha. Empty for blanks.
    struct Glyph {
        Sprite sprite;
        float left = 0; // from the pen to the sprite's left edge
        float top = 0;  // from the base line up to its top edge
    };
    // `border` thickens the letter on all sides, for outlines. Both are in pixels.
    const Glyph& Draw(char32_t letter, int pixelSize, int border = 0) const;

private:
    struct Faces;
    std::unique_ptr<Faces> faces_;
    float ascent_ = 0.88f;
    float descent_ = 0.12f;
};

} // namespace platform
