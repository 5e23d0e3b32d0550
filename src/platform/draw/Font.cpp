/*
 * Loads font files with FreeType, measures letters and draws them into the common atlas. A font
 * holds its faces in order of priority, and both measuring and drawing take a letter from the
 * first face that has it. Advances are cached once per letter for all sizes, bitmaps per letter,
 * size and border. Failed attempts are cached as well, so they aren't repeated.
 */
#include "platform/draw/Font.h"

#include "base/EngineLog.h"
#include "base/Utf8.h"
#include "platform/draw/Atlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <map>
#include <unordered_map>

namespace platform {

using base::Make;

namespace {

// Limits the line height, because some fonts reserve space for the tallest letters of all scripts.
constexpr float TallestLine = 1.2f;

// Starts FreeType at the first use and keeps it for the rest of the program, since faces and
// strokers depend on it.
FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// Made at the first call, so fonts can be registered at any time during start-up. The transparent
// comparison lets Find search by string_view without building a string.
std::map<std::string, Ref<Font>, std::less<>>& Registered() {
    static std::map<std::string, Ref<Font>, std::less<>> fonts;
    return fonts;
}

const char* const Behind = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"; // arrows, stars and other symbols

} // namespace

struct Font::Faces {
    struct GlyphKey {
        char32_t letter;
        int16_t size;
        int16_t border;
        bool operator==(const GlyphKey&) const = default;
    };
    struct Hash {
        size_t operator()(const GlyphKey& key) const {
            // The low 16 bits of the product depend on the border alone. The shift drops them and
            // moves bits down that depend on the letter and size, too.
            return (static_cast<size_t>(key.letter) << 32 | static_cast<size_t>(key.size) << 16 |
                    static_cast<size_t>(key.border)) *
                       0x9E3779B97F4A7C15ull >>
                   20;
        }
    };

    std::vector<FT_Face> faces;
    std::unordered_map<char32_t, float> advances;
    std::unordered_map<GlyphKey, Glyph, Hash> glyphs;

    // Returns the first face that has the letter. If there is none, the first face shows its symbol for missing
    // letters.
    std::pair<FT_Face, FT_UInt> Find(char32_t letter) const {
        // FreeType returns index 0 for letters that a face doesn't have.
        for (const FT_Face face : faces)
            if (const FT_UInt index = FT_Get_Char_Index(face, letter)) return {face, index};
        return {faces.empty() ? nullptr : faces.front(), 0};
    }
};

Font::Font(std::vector<FontFile> files) : faces_(std::make_unique<Faces>()) {
    for (const FontFile& file : files) {
        FT_Face face = nullptr;
        if (FT_New_Face(Library(), file.path.c_str(), file.face, &face) == 0) faces_->faces.push_back(face);
    }
    if (faces_->faces.empty()) {
        base::EngineLog::Error("No font can be read: " +
                               (files.empty() ? "none is named" : files.front().path.string()));
        // Without a face, the default ascent and descent stay in use.
        return;
    }
    const FT_Face first = faces_->faces.front();
    // Faces that can't be scaled have no units per em, and the divisions below would fail.
    if (first->units_per_EM == 0) return;
    ascent_ = static_cast<float>(first->ascender) / static_cast<float>(first->units_per_EM);
    // FreeType counts downwards as negative, while Descent is positive.
    descent_ = static_cast<float>(-first->descender) / static_cast<float>(first->units_per_EM);
    // Both parts shrink alike, so the base line keeps its relative place. 1.16 and 0.29 add up to
    // 1.45 and become 0.96 and 0.24.
    const float shrink = std::min(1.0f, TallestLine / (ascent_ + descent_));
    ascent_ *= shrink;
    descent_ *= shrink;
}

Font::~Font() {
    for (const FT_Face face : faces_->faces) FT_Done_Face(face);
}

FontFile Font::DefaultFile() {
    return {"/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2};
}

Font& Font::Default() {
    static const Ref<Font> font = Make<Font>(std::vector<FontFile>{DefaultFile(), {Behind}});
    return *font;
}

Font& Font::DefaultBold() {
    static const Ref<Font> font =
        Make<Font>(std::vector<FontFile>{{"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2}, {Behind}});
    return *font;
}

void Font::Register(std::string name, Ref<Font> font) {
    Registered()[std::move(name)] = std::move(font);
}

Font& Font::Find(std::string_view name) {
    const auto found = Registered().find(name);
    // A null font under a registered name also leads to the default.
    return found != Registered().end() && found->second ? *found->second : Default();
}

float Font::Advance(char32_t letter, float size) const {
    // Half the font size is stored first and stays if the letter can't be measured: at size 28 it
    // is then 14 wide.
    const auto [entry, isNew] = faces_->advances.try_emplace(letter, 0.5f);
    if (!isNew) return entry->second * size;
    const auto [face, index] = faces_->Find(letter);
    // Without scaling, the advance is in font units, so one cached value fits all sizes.
    FT_Fixed advance = 0;
    if (face && face->units_per_EM != 0 && FT_Get_Advance(face, index, FT_LOAD_NO_SCALE, &advance) == 0)
        entry->second = static_cast<float>(advance) / static_cast<float>(face->units_per_EM);
    return entry->second * size;
}

float Font::Width(std::string_view text, float size) const {
    // Adds up single advances, without adjusting the distance between certain pairs of letters.
    float width = 0;
    while (!text.empty()) width += Advance(base::TakeLetter(text), size);
    return width;
}

// The returned reference stays valid when more letters are drawn, because an unordered_map doesn't
// move its entries. If drawing fails, the entry remains an empty glyph.
const Font::Glyph& Font::Draw(char32_t letter, int pixelSize, int border) const {
    const auto [entry, isNew] =
        faces_->glyphs.try_emplace({letter, static_cast<int16_t>(pixelSize), static_cast<int16_t>(border)});
    Glyph& glyph = entry->second;
    if (!isNew) return glyph;

    const auto [face, index] = faces_->Find(letter);
    FT_Glyph drawn = nullptr;
    // The size belongs to the face, which all sizes share, so it has to be set before each load.
    // Embedded bitmaps are refused, because the stroker needs an outline.
    if (!face || FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixelSize)) != 0 ||
        FT_Load_Glyph(face, index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Get_Glyph(face->glyph, &drawn) != 0)
        return glyph;
    if (border > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(Library(), &stroker);
        // The stroker's radius is in 1/64 of a pixel: a border of 2 gives 128.
        FT_Stroker_Set(stroker, border * 64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border, which is the thickened letter once it is filled, and replaces
        // the original glyph.
        FT_Glyph_StrokeBorder(&drawn, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    // On success the outline is freed and replaced by the bitmap, so the single release at the end
    // fits both outcomes.
    if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
        const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
        const int width = static_cast<int>(bitmap->bitmap.width);
        const int height = static_cast<int>(bitmap->bitmap.rows);
        // Blanks have no pixels and take no room in the atlas.
        if (width > 0 && height > 0) {
            glyph.sprite = Atlas::Common().Reserve(width, height);
            glyph.left = static_cast<float>(bitmap->left);
            glyph.top = static_cast<float>(bitmap->top);
            const int left = static_cast<int>(glyph.sprite.area.x);
            const int top = static_cast<int>(glyph.sprite.area.y);
            for (int y = 0; y < height; y++)
                for (int x = 0; x < width; x++)
                    glyph.sprite.picture->Row(top + y)[left + x] = {
                        255, 255, 255, bitmap->bitmap.buffer[y * bitmap->bitmap.pitch + x]};
            // Reports the written rows, so that users of the atlas picture can notice the change.
            glyph.sprite.picture->Touch(top, top + height);
        }
    }
    FT_Done_Glyph(drawn);
    return glyph;
}

} // namespace platform
