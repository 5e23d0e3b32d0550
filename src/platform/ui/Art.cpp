/*
 * Finds or draws a picture for an item name and caches it. Load fills the tables that map words
 * and whole names to icons and colours; Picture consults them on the first request for a name,
 * renders the icon's SVG or else a lettered sign, and stores the result in an atlas. Fitting then
 * supplies smaller copies of those sprites for small sizes. All of it shares one ArtState per
 * client context, and Load empties the caches because their pictures came from the old tables.
 */
#include "platform/ui/Art.h"

#include "base/Context.h"
#include "base/EngineLog.h"
#include "base/Files.h"
#include "base/Json.h"
#include "platform/draw/Atlas.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/Font.h"
#include "platform/draw/Painter.h"
#include "platform/render/Portrait.h"
#include "platform/ui/Theme.h"
#include "platform/ui/Words.h"

#include <librsvg/rsvg.h>

#include <map>
#include <sstream>
#include <tuple>

namespace platform::ui {

namespace {

// Edge length in pixels of the icons and signs drawn here. It is below the limit of 256 in Add, so
// they go into the shared atlas.
constexpr int IconSize = 144;
// Read only if readIcons is unset or returns nothing.
constexpr const char* InSourceTree = "build/art/icons.json";

// `name` is a key of drawingOf and `color` a text that the theme resolves. While Picture is
// choosing, an empty name means that no icon has been found yet.
struct Icon {
    std::string name;
    std::string color;
};

// Holds the tables from Load, the icon package and the finished pictures. The tables can be
// replaced at any time, but the package is opened once and stays, since drawingOf points into its
// text.
struct ArtState {
    std::map<std::string, Icon, std::less<>> icons;
    std::map<std::string, Icon, std::less<>> names; // whole names, which take precedence over words
    // Icon names to choose from for a word, so that items of one kind can look different.
    std::map<std::string, std::vector<std::string>, std::less<>> sets;
    std::vector<std::string> other;
    std::vector<std::string> colors;

    base::Delegate<std::optional<std::string>()> readIcons;
    bool isOpen = false;
    std::string drawings;                                   // contents of the icon package
    std::map<std::string_view, std::string_view> drawingOf; // views into it

    Atlas atlas;
    std::map<std::string, Sprite, std::less<>> pictures;
    // Smaller copies, by page, corner and number of halvings. Those with none mark what may have copies.
    std::map<std::tuple<const Picture*, float, float, int>, Sprite> copies;
    Atlas copiesAtlas;
};

ArtState& State() {
    return base::Context::Client().Get<ArtState>();
}

// Large pictures stay alone: they would leave most of an atlas page unused.
Sprite Add(ArtState& state, const Ref<platform::Picture>& picture) {
    const Sprite sprite = picture->Width() > 256 ? Sprite(picture) : state.atlas.Add(*picture);
    state.copies[{sprite.picture.Get(), sprite.area.x, sprite.area.y, 0}] = {};
    return sprite;
}

// Averages each block of 2 by 2 pixels into one. Colours are weighted by alpha, so transparent
// pixels don't tint the edges: one opaque red pixel among three transparent ones stays fully red,
// with alpha 255 / 4 = 63. An odd last row or column is dropped.
Ref<platform::Picture> Halved(const Sprite& sprite) {
    const auto left = static_cast<int>(sprite.area.x);
    const auto top = static_cast<int>(sprite.area.y);
    auto half = base::Make<platform::Picture>(static_cast<int>(sprite.area.width) / 2,
                                              static_cast<int>(sprite.area.height) / 2);
    for (int y = 0; y < half->Height(); y++)
        for (int x = 0; x < half->Width(); x++) {
            int red = 0, green = 0, blue = 0, alpha = 0;
            for (int i = 0; i < 4; i++) {
                // i % 2 selects the column and i / 2 the row within the block.
                const Color pixel = sprite.picture->Row(top + y * 2 + i / 2)[left + x * 2 + i % 2];
                red += pixel.r * pixel.a;
                green += pixel.g * pixel.a;
                blue += pixel.b * pixel.a;
                alpha += pixel.a;
            }
            // Adding half the divisor rounds to nearest. The division needs alpha above 0, hence
            // the check before any use.
            const auto part = [&](int sum) { return static_cast<uint8_t>((sum + alpha / 2) / alpha); };
            if (alpha > 0) half->Row(y)[x] = {part(red), part(green), part(blue), static_cast<uint8_t>(alpha / 4)};
        }
    return half;
}

// An FNV-1a hash, which depends only on the characters, so a name gets the same icon and colour in
// every run. The final fold mixes high bits into the low ones, which matter most for the remainder
// in PickOf.
uint32_t Stable(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (const char c : name) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    return hash ^ (hash >> 15);
}

// The list must not be empty, as the remainder would divide by zero; callers check this first.
template <class List>
const auto& PickOf(const List& list, uint32_t number) {
    return list[number % list.size()];
}

std::vector<std::string> Split(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

// The file is large and only a few hundred of its icons are ever drawn, so it is searched, not parsed:
//   "broadsword": { "body": "<path ...>" }
void OpenDrawings(ArtState& state) {
    // The flag is set before reading, so a package that couldn't be read isn't tried again;
    // drawingOf then stays empty and Picture falls back to signs.
    if (std::exchange(state.isOpen, true)) return;
    std::optional<std::string> icons = state.readIcons ? state.readIcons() : std::nullopt;
    if (!icons) icons = base::ReadFile(InSourceTree);
    state.drawings = std::move(icons).value_or("");
    // The views must point into state.drawings, so they are taken only after the text has been
    // moved there.
    const std::string_view text = state.drawings;
    constexpr std::string_view mark = "\"body\": \"";
    // Each hit on the mark is an icon's body; the nearest `": {` before it ends the icon's name.
    // This relies on the exact spacing of the file: `"body":"` without the space would not be
    // found.
    for (size_t at = text.find(mark); at != std::string_view::npos; at = text.find(mark, at + 1)) {
        const size_t nameEnd = text.rfind("\": {", at);
        const size_t nameBegin = text.rfind('"', nameEnd - 1) + 1;
        const size_t begin = at + mark.size();
        // A quote after a backslash belongs to the drawing, so the search goes on to the first one
        // without it.
        size_t end = text.find('"', begin);
        while (end != std::string_view::npos && text[end - 1] == '\\') end = text.find('"', end + 1);
        if (end == std::string_view::npos) break;
        // If a name occurs twice, emplace keeps the first drawing.
        state.drawingOf.emplace(text.substr(nameBegin, nameEnd - nameBegin), text.substr(begin, end - begin));
    }
}

std::string HexOf(Color color) {
    static constexpr char digits[] = "0123456789abcdef";
    std::string text = "#";
    for (const uint8_t part : {color.r, color.g, color.b}) {
        text += digits[part >> 4];
        text += digits[part & 15];
    }
    return text;
}

// Unescapes the drawing, wraps it in an SVG with a gradient and outline, renders it and converts
// the pixels. The view box adds 14 units on each side of a 512-unit drawing (14 + 512 + 14 = 540),
// which leaves room for the outer half of the 16-unit stroke. Returns null if the SVG can't be
// parsed, and Picture then draws a sign.
Ref<platform::Picture> DrawIcon(std::string_view drawing, Color color) {
    std::string body;
    // The body is still JSON text, in which quotes are written as \".
    for (size_t i = 0; i < drawing.size(); i++)
        if (drawing[i] != '\\') body += drawing[i];
    // Parts drawn in currentColor take the gradient with the id "c" defined below. Searching from
    // the start each time ends because the replacement doesn't contain the search text.
    for (size_t at = body.find("currentColor"); at != std::string::npos; at = body.find("currentColor"))
        body.replace(at, 12, "url(#c)");
    // Lit from above, with a dark outline for contrast with any background.
    const std::string svg =
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox='-14 -14 540 540'><defs>"
        "<linearGradient id='c' gradientUnits='userSpaceOnUse' x1='0' y1='0' x2='0' y2='512'><stop offset='0' "
        "stop-color='" +
        HexOf(Color::Lerp(color, Color::White(), 0.35f)) + "'/><stop offset='1' stop-color='" +
        HexOf(color.Lit(0.86f)) +
        "'/></linearGradient></defs><g stroke='#2b1b2e' stroke-opacity='0.55' stroke-width='16' "
        "stroke-linejoin='round' paint-order='stroke'>" +
        body + "</g></svg>";
    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
    if (!handle) {
        base::EngineLog::Warning(std::string("An icon can't be drawn: ") + (error ? error->message : ""));
        if (error) g_error_free(error);
        return nullptr;
    }
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, IconSize, IconSize);
    cairo_t* context = cairo_create(surface);
    const RsvgRectangle place{0, 0, IconSize, IconSize};
    rsvg_handle_render_document(handle, context, &place, nullptr);
    cairo_destroy(context);
    // Cairo requires a flush before the pixels are read directly.
    cairo_surface_flush(surface);

    auto picture = base::Make<platform::Picture>(IconSize, IconSize);
    const unsigned char* pixels = cairo_image_surface_get_data(surface);
    // Rows may be padded, so they are addressed by stride and not by width.
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < IconSize; y++) {
        const auto* from = reinterpret_cast<const uint32_t*>(pixels + y * stride);
        Color* to = picture->Row(y);
        for (int x = 0; x < IconSize; x++) {
            // Cairo stores colours multiplied by alpha, with alpha in the top byte; Color holds
            // them unmultiplied. For alpha 128 a stored 64 becomes (64 * 255 + 64) / 128 = 128.
            // Pixels with alpha 0 are skipped, as they would divide by zero.
            const uint32_t alpha = from[x] >> 24;
            const auto part = [&](int shift) {
                return static_cast<uint8_t>(
                    std::min<uint32_t>(255, ((from[x] >> shift & 255) * 255 + alpha / 2) / alpha));
            };
            if (alpha) to[x] = {part(16), part(8), part(0), static_cast<uint8_t>(alpha)};
        }
    }
    cairo_surface_destroy(surface);
    g_object_unref(handle);
    return picture;
}

// A coloured stone with the first letter of the name and its number.
Ref<platform::Picture> DrawSign(std::string_view name, Color color) {
    // Collects up to two initials; a number at the end replaces the second. The words "fire",
    // "relic" and "12" give "FR" first and then "F12". At most three characters of the number are
    // used.
    std::string sign;
    const std::vector<std::string> words = WordsOf(name);
    for (const std::string& word : words)
        if (word.front() >= 'a' && word.front() <= 'z' && sign.size() < 2) sign += static_cast<char>(word.front() - 32);
    if (!words.empty() && std::isdigit(static_cast<unsigned char>(words.back().front())))
        sign = sign.substr(0, 1) + words.back().substr(0, 3);
    DrawList list;
    Canvas canvas(list, {IconSize, IconSize});
    constexpr float size = IconSize;
    canvas.FillEllipse({size * 0.08f, size * 0.08f, size * 0.84f, size * 0.84f},
                       Paint(Color::Lerp(color, Color::White(), 0.3f), color));
    canvas.StrokeEllipse({size * 0.08f, size * 0.08f, size * 0.84f, size * 0.84f}, 5, Color::Hex(0x2B1B2E, 0.6f));
    // Signs of three or four characters get smaller letters to fit the stone.
    const float letters = sign.size() > 2 ? size * 0.3f : size * 0.42f;
    const Font& font = Font::DefaultBold();
    const bool isLight = color.Grey().g > 160;
    canvas.Text(sign, {(size - font.Width(sign, letters)) / 2, size / 2 + letters * 0.36f},
                {.font = &font, .size = letters, .color = isLight ? Color::Hex(0x2B1B2E) : Color::White()});
    auto picture = base::Make<platform::Picture>(IconSize, IconSize);
    PaintOn(*picture, list);
    return picture;
}

// The last known word describes an item best: a "HeroGiftPack" is a gift. A pair of words takes precedence:
// "cakeknife".
const Icon* Find(const ArtState& state, const std::vector<std::string>& words) {
    // The words "hero", "gift", "pack" are tried as "giftpack", "pack", "herogift", "gift",
    // "hero". The returned pointer leads into state.icons and is valid until the next Load.
    for (size_t i = words.size(); i > 0; i--) {
        auto icon = i > 1 ? state.icons.find(words[i - 2] + words[i - 1]) : state.icons.end();
        if (icon == state.icons.end()) icon = state.icons.find(words[i - 1]);
        if (icon != state.icons.end()) return &icon->second;
    }
    return nullptr;
}

} // namespace

void Art::Load(std::string_view text, base::Delegate<std::optional<std::string>()> readIcons) {
    ArtState& state = State();
    state.readIcons = std::move(readIcons);
    try {
        // Parsing comes before the tables are cleared, so if it throws, the old ones stay in use.
        const base::Json json = base::Json::Parse(text);
        state.icons.clear();
        state.sets.clear();
        state.colors.clear();
        for (const auto& [word, icon] : json["icons"].AsObject()) {
            // An entry consists of an icon name and a colour separated by white space; one with
            // more or fewer parts is ignored.
            const std::vector<std::string> parts = Split(icon.AsString());
            if (parts.size() == 2) state.icons[word] = {parts[0], parts[1]};
        }
        state.names.clear();
        if (json.Has("names"))
            for (const auto& [name, icon] : json["names"].AsObject())
                if (const auto parts = Split(icon.AsString()); parts.size() == 2)
                    state.names[name] = {parts[0], parts[1]};
        for (const auto& [word, icons] : json["sets"].AsObject()) state.sets[word] = Split(icons.AsString());
        state.other = Split(json["other"].AsString());
        for (const base::Json& color : json["colors"].AsArray()) state.colors.push_back(color.AsString());
    } catch (const std::exception& error) {
        base::EngineLog::Error(std::string("The table of icons can't be read: ") + error.what());
    }
    // The keys of copies contain raw picture addresses, so they must not outlive the pictures they
    // belong to.
    state.pictures.clear();
    state.copies.clear();
}

// Considers only the table of words. Whole names, sets and portraits don't count.
bool Art::Knows(std::string_view name) {
    return Find(State(), WordsOf(name)) != nullptr;
}

Sprite Art::Picture(std::string_view name) {
    // Cutting the suffix before the lookup lets both forms share one cached picture.
    if (name.ends_with("_S")) name.remove_suffix(2); // the small form of an icon
    ArtState& state = State();
    if (const auto known = state.pictures.find(name); known != state.pictures.end()) return known->second;
    // Portraits come first, so a name that has one never causes the icon package to be opened.
    if (const auto portrait = DrawPortrait(name)) return state.pictures[std::string(name)] = Add(state, portrait);
    OpenDrawings(state);

    const uint32_t number = Stable(name);
    const std::vector<std::string> words = WordsOf(name);
    Icon icon;
    // Dividing by 7 separates the choice of colour from that of the icon. With ten entries in both
    // lists, the numbers 10 and 20 pick the same icon but the colours 1 and 2.
    icon.color = state.colors.empty() ? std::string("#8A6A4A") : PickOf(state.colors, number / 7);
    // Numbered items of the same kind get different icons: "Relic_12" and "Relic_13".
    const bool isNumbered = !words.empty() && std::isdigit(static_cast<unsigned char>(words.back().front()));
    const Icon* found = Find(state, words);
    // A set is used for numbered names, or if no single word is known. The loop doesn't stop at a
    // match, so the last word with a set decides. The colour stays the one picked by hash.
    for (const std::string& word : words)
        if (const auto set = state.sets.find(word);
            set != state.sets.end() && !set->second.empty() && (isNumbered || !found))
            icon.name = PickOf(set->second, number);
    // A whole name overrides the set, including the colour.
    if (const auto named = state.names.find(name); named != state.names.end()) icon = named->second;
    // The icon of a known word brings its own colour, but only if neither a set nor a whole name
    // has supplied an icon.
    if (icon.name.empty() && found) icon = *found;
    if (icon.name.empty() && !state.other.empty()) icon.name = PickOf(state.other, number);

    const Color color = Theme::Get().Color(icon.color);
    Ref<platform::Picture> picture;
    // An icon name missing from the package leaves the picture null, just like a failed drawing,
    // and both end in a sign.
    if (const auto drawing = state.drawingOf.find(icon.name); drawing != state.drawingOf.end())
        picture = DrawIcon(drawing->second, color);
    if (!picture) picture = DrawSign(name, color);
    const Sprite sprite = Add(state, picture);
    state.pictures.emplace(std::string(name), sprite);
    return sprite;
}

Sprite Art::Fitting(const Sprite& picture, float pixels) {
    int halvings = 0;
    // Halves as long as the result is at least as wide as requested: for 144 and 30 pixels it goes
    // to 72 and 36, so there are two halvings. The limit of 16 also ends the loop if `pixels` is
    // 0.
    for (float width = picture.area.width; width >= pixels * 2 && width > 16; width /= 2) halvings++;
    ArtState& state = State();
    const auto copyOf = [&](int times) {
        return std::tuple(picture.picture.Get(), picture.area.x, picture.area.y, times);
    };
    // Only sprites registered by Add have an entry with 0 halvings; others are returned unchanged.
    // The test uses contains because operator[] would create that entry.
    if (halvings == 0 || !state.copies.contains(copyOf(0))) return picture;
    Sprite& copy = state.copies[copyOf(halvings)];
    // An empty sprite means that this size hasn't been made yet. Each halving works on the
    // previous result, and only the last one goes into the atlas.
    if (!copy) {
        copy = picture;
        for (int i = 0; i < halvings; i++) copy = Sprite(Halved(copy));
        copy = state.copiesAtlas.Add(*copy.picture);
    }
    return copy;
}

} // namespace platform::ui
