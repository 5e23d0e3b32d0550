/*
 * Builds the working model of an item for the layout: a design with controllers and elements, and
 * one Part for each element with its role. The ItemParts constructor reads the item's description,
 * creates controllers and elements, classifies them with RoleOf, and then links groups and
 * alternatives. Sizes and places are not set here. Parts point into design.elements, and leaders
 * point into parts, so neither vector may grow or be reordered once the constructor is done.
 * DesignAt and SizeOf look up other items that an element refers to.
 */
#include "platform/ui/layout/Parts.h"

#include "platform/ui/Art.h"
#include "platform/ui/PackageState.h"
#include "platform/ui/Words.h"
#include "platform/ui/layout/Looks.h"
#include "platform/ui/layout/Pages.h"

#include <algorithm>
#include <set>

namespace platform::ui {

namespace {

// A kind that isn't in the table, such as one that starts with "UI_", becomes a component.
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

// Joins the variables of a text to a readable template.
std::string TemplateOf(const std::vector<std::string>& values) {
    // A lone "{0}" gets no name and no default.
    if (values.size() == 1 && values[0] == "{0}") return "{0}";
    const auto place = [](const std::string& value) {
        const Words words = WordsOf(value);
        static const std::initializer_list<std::string_view> numbers = {
            "num", "cur",  "max",  "count", "level", "lv",    "value", "left",    "right", "own", "need",
            "cd",  "rate", "time", "exp",   "index", "score", "floor", "current", "total", "min", "now"};
        // Each variable carries a default after "=", which is 0 for numbers and a readable label
        // otherwise: "cur" becomes "{cur=0}".
        return value == "{0}" ? value : "{" + value + "=" + (Has(words, numbers) ? "0" : LabelOf(value)) + "}";
    };
    std::string text;
    for (const std::string& value : values) {
        // The values "cur" and "max" give "{cur=0}/{max=0}". A limit that comes first gets no
        // slash, since there is nothing to divide from it.
        const bool isTotal = &value != &values.front() && Has(WordsOf(value), {"max", "total", "right", "need"});
        if (!text.empty()) text += isTotal ? "/" : " ";
        text += place(value);
    }
    // The prefix is added only if the level stands alone: "level" gives "Lv. {level=0}".
    return values.size() == 1 && Has(WordsOf(values[0]), {"level", "lv"}) ? "Lv. " + text : text;
}

std::string AddressOf(const PackageItem& item, const ChildDescription& child) {
    // An item named in the description wins. Otherwise the kind is taken as an item of the same
    // package: "UI_Row" in the package "Shop" gives "Shop/Row". Other kinds give an empty address.
    if (!child.item.empty()) return child.item;
    return child.kind.starts_with("UI_") ? item.Owner->Name() + "/" + child.kind.substr(3) : std::string();
}

} // namespace

const ItemDesign* DesignAt(const std::string& address) {
    const PackageItem* item = Package::FindByUrl(address);
    const auto& inWork = PackageState::Get().inWork;
    // An item can contain itself, directly or through others. Asking for its design while it is in
    // work would lead back to the same item, so callers get null and have to manage without it.
    const bool isCircle = std::find(inWork.begin(), inWork.end(), item) != inWork.end();
    return !item || item->IsPicture() || isCircle ? nullptr : &item->Owner->DesignOf(*item);
}

Vector2 SizeOf(const std::string& address, Vector2 usual) {
    const ItemDesign* design = DesignAt(address);
    return design ? design->size : usual;
}

// The rules run from special to general and the first match wins, so moving one changes the roles
// of names that fit several. Names that fit no rule get the fallback role of their kind, such as
// Text, Icon or Panel.
Role RoleOf(const ElementDesign& element, const Words& words) {
    if (element.kind == ElementKind::Group) return Role::Group;
    if (HasPart(words, {"debug"})) return Role::Hidden;
    // Texts are excepted, so a text with "background" in its name is still classified as a text
    // below.
    if (Has(words, {"blackbackground", "background", "blur"}) && element.kind != ElementKind::Text)
        return Role::Backdrop;
    if (words.size() == 2 && words[0] == "black") return Role::Backdrop;
    if (HasPart(words, {"guide", "guild"})) return Role::Guide;
    // A text that has the word "title" and whose last word starts with a digit goes to the
    // tutorial, while a plain "title" becomes the Title further down.
    const bool isNumbered = words.size() >= 2 && std::isdigit(static_cast<unsigned char>(words.back().front()));
    if (element.kind == ElementKind::Text && isNumbered && Has(words, {"title"})) return Role::Guide;
    if (element.kind == ElementKind::Component && element.item.empty() && words.back() == "base") return Role::Guide;
    // "dot" alone satisfies both lists. "point" and "notice" also need "red" or "dot" beside them.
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
        // For a loader, AddElements has moved the item's address to icon. An item wider than 250
        // is laid out as a panel; one without a known design counts as 0 wide and is judged by its
        // name.
        if (SizeOf(element.icon, {}).x > 250) return Role::Panel;
        if (Has(words, {"wnd", "window", "main", "page", "view"})) return Role::Window;
        if (Has(words, {"quality", "rarity", "frame", "border"})) return Role::Frame;
        if (Has(words, {"bg", "pic", "picture", "video", "banner", "poster", "region"})) return Role::Picture;
        if (Has(words, {"press", "touch", "click"})) return Role::Cover;
        return Role::Icon;
    case ElementKind::Image:
        if (isBadge || Has(words, {"red"})) return Role::Badge;
        if (Has(words, {"bg", "frame", "border", "base"})) return Role::Place;
        // An image without art of its name has nothing to show and only marks a place.
        return Art::Knows(element.name) ? Role::Icon : Role::Place;
    case ElementKind::Graph:
        if (Has(words, {"model", "figure", "spine"})) return Role::Model;
        if (Has(words, {"touch", "click", "press", "mask", "fx", "effect", "drag", "area"})) return Role::Cover;
        return Role::Place;
    case ElementKind::Button:
        // Close is tested before Tab and Action, so a button with both "back" and "confirm" in its
        // name is a Close button.
        if (Has(words, {"close", "return", "back"})) return Role::Close;
        if (Has(words, {"tab"})) return Role::Tab;
        if (Has(words, {"yes", "no", "ok", "confirm", "cancel", "buy", "get", "receive", "fight", "go", "start",
                        "enter", "continue", "purchase", "claim", "share", "agree", "send", "exchange"}))
            return Role::Action;
        return Role::Button;
    default: break;
    }
    // Besides the element's own name, the address of its item can tell that it is a top bar.
    if (element.item.find("TopBar") != std::string::npos ||
        (words.size() >= 2 && words[0] == "top" && words[1] == "bar") || Has(words, {"topbar"}))
        return Role::TopBar;
    if (isBadge || (words.size() == 1 && Has(words, {"new", "dot"}))) return Role::Badge;
    if (Has(words, {"mask"})) return Role::Cover;
    return Role::Panel;
}

// The item must have a description, and both must outlive this object, which keeps references to
// them. The kind is set first because AddControllers depends on it, and elements must exist before
// they can be linked.
ItemParts::ItemParts(const PackageItem& packageItem) : item(packageItem), description(*packageItem.description) {
    design.kind = description.base == "button"        ? ElementKind::Button
                  : description.base == "progressbar" ? ElementKind::ProgressBar
                                                      : ElementKind::Component;
    AddControllers();
    AddElements();
    FindGroups();
    FindAlternatives();
}

void ItemParts::AddControllers() {
    const bool isButton = design.kind == ElementKind::Button;
    bool hasOwn = false;
    for (const ControllerDescription& one : description.controllers) {
        // A described controller has to end up at its index `at`, so gaps before it are filled
        // with placeholders. For a button whose only described controller is at 2, the result is
        // "button", "c1" and then that controller. If `at` isn't above the current count, the
        // controller is simply appended.
        while (one.at > static_cast<int>(design.controllers.size())) {
            // The first gap in a button becomes its "button" controller, unless one has already
            // been described. The exchange makes sure that later gaps get plain names.
            const bool isOwn = isButton && !std::exchange(hasOwn, true);
            design.controllers.push_back({isOwn ? "button" : "c" + std::to_string(design.controllers.size()),
                                          isOwn ? ButtonPages() : std::vector<std::string>{"0", "1"}, false});
        }
        design.controllers.push_back({one.name, PagesOf(one), true});
        hasOwn |= one.name == "button";
    }
    // Reached when there was neither a gap nor a described "button" controller, so that a button
    // still gets its states.
    if (isButton && !hasOwn) design.controllers.push_back({"button", ButtonPages(), false});
}

void ItemParts::AddElements() {
    int member = 0;
    for (const ChildDescription& child : description.children) {
        ElementDesign element;
        element.name = child.name;
        element.kind = KindOf(child.kind);
        element.item = AddressOf(item, child);
        // The number counts described children only. It keeps the child's position even if an
        // element is inserted at the front below.
        element.member = member++;
        // A loader shows its item immediately; a list needs an item for its rows.
        if (element.kind == ElementKind::Loader) element.icon = std::exchange(element.item, {});
        if (element.kind == ElementKind::List && element.item.empty()) element.item = "General/GeneralRewardCom";
        if (element.kind == ElementKind::Text || element.kind == ElementKind::RichText) {
            const std::string label = LabelOf(child.name);
            // A label that says no more than "this is a text" is replaced by the name of the item.
            // Texts with variables use their template instead.
            const bool isPlain = label == "Text" || label == "Txt" || label == "Title" || label == "T";
            element.text = !child.values.empty() ? TemplateOf(child.values) : isPlain ? LabelOf(item.Name) : label;
            element.readsMarkup = !child.values.empty();
        }
        design.elements.push_back(std::move(element));
    }
    for (const std::string& name : description.unbound) {
        ElementDesign element;
        element.name = name;
        element.kind = name == "text"  ? ElementKind::Text
                       : name == "img" ? ElementKind::Loader
                                       : ElementKind::Component;
        if (name == "text") element.text = LabelOf(name);
        // The background goes to the front of the list, before all other elements, and the rest go
        // to the end.
        design.elements.insert(name == "BlackBackground" ? design.elements.begin() : design.elements.end(),
                               std::move(element));
    }
    // Parts are created in a second pass because they keep pointers to the elements. Any insertion
    // above could move the elements and leave such pointers dangling.
    for (ElementDesign& element : design.elements) {
        Part part{&element, Role::Place, WordsOf(element.name), {}};
        part.role = RoleOf(element, part.words);
        parts.push_back(std::move(part));
    }
}

// Elements that are shown on different pages share the same position.
void ItemParts::FindAlternatives() {
    for (const ControllerDescription& controller : description.controllers) {
        std::vector<std::pair<Part*, int>> found = PartsByMeaning(controller);
        std::set<int> pages;
        for (const auto& [part, page] : found) pages.insert(page);
        // Every match must be on a page of its own. Two elements on the same page are visible
        // together and would cover each other in a shared position.
        if (found.size() < 2 || pages.size() != found.size()) continue;
        // The first match in the order of parts leads, and a leader set by an earlier controller
        // is kept. If B follows A and a later controller matches B and C, then C follows B. A
        // leader set here stands earlier in parts, so such chains always end.
        for (const auto& [part, page] : found)
            if (part != found.front().first && !part->leader) part->leader = found.front().first;
    }
}

std::vector<std::pair<Part*, int>> ItemParts::PartsByMeaning(const ControllerDescription& controller) {
    std::vector<std::pair<Part*, int>> found;
    for (Part& part : parts) {
        // A tab is often named after the page that it opens. If it were included, it would be
        // shown on that page only and the other tabs would vanish.
        if (part.role == Role::Tab || part.role == Role::Backdrop || part.role == Role::Close ||
            part.role == Role::Group)
            continue;
        const std::string stem = StemOf(part.design->name);
        // Both sides are compared by stem, so "TabFriendList" on a list matches the meaning
        // "friend". A part appears once for each page that it matches.
        for (const auto& [page, meaning] : controller.pages)
            if (page != "*" && !stem.empty() && stem == StemOf(meaning))
                found.emplace_back(&part, std::atoi(page.c_str()));
    }
    return found;
}

// A group is listed after its members. Groups of the tutorial are recognised by their name.
void ItemParts::FindGroups() {
    for (size_t i = 0; i < parts.size(); i++) {
        if (parts[i].role != Role::Group) continue;
        const bool isGuide = HasPart(parts[i].words, {"guide", "guild"});
        // Walks back from the group towards the start and stops at another group, or at a part
        // that is neither simple content nor a guide, such as a button or a list.
        for (size_t k = i; k > 0; k--) {
            Part& part = parts[k - 1];
            const bool isPlain = part.role == Role::Title || part.role == Role::Text || part.role == Role::Long ||
                                 part.role == Role::Number || part.role == Role::Place || part.role == Role::Cover ||
                                 part.role == Role::Icon;
            if (part.role == Role::Group || (!isPlain && part.role != Role::Guide)) break;
            if (isGuide) part.role = Role::Guide;
            // Only small groups are kept, so that hiding one doesn't hide unrelated elements.
            if (i - k < 4) part.design->group = parts[i].design->name;
        }
    }
}

// The pointers follow the order of parts and stay valid as long as that vector isn't changed.
std::vector<Part*> ItemParts::Of(std::initializer_list<Role> roles) {
    std::vector<Part*> found;
    for (Part& part : parts)
        if (std::find(roles.begin(), roles.end(), part.role) != roles.end()) found.push_back(&part);
    return found;
}

} // namespace platform::ui
