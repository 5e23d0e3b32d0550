/*
 * Works out a complete design for a package item from a description that has names, kinds,
 * controllers and transitions but no places. The words of an element's name, with its kind, give
 * it a role. Plan then chooses a layout for a view, bar, cell, button or panel, measures the
 * parts, places them, and turns controllers into gears and transitions into tracks. The parts
 * point into the design's list of elements, so surfaces and texts added on the way are kept apart
 * and joined in at the end. The size of an item used inside another is asked of its package, and a
 * shared set of items under way stops circles.
 */
#include "platform/ui/LayoutMaker.h"

#include "platform/draw/Font.h"
#include "platform/ui/Art.h"
#include "platform/ui/Description.h"
#include "platform/ui/Theme.h"
#include "platform/ui/Words.h"

#include <algorithm>
#include <initializer_list>
#include <set>

namespace platform::ui {

namespace {

using Words = std::vector<std::string>;

// What an element is for, which decides where it goes and how it looks.
enum class Role {
    Backdrop, // behind everything, over the whole item
    Cover,    // an invisible area over the whole item: touches, effects
    Place,    // an invisible mark
    Hidden,
    Guide, // shown by the tutorial only
    Group,
    Title,
    TopBar,
    Close,
    Badge,
    Frame, // behind an icon
    Icon,
    Picture,
    Window, // a loader that shows the rest of the screen
    Text,
    Long,
    Number,
    Button,
    Action, // what one comes to the window for
    Tab,
    List,
    Panel,
    Model,
    Bar,
    Input,
};

// An element together with what the layout knows of it. Both pointers lead into vectors of Plan,
// design into the elements and leader into the parts, so neither vector may grow or be reordered
// while parts are in use.
struct Part {
    ElementDesign* design;
    Role role;
    Words words;
    // The room wanted in the current trial, as set by Prepare. It already includes a reduction for
    // being too wide, but not the one that Fill makes for the whole body.
    Vector2 size;
    bool isFlexible = false; // takes the height that is left
    Part* leader = nullptr;  // whose place it takes on another page
};

// Compares whole words: "bg" does not match the word "bgm". Use HasPart where a piece of a word is
// enough.
bool Has(const Words& words, std::initializer_list<std::string_view> any) {
    return std::any_of(words.begin(), words.end(),
                       [&](const std::string& word) { return std::find(any.begin(), any.end(), word) != any.end(); });
}

// Finds a piece inside a word, so "guide" also matches "guides". It catches more than Has and
// suits only pieces that are unlikely to occur in other words.
bool HasPart(const Words& words, std::initializer_list<std::string_view> any) {
    return std::any_of(words.begin(), words.end(), [&](const std::string& word) {
        return std::any_of(any.begin(), any.end(),
                           [&](std::string_view one) { return word.find(one) != std::string::npos; });
    });
}

// A kind that is not in the table counts as a component. That includes the "UI_" kinds, from which
// AddressOf takes the item's name.
ElementKind KindOf(std::string_view kind) {
    static constexpr std::pair<std::string_view, ElementKind> kinds[] = {
        {"button", ElementKind::Button},       {"progressbar", ElementKind::ProgressBar},
        {"slider", ElementKind::Slider},       {"combobox", ElementKind::ComboBox},
        {"list", ElementKind::List},           {"text", ElementKind::Text},
        {"richtext", ElementKind::RichText},   {"input", ElementKind::TextInput},
        {"loader", ElementKind::Loader},       {"image", ElementKind::Image},
        {"movieclip", ElementKind::MovieClip}, {"graph", ElementKind::Graph},
        {"group", ElementKind::Group},
    };
    for (const auto& [name, value] : kinds)
        if (name == kind) return value;
    return ElementKind::Component;
}

Vector2 SizeOf(const std::string& address, Vector2 usual);

// The first rule that fits wins, so the order matters: general rules on names come before those of
// each kind, and whatever no rule claims ends as a panel. The last word is read without a check,
// so a name must yield at least one.
Role RoleOf(const ElementDesign& element, const Words& words) {
    if (element.kind == ElementKind::Group) return Role::Group;
    if (HasPart(words, {"debug"})) return Role::Hidden;
    if (Has(words, {"blackbackground", "background", "blur"}) && element.kind != ElementKind::Text)
        return Role::Backdrop;
    // Stands before the rule for masks: the words "black" and "mask" give a backdrop, not an
    // invisible cover.
    if (words.size() == 2 && words[0] == "black") return Role::Backdrop;
    if (HasPart(words, {"guide", "guild"})) return Role::Guide;
    // A last word that begins with a digit marks a numbered text. "title" followed by "2" is thus
    // a guide text, hidden at first, while "title" alone becomes the heading.
    const bool isNumbered = words.size() >= 2 && std::isdigit(static_cast<unsigned char>(words.back().front()));
    if (element.kind == ElementKind::Text && isNumbered && Has(words, {"title"})) return Role::Guide;
    if (element.kind == ElementKind::Component && element.item.empty() && words.back() == "base") return Role::Guide;
    // Both lists must match. "dot" is in both and is enough alone; "point" and "notice" need "red"
    // beside them, and "red" alone is not enough here.
    const bool isBadge = Has(words, {"dot", "point", "notice"}) && Has(words, {"red", "dot"});
    switch (element.kind) {
    case ElementKind::Text:
    case ElementKind::RichText:
        if (Has(words, {"title", "tittle", "caption"})) return Role::Title;
        if (Has(words, {"desc", "des", "content", "tips", "tip", "detail", "intro", "rule", "msg", "story", "affix"}))
            return Role::Long;
        if (Has(words, {"num", "count", "lv", "level", "cost", "price", "money", "value", "progress", "time", "cd",
                        "score", "rank", "index"}))
            return Role::Number;
        return Role::Text;
    case ElementKind::List: return Role::List;
    case ElementKind::ProgressBar:
    case ElementKind::Slider: return Role::Bar;
    case ElementKind::TextInput:
    case ElementKind::ComboBox: return Role::Input;
    case ElementKind::MovieClip: return Role::Cover;
    case ElementKind::Loader:
        // Pictures and unknown addresses come back with the empty size given here, so they go on
        // to the rules for names. Only a loader of a designed item wider than 250 becomes a panel.
        if (SizeOf(element.icon, {}).x > 250) return Role::Panel;
        if (Has(words, {"wnd", "window", "main", "page", "view"})) return Role::Window;
        if (Has(words, {"quality", "rarity", "frame", "border"})) return Role::Frame;
        if (Has(words, {"bg", "pic", "picture", "video", "banner", "poster", "region"})) return Role::Picture;
        if (Has(words, {"press", "touch", "click"})) return Role::Cover;
        return Role::Icon;
    case ElementKind::Image:
        if (isBadge || Has(words, {"red"})) return Role::Badge;
        if (Has(words, {"bg", "frame", "border", "base"})) return Role::Place;
        // An image is shown as an icon only if there is art of its name; otherwise it is just a
        // mark that takes no room in the layout.
        return Art::Knows(element.name) ? Role::Icon : Role::Place;
    case ElementKind::Graph:
        if (Has(words, {"model", "figure", "spine"})) return Role::Model;
        if (Has(words, {"touch", "click", "press", "mask", "fx", "effect", "drag", "area"})) return Role::Cover;
        return Role::Place;
    case ElementKind::Button:
        // Closing is tested before the actions, so a button with the words "back" and "start" goes
        // to the close button's place and not to the row of actions.
        if (Has(words, {"close", "return", "back"})) return Role::Close;
        if (Has(words, {"tab"})) return Role::Tab;
        if (Has(words, {"yes", "no", "ok", "confirm", "cancel", "buy", "get", "receive", "fight", "go", "start",
                        "enter", "continue", "purchase", "claim", "share", "agree", "send", "exchange"}))
            return Role::Action;
        return Role::Button;
    default: break;
    }
    if (element.item.find("TopBar") != std::string::npos ||
        (words.size() >= 2 && words[0] == "top" && words[1] == "bar") || Has(words, {"topbar"}))
        return Role::TopBar;
    if (isBadge || (words.size() == 1 && Has(words, {"new", "dot"}))) return Role::Badge;
    if (Has(words, {"mask"})) return Role::Cover;
    return Role::Panel;
}

// Variables of a text, put together as people write them.
std::string TemplateOf(std::string_view name, const std::vector<std::string>& values) {
    // A lone "{0}" has no name to show, so it stays without a default value.
    if (values.size() == 1 && values[0] == "{0}") return "{0}";
    const auto place = [](const std::string& value) {
        const Words words = WordsOf(value);
        static const std::initializer_list<std::string_view> numbers = {
            "num", "cur",  "max",  "count", "level", "lv",    "value", "left",    "right", "own", "need",
            "cd",  "rate", "time", "exp",   "index", "score", "floor", "current", "total", "min", "now"};
        // A variable is written with a default after the equals sign: 0 for names that speak of
        // numbers, the label for others. "level" alone gives "Lv. {level=0}".
        return value == "{0}" ? value : "{" + value + "=" + (Has(words, numbers) ? "0" : LabelOf(value)) + "}";
    };
    std::string text;
    for (const std::string& value : values) {
        // A total is set off by a slash, other values by a space: "cur" and "max" become
        // "{cur=0}/{max=0}". The first value is never a total, as nothing stands before it.
        const bool isTotal = &value != &values.front() && Has(WordsOf(value), {"max", "total", "right", "need"});
        if (!text.empty()) text += isTotal ? "/" : " ";
        text += place(value);
    }
    if (values.size() == 1 && Has(WordsOf(values[0]), {"level", "lv"})) return "Lv. " + text;
    if (values.size() == 1 && Has(WordsOf(name), {"time", "cd", "count"})) return text;
    return text;
}

// The child's own item wins. Otherwise a kind such as "UI_Row" in the package Shop gives
// "Shop/Row", and any other kind gives an empty address.
std::string AddressOf(const PackageItem& item, const ChildDescription& child) {
    if (!child.item.empty()) return child.item;
    return child.kind.starts_with("UI_") ? item.Owner->Name() + "/" + child.kind.substr(3) : std::string();
}

// Items may refer to one another in a circle: the inner one then counts as of usual size.
std::set<const PackageItem*>& UnderWay() {
    // One set for all layouts, without a lock: layouts must be made on one thread at a time.
    static std::set<const PackageItem*> items;
    return items;
}

// Answers the usual size for an unknown address, a picture or an item under way. For others it
// asks the package for the design, which may mean making that design first.
Vector2 SizeOf(const std::string& address, Vector2 usual) {
    const PackageItem* item = Package::FindByUrl(address);
    if (!item || item->IsPicture() || UnderWay().contains(item)) return usual;
    return item->Owner->DesignOf(*item).size;
}

// Measures in the default bold font, whatever style the element wears.
float TextWidth(std::string_view text, float size) {
    return Font::DefaultBold().Width(text, size);
}

// ---- the looks of single elements ----

void Dress(ElementDesign& element, std::string_view style) {
    // Replaces the whole format. Alignment and other changes must therefore come after this call,
    // and a font size reduced in an earlier trial is back to that of the style.
    element.format = Theme::Get().Text(style);
    element.autoSize = TextAutoSize::Shrink;
}

// The appearance chosen for a button by its name. The field text is the name of a text style of
// the theme, not a caption; an empty selectedSkin means that there is no special one.
struct ButtonLook {
    std::string skin;
    std::string selectedSkin;
    std::string text;
    Vector2 size;
    bool isIcon = false;
};

// The first match decides, so a name with both "cancel" and "buy" gets the quiet look. A close
// button is always an icon button.
ButtonLook LookOf(const Words& words, std::string_view name) {
    if (Has(words, {"close"})) return {"button.close", "", "button", {80, 80}, true};
    if (Has(words, {"tab"})) return {"tab", "tab.selected", "button.quiet", {250, 84}};
    static const std::initializer_list<std::string_view> small = {
        "info",   "help",    "add",      "reduce", "plus",   "minus", "next", "prev",
        "pre",    "setting", "settings", "detail", "locker", "lock",  "back", "return",
        "search", "copy",    "refresh",  "left",   "right",  "pause", "share"};
    // The small round form needs art to show. A button named "back" without any goes on to the
    // last line and becomes a wide one with a caption.
    if (words.size() <= 3 && Has(words, small) && Art::Knows(name))
        return {"button.round", "", "button", {80, 80}, true};
    if (Has(words, {"no", "cancel", "later", "exit", "give", "skip", "quit"}))
        return {"button.quiet", "button", "button.quiet", {300, 100}};
    if (Has(words, {"yes", "ok", "confirm", "buy", "get", "receive", "fight", "go", "start", "enter", "purchase",
                    "claim", "agree", "upgrade", "strengthen", "ascend", "gacha", "draw"}))
        return {"button", "button.calm", "button", {300, 100}};
    return {"button.calm", "button", "button", {280, 92}};
}

ElementDesign TextOf(std::string name, std::string text, std::string_view style, const Rect& place) {
    ElementDesign element;
    element.name = std::move(name);
    element.kind = ElementKind::Text;
    element.text = std::move(text);
    element.place = place;
    Dress(element, style);
    return element;
}

// A mere ground or mark. It takes no touches, so it cannot keep them from the elements near it.
ElementDesign SurfaceOf(std::string name, std::string skin, const Rect& place) {
    ElementDesign element;
    element.name = std::move(name);
    element.kind = ElementKind::Graph;
    element.skin = std::move(skin);
    element.place = place;
    element.isTouchable = false;
    return element;
}

const std::vector<std::string>& ButtonPages() {
    static const std::vector<std::string> pages = {"up",           "down",     "over",
                                                   "selectedOver", "disabled", "selectedDisabled"};
    return pages;
}

// Ties an edge to the same edge of its target, so that the element follows when the size changes.
// Start needs no relation, because places are counted from the left and the top anyway.
void KeepEdges(ElementDesign& element, Edge horizontal, Edge vertical) {
    const auto keep = [&](bool isVertical, Edge edge) {
        if (edge != Edge::Start) element.relations.push_back({"", {isVertical, edge, edge}});
    };
    keep(false, horizontal);
    keep(true, vertical);
}

// A button that no package has: its name says what it does.
std::shared_ptr<const ItemDesign> ButtonFor(std::string_view name, const Words& words) {
    // The look gives the size as well, which Prepare uses for buttons whose own item cannot be
    // measured.
    const ButtonLook look = LookOf(words, name);
    ItemDesign design;
    design.kind = ElementKind::Button;
    design.size = look.size;
    design.skin = look.skin;
    design.selectedSkin = look.selectedSkin;
    design.controllers.push_back({"button", ButtonPages(), false});
    const bool hasIcon = look.isIcon || Art::Knows(name);
    // In a button of 80 by 80 the icon is 48 wide and stands at (16, 16). In one 92 high it is
    // about 48 wide too, but stands at the left with the title beside it.
    const float side = look.isIcon ? look.size.y * 0.6f : look.size.y * 0.52f;
    ElementDesign icon;
    icon.name = "icon";
    icon.kind = ElementKind::Loader;
    icon.isTouchable = false;
    icon.place = look.isIcon ? Rect::Of((look.size - Vector2{side, side}) / 2, {side, side})
                             : Rect{18, (look.size.y - side) / 2 - 3, side, side};
    // The icon and title elements exist in every button made here, even with nothing to show, so
    // both can be found by name and filled later.
    if (hasIcon) icon.icon = "art/" + std::string(name);
    KeepEdges(icon, look.isIcon ? Edge::Middle : Edge::Start, Edge::Middle);
    design.elements.push_back(icon);
    const float left = hasIcon ? side + 26 : 16;
    ElementDesign title = TextOf("title", look.isIcon ? "" : LabelOf(name), look.text,
                                 {left, 0, look.size.x - left - 16, look.size.y - 8});
    KeepEdges(title, Edge::Size, Edge::Size);
    design.elements.push_back(title);
    return std::make_shared<ItemDesign>(std::move(design));
}

// The value fills both numbers, so that a scale track grows alike in width and height.
TransitionKey KeyAt(float time, float value) {
    TransitionKey key;
    key.time = time;
    key.numbers = {value, value};
    return key;
}

// ---- pages ----

std::vector<std::string> PagesOf(const ControllerDescription& description) {
    // Page numbers run from 0 without gaps up to the highest one described: pages 0 and 3 give
    // four pages. There are at least two, even if only page 0 is described. An unknown or computed
    // range gives at least 16.
    std::vector<std::string> pages;
    int last = -1;
    for (const auto& [page, meaning] : description.pages)
        if (page != "*") last = std::max(last, std::atoi(page.c_str()));
    // Computed ones, and those that only the tutorial switches, have as many as anybody asked for.
    if (last < 0 || description.pages.contains("*")) last = std::max(last, 15);
    for (int i = 0; i <= std::max(1, last); i++) {
        const auto meaning = description.pages.find(std::to_string(i));
        // Only a named controller takes its meanings as page names; pages without a meaning keep
        // their number as name.
        pages.push_back(description.named && meaning != description.pages.end() ? meaning->second : std::to_string(i));
    }
    return pages;
}

// An empty meaning counts as negative, and so does "normal", the state in which there is nothing
// special to show.
bool IsNegative(std::string_view meaning) {
    const Words words = WordsOf(meaning);
    return meaning.empty() || Has(words, {"no", "not", "hidden", "none", "otherwise", "closed", "off", "hide",
                                          "without", "normal", "never", "folded"});
}

// The pages on which what the controller speaks of is there.
std::vector<int> PositivePages(const ControllerDescription& description, size_t count) {
    // A described page is judged by its meaning, one without a description is positive unless it
    // is page 0. With "locked" on page 0 and "normal" on page 1 the answer is page 0; with no
    // descriptions and three pages it is 1 and 2.
    std::vector<int> pages;
    for (size_t i = 0; i < count; i++) {
        const auto meaning = description.pages.find(std::to_string(i));
        if (meaning != description.pages.end() ? !IsNegative(meaning->second) : i > 0)
            pages.push_back(static_cast<int>(i));
    }
    return pages;
}

// Drops words that tell only the sort of thing, so that the controller "name ctrl" and the element
// "txt name" both come down to "name". A name made of such words alone leaves nothing.
Words StemOf(std::string_view name) {
    Words words = WordsOf(name);
    std::erase_if(words, [](const std::string& word) {
        static constexpr std::string_view plain[] = {"ctrl", "ctl",    "show",  "is",     "txt",   "text",
                                                     "btn",  "button", "com",   "loader", "group", "list",
                                                     "m",    "type",   "state", "tab",    "page",  "the"};
        return std::find(std::begin(plain), std::end(plain), word) != std::end(plain);
    });
    return words;
}

// Compares the words joined together, so "red", "dot" equals "reddot". Empty stems match nothing,
// not even each other; otherwise all names made of plain words would be taken for the same.
bool IsSameStem(const Words& a, const Words& b) {
    std::string one;
    std::string other;
    for (const std::string& word : a) one += word;
    for (const std::string& word : b) other += word;
    return !one.empty() && one == other;
}

// ---- the layout of one item ----

class Plan {
public:
    // The item must have a description. The plan keeps references to the item, its description and
    // the theme, which must outlive it.
    explicit Plan(const PackageItem& item) : item_(item), description_(*item.description), theme_(Theme::Get()) {}

    // May be called once, since the design is moved out at the end. Pages come after the layout,
    // because marks and dots need the final size and the button layout leaves its texts for them.
    ItemDesign Make() {
        design_.kind = description_.base == "button"        ? ElementKind::Button
                       : description_.base == "progressbar" ? ElementKind::ProgressBar
                                                            : ElementKind::Component;
        AddControllers();
        AddElements();
        if (description_.view)
            MakeView();
        else if (design_.kind == ElementKind::ProgressBar)
            MakeBar();
        else if (IsCell())
            MakeCell();
        else if (design_.kind == ElementKind::Button)
            MakeButton();
        else
            MakePanel();
        AddPages();
        AddTransitions();
        // Above what darkens the screen, below all else.
        auto ground = design_.elements.begin();
        // A part has the same index as its element, as nothing was inserted since the parts were
        // made. ground ends up just after the last backdrop, or at the start if there is none.
        for (auto one = ground; one != design_.elements.end(); ++one)
            if (parts_[static_cast<size_t>(one - design_.elements.begin())].role == Role::Backdrop) ground = one + 1;
        // From here on the pointers held by the parts are no longer valid, so nothing may use them
        // after this insertion.
        design_.elements.insert(ground, behind_.begin(), behind_.end());
        design_.elements.insert(design_.elements.end(), front_.begin(), front_.end());
        return std::move(design_);
    }

private:
    // Keeps each described controller at the index it asks for by filling the gaps before it. The
    // description must list them in rising order, since a controller can no longer be put before
    // one already added.
    void AddControllers() {
        const bool isButton = design_.kind == ElementKind::Button;
        bool hasOwn = false;
        for (const ControllerDescription& one : description_.controllers) {
            // In a button, the first gap is taken for the button's own controller. A single
            // controller at index 2 thus comes after an invented "button" and "c1".
            while (one.at > static_cast<int>(design_.controllers.size())) {
                const bool isOwn = isButton && !std::exchange(hasOwn, true);
                design_.controllers.push_back({isOwn ? "button" : "c" + std::to_string(design_.controllers.size()),
                                               isOwn ? ButtonPages() : std::vector<std::string>{"0", "1"}, false});
            }
            design_.controllers.push_back({one.name, PagesOf(one), true});
            hasOwn |= one.name == "button";
        }
        if (isButton && !hasOwn) design_.controllers.push_back({"button", ButtonPages(), false});
    }

    void AddElements() {
        int member = 0;
        for (const ChildDescription& child : description_.children) {
            ElementDesign element;
            element.name = child.name;
            element.kind = KindOf(child.kind);
            element.item = AddressOf(item_, child);
            // Counts the described children in their order. The unbound elements added below get
            // no member index.
            element.member = member++;
            // A loader shows its item from the start; a list needs one for its rows.
            if (element.kind == ElementKind::Loader) element.icon = std::exchange(element.item, {});
            // Without an item the list would have nothing to measure in PrepareList and no rows to
            // show.
            if (element.kind == ElementKind::List && element.item.empty()) element.item = "General/GeneralRewardCom";
            if (element.kind == ElementKind::Text || element.kind == ElementKind::RichText) {
                const std::string label = LabelOf(child.name);
                // Such a name says nothing to a reader, so the text shows the label of the whole
                // item instead.
                const bool isPlain = label == "Text" || label == "Txt" || label == "Title" || label == "T";
                element.text = !child.values.empty() ? TemplateOf(child.name, child.values)
                               : isPlain             ? LabelOf(item_.Name)
                                                     : label;
                // Only a text with variables is read as markup; a plain label is shown as it
                // stands.
                element.readsMarkup = !child.values.empty();
            }
            design_.elements.push_back(std::move(element));
        }
        for (const std::string& name : description_.unbound) {
            ElementDesign element;
            element.name = name;
            element.kind = name == "text"  ? ElementKind::Text
                           : name == "img" ? ElementKind::Loader
                                           : ElementKind::Component;
            if (name == "text") element.text = LabelOf(name);
            // The dark background goes to the start, below all the others. This moves the elements
            // already there, which is one reason why the parts are made only afterwards.
            design_.elements.insert(name == "BlackBackground" ? design_.elements.begin() : design_.elements.end(),
                                    std::move(element));
        }
        // No element may be added to the design between here and the end of Make: each part keeps
        // the address of its element.
        for (ElementDesign& element : design_.elements) {
            Part part{&element, Role::Place, WordsOf(element.name), {}};
            part.role = RoleOf(element, part.words);
            parts_.push_back(std::move(part));
        }
        FindGroups();
        FindAlternatives();
    }

    // Elements of which each page shows one share a place.
    void FindAlternatives() {
        for (const ControllerDescription& controller : description_.controllers) {
            std::vector<std::pair<Part*, int>> found = PartsByMeaning(controller);
            std::set<int> pages;
            for (const auto& [part, page] : found) pages.insert(page);
            // Two elements on the same page are seen together and need a place each, so then
            // nobody shares. With the pages "item" and "hero", the elements "item list" and "hero
            // list" do: the second follows the first.
            if (found.size() < 2 || pages.size() != found.size()) continue;
            // The first one found leads. A part that already follows a leader through an earlier
            // controller keeps it.
            for (const auto& [part, page] : found)
                if (part != found.front().first && !part->leader) part->leader = found.front().first;
        }
    }

    // Elements whose names are the pages' meanings.
    std::vector<std::pair<Part*, int>> PartsByMeaning(const ControllerDescription& controller) {
        // The result is in the order of the elements, and an element appears once for each page
        // whose meaning fits.
        std::vector<std::pair<Part*, int>> found;
        for (Part& part : parts_) {
            // A tab is named after its page but must stay visible on the others, to lead there.
            // Backdrops, close buttons and groups are not bound to a page by name either.
            if (part.role == Role::Tab || part.role == Role::Backdrop || part.role == Role::Close ||
                part.role == Role::Group)
                continue;
            const Words stem = StemOf(part.design->name);
            for (const auto& [page, meaning] : controller.pages)
                if (page != "*" && IsSameStem(stem, StemOf(meaning)))
                    found.emplace_back(&part, std::atoi(page.c_str()));
        }
        return found;
    }

    // A group stands behind its members. Those of the tutorial are known by the group's name.
    void FindGroups() {
        for (size_t i = 0; i < parts_.size(); i++) {
            if (parts_[i].role != Role::Group) continue;
            const bool isGuide = HasPart(parts_[i].words, {"guide", "guild"});
            // Walks back from the group until it meets another group or a part of a more
            // independent kind, such as a button or list. Only the nearest four parts join the
            // group itself, but in a guide group all those passed become guides.
            for (size_t k = i; k > 0; k--) {
                Part& part = parts_[k - 1];
                const bool isPlain = part.role == Role::Title || part.role == Role::Text || part.role == Role::Long ||
                                     part.role == Role::Number || part.role == Role::Place ||
                                     part.role == Role::Cover || part.role == Role::Icon;
                if (part.role == Role::Group || (!isPlain && part.role != Role::Guide)) break;
                if (isGuide) part.role = Role::Guide;
                // Hiding a group must not take more with it than it holds.
                if (i - k < 4) part.design->group = parts_[i].design->name;
            }
        }
    }

    bool IsHud() const { return isHud_; }
    std::string_view BodyStyle() const { return isHud_ ? "hud" : "body"; }

    // The answer is in the order of the elements, whatever the order of the roles asked for. The
    // pointers lead into parts_ and give access to the parts themselves, not to copies.
    std::vector<Part*> Of(std::initializer_list<Role> roles) {
        std::vector<Part*> found;
        for (Part& part : parts_)
            if (std::find(roles.begin(), roles.end(), part.role) != roles.end()) found.push_back(&part);
        return found;
    }
    bool Any(std::initializer_list<Role> roles) { return !Of(roles).empty(); }

    // How large an element would like to be in a body of this width, and what it looks like there.
    void Prepare(Part& part, float width) {
        // Fill calls this again for each trial with another width, so it must set anew whatever
        // depends on the width. It may set a scale but does not reset one; the caller does that
        // first.
        ElementDesign& element = *part.design;
        const float gap = theme_.Space("gap");
        // The style comes before the sizes, because the width of a text is measured below with the
        // font size of its format.
        switch (part.role) {
        case Role::Title: Dress(element, isHud_ ? "hud" : "heading"); break;
        case Role::Number: Dress(element, isHud_ ? "hud" : "number"); break;
        case Role::Long:
        case Role::Text: Dress(element, BodyStyle()); break;
        default: break;
        }
        switch (part.role) {
        case Role::Title: part.size = {width, 60}; break;
        case Role::Long:
            part.size = {width, 88};
            element.format.valign = TextVAlign::Top;
            break;
        case Role::Text:
        case Role::Number:
            // At most half of the width without the gap, so that two texts always fit on one line.
            // Longer ones rely on the shrinking that Dress switched on.
            part.size = {std::clamp(TextWidth(element.text, element.format.size) + 24, 140.0f, (width - gap) / 2), 48};
            break;
        case Role::Icon:
        case Role::Frame: part.size = {theme_.Space("icon"), theme_.Space("icon")}; break;
        case Role::Picture: part.size = {width, 260}; break;
        case Role::Window:
            part.size = {width, 420};
            part.isFlexible = true;
            break;
        case Role::Model:
            part.size = {width, 380};
            element.customData = "scale=170"; // units of the UI in one of the model's
            break;
        case Role::Bar:
            part.size = {std::min(width, 620.0f), element.kind == ElementKind::Slider ? 64.0f : 36.0f};
            break;
        case Role::Input:
            part.size = {std::min(width, 620.0f), 76};
            Dress(element, "body");
            element.prompt = LabelOf(element.name);
            break;
        case Role::Button:
        case Role::Action:
        case Role::Tab:
        case Role::Close:
            // Made even if the element has an item of its own, because its size serves as the
            // usual one if that item cannot be measured.
            element.inside = ButtonFor(element.name, part.words);
            part.size = element.item.empty() ? element.inside->size : SizeOf(element.item, element.inside->size);
            break;
        case Role::TopBar:
        case Role::Panel:
        case Role::Badge: {
            const Vector2 usual = part.role == Role::Badge ? Vector2{36, 36} : Vector2{280, 96};
            part.size = SizeOf(element.kind == ElementKind::Loader ? element.icon : element.item, usual);
            // A loader brings its own content, so it needs no box made for it.
            if (element.kind == ElementKind::Loader) break;
            // A panel without an item would show nothing. It gets a box with its name, in which
            // touches are not held back by an opaque ground.
            if (element.item.empty() && part.role != Role::Badge) {
                auto inside = std::make_shared<ItemDesign>();
                inside->size = usual;
                inside->skin = isHud_ ? "chip" : "section";
                inside->isOpaque = false;
                inside->elements.push_back(
                    TextOf("title", LabelOf(element.name), isHud_ ? "hud" : "small", {12, 0, usual.x - 24, usual.y}));
                inside->elements.back().format.align = TextAlign::Center;
                element.inside = inside;
            }
            break;
        }
        case Role::List: PrepareList(part, width); break;
        default: break;
        }
        if (part.size.x > width && part.role != Role::List) {
            // Too wide as a whole: drawn smaller.
            const float by = width / part.size.x;
            // A part of 800 by 200 in a width of 400 gets the scale 0.5 and counts as 400 by 100.
            // Put later divides by the scale, so the component is still laid out at 800 by 200.
            // Parts of other roles just get less room.
            if (part.role == Role::Panel || part.role == Role::Button || part.role == Role::TopBar)
                element.scale = {by, by};
            part.size = part.size * by;
        }
    }

    void PrepareList(Part& part, float width) {
        ElementDesign& element = *part.design;
        const Vector2 item = SizeOf(element.item, {theme_.Space("cell"), theme_.Space("cell")});
        const float gap = theme_.Space("gap");
        element.gaps = {gap, gap};
        element.skin = isHud_ ? "" : "section";
        // Small items stand side by side, wide ones below one another.
        const bool isGrid = item.x * 2 + gap <= width;
        element.layout = isGrid ? ListLayout::FlowDown : ListLayout::Column;
        element.fillsItems = !isGrid;
        if (isGrid) element.align = {0.5f, 0};
        // Asks for the height of one item, up to 700, as a minimum. Being flexible, the list then
        // gets a share of what is left over.
        part.size = {width, std::min(item.y, 700.0f) + 8};
        part.isFlexible = true;
    }

    // Fills lines from left to right; answers where they end. Nothing is placed in a trial.
    float Flow(std::vector<Part*>& parts, const Rect& area, float extraPerFlexible, bool isTrial) {
        // The trial and the real run must use the same parts and sizes, since Fill bases its
        // decisions on the height that the trial returns.
        const float gap = theme_.Space("gap");
        float y = area.y;
        for (size_t first = 0; first < parts.size();) {
            size_t end = first;
            float used = 0;
            float height = 0;
            while (end < parts.size()) {
                const float next = parts[end]->size.x + (end > first ? gap : 0);
                const bool isAlone = parts[end]->isFlexible || parts[end]->role == Role::Long ||
                                     parts[end]->role == Role::Title || parts[end]->role == Role::Model;
                // The first part of a line is taken however wide it is, so the loop always moves
                // on. Half a unit of tolerance keeps a rounding error from breaking a line that
                // fits exactly. With a gap of 10, three parts of 100 need 320, so in a width of
                // 300 the third goes to the next line.
                if (end > first && (isAlone || used + next > area.width + 0.5f || parts[first]->isFlexible)) break;
                used += next;
                height = std::max(height, parts[end]->size.y + (parts[end]->isFlexible ? extraPerFlexible : 0));
                end++;
                // Lists, windows, models, titles and long texts have a line to themselves, so
                // nothing may be added after them.
                if (isAlone) break;
            }
            // Texts take what is left of their line, everything else stands in the middle.
            int texts = 0;
            for (size_t i = first; i < end; i++)
                texts += parts[i]->role == Role::Text || parts[i]->role == Role::Number;
            const float rest = std::max(0.0f, area.width - used);
            float x = area.x + (texts ? 0 : rest / 2);
            for (size_t i = first; i < end; i++) {
                Part& part = *parts[i];
                const bool isText = part.role == Role::Text || part.role == Role::Number;
                // A rest of 60 gives two texts 30 more each. The division takes place only for a
                // text, so the count is then at least one.
                const Vector2 size{part.size.x + (isText ? rest / static_cast<float>(texts) : 0),
                                   part.isFlexible ? height : part.size.y};
                if (!isTrial) Put(part, {x, y + (height - size.y) / 2, size.x, size.y});
                x += size.x + gap;
            }
            y += height + gap;
            first = end;
        }
        // The last line added a gap below it that nobody needs. With no parts at all, the end is
        // where the area began.
        return y - (parts.empty() ? 0 : gap);
    }

    void Put(Part& part, const Rect& place) {
        ElementDesign& element = *part.design;
        // The place is given as it should appear on the screen.
        element.place = place;
        // A component drawn smaller keeps its own size.
        if (element.scale != Vector2{1, 1}) element.place = Rect::Of(place.Corner(), place.Size() / element.scale);
    }

    // Puts all of a body into an area; smaller as a whole when it is too much.
    void Fill(std::vector<Part*> parts, const Rect& area, bool fitsHeight) {
        std::vector<Part*> followers;
        // A follower takes no room in the flow, but only if its leader is in the same body;
        // otherwise it is laid out like any other part.
        std::erase_if(parts, [&](Part* part) {
            const bool follows = part->leader && std::find(parts.begin(), parts.end(), part->leader) != parts.end();
            if (follows) followers.push_back(part);
            return follows;
        });
        // Tries ever smaller scales. The room grows as the scale falls: an area 1000 wide offers
        // 2000 at a scale of 0.5, and the result is drawn at half its size.
        for (float by = 1; by > 0.3f; by -= 0.06f) {
            const Rect room{0, 0, area.width / by, area.height / by};
            for (Part* part : parts) {
                // Clears what the previous trial left, as Prepare may set a scale only for some
                // widths.
                part->design->scale = {1, 1};
                Prepare(*part, room.width);
            }
            const float height = Flow(parts, room, 0, true);
            // Below 0.37 the result is accepted even if it is too high. So the last trial, at
            // about 0.34, places the parts in any case, and none is left without a place.
            if (fitsHeight && height > room.height && by > 0.37f) continue;
            const auto flexible = static_cast<float>(
                std::count_if(parts.begin(), parts.end(), [](const Part* part) { return part->isFlexible; }));
            // What is left of the height is shared equally. Each flexible part has its own line,
            // so the lines together grow by exactly the rest. Without a fixed height they keep
            // their minimum.
            const float extra = fitsHeight && flexible > 0 ? std::max(0.0f, room.height - height) / flexible : 0;
            // Brought back to the units of the area, so callers can compare it with the area's own
            // height.
            bodyHeight_ = Flow(parts, room, extra, false) * by;
            for (Part* part : parts) {
                Rect& place = part->design->place;
                // Only the position is scaled here. Shrink deals with the size, as some kinds get
                // a smaller place and others a smaller scale.
                place = {area.x + place.x * by, area.y + place.y * by, place.width, place.height};
                Shrink(*part, by);
            }
            // Followers come last, because they need the final place and scale of their leader.
            for (Part* part : followers) Follow(*part, by);
            return;
        }
    }

    void Follow(Part& part, float by) {
        const ElementDesign& leader = *part.leader->design;
        // The leader's size as drawn, after all scaling.
        const Vector2 room = leader.place.Size() * leader.scale;
        part.design->scale = {1, 1};
        Prepare(part, room.x / by);
        if (part.isFlexible) part.size = room / by;
        // Never larger than the rest of the body. The lower limit of 1 keeps an empty size from
        // dividing by zero.
        const float fit = std::min({by, room.x / std::max(1.0f, part.size.x), room.y / std::max(1.0f, part.size.y)});
        Put(part, Rect::Of({}, part.size));
        // Centres the follower: one 100 high in a leader 300 high starts 100 below the leader's
        // top. Put was called at the origin just to get the size right for the part's scale.
        const Vector2 corner = leader.place.Corner() + (room - part.size * fit) / 2;
        part.design->place.x = corner.x;
        part.design->place.y = corner.y;
        Shrink(part, fit);
    }

    // Plain content gets a smaller place, while components and the like are scaled as a whole,
    // since their inner layout depends on their own size.
    static void Shrink(Part& part, float by) {
        if (by == 1) return;
        ElementDesign& element = *part.design;
        const bool isText = element.kind == ElementKind::Text || element.kind == ElementKind::RichText ||
                            element.kind == ElementKind::TextInput;
        if (isText || element.kind == ElementKind::Loader || element.kind == ElementKind::Graph ||
            element.kind == ElementKind::Image) {
            element.place.width *= by;
            element.place.height *= by;
            // Letters do not go below 0.6 of their style: at 0.34 a size of 30 becomes 18, not
            // about 10. The box still shrinks fully.
            element.format.size *= std::max(by, 0.6f);
        } else {
            element.scale = element.scale * by;
        }
    }

    // Places whatever stays out of the flow: grounds, covers, marks, badges and guides. The places
    // are taken from the design's size, so that must be known before.
    void PutAside() {
        const Rect all{0, 0, design_.size.x, design_.size.y};
        for (Part& part : parts_) {
            ElementDesign& element = *part.design;
            switch (part.role) {
            case Role::Backdrop:
                element.place = all;
                KeepEdges(element, Edge::Size, Edge::Size);
                // A backdrop with neither an item nor a picture of its own gets a dark surface, so
                // that it does darken what is behind it.
                if (element.kind == ElementKind::Component && element.item.empty()) {
                    auto inside = std::make_shared<ItemDesign>();
                    inside->size = all.Size();
                    inside->skin = "dim";
                    element.inside = inside;
                }
                break;
            case Role::Cover:
                element.place = all;
                KeepEdges(element, Edge::Size, Edge::Size);
                break;
            // Still gets a style and a place, so that it can be read if something makes it
            // visible.
            case Role::Hidden:
                element.isVisible = false;
                Dress(element, "tiny");
                element.place = {8, all.height - 32, 400, 28};
                break;
            case Role::Guide: PutGuide(part); break;
            case Role::Place: element.place = {all.width / 2 - 20, all.height / 2 - 20, 40, 40}; break;
            case Role::Badge:
                Prepare(part, 60);
                // Two units from the right and the top: in an item 300 wide, a badge of 36 starts
                // at 262. The relations below keep it at that corner.
                element.place = {all.width - part.size.x - 2, 2, part.size.x, part.size.y};
                if (element.kind == ElementKind::Image) element.skin = "dot";
                if (element.kind == ElementKind::Component && element.item.empty()) {
                    auto inside = std::make_shared<ItemDesign>();
                    inside->size = {36, 36};
                    inside->skin = "dot";
                    inside->isOpaque = false;
                    element.inside = inside;
                }
                KeepEdges(element, Edge::End, Edge::Start);
                break;
            default: break;
            }
        }
    }

    void PutGuide(Part& part) {
        ElementDesign& element = *part.design;
        // Guides start out hidden. ShowGuides makes them visible again once a controller decides
        // on which pages they appear.
        element.isVisible = false;
        const float width = std::min(700.0f, design_.size.x);
        part.role = Role::Guide;
        if (element.kind == ElementKind::Text || element.kind == ElementKind::RichText) {
            Dress(element, "hud");
            element.place = {(design_.size.x - width) / 2, design_.size.y * 0.62f, width, 160};
            element.format.align = TextAlign::Center;
        } else if (element.kind == ElementKind::Button) {
            element.inside = ButtonFor(element.name, part.words);
            element.place = {(design_.size.x - 280) / 2, design_.size.y * 0.72f, 280, 92};
        } else {
            element.place = {0, 0, design_.size.x, design_.size.y};
        }
    }

    void MakeView() {
        constexpr Vector2 screen{1080, 1920};
        design_.size = screen;
        const float edge = theme_.Space("edge");
        const float header = theme_.Space("header");
        const std::vector<Part*> backdrops = Of({Role::Backdrop});
        // A backdrop with "black" in one of its words darkens the screen and so makes the view a
        // popup. A blurred or plain background leaves it a full screen.
        const bool isPopup = std::any_of(backdrops.begin(), backdrops.end(),
                                         [](const Part* part) { return HasPart(part->words, {"black"}); });
        std::vector<Part*> body =
            Of({Role::Text, Role::Long, Role::Number, Role::Icon, Role::Frame, Role::Picture, Role::Window, Role::Model,
                Role::Bar, Role::Input, Role::Button, Role::Tab, Role::List, Role::Panel});
        const std::vector<Part*> titles = Of({Role::Title});
        const std::vector<Part*> closes = Of({Role::Close});
        std::vector<Part*> actions = Of({Role::Action});
        std::vector<Part*> bars = Of({Role::TopBar});
        // A view around a single element, or over the running battle, has no ground of its own.
        const std::vector<Part*> windows = Of({Role::Window});
        // Leaves before anything is placed, because MakeHost calls PutAside itself. The size set
        // above is what it relies on.
        if (!windows.empty() && titles.empty()) return MakeHost(windows);
        const bool isBare =
            !isPopup && titles.empty() && bars.empty() && closes.empty() && body.size() + actions.size() <= 2;
        // Must be settled before anything is prepared, since Prepare takes its text styles and
        // skins from it.
        isHud_ = !isPopup && (isBare || item_.Owner->Name() == "BattleInside");
        PutAside();
        // More than four would become too narrow in a single row at the bottom, so they flow with
        // the body.
        if (actions.size() > 4) {
            body.insert(body.end(), actions.begin(), actions.end());
            actions.clear();
        }
        // Only the first title and the first close button have a fixed place; any others flow with
        // the body.
        for (size_t i = 1; i < titles.size(); i++) body.push_back(titles[i]);
        for (size_t i = 1; i < closes.size(); i++) body.push_back(closes[i]);

        Rect panel{0, 0, screen.x, screen.y};
        if (isPopup) panel = {60, 240, 960, 1440};
        float top = panel.y + (isHud_ ? 130 : isPopup ? 110 : header + 24);
        float bottom = panel.Bottom() - (isPopup ? 40 : edge);
        // Keeps the row at the bottom free for the actions.
        if (!actions.empty()) bottom -= 140;
        // Top bars need a strip below the header on a full screen. In a popup they stand above the
        // panel and take nothing from it.
        if (!bars.empty() && !isPopup) top += 84;
        const float margin = isPopup ? 44 : edge;
        // In a popup with actions this is 872 wide and 1150 high, starting at (104, 350); without
        // actions it is 1290 high.
        Rect area{panel.x + margin, top, panel.width - margin * 2, bottom - top};
        if (isBare) area = {edge, 200, screen.x - edge * 2, screen.y - 400};
        Fill(body, area, true);

        if (isPopup) {
            // As high as what it holds, in the middle of the screen.
            const bool isFull =
                std::any_of(body.begin(), body.end(), [](const Part* part) { return part->isFlexible; });
            // A body with a flexible part has filled the area already. Otherwise, with 1290
            // available and 690 used, 600 are left: the panel moves from 240 to 540 and its height
            // falls from 1440 to 840, so its middle stays at 960.
            const float less = isFull ? 0 : std::max(0.0f, area.height - bodyHeight_);
            // Fill worked on its own copy of the list, so the followers are still in this one and
            // move along with their leaders.
            for (Part* part : body) part->design->place.y += less / 2;
            panel = {panel.x, panel.y + less / 2, panel.width, panel.height - less};
            bottom -= less / 2;
            behind_.push_back(SurfaceOf("panel", "panel", panel));
        } else if (!isHud_) {
            behind_.push_back(SurfaceOf("ground", "screen", panel));
            KeepEdges(behind_.back(), Edge::Size, Edge::Size);
        }
        if (!isHud_) {
            // In a popup the band is narrower than the panel and stands out 36 above its top edge.
            // It is taken from the panel's final place, so it must come after the move.
            const Rect band =
                isPopup ? Rect{panel.x + 120, panel.y - 36, panel.width - 240, 100} : Rect{0, 0, screen.x, header};
            behind_.push_back(SurfaceOf("header", isPopup ? "banner" : "header", band));
            // With no title of its own, the view gets the label of its item as a caption.
            if (titles.empty())
                front_.push_back(TextOf("caption", LabelOf(item_.Name), "title",
                                        {band.x + 110, band.y, band.width - 220, band.height}));
            else {
                Dress(*titles[0]->design, "title");
                titles[0]->design->place = {band.x + (isPopup ? 30.0f : 130.0f), band.y,
                                            band.width - (isPopup ? 60.0f : 260.0f), band.height};
            }
        } else if (!titles.empty()) {
            Dress(*titles[0]->design, "hud");
            titles[0]->design->format.align = TextAlign::Center;
            titles[0]->design->place = {edge, 60, screen.x - edge * 2, 60};
        }
        if (!closes.empty()) {
            Prepare(*closes[0], 200);
            const Vector2 size = closes[0]->size;
            // In a popup the button overlaps the corner, 16 beyond the right edge and 24 above the
            // top. A full screen has it at the left, in the middle of the header's height.
            Put(*closes[0], isPopup ? Rect{panel.Right() - size.x + 16, panel.y - 24, size.x, size.y}
                                    : Rect{24, (header - size.y) / 2, size.x, size.y});
        }
        // Bars are lined up from the right edge towards the left, the first one outermost. None
        // starts left of the margin.
        float x = screen.x - edge;
        for (Part* bar : bars) {
            Prepare(*bar, screen.x - edge * 2);
            x -= bar->size.x;
            Put(*bar, {std::max(edge, x), isPopup ? 24 : header + 16, bar->size.x, bar->size.y});
        }
        // Starts at minus one gap, because the loop adds a gap for each action: with a gap of 20,
        // two actions of 300 come to 620, not 640.
        float width = -theme_.Space("gap");
        for (Part* action : actions) {
            // An equal share of the panel, less 80, is the most that one action may take.
            Prepare(*action, (panel.width - 80) / static_cast<float>(actions.size()));
            width += action->size.x + theme_.Space("gap");
        }
        x = panel.x + (panel.width - width) / 2;
        // Based on the panel after its move, so the actions follow a popup that became lower. Each
        // is centred in a row 100 high.
        const float line = panel.Bottom() - (isPopup ? 40 : edge) - 110;
        for (Part* action : actions) {
            Put(*action, {x, line + (100 - action->size.y) / 2, action->size.x, action->size.y});
            // On a screen of another height the actions stay at the bottom and in the middle. In a
            // popup they keep the place given with the panel.
            if (!isPopup) KeepEdges(*action->design, Edge::Middle, Edge::End);
            x += action->size.x + theme_.Space("gap");
        }
        design_.isOpaque = !isHud_;
    }

    // A view whose loaders bring the rest, with its ground, title and all.
    void MakeHost(const std::vector<Part*>& windows) {
        // Needs the design's size, which MakeView has set.
        PutAside();
        behind_.push_back(SurfaceOf("ground", "screen", {0, 0, design_.size.x, design_.size.y}));
        KeepEdges(behind_.back(), Edge::Size, Edge::Size);
        for (Part* window : windows) {
            window->design->place = {0, 0, design_.size.x, design_.size.y};
            window->design->fit = Fit::None;
            KeepEdges(*window->design, Edge::Size, Edge::Size);
        }
        const std::vector<Part*> rest = Of({Role::Text, Role::Long, Role::Number, Role::Icon, Role::Button, Role::Tab,
                                            Role::List, Role::Panel, Role::Action});
        // The view's other elements share a strip near the bottom, from 1600 to 1890 on a height
        // of 1920, and shrink together if it is too low for them.
        Fill(rest, {theme_.Space("edge"), design_.size.y - 320, design_.size.x - theme_.Space("edge") * 2, 290}, true);
        for (Part* bar : Of({Role::TopBar})) {
            Prepare(*bar, design_.size.x - 160);
            Put(*bar, {140, 24, bar->size.x, bar->size.y});
        }
        for (Part* close : Of({Role::Close})) {
            Prepare(*close, 200);
            Put(*close, {24, 24, close->size.x, close->size.y});
        }
        design_.isOpaque = true;
    }

    // A low bar with its texts laid over its whole length. They all share one place, so several
    // texts lie on top of one another.
    void MakeBar() {
        design_.size = {520, 40};
        PutAside();
        for (Part* part : Of({Role::Text, Role::Number, Role::Title, Role::Long})) {
            Dress(*part->design, "badge");
            part->design->place = {0, 0, design_.size.x, design_.size.y};
            KeepEdges(*part->design, Edge::Size, Edge::Size);
        }
        std::vector<Part*> rest =
            Of({Role::Icon, Role::Frame, Role::Panel, Role::Button, Role::Action, Role::List, Role::Picture});
        // Icons, buttons and the like go below the bar, from 48 down. The height is not a limit
        // here, so they are not made smaller for it.
        Fill(rest, {0, design_.size.y + 8, design_.size.x, 400}, false);
    }

    bool IsCell() {
        const size_t icons = Of({Role::Icon, Role::Frame}).size();
        const size_t texts = Of({Role::Text, Role::Number, Role::Title}).size();
        // A frame shows that the item is a cell, so with one present even a list or bar does not
        // speak against it.
        const bool hasMore =
            Any({Role::List, Role::Bar, Role::Input, Role::Window, Role::Model, Role::Long, Role::Tab}) &&
            !Any({Role::Frame});
        const bool isEntry = Has(WordsOf(item_.Name), {"item", "row", "slot"}) && !Any({Role::Frame}) && texts >= 2;
        // Without a frame at most two texts are allowed, with one up to six. An icon and two texts
        // in an item named "item", "row" or "slot" are a row instead, as isEntry then holds.
        return icons > 0 && icons <= 6 && !hasMore && !isEntry && texts <= 6 && (Any({Role::Frame}) || texts <= 2) &&
               Of({Role::Panel, Role::Button}).size() <= 3;
    }

    // An icon in its frame, with numbers in the corners.
    void MakeCell() {
        // All measures are shares of this side, so a cell keeps its proportions when the theme
        // changes it.
        const float side = theme_.Space("cell");
        design_.size = {side, side};
        design_.isOpaque = design_.kind == ElementKind::Button;
        PutAside();
        behind_.push_back(SurfaceOf("base", "cell", {0, 0, side, side}));
        bool hasIcon = false;
        int corner = 0;
        int line = 0;
        for (Part& part : parts_) {
            ElementDesign& element = *part.design;
            switch (part.role) {
            case Role::Frame: element.place = {0, 0, side, side}; break;
            case Role::Icon:
            case Role::Picture:
            case Role::Model:
                // The first picture is the large one. Later ones go to the left and right in turn,
                // then a row lower: in a cell of 100 they start at (4, 4), (66, 4) and (4, 34).
                if (!std::exchange(hasIcon, true)) {
                    element.place = {side * 0.14f, side * 0.1f, side * 0.72f, side * 0.72f};
                } else {
                    const float x = corner % 2 ? side * 0.66f : side * 0.04f;
                    element.place = {x, side * 0.04f + side * 0.3f * static_cast<float>(corner / 2), side * 0.3f,
                                     side * 0.3f};
                    corner++;
                }
                break;
            case Role::Text:
            case Role::Number:
            case Role::Title:
            case Role::Long:
                Dress(element, "badge");
                // The first text goes to the lower right, the second to the upper left. Further
                // ones would cover the second and are hidden.
                element.format.align = line ? TextAlign::Left : TextAlign::Right;
                element.place = {side * 0.08f, side * (line ? 0.04f : 0.75f), side * 0.84f, side * 0.2f};
                if (line > 1) element.isVisible = false;
                line++;
                break;
            case Role::Panel:
            case Role::Button:
            case Role::Close:
            case Role::Action:
                Prepare(part, side * 0.5f);
                // Replaces any scale that Prepare set. In a cell of 100, a close button of 80 is
                // prepared as 50 and then scaled by 0.72, so it is drawn 36 wide and, starting at
                // 62, stays inside.
                element.scale = Vector2{1, 1} * std::min(1.0f, side * 0.36f / std::max(part.size.x, part.size.y));
                element.place = {side * 0.62f, side * 0.62f, part.size.x, part.size.y};
                break;
            default: break;
            }
        }
    }

    void MakeButton() {
        const ButtonLook look = LookOf(WordsOf(item_.Name), item_.Name);
        std::vector<Part*> texts = Of({Role::Text, Role::Number, Role::Title, Role::Long});
        std::vector<Part*> rest = Of({Role::Icon, Role::Frame, Role::Picture, Role::Panel, Role::Button, Role::Action,
                                      Role::Close, Role::Tab, Role::List, Role::Bar, Role::Model});
        // A row that can be tapped is laid out as a row.
        if (Any({Role::List, Role::Long, Role::Bar, Role::Model, Role::Picture}) || rest.size() > 3) return MakePanel();
        // Only an icon button with no texts or parts of its own keeps the small square size;
        // anything else needs the room of a wide one.
        design_.size = look.isIcon && texts.empty() && rest.empty() ? look.size : Vector2{300, 100};
        design_.skin = look.skin;
        design_.selectedSkin = look.selectedSkin;
        PutAside();
        const bool hasIcon = Art::Knows(item_.Name);
        const Vector2 size = design_.size;
        float left = 16;
        // Art of the item's own name is used only if the item brings nothing to show. In a button
        // of 300 by 100 this icon is 52 wide and the text starts at 80.
        if (rest.empty() && hasIcon) {
            const float side = size.x == size.y ? size.y * 0.6f : size.y * 0.52f;
            ElementDesign icon;
            icon.name = "icon";
            icon.kind = ElementKind::Loader;
            icon.isTouchable = false;
            icon.icon = "art/" + item_.Name;
            icon.place = size.x == size.y ? Rect::Of((size - Vector2{side, side}) / 2, {side, side})
                                          : Rect{18, (size.y - side) / 2 - 3, side, side};
            front_.push_back(icon);
            left = side + 28;
        }
        for (Part* part : rest) {
            Prepare(*part, size.y * 0.7f);
            // No part is drawn higher than 0.62 of the button, which leaves a margin above and
            // below.
            const float by = std::min(1.0f, size.y * 0.62f / std::max(1.0f, part->size.y));
            Put(*part, {left, (size.y - part->size.y * by) / 2 - 3, part->size.x * by, part->size.y * by});
            // Moves on past each part, so that the texts begin after the last one.
            left += part->size.x * by + 8;
        }
        if (texts.empty() && size.x != size.y)
            front_.push_back(
                TextOf("title", LabelOf(item_.Name), look.text, {left, 0, size.x - left - 14, size.y - 8}));
        const size_t lines = alternatives_ ? 1 : std::min<size_t>(std::max<size_t>(texts.size(), 1), 2);
        // Two texts stand one above the other. From the third on they share these lines again, and
        // ShowByMeaning may later give each a page of its own.
        for (size_t i = 0; i < texts.size(); i++) {
            ElementDesign& element = *texts[i]->design;
            Dress(element, look.text);
            const float height = (size.y - 12) / static_cast<float>(lines);
            element.place = {left, 2 + height * static_cast<float>(i % lines), size.x - left - 14, height};
        }
        // A single text has nothing to take turns with, so it is not offered to the pages.
        if (texts.size() > 1) textsByPage_ = texts;
    }

    // A row of a list or a part of a screen: its icon on the left, the rest beside it.
    void MakePanel() {
        PutAside();
        std::vector<Part*> body = Of({Role::Title, Role::Text, Role::Long, Role::Number, Role::Icon, Role::Frame,
                                      Role::Picture, Role::Window, Role::Model, Role::Bar, Role::Input, Role::Button,
                                      Role::Tab, Role::List, Role::Panel, Role::Action, Role::Close, Role::TopBar});
        // One or two simple parts make a narrow item without a ground; anything more becomes a
        // card of the full width.
        const bool isSmall =
            body.size() <= 2 && !Any({Role::Long, Role::List, Role::Picture, Role::Window, Role::Model});
        const bool isBadge = body.empty();
        const float padding = isSmall ? 8 : theme_.Space("gap");
        float width = isBadge ? 60 : isSmall ? 300 : 960;
        isHud_ = item_.Owner->Name() == "BattleInside" && !Any({Role::List});
        // The icon leaves the flow only if there is a text to stand beside it. Otherwise it is
        // laid out with the rest. Only the first icon is taken.
        Part* icon = nullptr;
        if (!isSmall && Any({Role::Text, Role::Number, Role::Title, Role::Long}))
            for (Part* part : body)
                if (part->role == Role::Icon && !icon) icon = part;
        std::erase(body, icon);
        const float side = icon ? theme_.Space("row") : 0;
        // The height of 2000 is nominal: the fill below does not fit to the height, and the item
        // becomes as high as its content.
        const Rect area{padding + (icon ? side + padding : 0), padding,
                        width - padding * 2 - (icon ? side + padding : 0), 2000};
        Fill(body, area, false);
        // The higher of body and icon decides: with a padding of 16, an icon of 120 and a body of
        // 90, the height is 152 and the icon starts at 16.
        const float height = isBadge ? 60 : std::max(bodyHeight_, side) + padding * 2;
        if (icon) icon->design->place = {padding, (height - side) / 2, side, side};
        design_.size = {width, height};
        design_.skin = isSmall || isBadge ? "" : isHud_ ? "chip" : "card";
        design_.isOpaque = design_.kind == ElementKind::Button;
        if (design_.kind == ElementKind::Button) design_.selectedSkin = "card.selected";
        const Words words = WordsOf(item_.Name);
        if (isBadge && Has(words, {"dot", "point", "new"})) {
            design_.size = {36, 36};
            design_.skin = "dot";
        }
        PutAside(); // once more, for the size that came out
    }

    // Lets the pages show what they speak of.
    void AddPages() {
        // The rules are tried in turn, and one that applies takes the controller for itself. The
        // match by the element's name is the last resort, so a special controller does not also
        // switch an element that happens to share its name.
        for (size_t i = 0; i < description_.controllers.size(); i++) {
            const ControllerDescription& controller = description_.controllers[i];
            const size_t count = PagesOf(controller).size();
            const Words stem = StemOf(controller.name);
            const Words words = WordsOf(controller.name);
            const std::vector<int> positive = PositivePages(controller, count);
            if (HasPart(words, {"guide"})) {
                ShowGuides(controller.name, stem, positive);
                continue;
            }
            if (Has(words, {"quality", "rarity"})) {
                ShowQuality(controller.name);
                continue;
            }
            const bool isRedDot = Has(words, {"red", "notice"}) || (words.size() == 2 && words[1] == "new");
            if (isRedDot) {
                const std::vector<Part*> badges = Of({Role::Badge});
                for (Part* badge : badges) ShowOn(*badge->design, controller.name, positive);
                // With no badge to switch, a dot is made at the upper right corner, standing out
                // by 2 units. It goes to the front so that nothing covers it.
                if (badges.empty() && !HasPart(words, {"debug"})) {
                    ElementDesign dot = SurfaceOf("dot", "dot", {design_.size.x - 30, -2, 32, 32});
                    ShowOn(dot, controller.name, positive);
                    front_.push_back(dot);
                }
                continue;
            }
            // Only a choice between two states in a part of a screen gets a selection mark. It
            // lies behind the content, so it does not cover it.
            if (Has(words, {"select", "selected", "choose"}) && count == 2 && !description_.view) {
                ElementDesign mark = SurfaceOf("selection", "card.selected", {0, 0, design_.size.x, design_.size.y});
                ShowOn(mark, controller.name, positive);
                behind_.push_back(mark);
                continue;
            }
            // If elements are named after the pages, each follows its own page and the
            // controller's own name is no longer looked at.
            if (ShowByMeaning(controller, count)) continue;
            // The element that the controller is named after.
            for (Part& part : parts_)
                if (IsSameStem(stem, StemOf(part.design->name)) && part.role != Role::Backdrop && !positive.empty())
                    ShowOn(*part.design, controller.name, positive);
        }
    }

    // Tabs show their page, kinds their text: elements whose names are the pages' meanings.
    bool ShowByMeaning(const ControllerDescription& controller, size_t count) {
        const std::vector<std::pair<Part*, int>> found = PartsByMeaning(controller);
        // One match may be chance; at least two are needed before the pages are taken to be the
        // names of elements.
        if (found.size() >= 2) {
            for (const auto& [part, page] : found) ShowOn(*part->design, controller.name, {page});
            return true;
        }
        // The texts of a button stand in the order of its pages.
        if (textsByPage_.size() >= count && count >= 2 && !controller.pages.contains("*") &&
            !controller.pages.empty()) {
            for (size_t i = 0; i < textsByPage_.size(); i++) {
                ElementDesign& element = *textsByPage_[i]->design;
                // Only one of the texts is seen at a time, so each may use the full height instead
                // of the line it was given before. With two pages and three texts, the third stays
                // hidden.
                element.place.y = 0;
                element.place.height = design_.size.y - 8;
                if (i < count)
                    ShowOn(element, controller.name, {static_cast<int>(i)});
                else
                    element.isVisible = false;
            }
            // The texts now belong to this controller, and a later one must not bind them again.
            textsByPage_.clear();
            return true;
        }
        return false;
    }

    void ShowGuides(const std::string& controller, const Words& stem, const std::vector<int>& pages) {
        for (Part& part : parts_) {
            // A guide that already has a gear is passed over, so the first guide controller takes
            // all that are still free and a later one does not restrict them further.
            if (part.role != Role::Guide || !part.design->gears.empty()) continue;
            (void)stem;
            // PutGuide had hidden the element. It must be visible in itself, so that the gear
            // alone decides.
            part.design->isVisible = true;
            ShowOn(*part.design, controller, pages);
        }
    }

    void ShowQuality(const std::string& controller) {
        if (description_.view) return;
        ElementDesign frame = SurfaceOf("quality", "cell", {0, 0, design_.size.x, design_.size.y});
        GearDesign gear{controller, GearKind::Color, {}, {}};
        // Pages 0 to 8 each get their colour from the theme, under names from "quality.0" to
        // "quality.8".
        for (int i = 0; i < 9; i++) gear.pages[i].color = theme_.Color("quality." + std::to_string(i));
        frame.gears.push_back(gear);
        // One coloured frame is enough: a second controller of this sort adds none.
        if (std::none_of(behind_.begin(), behind_.end(),
                         [](const ElementDesign& one) { return one.name == "quality"; }))
            behind_.push_back(frame);
    }

    static void ShowOn(ElementDesign& element, const std::string& controller, const std::vector<int>& pages) {
        // Gears add up. An element bound to several controllers is seen only if all of them allow
        // its current page, so another call can only narrow where it is shown.
        element.gears.push_back({controller, GearKind::Display, pages, {}});
    }

    void AddTransitions() {
        for (const TransitionDescription& one : description_.transitions) {
            TransitionDesign transition;
            transition.name = one.name;
            const Words words = WordsOf(one.name);
            // Only a name of a single such word fades in. "show" followed by another word is
            // treated like any other effect and gives a short swell to 1.06 and back.
            const bool isEntrance = Has(words, {"in", "show", "appear", "open"});
            transition.seconds = one.labels.empty() ? 0.3f : 0.6f;
            if (isEntrance && words.size() == 1) {
                transition.tracks.push_back({"", TrackKind::Alpha, false, {KeyAt(0, 0), KeyAt(0.25f, 1)}});
                transition.autoTimes = description_.view;
            } else if (!Has(words, {"out", "hide", "disappear", "end", "close"})) {
                transition.tracks.push_back(
                    {"", TrackKind::Scale, false, {KeyAt(0, 1), KeyAt(0.12f, 1.06f), KeyAt(0.3f, 1)}});
            }
            for (size_t i = 0; i < one.labels.size(); i++)
                transition.labels.emplace_back(one.labels[i], transition.seconds * static_cast<float>(i + 1) /
                                                                  static_cast<float>(one.labels.size() + 1));
            design_.transitions.push_back(std::move(transition));
        }
    }

    const PackageItem& item_;
    const ItemDescription& description_;
    const Theme& theme_;
    ItemDesign design_;
    std::vector<Part> parts_;
    // Filled from the back forwards: what is added later lies above what was added before, but
    // still below the described elements other than backdrops.
    std::vector<ElementDesign> behind_;
    std::vector<ElementDesign> front_;
    std::vector<Part*> textsByPage_;
    // The height used by the last Fill, after shrinking. It has to be read before another Fill
    // replaces it.
    float bodyHeight_ = 0;
    bool isHud_ = false;
    bool alternatives_ = false;
};

} // namespace

ItemDesign LayoutMaker::Make(const PackageItem& item) {
    // While the item is marked, SizeOf answers the usual size for it. If A holds B and B holds A,
    // making A may ask for B, and B then takes the usual size for A instead of starting A again.
    UnderWay().insert(&item);
    ItemDesign design = Plan(item).Make();
    // Must follow, or the item would count as of usual size ever after.
    UnderWay().erase(&item);
    return design;
}

} // namespace platform::ui
