/*
 * Gives each part a preferred size and look, then places the parts line by line. Fill drives this:
 * it prepares the parts, measures them with a trial Flow, and repeats both with a smaller scale
 * while they are too high. A second Flow writes the places, which are then converted from the
 * enlarged room to the real area. Parts that follow a leader are left out of the lines and centred
 * on it at the end, when its place is final.
 */
#include "platform/ui/layout/Arranger.h"

#include "platform/draw/Font.h"
#include "platform/ui/Words.h"
#include "platform/ui/layout/Looks.h"

#include <algorithm>

namespace platform::ui {

namespace {

float TextWidth(std::string_view text, float size) {
    return Font::DefaultBold().Width(text, size);
}

// Elements of these kinds get a smaller box; others are scaled as a whole so that their content
// shrinks with them. The font shrinks less than the box: at 0.4 it keeps 0.6 of its size.
void Shrink(Part& part, float by) {
    if (by == 1) return;
    ElementDesign& element = *part.design;
    const bool isText = element.kind == ElementKind::Text || element.kind == ElementKind::RichText ||
                        element.kind == ElementKind::TextInput;
    if (isText || element.kind == ElementKind::Loader || element.kind == ElementKind::Graph ||
        element.kind == ElementKind::Image) {
        element.place.width *= by;
        element.place.height *= by;
        element.format.size *= std::max(by, 0.6f);
    } else {
        // Multiplied, since Prepare may already have scaled a part that was too wide.
        element.scale = element.scale * by;
    }
}

} // namespace

// Sizes are in unscaled units. Fill calls this again for each scale it tries, with another width,
// so the result must depend only on the part and the width.
void Arranger::Prepare(Part& part, float width) const {
    ElementDesign& element = *part.design;
    const float gap = theme_.Space("gap");
    switch (part.role) {
    case Role::Title:
        Dress(element, isHud ? "hud" : "heading");
        part.size = {width, 60};
        break;
    case Role::Long:
        Dress(element, isHud ? "hud" : "body");
        part.size = {width, 88};
        element.format.valign = TextVAlign::Top;
        break;
    case Role::Text:
    case Role::Number:
        Dress(element, isHud ? "hud" : part.role == Role::Number ? "number" : "body");
        // At most half the width without a gap, so that two texts fit on a line: with a width of
        // 620 and a gap of 20, each gets up to 300. Measured after Dress, with the font size that
        // the element has then.
        part.size = {std::min(std::max(TextWidth(element.text, element.format.size) + 24, 140.0f), (width - gap) / 2),
                     48};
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
        element.customData = "scale=170"; // size of one model unit in UI units
        break;
    case Role::Bar: part.size = {std::min(width, 620.0f), element.kind == ElementKind::Slider ? 64.0f : 36.0f}; break;
    case Role::Input:
        part.size = {std::min(width, 620.0f), 76};
        Dress(element, "body");
        element.prompt = LabelOf(element.name);
        element.skin = "field";
        break;
    case Role::Button:
    case Role::Action:
    case Role::Tab:
    case Role::Close:
        element.inside = ButtonFor(element.name);
        part.size = element.item.empty() ? element.inside->size : SizeOf(element.item, element.inside->size);
        break;
    case Role::TopBar:
    case Role::Panel:
    case Role::Badge: {
        const Vector2 usual = part.role == Role::Badge ? Vector2{36, 36} : Vector2{280, 96};
        part.size = SizeOf(element.kind == ElementKind::Loader ? element.icon : element.item, usual);
        if (element.kind == ElementKind::Loader) break;
        // Without a package item there is nothing to show, so the part gets a surface with its
        // name as a centred caption.
        if (element.item.empty() && part.role != Role::Badge) {
            auto inside = std::make_shared<ItemDesign>();
            inside->size = usual;
            inside->skin = isHud ? "chip" : "section";
            inside->isOpaque = false;
            inside->elements.push_back(
                TextOf("title", LabelOf(element.name), isHud ? "hud" : "small", {12, 0, usual.x - 24, usual.y}));
            inside->elements.back().format.align = TextAlign::Center;
            element.inside = inside;
        }
        break;
    }
    case Role::List: PrepareList(part, width); break;
    default: break;
    }
    if (part.size.x > width && part.role != Role::List) {
        // Too wide: scaled down as a whole.
        const float by = width / part.size.x;
        // These keep their own layout and are drawn smaller. For a width of 600, a panel of 800 x
        // 100 gets the scale 0.75 and takes up 600 x 75.
        if (part.role == Role::Panel || part.role == Role::Button || part.role == Role::TopBar)
            element.scale = {by, by};
        part.size = part.size * by;
    }
}

void Arranger::PrepareList(Part& part, float width) const {
    ElementDesign& element = *part.design;
    const Vector2 item = SizeOf(element.item, {theme_.Space("cell"), theme_.Space("cell")});
    const float gap = theme_.Space("gap");
    element.gaps = {gap, gap};
    element.skin = isHud ? "" : "section";
    // Small items are placed side by side, wide ones below each other.
    const bool isGrid = item.x * 2 + gap <= width;
    element.layout = isGrid ? ListLayout::FlowDown : ListLayout::Column;
    element.fillsItems = !isGrid;
    if (isGrid) element.align = {0.5f, 0};
    // Room for one item, as a minimum; Flow adds a share of the free height because the list is
    // flexible.
    part.size = {width, std::min(item.y, 700.0f) + 8};
    part.isFlexible = true;
}

// Fills lines from left to right and returns where they end. A trial only measures.
float Arranger::Flow(std::vector<Part*>& parts, const Rect& area, float extraPerFlexible, bool isTrial) const {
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
            // The first part of a line is taken even if it is too wide, otherwise the loop would
            // not advance. Half a unit of tolerance absorbs rounding errors.
            if (end > first && (isAlone || used + next > area.width + 0.5f || parts[first]->isFlexible)) break;
            used += next;
            height = std::max(height, parts[end]->size.y + (parts[end]->isFlexible ? extraPerFlexible : 0));
            end++;
            if (isAlone) break;
        }
        // Texts share the remaining width of their line; other parts are centred.
        int texts = 0;
        for (size_t i = first; i < end; i++) texts += parts[i]->role == Role::Text || parts[i]->role == Role::Number;
        // For example, two texts of 200 with a gap of 20 in an area of 620 leave a rest of 200, so
        // each becomes 300 wide.
        const float rest = std::max(0.0f, area.width - used);
        float x = area.x + (texts ? 0 : rest / 2);
        for (size_t i = first; i < end; i++) {
            Part& part = *parts[i];
            const bool isText = part.role == Role::Text || part.role == Role::Number;
            const Vector2 size{part.size.x + (isText ? rest / static_cast<float>(texts) : 0),
                               part.isFlexible ? height : part.size.y};
            if (!isTrial) Put(part, {x, y + (height - size.y) / 2, size.x, size.y});
            x += size.x + gap;
        }
        y += height + gap;
        first = end;
    }
    // The gap below the last line doesn't count. The result is a position, which equals the height
    // only for an area that starts at 0, as in Fill.
    return y - (parts.empty() ? 0 : gap);
}

// The place is given in the size as drawn. With a scale of 0.75, 600 x 75 is stored as 800 x 100.
void Arranger::Put(Part& part, const Rect& place) {
    ElementDesign& element = *part.design;
    element.place = place;
    // A scaled component keeps its own size.
    if (element.scale != Vector2{1, 1}) element.place = Rect::Of(place.Corner(), place.Size() / element.scale);
}

float Arranger::Fill(std::vector<Part*> parts, const Rect& area, bool fitsHeight) const {
    std::vector<Part*> followers;
    std::erase_if(parts, [&](Part* part) {
        const bool follows = part->leader && std::find(parts.begin(), parts.end(), part->leader) != parts.end();
        if (follows) followers.push_back(part);
        return follows;
    });
    // A smaller scale means a larger room to fill: at 0.94, an area 600 wide offers about 638. The
    // last scale tried is about 0.34, which is accepted even if the parts are still too high.
    for (float by = 1;; by -= 0.06f) {
        const Rect room{0, 0, area.width / by, area.height / by};
        for (Part* part : parts) {
            // Removes the scale that Prepare may have set in the previous round.
            part->design->scale = {1, 1};
            Prepare(*part, room.width);
        }
        const float height = Flow(parts, room, 0, true);
        if (fitsHeight && height > room.height && by > 0.37f) continue;
        const auto flexible = static_cast<float>(
            std::count_if(parts.begin(), parts.end(), [](const Part* part) { return part->isFlexible; }));
        // The free height is divided equally among the flexible parts, each of which has a line of
        // its own.
        const float extra = fitsHeight && flexible > 0 ? std::max(0.0f, room.height - height) / flexible : 0;
        const float used = Flow(parts, room, extra, false) * by;
        for (Part* part : parts) {
            Rect& place = part->design->place;
            // Only the position is converted here. Shrink handles the size, either through the box
            // or through the scale, so converting it here too would apply the factor twice.
            place = {area.x + place.x * by, area.y + place.y * by, place.width, place.height};
            Shrink(*part, by);
        }
        for (Part* part : followers) Follow(*part, by);
        return used;
    }
}

// Needs the leader's final place and scale, so it runs after all leaders have been shrunk.
void Arranger::Follow(Part& part, float by) const {
    const ElementDesign& leader = *part.leader->design;
    const Vector2 room = leader.place.Size() * leader.scale;
    part.design->scale = {1, 1};
    Prepare(part, room.x / by);
    if (part.isFlexible) part.size = room / by;
    // Never larger than the other parts, and small enough for the leader. An icon of 100 x 100 on
    // a leader of 200 x 50 gets 0.5 and is drawn 75 units from the left edge.
    const float fit = std::min({by, room.x / std::max(1.0f, part.size.x), room.y / std::max(1.0f, part.size.y)});
    // Sets only the size; the corner follows, since it depends on the fitted size.
    Put(part, Rect::Of({}, part.size));
    const Vector2 corner = leader.place.Corner() + (room - part.size * fit) / 2;
    part.design->place.x = corner.x;
    part.design->place.y = corner.y;
    Shrink(part, fit);
}

} // namespace platform::ui
