/*
 * Turns the controllers of an item's description into gears, which tie elements to controller
 * pages, and into extra elements such as a red dot or a selection mark. ShowPages takes each
 * controller through a fixed chain of cases, and the first case that applies ends the chain. It
 * reads the item's size and the places of elements, so the layout has to set these first. Extra
 * elements go to the item's behind and front lists, not to design.elements, because the parts hold
 * pointers into that vector.
 */
#include "platform/ui/layout/Pages.h"

#include "platform/ui/Theme.h"
#include "platform/ui/Words.h"
#include "platform/ui/layout/Looks.h"

#include <algorithm>

namespace platform::ui {

namespace {

bool IsNegative(std::string_view meaning) {
    const Words words = WordsOf(meaning);
    // An empty meaning counts as negative, like a page on which nothing is shown.
    return meaning.empty() || Has(words, {"no", "not", "hidden", "none", "otherwise", "closed", "off", "hide",
                                          "without", "normal", "never", "folded"});
}

// The pages on which the controller's subject is visible.
std::vector<int> PositivePages(const ControllerDescription& description, size_t count) {
    std::vector<int> pages;
    for (size_t i = 0; i < count; i++) {
        const auto meaning = description.pages.find(std::to_string(i));
        // A page without a described meaning is positive unless it is page 0. Two pages without
        // meanings give {1}; "reward" on page 0 and "none" on page 1 give {0}. If every page has a
        // negative meaning, the result is empty.
        if (meaning != description.pages.end() ? !IsNegative(meaning->second) : i > 0)
            pages.push_back(static_cast<int>(i));
    }
    return pages;
}

void ShowOn(ElementDesign& element, const std::string& controller, const std::vector<int>& pages) {
    // The gear joins those already present, so one element can depend on several controllers.
    element.gears.push_back({controller, GearKind::Display, pages, {}});
}

// Shows elements named after a page's meaning on that page only: tab contents, texts of different kinds.
bool ShowByMeaning(ItemParts& item, const ControllerDescription& controller, size_t count) {
    const std::vector<std::pair<Part*, int>> found = item.PartsByMeaning(controller);
    // A single match isn't enough here. Unless the texts below apply, ShowPages then compares
    // elements with the controller's own name.
    if (found.size() >= 2) {
        for (const auto& [part, page] : found) ShowOn(*part->design, controller.name, {page});
        return true;
    }
    // The texts of a button are in the order of its pages.
    if (item.textsByPage.size() >= count && count >= 2 && !controller.pages.contains("*") &&
        !controller.pages.empty()) {
        // The first text decides for all of them. If it starts above 10, each text is stretched
        // from the top of the item to 8 short of its bottom and keeps only its x and width.
        const bool hasWholeHeight = item.textsByPage.front()->design->place.y < 10; // no name above them
        for (size_t i = 0; i < item.textsByPage.size(); i++) {
            ElementDesign& element = *item.textsByPage[i]->design;
            if (hasWholeHeight) element.place = {element.place.x, 0, element.place.width, item.design.size.y - 8};
            // With three texts and two pages, the third text has no page and is hidden.
            if (i < count)
                ShowOn(element, controller.name, {static_cast<int>(i)});
            else
                element.isVisible = false;
        }
        // Emptying the list keeps a later controller from claiming the same texts, which would
        // then need the right page of both controllers.
        item.textsByPage.clear();
        return true;
    }
    return false;
}

// Both "CtrlGuideBtnWish" and "guidefingerBtnWish" refer to the wish.
std::string GuideStemOf(std::string_view name) {
    std::string stem = StemOf(name);
    // StemOf drops whole words only, so these are cut out of the joined string, even from the
    // middle of a longer word. "CtrlGuideBtnWish" becomes "guidewish" and then "wish". The search
    // starts again after each cut until the word no longer occurs.
    for (const std::string_view word : {"guide", "finger", "base"})
        for (size_t at = stem.find(word); at != std::string::npos; at = stem.find(word)) stem.erase(at, word.size());
    return stem;
}

// Shows the tutorial's markers that belong to a controller. A hand points at the element that they are named after.
void ShowGuides(ItemParts& item, const std::string& controller, const std::vector<int>& pages) {
    const std::string stem = GuideStemOf(controller);
    // A controller named just "CtrlGuide" has no stem left and would match each marker whose stem
    // is empty as well.
    if (stem.empty()) return;
    const Part* target = nullptr;
    // The loop doesn't stop at a match, so the last element with this stem becomes the target.
    for (const Part& part : item.parts)
        if (part.role != Role::Guide && StemOf(part.design->name) == stem) target = &part;
    for (Part& part : item.parts) {
        ElementDesign& element = *part.design;
        if (part.role != Role::Guide || GuideStemOf(element.name) != stem) continue;
        element.isVisible = true;
        ShowOn(element, controller, pages);
        // Only a component without an item of its own becomes a hand, and only if there is a
        // target to take the position from. Other markers keep their look and place.
        if (element.kind != ElementKind::Component || !element.item.empty() || !target) continue;
        element.item = "General/guidefinger";
        element.isTouchable = false;
        const Vector2 size = SizeOf(element.item, {110, 110});
        // The top of the hand lies at the height of the target's centre, and a third of its width
        // lies left of it. For a centre at x 200 and a hand 110 wide, x is about 163.
        element.place = Rect::Of(target->design->place.Center() - Vector2{size.x / 3, 0}, size);
    }
}

void ShowQuality(ItemParts& item, const std::string& controller) {
    if (item.description.view) return;
    ElementDesign frame = SurfaceOf("quality", "cell", {0, 0, item.design.size.x, item.design.size.y});
    GearDesign gear{controller, GearKind::Color, {}, {}};
    // The gear has colours for pages 0 to 8 only, while a controller with computed pages has at
    // least 16.
    for (int i = 0; i < 9; i++) gear.pages[i].color = Theme::Get().Color("quality." + std::to_string(i));
    frame.gears.push_back(gear);
    // Only one frame is added, so with two quality controllers the first one colours it.
    if (std::none_of(item.behind.begin(), item.behind.end(),
                     [](const ElementDesign& one) { return one.name == "quality"; }))
        item.behind.push_back(frame);
}

} // namespace

std::vector<std::string> PagesOf(const ControllerDescription& description) {
    std::vector<std::string> pages;
    // Stays -1 if the description has no numbered page.
    int last = -1;
    for (const auto& [page, meaning] : description.pages)
        if (page != "*") last = std::max(last, std::atoi(page.c_str()));
    // Computed pages, and those only used by the tutorial, have no fixed count, so there are at least 16.
    if (last < 0 || description.pages.contains("*")) last = std::max(last, 15);
    // There are at least two pages, even if only page 0 is described. A highest page of 3 gives
    // four pages, and 16 if "*" is described too.
    for (int i = 0; i <= std::max(1, last); i++) {
        const auto meaning = description.pages.find(std::to_string(i));
        pages.push_back(description.named && meaning != description.pages.end() ? meaning->second : std::to_string(i));
    }
    return pages;
}

std::string StemOf(std::string_view name) {
    Words words = WordsOf(name);
    // A name such as "BtnTab" consists of these words alone and gives an empty stem. Callers have
    // to check for that, or unrelated names would count as equal.
    std::erase_if(words, [](const std::string& word) {
        static constexpr std::string_view plain[] = {"ctrl", "ctl",    "show",  "is",     "txt",   "text",
                                                     "btn",  "button", "com",   "loader", "group", "list",
                                                     "m",    "type",   "state", "tab",    "page",  "the"};
        return std::find(std::begin(plain), std::end(plain), word) != std::end(plain);
    });
    std::string stem;
    for (const std::string& word : words) stem += word;
    return stem;
}

void ShowPages(ItemParts& item) {
    for (size_t i = 0; i < item.description.controllers.size(); i++) {
        const ControllerDescription& controller = item.description.controllers[i];
        const size_t count = PagesOf(controller).size();
        const std::string stem = StemOf(controller.name);
        const Words words = WordsOf(controller.name);
        const std::vector<int> positive = PositivePages(controller, count);
        if (HasPart(words, {"guide"})) {
            ShowGuides(item, controller.name, positive);
            continue;
        }
        if (Has(words, {"quality", "rarity"})) {
            ShowQuality(item, controller.name);
            continue;
        }
        // "new" counts only as the second of exactly two words, so that longer names containing it
        // aren't taken for a red dot.
        const bool isRedDot = Has(words, {"red", "notice"}) || (words.size() == 2 && words[1] == "new");
        if (isRedDot) {
            const std::vector<Part*> badges = item.Of({Role::Badge});
            // Each badge of the item follows this controller, whatever the badge is called.
            for (Part* badge : badges) ShowOn(*badge->design, controller.name, positive);
            if (badges.empty() && !HasPart(words, {"debug"})) {
                // On an item 280 wide the dot spans x 250 to 282, so it sticks out 2 at the right
                // and at the top.
                ElementDesign dot = SurfaceOf("dot", "dot", {item.design.size.x - 30, -2, 32, 32});
                ShowOn(dot, controller.name, positive);
                item.front.push_back(dot);
            }
            continue;
        }
        // A selection controller with more than two pages goes on to the cases below, where its
        // pages can select elements by meaning.
        if (Has(words, {"select", "selected", "choose"}) && count == 2 && !item.description.view) {
            ElementDesign mark =
                SurfaceOf("selection", "card.selected", {0, 0, item.design.size.x, item.design.size.y});
            ShowOn(mark, controller.name, positive);
            item.behind.push_back(mark);
            continue;
        }
        if (ShowByMeaning(item, controller, count)) continue;
        // Finds the element that the controller is named after.
        for (Part& part : item.parts)
            if (!stem.empty() && stem == StemOf(part.design->name) && part.role != Role::Backdrop && !positive.empty())
                ShowOn(*part.design, controller.name, positive);
    }
}

} // namespace platform::ui
