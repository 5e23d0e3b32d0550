/*
 * Turns a package item's description into a complete ItemDesign when Make is called. The item's
 * kind and the roles of its parts choose one builder, which sets the design's size and places the
 * existing elements through their parts. Surfaces, captions and icons that the item lacks are
 * collected in `behind` and `front`, and join the element list once the builder, the page handling
 * and the transitions are done. The builders share one arranger, whose isHud flag has to be set
 * before it fills or prepares parts. PutAside depends on design.size, so a builder sets the size
 * first or calls it again afterwards.
 */
#include "platform/ui/layout/LayoutMaker.h"

#include "platform/ui/Art.h"
#include "platform/ui/Words.h"
#include "platform/ui/layout/Arranger.h"
#include "platform/ui/layout/Looks.h"
#include "platform/ui/layout/Pages.h"

#include <algorithm>

namespace platform::ui {

namespace {

// Writes the value to both numbers, so a Scale key changes width and height alike.
TransitionKey KeyAt(float time, float value) {
    TransitionKey key;
    key.time = time;
    key.numbers = {value, value};
    return key;
}

// Good for one Make call, which moves the design out. Parts and design.elements run in parallel by
// index, so the element list must keep its order and length while a builder works.
class Maker : ItemParts {
public:
    using ItemParts::ItemParts;

    // The order of the checks matters: a view is handled as a view whatever its kind, and IsCell
    // comes before the button check, so a button that contains a framed icon becomes a cell.
    ItemDesign Make() {
        if (description.view)
            MakeView();
        else if (design.kind == ElementKind::ProgressBar)
            MakeBar();
        else if (IsCell())
            MakeCell();
        else if (design.kind == ElementKind::Button)
            MakeButton();
        else
            MakePanel();
        // Runs while parts and elements still match by index, before the generated elements shift
        // the positions.
        ShowPages(*this);
        AddTransitions();
        // In front of the backdrop, behind everything else.
        auto ground = design.elements.begin();
        // Ends one past the last backdrop. With the roles Backdrop, Text, Backdrop, Icon, ground
        // points at index 3, so that Text also lies behind the generated surfaces. Without a
        // backdrop it stays at the beginning.
        for (auto one = ground; one != design.elements.end(); ++one)
            if (parts[static_cast<size_t>(one - design.elements.begin())].role == Role::Backdrop) ground = one + 1;
        // Keeps the order in which the builder added the surfaces: a panel pushed before its
        // header is drawn behind it.
        design.elements.insert(ground, behind.begin(), behind.end());
        design.elements.insert(design.elements.end(), front.begin(), front.end());
        // A member is not moved on return by itself, hence the explicit move.
        return std::move(design);
    }

private:
    // Handles the roles that take no part in the normal flow and leaves the others to the builder.
    // Every place here is computed from design.size, so a later change of the size makes these
    // places stale.
    void PutAside() {
        const Rect all{0, 0, design.size.x, design.size.y};
        for (Part& part : parts) {
            ElementDesign& element = *part.design;
            switch (part.role) {
            case Role::Backdrop:
                element.place = all;
                KeepEdges(element, Edge::Size, Edge::Size);
                // A backdrop component that refers to no item has nothing to show, so it gets a
                // small design of its own with the dim skin.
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
            // The element stays in the design with a style and a place near the bottom left, so it
            // has a sensible spot if it is made visible later.
            case Role::Hidden:
                element.isVisible = false;
                Dress(element, "tiny");
                element.place = {8, all.height - 32, 400, 28};
                break;
            case Role::Guide: PutGuide(part); break;
            case Role::Place: element.place = {all.width / 2 - 20, all.height / 2 - 20, 40, 40}; break;
            case Role::Badge:
                // Prepare comes first because the place on the next line uses part.size. A badge
                // 40 wide in an item 300 wide starts at x 258, which leaves 2 units at the right.
                arranger_.Prepare(part, 60);
                element.place = {all.width - part.size.x - 2, 2, part.size.x, part.size.y};
                if (element.kind == ElementKind::Image) element.skin = "dot";
                if (element.kind == ElementKind::Component && element.item.empty()) {
                    auto inside = std::make_shared<ItemDesign>();
                    inside->size = {36, 36};
                    inside->skin = "dot";
                    inside->isOpaque = false;
                    element.inside = inside;
                }
                // Horizontal edge first, then vertical: the badge stays in the top right corner
                // when the item is resized.
                KeepEdges(element, Edge::End, Edge::Start);
                break;
            default: break;
            }
        }
    }

    // Guides start out invisible. In a 1080 by 1920 view a text gets x 190, y 1190 and width 700,
    // and a button gets x 400 and y 1382, below the text. Other kinds cover the whole item.
    void PutGuide(const Part& part) {
        ElementDesign& element = *part.design;
        element.isVisible = false;
        // The minimum keeps the text inside items narrower than 700.
        const float width = std::min(700.0f, design.size.x);
        if (element.kind == ElementKind::Text || element.kind == ElementKind::RichText) {
            Dress(element, "hud");
            element.place = {(design.size.x - width) / 2, design.size.y * 0.62f, width, 160};
            element.format.align = TextAlign::Center;
        } else if (element.kind == ElementKind::Button) {
            element.inside = ButtonFor(element.name);
            element.place = {(design.size.x - 280) / 2, design.size.y * 0.72f, 280, 92};
        } else {
            element.place = {0, 0, design.size.x, design.size.y};
        }
    }

    // Sorts the parts into groups, fills the body area, then places the title, close button, top
    // bars and actions around it. The body goes first because a popup's panel shrinks to the
    // body's height and the rest follows the final panel.
    void MakeView() {
        constexpr Vector2 screen{1080, 1920};
        design.size = screen;
        const float edge = theme_.Space("edge");
        const float header = theme_.Space("header");
        const std::vector<Part*> backdrops = Of({Role::Backdrop});
        // A view counts as a popup when one of its backdrops has "black" in its name's words.
        const bool isPopup = std::any_of(backdrops.begin(), backdrops.end(),
                                         [](const Part* part) { return HasPart(part->words, {"black"}); });
        std::vector<Part*> body =
            Of({Role::Text, Role::Long, Role::Number, Role::Icon, Role::Frame, Role::Picture, Role::Window, Role::Model,
                Role::Bar, Role::Input, Role::Button, Role::Tab, Role::List, Role::Panel});
        const std::vector<Part*> titles = Of({Role::Title});
        const std::vector<Part*> closes = Of({Role::Close});
        std::vector<Part*> actions = Of({Role::Action});
        std::vector<Part*> bars = Of({Role::TopBar});
        // A view with a single element, or one over the running battle, has no background of its own.
        const std::vector<Part*> windows = Of({Role::Window});
        // Leaves before PutAside, since MakeHost calls it itself. The screen size is already set
        // at this point.
        if (!windows.empty() && titles.empty()) return MakeHost(windows);
        const bool isBare =
            !isPopup && titles.empty() && bars.empty() && closes.empty() && body.size() + actions.size() <= 2;
        // Must be settled before the arranger prepares or fills anything. A popup is not treated
        // as HUD, even in the battle package.
        arranger_.isHud = !isPopup && (isBare || item.Owner->Name() == "BattleInside");
        PutAside();
        // Five or more actions flow with the body instead of sharing the bottom row. Clearing the
        // list here also means that no room is reserved for that row below.
        if (actions.size() > 4) {
            body.insert(body.end(), actions.begin(), actions.end());
            actions.clear();
        }
        // Only the first title and the first close button have a fixed spot; further ones join the
        // body so that they still get a place. With empty lists neither loop runs.
        for (size_t i = 1; i < titles.size(); i++) body.push_back(titles[i]);
        for (size_t i = 1; i < closes.size(); i++) body.push_back(closes[i]);

        Rect panel{0, 0, screen.x, screen.y};
        if (isPopup) panel = {60, 240, 960, 1440};
        float top = panel.y + (arranger_.isHud ? 130 : isPopup ? 110 : header + 24);
        // For a popup with actions, the panel from 240 to 1680 gives top 350 and bottom 1640 - 140
        // = 1500. With the margin of 44 the body area is x 104, y 350, 872 wide and 1150 high.
        float bottom = panel.Bottom() - (isPopup ? 40 : edge);
        if (!actions.empty()) bottom -= 140;
        // On a page the top bars sit just below the header, so the body starts lower. In a popup
        // they lie above the panel and take nothing from it.
        if (!bars.empty() && !isPopup) top += 84;
        const float margin = isPopup ? 44 : edge;
        Rect area{panel.x + margin, top, panel.width - margin * 2, bottom - top};
        // Replaces the area computed above, including the room reserved for actions.
        if (isBare) area = {edge, 200, screen.x - edge * 2, screen.y - 400};
        const float height = arranger_.Fill(body, area, true);

        if (isPopup) {
            // The height fits the content; centred on the screen.
            const bool isFull =
                std::any_of(body.begin(), body.end(), [](const Part* part) { return part->isFlexible; });
            // A flexible part keeps the panel at full height. Otherwise the unused height is cut:
            // with 550 of 1150 used, less is 600, the body moves down by 300 and the panel becomes
            // y 540, height 840, still centred at 960. The lower limit of 0 keeps the panel from
            // growing when the content is too tall.
            const float less = isFull ? 0 : std::max(0.0f, area.height - height);
            for (Part* part : body) part->design->place.y += less / 2;
            panel = {panel.x, panel.y + less / 2, panel.width, panel.height - less};
            bottom -= less / 2;
            // Added before PutTitle adds its banner, so the banner is drawn over the panel.
            behind.push_back(SurfaceOf("panel", "panel", panel));
        } else if (!arranger_.isHud) {
            behind.push_back(SurfaceOf("ground", "screen", panel));
            KeepEdges(behind.back(), Edge::Size, Edge::Size);
        }
        PutTitle(titles.empty() ? nullptr : titles[0]->design, panel, isPopup);
        if (!closes.empty()) {
            // In a popup the button overlaps the panel's top right corner, 16 units beyond the
            // side and 24 above the top. On a page it sits at the left, centred in the header.
            arranger_.Prepare(*closes[0], 200);
            const Vector2 size = closes[0]->size;
            arranger_.Put(*closes[0], isPopup ? Rect{panel.Right() - size.x + 16, panel.y - 24, size.x, size.y}
                                              : Rect{24, (header - size.y) / 2, size.x, size.y});
        }
        // Bars are placed from right to left without a gap, and the left edge is the limit for x.
        // The first bar in the list is therefore the rightmost.
        float x = screen.x - edge;
        for (Part* bar : bars) {
            arranger_.Prepare(*bar, screen.x - edge * 2);
            x -= bar->size.x;
            arranger_.Put(*bar, {std::max(edge, x), isPopup ? 24 : header + 16, bar->size.x, bar->size.y});
        }
        PutActions(actions, panel, isPopup);
        design.isOpaque = !arranger_.isHud;
    }

    // Without a title element, a window gets a caption made from its name.
    void PutTitle(ElementDesign* title, const Rect& panel, bool isPopup) {
        const float edge = theme_.Space("edge");
        // A HUD has no header band, and without a title element it gets no caption either.
        if (arranger_.isHud) {
            if (!title) return;
            Dress(*title, "hud");
            title->format.align = TextAlign::Center;
            title->place = {edge, 60, design.size.x - edge * 2, 60};
            return;
        }
        // A popup's banner rises 36 above the panel and ends 64 below its top edge; the body
        // starts at 110, so the two don't meet.
        const Rect band = isPopup ? Rect{panel.x + 120, panel.y - 36, panel.width - 240, 100}
                                  : Rect{0, 0, design.size.x, theme_.Space("header")};
        behind.push_back(SurfaceOf("header", isPopup ? "banner" : "header", band));
        if (!title) {
            front.push_back(
                TextOf("caption", LabelOf(item.Name), "title", {band.x + 110, band.y, band.width - 220, band.height}));
            return;
        }
        Dress(*title, "title");
        // The wide margin on a page keeps the title clear of the close button at the left. Using
        // it on both sides keeps the title's area centred.
        const float margin = isPopup ? 30 : 130;
        title->place = {band.x + margin, band.y, band.width - margin * 2, band.height};
    }

    // In a centred row at the bottom.
    void PutActions(const std::vector<Part*>& actions, const Rect& panel, bool isPopup) {
        const float gap = theme_.Space("gap");
        // Starts at minus one gap because each action adds its width and a gap: three actions then
        // count two gaps.
        float width = -gap;
        for (Part* action : actions) {
            // Each action may take an equal share of the panel less 80 units: 293 for three
            // actions in a popup 960 wide.
            arranger_.Prepare(*action, (panel.width - 80) / static_cast<float>(actions.size()));
            width += action->size.x + gap;
        }
        float x = panel.x + (panel.width - width) / 2;
        // The row fits into the 140 units that MakeView took off the body. In a popup whose panel
        // ends at 1680, it starts at 1530, while the body ends at 1500.
        const float line = panel.Bottom() - (isPopup ? 40 : theme_.Space("edge")) - 110;
        for (Part* action : actions) {
            arranger_.Put(*action, {x, line + (100 - action->size.y) / 2, action->size.x, action->size.y});
            // On a page the row stays at the bottom centre when the view is resized.
            if (!isPopup) KeepEdges(*action->design, Edge::Middle, Edge::End);
            x += action->size.x + gap;
        }
    }

    // A view whose loaders show complete pages, including their background and title.
    void MakeHost(const std::vector<Part*>& windows) {
        // Relies on the screen size that MakeView has already set.
        PutAside();
        behind.push_back(SurfaceOf("ground", "screen", {0, 0, design.size.x, design.size.y}));
        KeepEdges(behind.back(), Edge::Size, Edge::Size);
        for (Part* window : windows) {
            window->design->place = {0, 0, design.size.x, design.size.y};
            window->design->fit = Fit::None;
            KeepEdges(*window->design, Edge::Size, Edge::Size);
        }
        // The loaded pages cover the whole screen, so these parts get a strip at the bottom, from
        // 1600 to 1890.
        const std::vector<Part*> rest = Of({Role::Text, Role::Long, Role::Number, Role::Icon, Role::Button, Role::Tab,
                                            Role::List, Role::Panel, Role::Action});
        arranger_.Fill(rest, {theme_.Space("edge"), design.size.y - 320, design.size.x - theme_.Space("edge") * 2, 290},
                       true);
        for (Part* bar : Of({Role::TopBar})) {
            arranger_.Prepare(*bar, design.size.x - 160);
            arranger_.Put(*bar, {140, 24, bar->size.x, bar->size.y});
        }
        for (Part* close : Of({Role::Close})) {
            arranger_.Prepare(*close, 200);
            arranger_.Put(*close, {24, 24, close->size.x, close->size.y});
        }
        design.isOpaque = true;
    }

    // Texts lie over the bar and span its full size. The remaining parts start at y 48, below the
    // bar and outside its own height of 40.
    void MakeBar() {
        design.size = {520, 40};
        PutAside();
        for (Part* part : Of({Role::Text, Role::Number, Role::Title, Role::Long})) {
            Dress(*part->design, "badge");
            part->design->place = {0, 0, design.size.x, design.size.y};
            KeepEdges(*part->design, Edge::Size, Edge::Size);
        }
        std::vector<Part*> rest =
            Of({Role::Icon, Role::Frame, Role::Panel, Role::Button, Role::Action, Role::List, Role::Picture});
        arranger_.Fill(rest, {0, design.size.y + 8, design.size.x, 400}, false);
    }

    // Tells an icon cell from a row or a labelled button. A frame is the strongest sign: it
    // overrules lists, bars, long texts and the words in the name, and raises the limit from two
    // texts to six.
    bool IsCell() {
        const size_t icons = Of({Role::Icon, Role::Frame}).size();
        const size_t texts = Of({Role::Text, Role::Number, Role::Title}).size();
        const bool hasMore =
            Any({Role::List, Role::Bar, Role::Input, Role::Window, Role::Model, Role::Long, Role::Tab}) &&
            !Any({Role::Frame});
        // An item named as a slot with one icon and two texts is laid out as a row; the same item
        // with a frame becomes a cell.
        const bool isEntry = Has(WordsOf(item.Name), {"item", "row", "slot"}) && !Any({Role::Frame}) && texts >= 2;
        const Words name = WordsOf(item.Name);
        const bool isButton = Has(name, {"btn", "button"}) && !Has(name, {"icon"}) && !Any({Role::Frame});
        return icons > 0 && icons <= 6 && !isButton && !hasMore && !isEntry && texts <= 6 &&
               (Any({Role::Frame}) || texts <= 2) && Of({Role::Panel, Role::Button}).size() <= 3;
    }

    // An icon in its frame, with numbers in its corners.
    void MakeCell() {
        const float side = theme_.Space("cell");
        design.size = {side, side};
        design.isOpaque = design.kind == ElementKind::Button;
        PutAside();
        behind.push_back(SurfaceOf("base", "cell", {0, 0, side, side}));
        bool hasIcon = false;
        int corner = 0;
        int line = 0;
        for (Part& part : parts) {
            ElementDesign& element = *part.design;
            switch (part.role) {
            case Role::Frame: element.place = {0, 0, side, side}; break;
            case Role::Icon:
            case Role::Picture:
            case Role::Model:
                // The exchange gives false just once, so the first picture becomes the large one.
                // Later ones go in two columns from the top: with a side of 100 they start at (4,
                // 4), (66, 4), then (4, 34), each 30 wide.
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
                // The first text goes to the bottom right, the second to the top left. Further
                // texts would cover the second, so they are hidden.
                element.format.align = line ? TextAlign::Left : TextAlign::Right;
                element.place = {side * 0.08f, side * (line ? 0.04f : 0.75f), side * 0.84f, side * 0.2f};
                if (line > 1) element.isVisible = false;
                line++;
                break;
            case Role::Panel:
            case Role::Button:
            case Role::Close:
            case Role::Action:
                arranger_.Prepare(part, side * 0.5f);
                // Shrinks the part until its longer side is 36% of the cell, and doesn't enlarge
                // it. In a cell of 100, a part of 48 by 30 gets the scale 0.75. The place keeps
                // the unscaled size because the scale is stored separately.
                element.scale = Vector2{1, 1} * std::min(1.0f, side * 0.36f / std::max(part.size.x, part.size.y));
                element.place = {side * 0.62f, side * 0.62f, part.size.x, part.size.y};
                break;
            default: break;
            }
        }
    }

    // Builds a button with its icon and parts at the left and up to two lines of text beside them.
    // Content too rich for that goes to MakePanel before anything in the design is changed.
    void MakeButton() {
        const ButtonLook look = LookOf(item.Name);
        std::vector<Part*> texts = Of({Role::Text, Role::Number, Role::Title, Role::Long});
        std::vector<Part*> rest = Of({Role::Icon, Role::Frame, Role::Picture, Role::Panel, Role::Button, Role::Action,
                                      Role::Close, Role::Tab, Role::List, Role::Bar, Role::Model});
        // A clickable row is laid out as a row.
        if (Any({Role::List, Role::Long, Role::Bar, Role::Model, Role::Picture}) || rest.size() > 3) return MakePanel();
        // The look's own size applies just to an icon button with no content; texts or other parts
        // need the wide form.
        design.size = look.isIcon && texts.empty() && rest.empty() ? look.size : Vector2{300, 100};
        design.skin = look.skin;
        design.selectedSkin = look.selectedSkin;
        PutAside();
        const bool hasIcon = Art::Knows(item.Name);
        const Vector2 size = design.size;
        float left = 16;
        // Adds art named after the item when the button brings no parts of its own. In the wide
        // form the icon is 52 units at (18, 21), and the text starts at x 80.
        if (rest.empty() && hasIcon) {
            const float side = size.x == size.y ? size.y * 0.6f : size.y * 0.52f;
            ElementDesign icon;
            icon.name = "icon";
            icon.kind = ElementKind::Loader;
            icon.isTouchable = false;
            icon.icon = "art/" + item.Name;
            icon.place = size.x == size.y ? Rect::Of((size - Vector2{side, side}) / 2, {side, side})
                                          : Rect{18, (size.y - side) / 2 - 3, side, side};
            front.push_back(icon);
            left = side + 28;
        }
        for (Part* part : rest) {
            arranger_.Prepare(*part, size.y * 0.7f);
            // Limits a part to 62% of the button's height without enlarging it; the inner maximum
            // avoids a division by zero. A part of 70 by 70 in a button 100 high becomes 62 by 62
            // at y 16, and the next one starts at x 86.
            const float by = std::min(1.0f, size.y * 0.62f / std::max(1.0f, part->size.y));
            arranger_.Put(*part, {left, (size.y - part->size.y * by) / 2 - 3, part->size.x * by, part->size.y * by});
            left += part->size.x * by + 8;
        }
        // Costs are placed below the button's name.
        const bool hasName = Any({Role::Text, Role::Title, Role::Long}) || size.x == size.y;
        // A button with just a number gets a generated name, so it needs two lines: each is 44
        // high, the name at y 2 and the number at y 46. A square button counts as named and gets
        // no caption.
        const size_t lines = std::clamp<size_t>(texts.size() + !hasName, 1, 2);
        const auto line = [&, height = (size.y - 12) / static_cast<float>(lines)](size_t at) {
            return Rect{left, 2 + height * static_cast<float>(at), size.x - left - 14, height};
        };
        if (!hasName) front.push_back(TextOf("title", LabelOf(item.Name), look.text, line(0)));
        for (size_t i = 0; i < texts.size(); i++) {
            Dress(*texts[i]->design, look.text);
            // With more than two texts, lines are reused and several texts share one place. Below
            // a generated name, all texts share the second line.
            texts[i]->design->place = line(hasName ? i % lines : 1);
        }
        if (texts.size() > 1) textsByPage = texts;
    }

    // A row of a list or a part of a screen: the icon on the left, everything else beside it.
    void MakePanel() {
        PutAside();
        std::vector<Part*> body = Of({Role::Title, Role::Text, Role::Long, Role::Number, Role::Icon, Role::Frame,
                                      Role::Picture, Role::Window, Role::Model, Role::Bar, Role::Input, Role::Button,
                                      Role::Tab, Role::List, Role::Panel, Role::Action, Role::Close, Role::TopBar});
        const bool isSmall =
            body.size() <= 2 && !Any({Role::Long, Role::List, Role::Picture, Role::Window, Role::Model});
        // No body parts means a plain badge, which gets a fixed size of 60 by 60.
        const bool isBadge = body.empty();
        const float padding = isSmall ? 8 : theme_.Space("gap");
        float width = isBadge ? 60 : isSmall ? 300 : 960;
        // Has to precede Fill. A list switches the HUD style off, even in the battle package.
        arranger_.isHud = item.Owner->Name() == "BattleInside" && !Any({Role::List});
        Part* icon = nullptr;
        // Takes the first icon out as a column at the left, if there is text to stand beside it.
        // Other icons stay in the body.
        if (!isSmall && Any({Role::Text, Role::Number, Role::Title, Role::Long}))
            for (Part* part : body)
                if (part->role == Role::Icon && !icon) icon = part;
        // Removes nothing when icon is null, since the body contains no null pointers.
        std::erase(body, icon);
        const float side = icon ? theme_.Space("row") : 0;
        // With padding 12 and an icon of 100, the area starts at x 124 and is 824 wide, ending 12
        // before the right side at 960. The height of 2000 is just a generous limit, as the real
        // height comes from what Fill used.
        const Rect area{padding + (icon ? side + padding : 0), padding,
                        width - padding * 2 - (icon ? side + padding : 0), 2000};
        const float used = arranger_.Fill(body, area, false);
        // The icon sets the minimum: with 60 used, an icon of 100 and padding 12, the row is 124
        // high.
        const float height = isBadge ? 60 : std::max(used, side) + padding * 2;
        if (icon) icon->design->place = {padding, (height - side) / 2, side, side};
        design.size = {width, height};
        design.skin = isSmall || isBadge ? "" : arranger_.isHud ? "chip" : "card";
        design.isOpaque = design.kind == ElementKind::Button;
        if (design.kind == ElementKind::Button) design.selectedSkin = "card.selected";
        const Words words = WordsOf(item.Name);
        // Named marker badges replace the size and skin chosen above, so this must follow them.
        if (isBadge && Has(words, {"dot", "point", "new"})) {
            design.size = {36, 36};
            design.skin = "dot";
        }
        PutAside(); // again, for the final size
    }

    // Every described transition is added by name with its labels, even when no default track
    // suits it.
    void AddTransitions() {
        for (const TransitionDescription& one : description.transitions) {
            TransitionDesign transition;
            transition.name = one.name;
            const Words words = WordsOf(one.name);
            const bool isEntrance = Has(words, {"in", "show", "appear", "open"});
            transition.seconds = one.labels.empty() ? 0.3f : 0.6f;
            // A single-word entrance fades in over 0.25 seconds. autoTimes becomes 1 for a view
            // and 0 for other items.
            if (isEntrance && words.size() == 1) {
                transition.tracks.push_back({"", TrackKind::Alpha, false, {KeyAt(0, 0), KeyAt(0.25f, 1)}});
                transition.autoTimes = description.view;
            } else if (!description.view && !Has(words, {"out", "hide", "disappear", "end", "close"})) {
                transition.tracks.push_back(
                    {"", TrackKind::Scale, false, {KeyAt(0, 1), KeyAt(0.12f, 1.06f), KeyAt(0.3f, 1)}});
            }
            // Spreads the labels evenly inside the duration, away from both ends: two labels in
            // 0.6 seconds fall at 0.2 and 0.4.
            for (size_t i = 0; i < one.labels.size(); i++)
                transition.labels.emplace_back(one.labels[i], transition.seconds * static_cast<float>(i + 1) /
                                                                  static_cast<float>(one.labels.size() + 1));
            design.transitions.push_back(std::move(transition));
        }
    }

    // Shared by all builders, so isHud stays as set for the rest of the item.
    Arranger arranger_;
    const Theme& theme_ = Theme::Get();
};

} // namespace

// Uses a new Maker per item, so no flags or collected elements carry over between calls.
ItemDesign LayoutMaker::Make(const PackageItem& item) {
    return Maker(item).Make();
}

} // namespace platform::ui
