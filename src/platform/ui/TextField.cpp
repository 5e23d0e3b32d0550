/*
 * Turns text with placeholders and markup into a laid out, drawable label, and builds links and an
 * editable input on it. Setters end in Changed, which marks the layout as stale, and Layout
 * rebuilds it when it is next needed. With automatic size, FitSize measures the text first and the
 * alignment follows in the new size. In the input, typing and deletion meet in Replace, which is
 * where Changed is raised. Caret, selection and composition count letters, not bytes; OffsetOf
 * converts them and CaretPlaces gives their positions.
 */
#include "platform/ui/TextField.h"

#include "base/EngineLog.h"
#include "base/Utf8.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/Font.h"
#include "platform/ui/Component.h"
#include "platform/ui/Gears.h"
#include "platform/ui/Root.h"
#include "platform/ui/Skin.h"
#include "platform/ui/TextLayout.h"

#include <regex>

namespace platform::ui {

// Puts a backslash before characters that could begin markup and before backslashes themselves:
// a<b becomes a\<b.
std::string EscapeMarkup(std::string_view text) {
    std::string safe;
    for (const char c : text) {
        if (c == '[' || c == '<' || c == '\\') safe += '\\';
        safe += c;
    }
    return safe;
}

TextField::TextField() : layout_(std::make_unique<TextLayout>()) {}
TextField::~TextField() = default;

// Marks the text as a template, so ParsedText fills in placeholders even before a variable is set.
void TextField::SetTemplate(std::string_view text) {
    text_ = text;
    isTemplate_ = true;
    Changed();
}

void TextField::SetText(std::string_view text) {
    if (text_ == text) return;
    text_ = text;
    isTemplate_ = false;
    if (HasGears()) Gears().Remember(GearKind::Text);
    Changed();
}

// Each placeholder is replaced once; braces inside a value are kept.
std::string TextField::ParsedText() const {
    if (vars_.empty() && !isTemplate_) return text_;
    std::string filled;
    for (size_t i = 0; i < text_.size();) {
        const size_t open = text_.find('{', i);
        const size_t close = open == std::string::npos ? open : text_.find('}', open);
        // An opening brace that is never closed is kept as ordinary text, with all that follows.
        if (close == std::string::npos) {
            filled.append(text_, i);
            break;
        }
        filled.append(text_, i, open - i);
        std::string_view name(text_.data() + open + 1, close - open - 1);
        std::string_view usual;
        // The part after the equals sign stands in if the variable is missing: {count=0} gives 0
        // without a value and 3 if count is 3. Without such a part the placeholder vanishes.
        if (const size_t equals = name.find('='); equals != std::string_view::npos) {
            usual = name.substr(equals + 1);
            name = name.substr(0, equals);
        }
        auto value = vars_.find(name);
        const auto isSame = [&](const auto& one) {
            return std::equal(one.first.begin(), one.first.end(), name.begin(), name.end(), [](char a, char b) {
                return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
            });
        };
        // The exact name wins; upper and lower case are ignored only if it isn't found.
        if (value == vars_.end()) value = std::find_if(vars_.begin(), vars_.end(), isSame);
        filled += value != vars_.end() ? std::string_view(value->second) : usual;
        i = close + 1;
    }
    return filled;
}

// Only stores the value, so that several can be set in a row; FlushVars then updates the layout
// once.
TextField& TextField::SetVarText(std::string_view name, std::string value) {
    if (name.empty()) return *this;
    vars_.insert_or_assign(std::string(name), std::move(value));
    return *this;
}

void TextField::FlushVars() {
    Changed();
}

void TextField::SetFormat(TextFormat format) {
    if (format_ == format) return;
    format_ = std::move(format);
    Changed();
}

void TextField::SetFontSize(float size) {
    format_.size = size;
    Changed();
}

void TextField::SetColor(platform::Color color) {
    if (format_.color == color) return;
    format_.color = color;
    if (HasGears()) Gears().Remember(GearKind::Color);
    Changed();
}

void TextField::SetAlign(TextAlign align) {
    format_.align = align;
    Changed();
}

void TextField::SetVAlign(TextVAlign align) {
    format_.valign = align;
    Changed();
}

void TextField::SetStrikethrough(bool isStruck) {
    format_.strikethrough = isStruck;
    Changed();
}

void TextField::SetMarkup(bool reads) {
    readsMarkup_ = reads;
    Changed();
}

void TextField::SetAutoSize(TextAutoSize autoSize) {
    autoSize_ = autoSize;
    Changed();
}

void TextField::SetSingleLine(bool isSingleLine) {
    isSingleLine_ = isSingleLine;
    Changed();
}

void TextField::SetCutsLine(bool cutsLine) {
    cutsLine_ = cutsLine;
    Changed();
}

void TextField::SetMaxWidth(float width) {
    maxWidth_ = width;
    Changed();
}

// The layout must be marked as stale before FitSize, which would otherwise measure the old text.
// The parent is told afterwards, as the size may have changed.
void TextField::Changed() {
    isLaidOut_ = false;
    if (autoSize_ == TextAutoSize::Both || autoSize_ == TextAutoSize::Height) FitSize();
    if (Component* parent = Parent()) parent->InvalidateFlow();
    Redraw();
}

void TextField::FitSize() {
    // OnSizeSet calls this method too, so setting the size below could lead back here.
    if (isFitting_) return;
    isFitting_ = true;
    const Vector2 size = Layout().size;
    // Rounds the width up to whole units, so the field isn't narrower than its text.
    SetSizeQuietly(autoSize_ == TextAutoSize::Both ? Vector2{std::ceil(size.x), size.y} : Vector2{Width(), size.y});
    // The measuring pass left out the alignment; the next call of Layout does it in the final
    // size.
    isLaidOut_ = false;
    isFitting_ = false;
}

void TextField::OnSizeSet(Vector2) {
    isLaidOut_ = false;
    // Another width can wrap the text into a different number of lines, so the height is measured
    // again.
    if (autoSize_ == TextAutoSize::Height) FitSize();
}

// Returns the cached layout or rebuilds it in a fixed order: read the runs, place them, cut,
// shrink, align. Alignment comes last because it needs the final extent of the text.
TextLayout& TextField::Layout() const {
    if (isLaidOut_) return *layout_;
    isLaidOut_ = true;
    TextLayout& layout = *layout_;
    layout.shrink = 1;
    layout.Read(ShownText(), format_, ReadsMarkup());
    // A field that sizes itself both ways has no width of its own yet, so only the maximum can
    // wrap it; 0 means no wrapping.
    const float width = autoSize_ == TextAutoSize::Both ? maxWidth_ : Width();
    const bool wraps = Wraps() && width > 0;
    layout.Place(format_, width, wraps);
    if (cutsLine_ && autoSize_ != TextAutoSize::Both) layout.Cut(format_, Width());
    // Reduces the font size down to the smallest readable one. Each step uses the remaining excess.
    for (int i = 0; i < 8 && Shrinks() && layout.shrink > 0.45f; i++) {
        const float tooWide = layout.size.x / std::max(1.0f, Width());
        const float tooHigh = layout.size.y / std::max(1.0f, Height());
        // Smaller letters make wrapped text lower and also put more on each line, hence the root:
        // twice too high shrinks to about 0.71. A single line of 300 in a width of 200 shrinks to
        // 0.67.
        const float over = std::max(tooWide, wraps ? std::sqrt(tooHigh) : tooHigh);
        if (over <= 1.001f) break;
        // Each step reduces the size by about 3% at least, so the few steps aren't spent on tiny
        // corrections.
        layout.shrink = std::max(0.45f, layout.shrink / std::max(over, 1.03f));
        layout.Place(format_, width, wraps);
    }
    if (!isFitting_) layout.Align(format_, Size());
    return layout;
}

float TextField::TextWidth() const {
    return Layout().size.x;
}

float TextField::TextHeight() const {
    return Layout().size.y;
}

void TextField::SetShownLetters(int count) {
    // The layout stays valid, since this count is only passed on when drawing.
    shownLetters_ = count;
    Redraw();
}

int TextField::LetterCount() const {
    return Layout().letterCount;
}

void TextField::Draw(Canvas& canvas) {
    Layout().Draw(canvas, format_, shownLetters_);
}

// A text only takes touches if it has listeners for them, so elements behind a label stay reachable.
bool TextField::IsHitInside(Vector2 local) const {
    const bool isHeard = HasListener(EventType::Click) || HasListener(EventType::TouchBegin) || IsDraggable();
    return isHeard && Element::IsHitInside(local);
}

// The result points into the layout, so use it before the text changes. Places are grown by 6
// units to make narrow links easier to hit.
const std::string* RichTextField::LinkAt(Vector2 point) const {
    const TextLayout& layout = Layout();
    for (const TextLayout::Piece& piece : layout.pieces) {
        const int link = layout.runs[static_cast<size_t>(piece.run)].link;
        if (link >= 0 && piece.place.Grown(6).Contains(point)) return &layout.links[static_cast<size_t>(link)];
    }
    return nullptr;
}

bool RichTextField::IsTouchOnLink() const {
    const Root& root = Root::Inst();
    if (root.TouchTarget() != this) return false;
    return LinkAt(RootToLocal(root.LastPoint())) != nullptr;
}

bool RichTextField::IsHitInside(Vector2 local) const {
    // A link takes touches even if nobody listens to the field itself.
    return TextField::IsHitInside(local) || LinkAt(local);
}

void RichTextField::Clicked(EventContext& context) {
    if (const std::string* link = LinkAt(RootToLocal(context.position))) Raise(EventType::ClickLink, Value(*link));
}

namespace {

constexpr float CaretWidth = 2.5f;

// Gives the byte where a letter begins: in "aéb" letter 2 is at byte 3, since é takes two. Numbers
// past the end give the text's size.
size_t OffsetOf(std::string_view text, int letter) {
    std::string_view rest = text;
    for (int i = 0; i < letter && !rest.empty(); i++) base::TakeLetter(rest);
    return text.size() - rest.size();
}

int CountLetters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); count++) base::TakeLetter(text);
    return count;
}

} // namespace

// Filters the text like typed input and puts the caret at its end. The length limit applies in
// Type, not here.
void TextInput::SetText(std::string_view text) {
    TextField::SetText(Allowed(text));
    SetCaret(CountLetters(text_));
}

void TextInput::SetPrompt(std::string text) {
    prompt_ = std::move(text);
    Redraw();
}

void TextInput::SetRestrict(std::string pattern) {
    try {
        // Compiled only as a test. If it throws, the pattern hasn't been moved yet, so the message
        // can still show it, and the earlier restriction stays.
        const std::regex test(pattern);
        restrict_ = std::move(pattern);
    } catch (const std::regex_error&) {
        base::EngineLog::Error("The pattern " + pattern + " of the text input " + Name() + " can't be read.");
    }
}

void TextInput::SetMultiline(bool isMultiline) {
    isMultiline_ = isMultiline;
    Changed();
}

void TextInput::RequestFocus() {
    Root::Inst().SetFocus(this);
}

bool TextInput::HasFocus() const {
    return Root::Inst().Focus() == this;
}

void TextInput::SetMaxLength(int length, int (*widthOf)(char32_t letter)) {
    maxLength_ = length;
    widthOf_ = widthOf;
}

void TextInput::SetCaret(int letter, bool selects) {
    caret_ = std::clamp(letter, 0, CountLetters(text_)); // LetterCount leaves out line ends
    // The anchor is the selection's fixed end. Without selecting it follows the caret, which
    // leaves the selection empty.
    if (!selects) anchor_ = caret_;
    Redraw();
}

void TextInput::SelectAll() {
    // The first call sets the anchor to the start; the second moves only the caret.
    SetCaret(0);
    SetCaret(CountLetters(text_), true);
}

std::string TextInput::SelectedText() const {
    const size_t from = OffsetOf(text_, std::min(caret_, anchor_));
    return text_.substr(from, OffsetOf(text_, std::max(caret_, anchor_)) - from);
}

// Tests each letter by itself, so the pattern must describe a single one: [0-9] turns "a1b2" into
// "12". Line breaks are dropped unless the input is multiline.
std::string TextInput::Allowed(std::string_view text) const {
    if (restrict_.empty() && isMultiline_) return std::string(text);
    const std::regex pattern(restrict_.empty() ? "[^]" : restrict_);
    std::string allowed;
    while (!text.empty()) {
        const std::string_view before = text;
        const char32_t letter = base::TakeLetter(text);
        const std::string one(before.substr(0, before.size() - text.size()));
        if ((letter == '\n' || letter == '\r') && !isMultiline_) continue;
        if (restrict_.empty() || std::regex_match(one, pattern)) allowed += one;
    }
    return allowed;
}

// Takes text that is already filtered and so calls the base method. The caret is set before the
// event, so listeners see both in their new state. If the text is the same, only the caret moves.
void TextInput::Replace(std::string text, int caret) {
    if (text == text_) return SetCaret(caret);
    TextField::SetText(text);
    SetCaret(caret);
    Raise(EventType::Changed);
}

// Measures by the function given to SetMaxLength, or counts 1 for each letter.
int TextInput::WidthOf(std::string_view text) const {
    if (!widthOf_) return CountLetters(text);
    int width = 0;
    while (!text.empty()) width += widthOf_(base::TakeLetter(text));
    return width;
}

// Replaces the selection, or inserts at the caret if there is none, and keeps as much of the new
// text as fits.
void TextInput::Type(std::string_view typed) {
    std::string text = text_;
    const int from = std::min(caret_, anchor_);
    const size_t offset = OffsetOf(text, from);
    text.erase(offset, OffsetOf(text, std::max(caret_, anchor_)) - offset);
    std::string added = Allowed(typed);
    if (maxLength_ > 0) {
        // The selection is already gone here, so its room can be used again. With a limit of 5 and
        // "abcd", typing "xyz" leaves room for 1: y brings it to -1, and "yz" is cut off.
        int room = maxLength_ - WidthOf(text);
        std::string_view rest = added;
        while (!rest.empty()) {
            const std::string_view letter = rest;
            base::TakeLetter(rest);
            room -= WidthOf(letter.substr(0, letter.size() - rest.size()));
            if (room >= 0) continue;
            added.resize(added.size() - letter.size());
            break;
        }
    }
    text.insert(offset, added);
    Replace(std::move(text), from + CountLetters(added));
}

void TextInput::Erase(int from, int to) {
    // Backspace at the start asks for -1 and Delete at the end for one letter too many; both do
    // nothing.
    if (from < 0 || to > CountLetters(text_)) return;
    std::string text = text_;
    const size_t offset = OffsetOf(text, from);
    text.erase(offset, OffsetOf(text, to) - offset);
    Replace(std::move(text), from);
}

void TextInput::PressKey(Key key, bool isShift) {
    const int count = CountLetters(text_);
    const bool isDeletion = key == Key::Backspace || key == Key::Delete;
    // With a selection, both keys delete just that and not a neighbouring letter.
    if (isDeletion && caret_ != anchor_) return Erase(std::min(caret_, anchor_), std::max(caret_, anchor_));
    switch (key) {
    case Key::Backspace: return Erase(caret_ - 1, caret_);
    case Key::Delete: return Erase(caret_, caret_ + 1);
    case Key::Left: return SetCaret(caret_ - 1, isShift);
    case Key::Right: return SetCaret(caret_ + 1, isShift);
    case Key::Home: return SetCaret(0, isShift);
    case Key::End: return SetCaret(count, isShift);
    case Key::Return:
        if (isMultiline_) return Type("\n");
        return Raise(EventType::Submit);
    default: return;
    }
}

void TextInput::Compose(const Composition& composition) {
    if (composition == composed_) return;
    // Must come before the composition is stored: Type lays out the text again and would include
    // it.
    if (!composition.text.empty() && caret_ != anchor_) Type({}); // it takes the selection's place
    composed_ = composition;
    Changed();
}

// The composition is only shown, at the caret; text_ doesn't contain it until it is typed.
std::string TextInput::ShownText() const {
    std::string shown = text_;
    if (!composed_.text.empty()) shown.insert(OffsetOf(text_, caret_), composed_.text);
    return shown;
}

void TextInput::SetSkin(std::shared_ptr<const Skin> skin) {
    skin_ = std::move(skin);
    Redraw();
}

// Returns a place before the first letter and one after each letter of the shown text, line breaks
// included, so "ab\nc" has five. Callers use letter numbers as indexes into it.
std::vector<Vector2> TextInput::CaretPlaces() const {
    struct LetterEnd {
        Vector2 at;
        float lineHeight;
    };
    const float height = FontSize() * 1.2f;
    const std::vector<TextLayout::Piece>& pieces = Layout().pieces;
    const float empty =
        Format().align == TextAlign::Left ? 0 : Width() * (Format().align == TextAlign::Center ? 0.5f : 1);
    // Entry n is the place after n laid out letters. Without pieces, the first entry follows from
    // the alignment, so an empty field has a caret too.
    std::vector<LetterEnd> ends{{{pieces.empty() ? empty : pieces.front().place.x,
                                  Format().valign == TextVAlign::Top ? 0 : (Height() - height) / 2},
                                 height}}; // before the first letter
    for (const TextLayout::Piece& piece : pieces)
        for (size_t i = 0; i < piece.letters.size(); i++)
            ends.push_back(
                {{i + 1 < piece.letters.size() ? piece.letters[i + 1].pen.x : piece.place.Right(), piece.place.y},
                 piece.place.height});

    std::vector<Vector2> places{ends.front().at};
    size_t letters = 0;
    int newLines = 0; // since the last letter
    const std::string shown = ShownText();
    for (std::string_view rest = shown; !rest.empty();) {
        const char32_t letter = base::TakeLetter(rest);
        if (letter == '\n') {
            newLines++;
        } else if (letter != '\r') {
            newLines = 0;
            letters++;
        }
        // Line breaks aren't counted as laid out letters, so they go down from the last letter's
        // line. The limit keeps the index valid if the layout has fewer letters than the text.
        const LetterEnd& end = ends[std::min(letters, ends.size() - 1)];
        const float down = static_cast<float>(newLines) * (end.lineHeight + Format().lineGap);
        places.push_back(newLines > 0 ? Vector2{0, end.at.y + down} : end.at);
    }
    return places;
}

void TextInput::PointAt(Vector2 point, bool selects) {
    // Takes out the scrolling and half a line's height, because places are at the upper edge of a
    // line while a touch aims at its middle.
    const Vector2 local = RootToLocal(point) - scrolled_ - Vector2{0, FontSize() * 0.6f};
    const std::vector<Vector2> places = CaretPlaces();
    // The nearest line comes first, then the nearest place in it.
    const auto distance = [&](const Vector2& place) {
        return std::pair(std::abs(place.y - local.y), std::abs(place.x - local.x));
    };
    const auto nearest = std::ranges::min_element(places, {}, distance);
    SetCaret(static_cast<int>(nearest - places.begin()), selects);
}

// Scrolls no further than needed to show the caret and returns whether the text is larger than the
// field, in which case Draw clips it.
bool TextInput::ScrollToCaret() {
    const TextLayout& layout = Layout();
    const Vector2 from = layout.pieces.empty() ? Vector2() : layout.pieces.front().place.Corner();
    // Leaves room for the caret behind the last letter.
    const Vector2 size = layout.size + Vector2{CaretWidth, 0};
    const Vector2 caret = CaretPlaces()[static_cast<size_t>(ShownCaret())];
    const auto along = [](float scrolled, float from, float size, float view, float caret, float caretSize) {
        if (size <= view) return 0.0f;
        // First keeps the text's ends from coming inside the view: a size of 300 in a view of 200
        // allows -100 to 0.
        scrolled = std::clamp(scrolled, view - from - size, -from);
        // Then brings the caret into view: at 250 and 2.5 wide it needs -52.5 or less. The inner
        // maximum keeps the bounds in order if the caret is larger than the view.
        return std::clamp(scrolled, -caret, std::max(-caret, view - caret - caretSize));
    };
    if (isMultiline_)
        scrolled_ = {0, along(scrolled_.y, from.y, size.y, Height(), caret.y, FontSize() * 1.2f)};
    else
        scrolled_ = {along(scrolled_.x, from.x, size.x, Width(), caret.x, CaretWidth), 0};
    return isMultiline_ ? size.y > Height() : size.x > Width();
}

Rect TextInput::CaretPlace() {
    // Updates scrolled_, which the next line adds.
    ScrollToCaret();
    const Vector2 corner = CaretPlaces()[static_cast<size_t>(ShownCaret())] + scrolled_;
    return Rect::Of(corner, {CaretWidth, FontSize() * 1.2f});
}

void TextInput::Draw(Canvas& canvas) {
    // Lines that begin at the upper edge need room there; a single line is in the middle.
    const float above = isMultiline_ ? 12 : 0;
    // Drawn before the clip, since the skin reaches 16 units beyond both sides of the field.
    if (skin_) skin_->Draw(canvas, {-16, -above, Width() + 32, Height() + above * 2});
    const Canvas::Scope scope(canvas);
    if (ScrollToCaret()) {
        const float beside =
            isMultiline_ ? 0 : Height(); // room for accents, and for a caret that is higher than the field
        canvas.Clip({0, -beside, Width(), Height() + beside * 2});
        canvas.Move(scrolled_);
    }
    const float height = FontSize() * 1.2f;
    const std::vector<Vector2> places = HasFocus() ? CaretPlaces() : std::vector<Vector2>();
    // Marks letters one by one between neighbouring places. A letter whose two places are on
    // different lines is left out, as at a line break.
    const auto mark = [&](int first, int end, float top, float thickness, float opacity) {
        for (int i = first; i < end && !places.empty(); i++) {
            const Vector2 from = places[static_cast<size_t>(i)];
            const Vector2 to = places[static_cast<size_t>(i) + 1];
            if (from.y == to.y)
                canvas.Fill({from.x, from.y + top, to.x - from.x, thickness}, Format().color.WithOpacity(opacity));
        }
    };
    mark(std::min(caret_, anchor_), std::max(caret_, anchor_), 0, height, 0.3f);
    if (!composed_.text.empty()) {
        mark(caret_ + composed_.from, ShownCaret(), 0, height, 0.3f);
        // Underlines the whole composition, while the line above shades it only from its own start
        // to the caret.
        mark(caret_, caret_ + CountLetters(composed_.text), height, 2.5f, 1);
    }
    if (text_.empty() && composed_.text.empty() && !prompt_.empty()) {
        // The prompt has its own layout, so the field's cached one still describes the real, empty
        // text.
        TextLayout prompt;
        TextFormat format = Format();
        format.color = format.color.WithOpacity(0.5f);
        prompt.Read(prompt_, format, true);
        prompt.Place(format, Width(), isMultiline_);
        prompt.Align(format, Size());
        prompt.Draw(canvas, format, -1);
    } else {
        Layout().Draw(canvas, Format(), -1);
    }
    if (places.empty()) return;
    // Asked for also while the caret is hidden, as otherwise no later frame might show it again.
    // It is visible at time 0.3, hidden at 0.7 and visible at 1.2.
    Root::Inst().KeepMoving(); // the caret blinks
    if (static_cast<int>(Root::Inst().Time() * 2) % 2 == 1) return;
    const Vector2 at = places[static_cast<size_t>(ShownCaret())];
    canvas.Fill({at.x, at.y, CaretWidth, height}, Format().color);
}

} // namespace platform::ui
