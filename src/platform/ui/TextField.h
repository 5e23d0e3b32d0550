// Text elements: plain, rich, and editable.
//
//   title->SetText("Hall");
//   level->SetVar("lv", 12).SetVar("max", 60).FlushVars();     fills "Lv. {lv}/{max}", unset ones keep their value
//   rich->SetText("Costs [color=#ff5030]12[/color] [img]ui://General/Coin[/img], see [url=help]the rules[/url]");
//
// Values are inserted literally: player text is never read as a template, nor as markup after EscapeMarkup. An
// auto-sized field's size is up to date right after the text is set.
#pragma once

#include "base/Text.h"
#include "platform/input/Input.h"
#include "platform/ui/Element.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace platform::ui {

struct Skin;
struct TextLayout;

enum class TextAlign : uint8_t { Left, Center, Right };
enum class TextVAlign : uint8_t { Top, Middle, Bottom };
enum class TextAutoSize : uint8_t {
    None,   // the field keeps its size, and longer text overflows
    Both,   // as large as the text, up to the maximum width if set
    Height, // grows downwards
    Shrink, // the font shrinks until the text fits
};

struct TextFormat {
    std::string font;
    float size = 28;
    platform::Color color;
    TextAlign align = TextAlign::Left;
    TextVAlign valign = TextVAlign::Top;
    float lineGap = 6;
    bool bold = false;
    bool italic = false;
    bool underline = false;
    bool strikethrough = false;
    float outline = 0;
    platform::Color outlineColor = platform::Color::Black();
    Vector2 shadow;
    platform::Color shadowColor = platform::Color::Hex(0x000000, 0.5f);
    bool operator==(const TextFormat&) const = default;
};

std::string EscapeMarkup(std::string_view text);

class TextField : public Element {
public:
    TextField();
    ~TextField() override;
    ElementKind Kind() const override { return ElementKind::Text; }

    std::string Text() const override { return text_; }
    void SetText(std::string_view text) override;
    // The text with variables filled in, but with its markup.
    std::string ParsedText() const;

    // Sets a named placeholder: "{lv}", or "{lv=1}" with a default.
    template <class T>
    TextField& SetVar(std::string_view name, const T& value) {
        return SetVarText(name, base::TextOf(value));
    }
    TextField& SetVarText(std::string_view name, std::string value);
    void FlushVars();

    const TextFormat& Format() const { return format_; }
    void SetFormat(TextFormat format);
    float FontSize() const { return format_.size; }
    void SetFontSize(float size);
    std::optional<platform::Color> Color() const override { return format_.color; }
    void SetColor(platform::Color color) override;
    TextAlign Align() const { return format_.align; }
    void SetAlign(TextAlign align);
    void SetVAlign(TextVAlign align);
    void SetStrikethrough(bool isStruck);

    void SetAutoSize(TextAutoSize autoSize);
    void SetSingleLine(bool isSingleLine);
    // A single line that keeps its font size and is truncated with an ellipsis if it doesn't fit.
    void SetCutsLine(bool cutsLine);
    // Sets the text as a template: placeholders without a value show their default.
    void SetTemplate(std::string_view text);
    // Enables markup, for values that carry colours.
    void SetMarkup(bool reads);
    void SetMaxWidth(float width);
    float TextWidth() const;
    float TextHeight() const;

    // Shows only the first letters, for typing effects; -1 shows all.
    void SetShownLetters(int count);
    int LetterCount() const;

    void Draw(Canvas& canvas) override;

protected:
    void OnSizeSet(Vector2 before) override;
    bool IsHitInside(Vector2 local) const override;
    virtual bool ReadsMarkup() const { return readsMarkup_; }
    virtual std::string ShownText() const { return ParsedText(); }
    virtual bool Wraps() const { return !isSingleLine_ && !cutsLine_; }
    virtual bool Shrinks() const { return autoSize_ == TextAutoSize::Shrink && !cutsLine_; }
    TextLayout& Layout() const;
    void Changed();

    TextFormat format_;
    std::string text_;

private:
    void FitSize();

    std::map<std::string, std::string, std::less<>> vars_;
    mutable std::unique_ptr<TextLayout> layout_;
    TextAutoSize autoSize_ = TextAutoSize::None;
    float maxWidth_ = 0;
    int shownLetters_ = -1;
    bool isSingleLine_ = false;
    bool cutsLine_ = false;
    bool readsMarkup_ = false;
    bool isTemplate_ = false;
    mutable bool isLaidOut_ = false;
    bool isFitting_ = false;
};

// Text with markup: [b], [i], [u], [s], [color=#RRGGBB], [size=n], [url=link], [img]address[/img], and the same in < >.
// A tap on a link raises ClickLink with its text.
class RichTextField : public TextField {
public:
    ElementKind Kind() const override { return ElementKind::RichText; }
    // Returns the link at a point of the field, or null.
    const std::string* LinkAt(Vector2 point) const;
    // Whether the current touch is on a link of this field.
    bool IsTouchOnLink() const;

protected:
    bool ReadsMarkup() const override { return true; }
    bool IsHitInside(Vector2 local) const override;

private:
    friend class Root;
    void Clicked(EventContext& context);
};

// Raises Changed only for typed or pasted text. Text that is longer than the field scrolls with the caret.
class TextInput : public TextField {
public:
    ElementKind Kind() const override { return ElementKind::TextInput; }

    void SetText(std::string_view text) override;
    void Clear() { SetText({}); }
    const std::string& Prompt() const { return prompt_; }
    void SetPrompt(std::string text);
    // In letters, or in what `widthOf` gives for each; 0: unlimited. Typed letters that don't fit are dropped.
    void SetMaxLength(int length, int (*widthOf)(char32_t letter) = nullptr);
    // A regular expression for a single letter, such as "[0-9]"; an invalid one is logged and ignored.
    void SetRestrict(std::string pattern);
    void SetMultiline(bool isMultiline);
    // The box around the text, slightly larger than the element.
    void SetSkin(std::shared_ptr<const Skin> skin);

    void RequestFocus();
    bool HasFocus() const;
    int Caret() const { return caret_; } // in letters
    // With `selects`, the letters between its old place and the new one are selected.
    void SetCaret(int letter, bool selects = false);
    void SelectAll();
    std::string SelectedText() const;

    // Keyboard input, forwarded by the root. Typed text replaces the selection.
    void Type(std::string_view text);
    void PressKey(Key key, bool isShift = false);
    // Shows letters of an input method at the caret. They aren't part of the text.
    void Compose(const Composition& composition);
    Rect CaretPlace(); // in the field

    void Draw(Canvas& canvas) override;

protected:
    std::string ShownText() const override;
    bool Wraps() const override { return isMultiline_; }
    bool Shrinks() const override { return false; }
    bool IsHitInside(Vector2 local) const override { return Element::IsHitInside(local); }

private:
    friend class Root;
    std::string Allowed(std::string_view text) const;
    int WidthOf(std::string_view text) const;
    void Replace(std::string text, int caret);
    void Erase(int from, int to);
    int ShownCaret() const { return caret_ + composed_.caret; }
    // Where the caret stands before each shown letter, and after the last one.
    std::vector<Vector2> CaretPlaces() const;
    void PointAt(Vector2 point, bool selects);
    // Moves the text as little as needed to have the caret in view. Returns whether it is longer than the field.
    bool ScrollToCaret();

    std::shared_ptr<const Skin> skin_;
    std::string prompt_;
    std::string restrict_;
    int maxLength_ = 0;
    int (*widthOf_)(char32_t letter) = nullptr;
    int caret_ = 0;
    int anchor_ = 0; // the other end of the selection
    Composition composed_;
    Vector2 scrolled_; // added to the text's place
    bool isMultiline_ = false;
};

} // namespace platform::ui
