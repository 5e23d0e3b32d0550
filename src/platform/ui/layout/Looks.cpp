/*
 * Derives the look of elements without a package design from the words in their names. LookOf
 * turns a name into a ButtonLook, and ButtonFor builds a whole ItemDesign from it, with a "button"
 * controller, an icon and a title. The smaller helpers fill or change a single ElementDesign,
 * which the caller still has to add to a design. Nothing is kept between calls apart from constant
 * tables.
 */
#include "platform/ui/layout/Looks.h"

#include "platform/ui/Art.h"
#include "platform/ui/Theme.h"
#include "platform/ui/Words.h"

namespace platform::ui {

// The first matching rule wins, so the order matters: a name with both "close" and "tab" gets the
// cross, and one with both "no" and "get" stays a quiet button.
ButtonLook LookOf(std::string_view name) {
    const Words words = WordsOf(name);
    if (Has(words, {"close"})) return {"button.close", "", "button", {80, 80}, true};
    if (Has(words, {"tab"})) return {"tab", "tab.selected", "button.quiet", {250, 84}};
    static const std::initializer_list<std::string_view> small = {
        "info",   "help",    "add",      "reduce", "plus",   "minus", "next", "prev",
        "pre",    "setting", "settings", "detail", "locker", "lock",  "back", "return",
        "search", "copy",    "refresh",  "left",   "right",  "pause", "share"};
    // A round button shows no label, so it needs art of exactly this name. Without art, "info"
    // falls through to the calm default, which has room for text.
    if (words.size() <= 3 && Has(words, small) && Art::Knows(name))
        return {"button.round", "", "button", {80, 80}, true};
    if (Has(words, {"no", "cancel", "later", "exit", "give", "skip", "quit"}))
        return {"button.quiet", "button", "button.quiet", {300, 100}};
    if (Has(words, {"yes", "ok", "confirm", "buy", "get", "receive", "fight", "go", "start", "enter", "purchase",
                    "claim", "agree", "upgrade", "strengthen", "ascend", "gacha", "draw"}))
        return {"button", "button.calm", "button", {300, 100}};
    return {"button.calm", "button", "button", {280, 92}};
}

// ItemParts gives the same pages to the "button" controller that it adds to a described button.
const std::vector<std::string>& ButtonPages() {
    static const std::vector<std::string> pages = {"up",           "down",     "over",
                                                   "selectedOver", "disabled", "selectedDisabled"};
    return pages;
}

std::shared_ptr<const ItemDesign> ButtonFor(std::string_view name) {
    const ButtonLook look = LookOf(name);
    ItemDesign design;
    design.kind = ElementKind::Button;
    design.size = look.size;
    design.skin = look.skin;
    design.selectedSkin = look.selectedSkin;
    design.controllers.push_back({"button", ButtonPages(), false});
    const bool hasIcon = look.isIcon || Art::Knows(name);
    // A 300 x 100 button gets an icon of 52 at x 18, y 21, and its title starts at 78 with a width
    // of 206. An 80 x 80 round button gets an icon of 48 at 16, 16.
    const float side = look.isIcon ? look.size.y * 0.6f : look.size.y * 0.52f;
    ElementDesign icon;
    icon.name = "icon";
    icon.kind = ElementKind::Loader;
    icon.isTouchable = false;
    icon.place = look.isIcon ? Rect::Of((look.size - Vector2{side, side}) / 2, {side, side})
                             : Rect{18, (look.size.y - side) / 2 - 3, side, side};
    if (hasIcon) icon.icon = "art/" + std::string(name);
    // The edges have to be set before push_back, which stores a copy of the icon.
    KeepEdges(icon, look.isIcon ? Edge::Middle : Edge::Start, Edge::Middle);
    design.elements.push_back(icon);
    const float left = hasIcon ? side + 26 : 16;
    ElementDesign title = TextOf("title", look.isIcon ? "" : LabelOf(name), look.text,
                                 {left, 0, look.size.x - left - 16, look.size.y - 8});
    KeepEdges(title, Edge::Size, Edge::Size);
    design.elements.push_back(title);
    return std::make_shared<ItemDesign>(std::move(design));
}

void Dress(ElementDesign& element, std::string_view style) {
    element.format = Theme::Get().Text(style);
    element.autoSize = TextAutoSize::Shrink;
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

ElementDesign SurfaceOf(std::string name, std::string skin, const Rect& place) {
    ElementDesign element;
    element.name = std::move(name);
    element.kind = ElementKind::Graph;
    element.skin = std::move(skin);
    element.place = place;
    element.isTouchable = false;
    return element;
}

void KeepEdges(ElementDesign& element, Edge horizontal, Edge vertical) {
    const auto keep = [&](bool isVertical, Edge edge) {
        // Start adds no relation, so an element kept at the start on both axes has none at all.
        if (edge != Edge::Start) element.relations.push_back({"", {isVertical, edge, edge}});
    };
    keep(false, horizontal);
    keep(true, vertical);
}

} // namespace platform::ui
