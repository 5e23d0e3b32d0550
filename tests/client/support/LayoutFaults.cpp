/*
 * Flattens a shown window into a list in drawing order, then runs checks of geometry and text over
 * it and returns a record for each fault. The constructor walks the element tree depth first and
 * hands clip, alpha, scrolling and touch state down from parent to child. Run visits the finished
 * list, where an earlier entry counts as drawn below a later one; several checks rely on that
 * order and compare addresses within the vector. The checks append to one shared fault list, which
 * Run moves out, so an object serves for a single run.
 */
#include "client/support/LayoutFaults.h"

#include "base/Text.h"
#include "base/Utf8.h"
#include "client/features/items/topbar/views/FodderBar.h"
#include "client/support/Elements.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "platform/ui/Shapes.h"
#include "platform/ui/TextLayout.h"
#include "platform/ui/Window.h"
#include "platform/ui/Words.h"
#include "platform/ui/layout/Design.h"

#include <algorithm>
#include <regex>
#include <set>
#include <utility>

namespace client {

namespace {

// In units of the root, which is 1080 wide.
constexpr float PageWidth = 1080;
// In units of the root. CheckControl lets half a unit pass, so 55.5 is still enough.
constexpr float SmallestControl = 56;
// Compared with the font size after shrinking, so a field that was designed with small letters
// passes.
constexpr float SmallestShrunkLetters = 16;
// Absorbs rounding wherever two edges or sizes are compared.
constexpr float Slack = 3;
// Compared with the product of the alphas from the window down to the element.
constexpr float FaintestAlpha = 0.1f;

// Pointers to protected members, which no game code needs.
struct TextAccess : ui::TextField {
    // Naming the member through the derived class satisfies the protected access, while the
    // pointer's type belongs to the base that declares it. It therefore applies to a plain
    // TextField without a cast.
    static const ui::TextLayout& LayoutOf(const ui::TextField& field) { return (field.*&TextAccess::Layout)(); }
};
struct ComponentAccess : ui::Component {
    static bool IsClipped(const ui::Component& component) { return component.*&ComponentAccess::isClipped_; }
    static void DrawSkin(ui::Component& component, Canvas& canvas) {
        (component.*&ComponentAccess::DrawBehind)(canvas);
    }
};

// A visible element and what its parents do to it.
struct Seen {
    ui::Element* element = nullptr;
    // Points into LayoutCheck::seen_; null for the window itself.
    const Seen* parent = nullptr;
    std::string path;
    Rect bounds;
    Rect clip;               // the part of the screen that its parents leave it
    bool isScrolled = false; // inside something that scrolls, where being out of sight is normal
    bool isTouchable = true;
    bool isSurface = false; // hides or dims what was drawn before
    // Already multiplied by that of its parents.
    float alpha = 1;
    std::string text;        // without markup
    std::vector<Rect> lines; // where its letters are
};

float AreaOf(const Rect& rect) {
    return rect.width * rect.height;
}

// Compares areas instead of edges, so a sliver may stick out: for an inner area of 100x50 at least
// 4995 of its 5000 must lie inside the grown outer one.
bool Encloses(const Rect& outer, const Rect& inner) {
    return AreaOf(outer.Grown(Slack).Common(inner)) >= AreaOf(inner) * 0.999f;
}

// Draws the element by itself into a scratch list and looks for a vertex with an alpha above 100.
// A component contributes just what it draws behind its children, since they get entries of their
// own.
bool DrawsSurface(ui::Element& element) {
    if (!element.AsComponent() && !element.As<ui::Graph>() && !element.As<ui::Image>()) return false;
    if (const auto graph = element.As<ui::Graph>(); graph && graph->NativeObject()) return false;
    DrawList drawn;
    Canvas canvas(drawn, {4000, 4000});
    if (ui::Component* component = element.AsComponent())
        ComponentAccess::DrawSkin(*component, canvas);
    else
        element.Draw(canvas);
    return std::ranges::any_of(drawn.vertices, [](const Vertex& vertex) { return vertex.color.a > 100; });
}

// TakeLetter removes a letter from the front of the view, which is what ends the loop. The range
// holds ideographs; the ideographic full stop, U+3002, lies below it, so such punctuation alone
// doesn't count.
bool HasChinese(std::string_view text) {
    while (!text.empty())
        if (const char32_t letter = TakeLetter(text); letter >= 0x3400 && letter <= 0x9FFF) return true;
    return false;
}

// Searches nested designs too, and needs the whole text or prompt to match.
bool HasCaption(const ui::ItemDesign& design, std::string_view caption) {
    return std::ranges::any_of(design.elements, [&](const ui::ElementDesign& one) {
        return one.text == caption || one.prompt == caption || (one.inside && HasCaption(*one.inside, caption));
    });
}

// The first variable of the field's template that shows nothing or a generated label, or that is shown with its braces.
std::string UnfilledVariable(const ui::TextField& field) {
    // Lines up the template with the shown text, using the fixed text between variables as
    // anchors. For "Lv {level=1}/{max}" shown as "Lv 5/", the prefix moves `at` to 3, the slash is
    // found at 4 and level is "5". The slash then moves `at` to 5, where nothing is left for max,
    // so "{max}" is returned.
    const std::string pattern = field.Text();
    const std::string shown = field.ParsedText();
    if (pattern.find('{') == pattern.npos) return {};
    // Group 1 is the name; group 2 is the default after = or :, and is unmatched when the variable
    // has none.
    static const std::regex variable(R"(\{(\w+)(?:[=:]([^{}]*))?\})");
    // Braces that survived into the shown text settle the matter without any lining up.
    if (std::smatch raw; std::regex_search(shown, raw, variable)) return raw.str();
    size_t at = 0; // in `shown`
    const std::sregex_iterator end;
    for (std::sregex_iterator match(pattern.begin(), pattern.end(), variable); match != end; ++match) {
        at += static_cast<size_t>(match->prefix().length());
        const auto next = std::next(match);
        const std::string after = next == end ? match->suffix().str() : next->prefix().str();
        // Without fixed text between two variables there is no telling where the first value ends,
        // so the search gives up and reports nothing. The same goes for shown text that is too
        // short for the template.
        if (at + after.size() > shown.size() || (next != end && after.empty())) return {};
        // The last value is measured from the end of the text, so it may itself contain the
        // closing words. The others end at the next place where the following fixed text occurs.
        const size_t valueEnd = next == end ? shown.size() - after.size() : shown.find(after, at);
        if (valueEnd == shown.npos) return {};
        const std::string value = shown.substr(at, valueEnd - at);
        const bool hasDefault = (*match)[2].matched;
        // A shown default is a fault only if it equals the label made from the variable's name;
        // another default is taken as meant. Without a default, an empty value is the fault.
        if (hasDefault ? value == match->str(2) && value == ui::LabelOf(match->str(1)) : value.empty())
            return match->str();
        at = valueEnd;
    }
    return {};
}

class LayoutCheck {
public:
    LayoutCheck(ui::Component& pane, bool isEnglish) : pane_(pane), isEnglish_(isEnglish) {
        // A reallocation would leave the parent pointers and Collect's reference dangling, so the
        // room is reserved before the first entry.
        seen_.reserve(Elements::ShownIn(pane).size()); // children point to their parents
        // For a hidden window the list stays empty, and Run reports just "empty".
        if (pane.IsVisibleInParent())
            Collect({.element = &pane, .clip = screen_, .isTouchable = pane.Parent()->IsTouchable()});
    }

    std::vector<LayoutFault> Run() {
        for (const Seen& one : seen_) {
            if (!one.lines.empty()) {
                CheckFit(one);
                CheckOverlap(one);
            }
            // An empty input has no lines, but its prompt still has to be checked.
            if (!one.lines.empty() || one.element->As<ui::TextInput>()) CheckWords(one);
            // IsOnlyShown and CheckControl rely on a parent, so the window itself is left out
            // first.
            if (one.parent && Elements::IsControl(*one.element) && !IsOnlyShown(one)) CheckControl(one);
            if (one.isSurface && one.parent && one.element->Item()) CheckWidth(one);
            if (!one.isScrolled) CheckPage(one);
            if (const auto list = one.element->As<ui::List>(); list && !one.isScrolled) CheckFilled(one, *list);
            CheckPrice(one);
            CheckHandMade(one);
        }
        if (std::ranges::none_of(seen_, &LayoutCheck::IsContent))
            faults_.push_back({"empty", "", "no text or picture"});
        return std::move(faults_);
    }

private:
    // Adds the element before its children, which makes the list's order that of drawing. `one`
    // arrives with the parent's alpha and touch state, and its own are worked in here.
    void Collect(Seen one) {
        ui::Element& element = *one.element;
        one.bounds = Elements::BoundsOf(element);
        one.alpha *= element.Alpha() * (element.Group() ? element.Group()->ShownAlpha() : 1);
        one.isTouchable &= element.IsTouchable();
        // Returning here drops the children as well. A child of alpha 0.3 in a parent of 0.3 has
        // 0.09 and is left out.
        if (one.alpha < FaintestAlpha || element.ScaleX() == 0 || element.ScaleY() == 0) return;
        one.isSurface = one.alpha > 0.4f && DrawsSurface(element);
        if (const auto field = element.As<ui::TextField>()) ReadLines(one, *field);
        // `one` is moved from here on; the children take what they need from `added`.
        const Seen& added = seen_.emplace_back(std::move(one));

        const ui::Component* component = element.AsComponent();
        const bool scrolls = component && component->ScrollPane();
        const bool clips = scrolls || (component && ComponentAccess::IsClipped(*component));
        int index = 0;
        for (ui::Element* child : Elements::ShownChildren(element)) {
            const bool isRow = element.Kind() == ui::ElementKind::List;
            // Rows are named by their place among the shown children, counted from 0, so that
            // paths tell them apart.
            const std::string name = isRow ? std::to_string(index++) : child->Name();
            Collect({.element = child,
                     .parent = &added,
                     .path = added.path.empty() ? name : added.path + "/" + name,
                     .clip = clips ? added.clip.Common(added.bounds) : added.clip,
                     .isScrolled = added.isScrolled || scrolls,
                     .isTouchable = added.isTouchable,
                     .alpha = added.alpha});
        }
    }

    // Keeps the text without markup, and a rectangle for each laid-out piece. Blank text gets no
    // rectangles, which keeps it out of the checks for fit and overlap.
    static void ReadLines(Seen& one, const ui::TextField& field) {
        const ui::TextLayout& layout = TextAccess::LayoutOf(field);
        for (const ui::TextRun& run : layout.runs) one.text += run.text;
        if (one.text.find_first_not_of(" \n") == one.text.npos) return;
        for (const ui::TextLayout::Piece& piece : layout.pieces) {
            const float size = layout.runs[static_cast<size_t>(piece.run)].size * layout.shrink;
            // Covers the letters' bodies and not the whole line: at size 20 it runs from 15 above
            // the baseline to 1 below it. Tightly set lines would otherwise count as overlapping.
            const Rect letters{piece.place.x, piece.baseLine - size * 0.75f, piece.place.width, size * 0.8f};
            if (!letters.IsEmpty()) one.lines.push_back(Elements::BoundsOf(field, letters));
        }
    }

    // Decides both whether the window is empty and whether a generated layout shows anything. A
    // loader without a picture doesn't count, nor does something wholly outside its clip.
    static bool IsContent(const Seen& one) {
        if (!one.bounds.Overlaps(one.clip)) return false;
        if (const auto loader = one.element->As<ui::Loader>()) return static_cast<bool>(loader->Picture());
        if (const auto graph = one.element->As<ui::Graph>()) return static_cast<bool>(graph->NativeObject());
        return !one.lines.empty() || one.element->As<ui::Image>();
    }

    // Puts the element's text before the detail and turns its line breaks into spaces, so the
    // quotation stays on one line.
    void Report(std::string kind, const Seen& one, const std::string& detail = {}) {
        std::string quoted = one.text.empty() ? "" : "\"" + one.text + "\" ";
        std::ranges::replace(quoted, '\n', ' ');
        faults_.push_back({std::move(kind), one.path, quoted + detail});
    }

    // Whether a surface that is drawn after `below` and before `end` lies over the area.
    static bool IsPaintedOver(const Seen& below, const Seen* end, const Rect& area) {
        // Both pointers must lie in seen_. One surface has to cover the area alone; two that each
        // hide half of it don't count. Children of `below` come after it and so count as drawn
        // over it.
        return std::any_of(&below + 1, end, [&](const Seen& one) {
            return one.isSurface && Encloses(one.bounds.Common(one.clip), area);
        });
    }

    // Reports at most one fault for a field, the first that applies. Only text fields get lines,
    // so the cast holds for what Run passes.
    void CheckFit(const Seen& one) {
        const ui::TextField& field = *one.element->As<ui::TextField>();
        if (field.Kind() == ui::ElementKind::TextInput) return;
        const ui::TextLayout& layout = TextAccess::LayoutOf(field);
        const float letters = field.FontSize() * layout.shrink;
        // The height gets more leeway than the width, 0.6 of a letter: at size 20, text may be up
        // to 12 higher than its field.
        if (layout.size.x > field.Width() + Slack || layout.size.y > field.Height() + letters * 0.6f)
            return Report("cut-off", one,
                          Format("needs {0:f0}x{1:f0} but has {2:f0}x{3:f0}", layout.size.x, layout.size.y,
                                 field.Width(), field.Height()));
        if (layout.shrink < 1 && letters < SmallestShrunkLetters)
            return Report("cut-off", one, Format("only fits in letters of size {0:f0}", letters));
        // A single piece of text outside the clip is enough. In something that scrolls this is
        // normal, so it isn't tested there.
        const auto isOutside = [&](const Rect& line) { return !Encloses(one.clip, line); };
        if (!one.isScrolled && std::ranges::any_of(one.lines, isOutside))
            Report("cut-off", one, "reaches past the screen or a clipping parent");
    }

    // An input is judged by its prompt, other fields by their shown text. Report quotes the
    // element's text itself, so the caption is passed as detail just for inputs.
    void CheckWords(const Seen& one) {
        const auto input = one.element->As<ui::TextInput>();
        const std::string variable = input ? "" : UnfilledVariable(*one.element->As<ui::TextField>());
        // Ends here, so that a label left by an unfilled variable isn't reported a second time as
        // a generated caption.
        if (!variable.empty()) return Report("variable", one, variable + " isn't filled in");
        const std::string& caption = input ? input->Prompt() : one.text;
        if (isEnglish_ && HasChinese(caption)) Report("chinese", one, input ? caption : "");
        // In English a real caption may well equal the element's name.
        if (!isEnglish_ && IsGeneratedCaption(one, caption)) Report("generated-caption", one, input ? caption : "");
    }

    // Made from a name, or an English word of the layout that nothing translated.
    static bool IsGeneratedCaption(const Seen& one, const std::string& caption) {
        // Three small letters in a row mark an English word: "Sell" has them, while "OK" and "VIP"
        // may stand in a layout untranslated.
        static const std::regex word("[a-z]{3}");
        if (caption.empty() || caption[0] < 'A' || caption[0] > 'Z' || HasChinese(caption)) return false;
        // Climbs from the element to the window, because a caption may come from the name or the
        // design of a component further up.
        for (const Seen* named = &one; named; named = named->parent) {
            if (caption == ui::LabelOf(named->element->Name())) return true;
            const ui::PackageItem* item = named->element->Item();
            if (!item || item->IsPicture()) continue;
            if (caption == ui::LabelOf(item->Name)) return true;
            if (std::regex_search(caption, word) && HasCaption(item->Owner->DesignOf(*item), caption)) return true;
        }
        return false;
    }

    void CheckOverlap(const Seen& one) {
        // Looks only at earlier entries, so each pair is compared once and the upper text gets the
        // report.
        for (const Seen* below = seen_.data(); below != &one; below++) {
            if (below->text == one.text && Encloses(below->bounds.Grown(6), one.bounds)) continue; // a shadow
            for (const Rect& line : one.lines)
                for (const Rect& other : below->lines) {
                    // Clipped by both sides, since text that either parent hides can't collide on
                    // the screen.
                    const Rect common = line.Common(other).Common(one.clip).Common(below->clip);
                    if (common.width > Slack && common.height > Slack && !IsPaintedOver(*below, &one, common))
                        return Report("overlap", one, "lies over " + below->path);
                }
        }
    }

    // Below an untouchable parent, a control may only be shown: without a handler, in a window that takes no touches,
    // or in a row or button that takes the taps itself.
    bool IsOnlyShown(const Seen& one) const {
        if (one.isTouchable) return false;
        // A touchable window with a click listener goes on to the search below; the other cases
        // are settled here.
        if (!seen_.front().isTouchable || !one.element->HasListener(ui::EventType::Click)) return true;
        // Stops before the window itself, whose touch state was tested above.
        for (const Seen* parent = one.parent; parent->parent; parent = parent->parent)
            if (parent->isTouchable && Elements::IsControl(*parent->element)) return true;
        return false;
    }

    void CheckControl(const Seen& one) {
        const Rect visible = one.bounds.Common(one.clip);
        // The limit is half of the smaller of screen and window: in a window of 600x400, a control
        // that shows more than 120000 square units is skipped.
        if (AreaOf(visible) > std::min(AreaOf(screen_), AreaOf(seen_.front().bounds)) / 2) return; // a backdrop
        if (one.bounds.IsEmpty()) return; // only listens for its children
        // Doesn't return, so a small control is still tested for being out of reach.
        if (std::min(one.bounds.width, one.bounds.height) < SmallestControl - 0.5f)
            Report(
                "small", one,
                Format("is {0:f0}x{1:f0}; a finger needs {2}", one.bounds.width, one.bounds.height, SmallestControl));
        // Up to a fifth may be hidden. Beyond that the touch test would tell little, so the check
        // ends here even for scrolled controls.
        if (AreaOf(visible) < AreaOf(one.bounds) * 0.8f) {
            if (!one.isScrolled) Report("off-screen", one, Format("is at {0:f0}, {1:f0}", one.bounds.x, one.bounds.y));
            return;
        }
        // Under a veil, such as that of a dialog within the window, controls are meant to be out of reach.
        const Rect middle = Rect::Of(screen_.Center() - Vector2{500, 800}, {1000, 1600});
        if (IsPaintedOver(one, seen_.data() + seen_.size(), middle)) return;
        const ui::Element* cover = nullptr;
        int missed = 0; // what lies below gets the touch
        // The centre and four inner points, as shares of the visible part. For 100x60 at (200,
        // 300) the first two are (250, 330) and (225, 315).
        constexpr Vector2 Shares[] = {{0.5f, 0.5f}, {0.25f, 0.25f}, {0.75f, 0.25f}, {0.25f, 0.75f}, {0.75f, 0.75f}};
        for (const Vector2 share : Shares) {
            const ui::Element* hit =
                pane_.HitTest(pane_.Parent()->RootToLocal(visible.Corner() + visible.Size() * share));
            // One point that reaches the control is enough to pass.
            if (hit && hit->IsInside(one.element)) return;
            // A hit on nothing or on a parent means that the touch fell through; a hit on
            // something unrelated means that it is covered.
            if (!hit || one.element->IsInside(hit))
                missed++;
            else if (!cover)
                cover = hit;
        }
        // With no miss all five points hit something unrelated, so `cover` is set. A mixture of
        // misses and covers is reported as neither fault.
        if (missed == 0)
            Report("covered", one, "by " + cover->Name());
        else if (!cover && Encloses(one.clip, one.bounds))
            Report("deaf", one, "lets touches through");
    }

    // A row or card fits into the list that it is in, or into the panel that is drawn below it.
    void CheckWidth(const Seen& one) {
        const Seen* holder = one.parent;
        if (const auto list = holder->element->As<ui::List>()) {
            // Other list layouts aren't measured, since there a row's width needn't fit the
            // list's.
            if (list->Layout() != ui::ListLayout::Column && list->Layout() != ui::ListLayout::FlowDown) return;
        } else {
            // A panel must be drawn, be at least half as wide as the card, span its height and
            // contain its centre. Narrower surfaces are taken as decoration.
            const auto holds = [&](const Seen& below) {
                const bool isDecoration = below.bounds.width < one.bounds.width / 2;
                return below.isSurface && !isDecoration && below.clip.Contains(one.bounds.Center()) &&
                       below.bounds.y <= one.bounds.y && below.bounds.Bottom() >= one.bounds.Bottom() &&
                       below.bounds.Contains(one.bounds.Center());
            };
            // Walks back to the nearest such panel and ends at the window if there is none.
            for (holder = &one - 1; holder != seen_.data() && !holds(*holder);) holder--;
        }
        if (one.bounds.width > holder->bounds.width + Slack)
            Report("wide", one,
                   Format("is {0:f0} wide, but {1} only {2:f0}", one.bounds.width,
                          holder->path.empty() ? "the window" : holder->path, holder->bounds.width));
    }

    // A page stands in the middle of a wide screen like its window, and what is drawn behind it reaches the screen's
    // edges, alone or together with its neighbours, such as hills.
    void CheckPage(const Seen& one) {
        const Rect window = seen_.front().bounds;
        // Applies to windows as wide as a page, and to elements that take up at least a third of
        // the screen's height.
        if (window.width < PageWidth - Slack || one.bounds.height < screen_.height / 3) return;
        const bool isPage = std::abs(one.bounds.width - window.width) <= Slack && !one.element->As<ui::Graph>();
        // On a screen 1400 wide the middle is 700; a page from 0 to 1080 has its own at 540 and is
        // reported as -160.
        if (const float off = one.bounds.Center().x - screen_.Center().x; isPage && std::abs(off) > Slack)
            return Report("off-place", one, Format("is {0:f0} beside the middle", off));
        if (!one.isSurface || one.alpha < 1) return;
        const auto ends = [&](const Seen& other) {
            return Elements::BoundsOf(*other.element, ui::SpreadOf(*other.element));
        };
        const auto reaches = [&](auto isThere) {
            return std::ranges::any_of(seen_, [&](const Seen& other) {
                return other.parent == one.parent && other.isSurface && IsAlike(other, one) && isThere(ends(other));
            });
        };
        const Rect drawn = ends(one);
        // An edge inside the window belongs to a smaller picture and is no fault. On a screen 1400
        // wide with the window from 160 to 1240, a background drawn over just that span fails on
        // both sides, unless a like-named neighbour reaches the edge.
        const bool endsAtLeft = drawn.x <= window.x + Slack && !reaches([&](Rect all) { return all.x <= Slack; });
        const bool endsAtRight = drawn.Right() >= window.Right() - Slack &&
                                 !reaches([&](Rect all) { return all.Right() >= screen_.Right() - Slack; });
        if (endsAtLeft || endsAtRight)
            Report("narrow", one,
                   Format("is drawn from {0:f0} to {1:f0} of {2:f0}", drawn.x, drawn.Right(), screen_.width));
    }

    // A pop-up is only as high as its list needs. The panels of pages are wider, and may fill the screen.
    void CheckFilled(const Seen& one, const ui::List& list) {
        constexpr float MostEmpty = 260;
        constexpr float WidestPopup = PageWidth - 76;
        const bool goesDown = list.Layout() == ui::ListLayout::Column || list.Layout() == ui::ListLayout::FlowDown;
        const ui::ScrollPane* pane = list.ScrollPane();
        if (!goesDown || !pane || list.NumItems() == 0) return;
        // Height that the items leave unused: a view of 800 with content of 500 leaves 300, which
        // is over the limit.
        const float empty = pane->ViewHeight() - pane->ContentHeight();
        if (empty < MostEmpty) return;
        // Counts as a pop-up if it is more than 540 and less than 1004 wide, keeps over 100 from
        // the top and bottom of the screen, and encloses the list.
        const auto isPopup = [&](const Seen& below) {
            return below.isSurface && below.bounds.width < WidestPopup && below.bounds.width > PageWidth / 2 &&
                   below.bounds.y > 100 && below.bounds.Bottom() < screen_.height - 100 &&
                   Encloses(below.bounds, one.bounds);
        };
        if (std::any_of(std::as_const(seen_).data(), &one, isPopup))
            Report("half-empty", one, Format("is {0:f0} higher than its items", empty));
    }

    // A page that shows what the player holds also shows the currencies of its prices, which stand in capsules. Prices
    // in materials say themselves how many the player has.
    void CheckPrice(const Seen& one) {
        const auto loader = one.element->As<ui::Loader>();
        // The part after the last slash. Without a slash rfind gives npos, and adding 1 wraps to
        // 0, so the whole text is kept.
        const auto nameOf = [](const std::string& url) { return url.substr(url.rfind('/') + 1); };
        if (!loader || !one.parent || !nameOf(loader->Url()).starts_with("Token_")) return;
        // A capsule is an earlier sibling with the skin "token" that encloses the icon; a currency
        // icon elsewhere isn't a price.
        const auto isPrice = [&](const Seen& below) {
            return below.parent == one.parent && SkinOf(below) == "token" && Encloses(below.bounds, one.bounds);
        };
        if (std::none_of(std::as_const(seen_).data(), &one, isPrice)) return;
        // Stays false if no bar has anything to show, and then no currency is missed.
        bool hasBars = false;
        for (const Seen& other : seen_) {
            const auto bar = other.element->As<ui::General::UI_FodderBar>();
            if (!bar || !bar->Stuff()) continue;
            hasBars = true;
            if (one.element->IsInside(bar)) return;
            // The bar and the price may use different sizes of the same icon, so either name
            // counts.
            for (const IconType type : {IconType::MiniIcon, IconType::MediumIcon})
                if (nameOf(bar->Stuff()->Icon(type)) == nameOf(loader->Url())) return;
        }
        if (hasBars) Report("currency", one, nameOf(loader->Url()) + " isn't in the bar at the top");
    }

    // The skin is known only to the design, so the element is looked up by name in that of its
    // parent. The result is empty if there is no such design or name.
    static std::string_view SkinOf(const Seen& one) {
        const ui::PackageItem* item = one.parent ? one.parent->element->Item() : nullptr;
        if (!item || item->IsPicture()) return {};
        for (const ui::ElementDesign& design : item->Owner->DesignOf(*item).elements)
            if (design.name == one.element->Name()) return design.skin;
        return {};
    }

    // "far0" and "far1", for example.
    static bool IsAlike(const Seen& one, const Seen& other) {
        const auto kind = [](const Seen& seen) {
            const std::string name = seen.element->Name();
            // A name of digits alone becomes empty, because npos plus 1 is 0; such elements are
            // alike only to themselves.
            return name.substr(0, name.find_last_not_of("0123456789") + 1);
        };
        return &one == &other || (kind(one) == kind(other) && !kind(one).empty());
    }

    void CheckHandMade(const Seen& one) {
        const ui::PackageItem* item = one.element->Item();
        if (!item || item->IsPicture() || item->Owner->DesignOf(*item).isHandMade) return;
        const auto isInside = [&](const Seen& other) {
            return other.element->IsInside(one.element) && IsContent(other);
        };
        // Items that show nothing are passed over, but the window itself is reported even when it
        // is empty.
        if (one.parent && std::ranges::none_of(seen_, isInside)) return;
        const std::string name = item->Owner->Name() + "/" + item->Name;
        // The set lets an item through once, so a list with twenty rows of one kind gives one
        // fault, with the path of the first.
        if (generatedItems_.insert(name).second) faults_.push_back({"generated-layout", name, one.path});
    }

    ui::Component& pane_;
    const bool isEnglish_;
    // Set before the constructor's body runs, which uses it as the window's clip.
    const Rect screen_ = Rect::Of({}, ui::Root::Inst().Size());
    std::vector<Seen> seen_; // in the order of drawing
    std::set<std::string> generatedItems_;
    std::vector<LayoutFault> faults_;
};

} // namespace

std::vector<LayoutFault> FindLayoutFaults(ui::Component& pane, bool isEnglish) {
    return LayoutCheck(pane, isEnglish).Run();
}

} // namespace client
