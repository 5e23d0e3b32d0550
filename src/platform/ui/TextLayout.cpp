/*
 * Turns a string, with or without markup, into styled runs, breaks these into lines of placed
 * letters and draws them. Read fills the runs and links, and Place measures the runs and builds
 * pieces, each a stretch of one run on one line with a pen position per letter. Cut and Align then
 * change those pieces in place, so Cut belongs before Align, and both need a new Place before they
 * are applied again. Pieces refer to runs by index, so after Read the old pieces are stale until
 * Place has run. Place, Cut and Draw scale sizes by the same shrink factor, which must not change
 * between them.
 */
#include "platform/ui/TextLayout.h"

#include "base/Utf8.h"
#include "platform/draw/Font.h"
#include "platform/ui/Package.h"

#include <charconv>

namespace platform::ui {

namespace {

// Bold selects another font only if the format names none; a named font is used for bold and plain
// runs alike.
const Font& FontOf(const TextFormat& format, bool isBold) {
    if (!format.font.empty()) return Font::Find(format.font);
    return isBold ? Font::DefaultBold() : Font::Default();
}

// The first range also holds the Hangul syllables, so Korean text can break between syllables just
// as Chinese can between characters.
bool IsWide(char32_t letter) {
    return (letter >= 0x2E80 && letter < 0xFB00) || (letter >= 0xFF01 && letter <= 0xFF60);
}

// Lines must not start with these.
bool ClosesText(char32_t letter) {
    static constexpr std::u32string_view closing = U"，。、；：？！）》」』】”’,.;:?!)%]}…";
    return closing.find(letter) != std::u32string_view::npos;
}

// Lines must not end with these.
bool OpensText(char32_t letter) {
    static constexpr std::u32string_view opening = U"（《「『【“‘([{";
    return opening.find(letter) != std::u32string_view::npos;
}

// A picture counts as the letter 0.
bool CanBreakBetween(char32_t before, char32_t after) {
    // No break is allowed before a space, so spaces stay at the end of the line they follow. "a-b"
    // can break after the hyphen, "ab" nowhere.
    const bool isGap = before == 0 || before == ' ' || before == '-' || IsWide(before) || IsWide(after);
    return isGap && after != ' ' && !ClosesText(after) && !OpensText(before);
}

// Takes six digits, or eight with the opacity last: "FF503080" gives the colour FF5030 at 128/255,
// about 0.5. Any other length, a stray character or an overflow gives no colour.
std::optional<Color> ReadColor(std::string_view text) {
    if (!text.empty() && text.front() == '#') text.remove_prefix(1);
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    if (text.size() == 6) return Color::Hex(value);
    if (text.size() == 8) return Color::Hex(value >> 8, static_cast<float>(value & 0xFF) / 255);
    return std::nullopt;
}

// The views point into the text given to ReadTag, so a tag must not outlive it. The length
// includes both brackets.
struct Tag {
    std::string_view name;
    std::string_view value;
    bool isEnd = false;
    size_t length = 0;
};

// "[color=#FF0000]", "[/color]", "<font color='#FF0000'>", "<a href='x'>"
std::optional<Tag> ReadTag(std::string_view text) {
    // The text must not be empty, and its first character must be the opening bracket.
    const char close = text.front() == '[' ? ']' : '>';
    // A bracket that isn't closed within 200 bytes counts as plain text, which also bounds the
    // search when a text has many open brackets.
    const size_t end = text.substr(0, 200).find(close);
    if (end == std::string_view::npos) return std::nullopt;
    Tag tag;
    tag.length = end + 1;
    std::string_view inside = text.substr(1, end - 1);
    if (!inside.empty() && inside.front() == '/') {
        tag.isEnd = true;
        inside.remove_prefix(1);
    }
    // Makes "<br/>" the same as "<br>".
    if (!inside.empty() && inside.back() == '/') inside.remove_suffix(1);
    const size_t stop = inside.find_first_of(" =");
    tag.name = inside.substr(0, stop);
    if (const size_t equals = inside.find('='); equals != std::string_view::npos) {
        tag.value = inside.substr(equals + 1);
        // The attribute becomes the name: in "font color='#FF0000'" the equals sign is at 10, so
        // the 5 characters from 5 on give "color". The end tag still reads "font", which Read
        // allows for.
        if (tag.name == "font") tag.name = inside.substr(5, equals - 5);
        while (!tag.value.empty() && (tag.value.back() == ' ' || tag.value.back() == '"' || tag.value.back() == '\''))
            tag.value.remove_suffix(1);
        while (!tag.value.empty() && (tag.value.front() == '"' || tag.value.front() == '\''))
            tag.value.remove_prefix(1);
    }
    // Any other name makes the bracket plain text, so "[10]" is shown as written. Case counts:
    // "[B]" is no tag.
    static constexpr std::string_view known[] = {"b",   "i", "u",   "s",    "strike", "color", "size",
                                                 "url", "a", "img", "font", "br",     "p"};
    for (const std::string_view one : known)
        if (tag.name == one) return tag;
    return std::nullopt;
}

// A colour or size that can't be read leaves the surrounding one in force. The clamp turns
// "[size=0]" into 1.
void ApplyStyle(TextRun& run, const Tag& tag) {
    if (tag.name == "b")
        run.bold = true;
    else if (tag.name == "i")
        run.italic = true;
    else if (tag.name == "u")
        run.underline = true;
    else if (tag.name == "s" || tag.name == "strike")
        run.strikethrough = true;
    else if (tag.name == "color")
        run.color = ReadColor(tag.value).value_or(run.color);
    else if (tag.name == "size")
        std::from_chars(tag.value.data(), tag.value.data() + tag.value.size(), run.size);
    run.size = std::clamp(run.size, 1.0f, 400.0f);
}

} // namespace

// Scans the text once, collecting letters in `run` and storing it whenever a tag may change the
// style. "Costs [color=#ff5030]12[/color]" gives the runs "Costs " and "12". Without markup there
// is exactly one run, even for an empty text.
void TextLayout::Read(std::string_view text, const TextFormat& format, bool readsMarkup) {
    runs.clear();
    links.clear();
    TextRun plain;
    plain.color = format.color;
    plain.size = format.size;
    plain.bold = format.bold;
    plain.italic = format.italic;
    plain.underline = format.underline;
    plain.strikethrough = format.strikethrough;
    if (!readsMarkup) {
        plain.text = text;
        runs.push_back(std::move(plain));
        return;
    }
    std::vector<std::pair<std::string, TextRun>> open; // tag, and the style outside it
    TextRun run = plain;
    // Keeps the style and empties only the text. Styles saved in `open` are therefore free of
    // text; otherwise an end tag would bring old letters back.
    const auto flush = [&] {
        if (run.text.empty()) return;
        runs.push_back(run);
        run.text.clear();
    };
    for (size_t i = 0; i < text.size();) {
        // A backslash before any other character is an ordinary letter.
        if (text[i] == '\\' && i + 1 < text.size() &&
            (text[i + 1] == '[' || text[i + 1] == '<' || text[i + 1] == '\\')) {
            run.text += text[i + 1];
            i += 2;
            continue;
        }
        const std::optional<Tag> tag = text[i] == '[' || text[i] == '<' ? ReadTag(text.substr(i)) : std::nullopt;
        if (!tag) {
            run.text += text[i++];
            continue;
        }
        i += tag->length;
        if (tag->name == "br") {
            run.text += '\n';
            continue;
        }
        flush();
        const std::string name(tag->name);
        if (tag->isEnd) {
            // Closes the innermost match and everything opened inside it: in "[b]x[i]y[/b]z" the z
            // is neither bold nor italic. An end tag without a match is dropped.
            for (size_t k = open.size(); k > 0; k--)
                if (open[k - 1].first == name ||
                    (name == "font" && (open[k - 1].first == "color" || open[k - 1].first == "size"))) {
                    run = open[k - 1].second;
                    open.resize(k - 1);
                    break;
                }
            continue;
        }
        if (name == "img") {
            std::string_view address = tag->value;
            // The address is either in the tag or between the tags. Without "[/img]" only the tag
            // is dropped, and what follows is read as usual.
            if (address.empty()) {
                const size_t end = text.find("[/img]", i);
                if (end == std::string_view::npos) continue;
                address = text.substr(i, end - i);
                i = end + 6;
            }
            // The copy carries the link along, so a picture inside a link belongs to it.
            TextRun picture = run;
            picture.picture = address;
            runs.push_back(std::move(picture));
            continue;
        }
        open.emplace_back(name, run);
        ApplyStyle(run, *tag);
        if (name != "url" && name != "a") continue;
        std::string_view address = tag->value;
        // "[url]help[/url]" uses its own text as the address. If no bracket follows, the count is
        // huge and substr stops at the end of the text.
        if (address.empty()) address = text.substr(i, text.find('[', i) - i);
        run.link = static_cast<int>(links.size());
        run.underline = true;
        links.emplace_back(address);
    }
    flush();
}

// Lines start at x = 0 and stack down from y = 0; Align moves them later. Without `wraps`, or with
// a width of 0, only newlines break lines.
void TextLayout::Place(const TextFormat& format, float width, bool wraps) {
    struct Letter {
        char32_t letter;
        int run;
        float advance;
    };
    pieces.clear();
    size = {};
    letterCount = 0;
    std::vector<Letter> line;
    float lineWidth = 0;
    float top = 0;
    size_t canBreak = 0; // the line can be broken before this letter

    // Turns the first `count` letters into pieces and leaves the others as the start of the next
    // line.
    const auto endLine = [&](size_t count, bool isWrapped = false) {
        size_t seen = count; // the space at which a line is wrapped takes no room
        while (isWrapped && seen > 1 && line[seen - 1].letter == ' ') seen--;
        float right = 0;
        float ascent = 0;
        float descent = 0;
        // A blank line has no letters to measure, so it takes its height from the field's own
        // font.
        if (line.empty()) {
            const Font& font = FontOf(format, format.bold);
            ascent = font.Ascent(format.size * shrink);
            descent = font.Descent(format.size * shrink);
        }
        for (size_t i = 0; i < std::max<size_t>(count, 1) && i < line.size(); i++) {
            const TextRun& run = runs[static_cast<size_t>(line[i].run)];
            const Font& font = FontOf(format, run.bold);
            ascent = std::max(ascent, font.Ascent(run.size * shrink));
            descent = std::max(descent, font.Descent(run.size * shrink));
        }
        // The tallest letter sets the baseline for the whole line, so that small and large runs
        // stand on the same one.
        const float base = top + ascent;
        float x = 0;
        for (size_t i = 0; i < count; i++) {
            if (i == 0 || line[i].run != line[i - 1].run)
                pieces.push_back({line[i].run, {}, {x, top, 0, ascent + descent}, base});
            Piece& piece = pieces.back();
            piece.letters.push_back({line[i].letter, {x, base}});
            x += line[i].advance;
            // Spaces past `seen` still get a pen position but don't widen the piece or the line.
            if (i >= seen) continue;
            right = x;
            piece.place.width = x - piece.place.x;
        }
        // The gap goes into `top` only, so none follows the last line: two lines of 30 with a gap
        // of 6 are 66 high.
        size = {std::max(size.x, right), top + ascent + descent};
        top = size.y + format.lineGap * shrink;
        line.erase(line.begin(), line.begin() + static_cast<ptrdiff_t>(count));
        while (!line.empty() && line.front().letter == ' ') line.erase(line.begin());
        lineWidth = 0;
        for (const Letter& one : line) lineWidth += one.advance;
        canBreak = 0;
    };

    // Where to wrap the line. A Chinese paragraph doesn't end with a line of a single letter: the letter, word or
    // number before it goes there too.
    const auto wrapAt = [&](std::string_view rest, bool isLastRun) {
        // A word without a break is cut before its last letter. The caller passes at least two
        // letters, so one or more stay and the loop moves on.
        const size_t at = canBreak > 0 ? canBreak : line.size() - 1;
        const size_t end = rest.find('\n');
        // A paragraph that may continue in the next run can't be judged here, so it gets the
        // normal break.
        if (at < 3 || (end == rest.npos && !isLastRun)) return at;
        rest = rest.substr(0, end);
        while (!rest.empty())
            if (!ClosesText(base::TakeLetter(rest))) return at;
        for (size_t i = at + 1; i < line.size(); i++)
            if (!ClosesText(line[i].letter)) return at;
        // With 五 overflowing in 一二三四五 and only 。 to come, `at` is 4 and `earlier` becomes 3, so
        // the next line is 四五。 instead of 五。
        if (line[at].letter < 0x3040 || !IsWide(line[at].letter)) return at;
        size_t earlier = at - 1;
        while (earlier > 0 && !CanBreakBetween(line[earlier - 1].letter, line[earlier].letter)) earlier--;
        return earlier > 1 ? earlier : at;
    };

    for (size_t i = 0; i < runs.size(); i++) {
        const TextRun& run = runs[i];
        const int index = static_cast<int>(i);
        const float letterSize = run.size * shrink;
        std::string_view text = run.text;
        if (!run.picture.empty()) {
            // A picture is a square of 1.25 times the letter size, 35 for a size of 28. It doesn't
            // add to the line's height, which comes from the font.
            const float side = letterSize * 1.25f;
            if (wraps && width > 0 && lineWidth + side > width && !line.empty()) endLine(line.size(), true);
            line.push_back({0, index, side});
            lineWidth += side;
            letterCount++;
            continue;
        }
        const Font& font = FontOf(format, run.bold);
        while (!text.empty()) {
            const char32_t letter = base::TakeLetter(text);
            if (letter == '\r') continue;
            if (letter == '\n') {
                endLine(line.size());
                continue;
            }
            letterCount++;
            const float advance = font.Advance(letter, letterSize);
            // The letter before may belong to another run, so a tag in the middle of a word
            // doesn't make a break.
            if (!line.empty() && CanBreakBetween(line.back().letter, letter)) canBreak = line.size();
            line.push_back({letter, index, advance});
            lineWidth += advance;
            // Half a unit of slack absorbs rounding in the summed widths. A space may hang over
            // the edge, and a single letter wider than the field stays alone on its line.
            if (wraps && width > 0 && lineWidth > width + 0.5f && line.size() > 1 && letter != ' ')
                endLine(wrapAt(text, i + 1 == runs.size()), true);
        }
    }
    // Runs for an empty text too, which gives it the height of one line.
    endLine(line.size());
}

// Meant for a single line that starts at x = 0. With a width of 100, dots of 10 and six letters of
// 20, two letters go, the dots stand at 80 and the size becomes 90.
void TextLayout::Cut(const TextFormat& format, float width) {
    constexpr char32_t Dots = U'…';
    if (pieces.empty() || size.x <= width + 0.5f) return;
    const float dotsWidth = FontOf(format, format.bold).Advance(Dots, format.size * shrink);
    while (pieces.size() > 1 && pieces.back().place.x + dotsWidth > width) pieces.pop_back();
    // The first piece is kept even if it doesn't fit, so there is one to hold the dots.
    Piece& last = pieces.back();
    Vector2 end{last.place.Right(), last.baseLine};
    while (!last.letters.empty() && end.x + dotsWidth > width) {
        end = last.letters.back().pen;
        last.letters.pop_back();
    }
    last.letters.push_back({Dots, end});
    size.x = end.x + dotsWidth;
    last.place.width = size.x - last.place.x;
}

void TextLayout::Align(const TextFormat& format, Vector2 box) {
    // Text of 40 in a box of 100 moves down 30 for the middle and 60 for the bottom. Text larger
    // than the box gets a negative offset.
    const float down =
        format.valign == TextVAlign::Top ? 0 : (box.y - size.y) * (format.valign == TextVAlign::Middle ? 0.5f : 1.0f);
    for (size_t first = 0; first < pieces.size();) {
        // Lines aren't stored; neighbouring pieces form one if their baselines are equal. The
        // exact comparison works because Place gives all pieces of a line the same value.
        size_t end = first;
        while (end < pieces.size() && pieces[end].baseLine == pieces[first].baseLine) end++;
        const float width = pieces[end - 1].place.Right();
        const float right =
            format.align == TextAlign::Left ? 0 : (box.x - width) * (format.align == TextAlign::Center ? 0.5f : 1.0f);
        for (; first < end; first++) {
            Piece& piece = pieces[first];
            piece.place.x += right;
            piece.place.y += down;
            piece.baseLine += down;
            for (PlacedLetter& letter : piece.letters) letter.pen += {right, down};
        }
    }
}

// A negative `letters` draws everything. With 5, pieces of 3 and 4 letters draw 3 and 2, and the
// next piece ends the loop.
void TextLayout::Draw(Canvas& canvas, const TextFormat& format, int letters) const {
    for (const Piece& piece : pieces) {
        if (letters == 0) return;
        const TextRun& run = runs[static_cast<size_t>(piece.run)];
        if (!run.picture.empty()) {
            if (const PackageItem* item = Package::FindByUrl(run.picture))
                canvas.Image(Package::PictureOf(*item),
                             {piece.place.x, piece.place.y, piece.place.width, piece.place.width});
            // Takes one off a positive count and leaves -1 alone. A picture that isn't found
            // counts too, so the typing pace doesn't depend on it.
            letters -= letters > 0;
            continue;
        }
        const size_t count =
            letters < 0 ? piece.letters.size() : std::min(piece.letters.size(), static_cast<size_t>(letters));
        letters -= letters > 0 ? static_cast<int>(count) : 0;
        const TextStyle style{&FontOf(format, run.bold), run.size * shrink, run.color,          format.outline,
                              format.outlineColor,       format.shadow,     format.shadowColor, run.italic};
        canvas.Text(std::span(piece.letters.data(), count), style);
        const float thick = std::max(1.0f, run.size * shrink / 14);
        // In a partly shown piece the lines end where the first hidden letter would start, so they
        // grow along with the text.
        const float right = count < piece.letters.size() ? piece.letters[count].pen.x : piece.place.Right();
        const Rect line{piece.place.x, piece.baseLine + thick, right - piece.place.x, thick};
        if (run.underline) canvas.Fill(line, run.color);
        if (run.strikethrough)
            canvas.Fill({line.x, piece.baseLine - run.size * shrink * 0.3f, line.width, thick}, run.color);
    }
}

} // namespace platform::ui
