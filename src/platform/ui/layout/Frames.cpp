/*
 * Builds an item's elements and their flow from a frame, a JSON template whose slots are filled by
 * the item's layout. Load has to provide the templates before Apply can find one. Apply resolves
 * inheritance, lets SlotFiller replace the slots, and hands the resulting tree to FrameBuilder,
 * which takes the design's existing elements and puts them back in drawing order. Finish then adds
 * what the tree didn't place. The item's own keys come last, first the frame's and then the
 * layout's, so that the layout has the final say.
 */
#include "platform/ui/layout/Frames.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/Text.h"
#include "platform/ui/Flow.h"
#include "platform/ui/Theme.h"
#include "platform/ui/Words.h"
#include "platform/ui/layout/LayoutFile.h"
#include "platform/ui/layout/Parts.h"

#include <algorithm>
#include <set>

namespace platform::ui {

namespace {

using base::Json;

// A node with one of these keys is a box; if it has several, the first in this order counts.
constexpr const char* ChildKeys[] = {"column", "row", "stack"};

// Created on first use and shared by all items. Load replaces the whole tree.
Json& LoadedFrames() {
    static Json frames;
    return frames;
}

// Merges one level only: a member of above replaces the one below as a whole, so {"a": 1, "b": 2}
// with {"b": 3} gives {"a": 1, "b": 3}. Nested objects need a Merged of their own.
Json Merged(Json below, const Json& above) {
    for (const auto& [key, value] : above.AsObject()) below.Set(key, value);
    return below;
}

Json Without(const Json& json, std::initializer_list<std::string_view> keys) {
    Json::Object members = json.AsObject();
    std::erase_if(members, [&](const auto& member) { return std::ranges::find(keys, member.first) != keys.end(); });
    return members;
}

Json ObjectOf(std::string key, Json value) {
    return Json::Object{{std::move(key), std::move(value)}};
}

// Returns a template merged with those it inherits from through "extends". Its "slots" member has defaults for slots
// that a layout omits.
Json FindTemplate(const Json& templates, std::string_view name) {
    const Json& own = templates[name];
    if (!own["extends"].IsString()) return own;
    const Json base = FindTemplate(templates, own["extends"].AsString());
    // The slots are merged separately, so that a template can change one default and inherit the
    // others; otherwise its "slots" would replace all of them. The chain of "extends" must end at
    // a template without one, since nothing else stops the recursion.
    return Merged(Merged(base, own), ObjectOf("slots", Merged(base["slots"], own["slots"])));
}

// Expands the short forms of a node: "Name", "Name:style", "*", "-", a number, or a list of nodes.
Json LongForm(const Json& node, bool isInRow) {
    if (node.IsObject()) return node;
    // A bare list runs across the direction of its parent: a column within a row, otherwise a row.
    if (node.IsArray()) return ObjectOf(isInRow ? "column" : "row", node);
    const std::string& text = node.AsString();
    // Takes up space along the parent's direction: 20 becomes {"space": true, "width": 20} in a
    // row, and "*" becomes a "height" of "fill" in a column.
    if (node.IsNumber() || text == "*")
        return Json::Object{{"space", true}, {isInRow ? "width" : "height", node.IsNumber() ? node : Json("fill")}};
    if (text == "-") return ObjectOf("line", true);
    // "Title:heading" becomes {"name": "Title", "look": "heading"}. BuildLeaf decides later
    // whether the look is a button's or a text's, when it knows the element's kind.
    const size_t colon = text.find(':');
    Json element = ObjectOf("name", text.substr(0, colon));
    if (colon != std::string::npos) element.Set("look", text.substr(colon + 1));
    return element;
}

// Adds the names of the slots that a template uses: {"slot": "title"}, {"if": "title"}, "$title".
void CollectSlots(const Json& json, std::set<std::string_view>& slots) {
    // The collected names are views into the template, which must outlive the set.
    constexpr std::string_view Naming[] = {"slot", "slots", "if", "unless", "selecting"};
    const auto addVariable = [&](std::string_view text) {
        if (text.starts_with('$')) slots.insert(text.substr(1));
    };
    if (json.IsString()) addVariable(json.AsString());
    for (const Json& entry : json.AsArray()) CollectSlots(entry, slots);
    for (const auto& [key, value] : json.AsObject()) {
        addVariable(key);
        if (std::ranges::find(Naming, key) != std::end(Naming)) slots.insert(value.AsString());
        CollectSlots(value, slots);
    }
}

// Fills the slots of a template: {"slot": "title", ...}, {"slots": "body"}, {"if": "tabs", ...} and "$value".
class SlotFiller {
public:
    // Holds its own copy of the slots, so later changes to the caller's object have no effect.
    explicit SlotFiller(Json slots) : slots_(std::move(slots)) {}

    // Returns null for a node that is omitted.
    Json Fill(const Json& json) const {
        // A variable must be the whole string, and its value may be of any type, not just text.
        // The inserted value is not filled again.
        if (json.IsString()) return json.AsString().starts_with('$') ? slots_[json.AsString().substr(1)] : json;
        if (json.IsArray()) return FillList(json, false);
        if (!json.IsObject()) return json;
        if (json.Has("if") && !IsSet(json["if"].AsString())) return {};
        if (json.Has("unless") && IsSet(json["unless"].AsString())) return {};
        Json filled = Json::Object();
        // Keys can be variables too, hence Fill(key). Members that turn out null are left out, so
        // that they can't hide a default when the node is merged later.
        for (const auto& [key, value] : json.AsObject()) {
            if (key == "if" || key == "unless" || key == "slot") continue;
            if (const Json one = value.IsArray() ? FillList(value, key == "row") : Fill(value); !one.IsNull())
                filled.Set(Fill(key).AsString(), one);
        }
        // The node's other members are already filled here and serve as defaults for the slot's
        // value.
        return json.Has("slot") ? FillOne(filled, json["slot"].AsString()) : filled;
    }

private:
    // A slot counts as set unless it is absent, null or false, so a layout can switch off a
    // frame's default with false.
    bool IsSet(std::string_view slot) const { return !slots_[slot].IsNull() && slots_[slot] != Json(false); }

    // The value is true, a caption, or a node.
    Json FillOne(const Json& defaults, std::string_view slot) const {
        const Json& value = slots_[slot];
        if (!IsSet(slot)) return {};
        // With true, the slot shows just what the template describes. An array is a caption and
        // becomes the "text"; anything else is a node, possibly in short form, whose keys override
        // the defaults.
        if (value.IsBool()) return defaults;
        if (value.IsArray()) return Merged(defaults, ObjectOf("text", value));
        return Merged(defaults, LongForm(value, false));
    }

    Json FillList(const Json& list, bool isRow) const {
        Json filled = Json::Array();
        for (const Json& entry : list.AsArray()) {
            // An entry with "slots" can add several nodes or none, so it can't go through Fill,
            // which returns a single one.
            if (entry.Has("slots"))
                Splice(filled, entry, isRow);
            else if (const Json one = Fill(entry); !one.IsNull())
                filled.Add(one);
        }
        return filled;
    }

    // "each" has defaults for the slot's elements; "selecting" names the slot with the controller of its tabs.
    void Splice(Json& list, const Json& entry, bool isRow) const {
        const Json& value = slots_[entry["slots"].AsString()];
        const std::string& controller = slots_[entry["selecting"].AsString()].AsString();
        int page = 0;
        // A single value is treated as a list of one, and an omitted slot adds nothing.
        for (const Json& one : value.IsArray() || value.IsNull() ? value.AsArray() : Json::Array{value}) {
            Json node = LongForm(one, isRow);
            // Spaces, lines and boxes are added without the defaults and don't use up a page. With
            // the controller "tab", the list "A", 20, "B" makes A select page 0 and B page 1. A
            // node with its own "selects" isn't counted either.
            if (node.Has("name") || node.Has("text")) {
                node = Merged(Fill(entry["each"]), node);
                if (!controller.empty() && !node.Has("selects")) node.Set("selects", ObjectOf(controller, page++));
            }
            list.Add(node);
        }
    }

    Json slots_;
};

FlowExtent ReadExtent(const Json& json, FlowExtent otherwise) {
    if (json.IsNumber()) return {FlowExtent::Fixed, static_cast<float>(json.AsDouble())};
    const std::string& word = json.AsString();
    // "fill2" gives 2 and plain "fill" gives 1: strtof reads an empty rest as 0, which is raised
    // to 1.
    if (word.starts_with("fill")) return {FlowExtent::Fill, std::max(1.0f, std::strtof(word.c_str() + 4, nullptr))};
    return word == "fit" ? FlowExtent{} : otherwise;
}

// One number for all sides, [horizontal, vertical], or [left, top, right, bottom].
FlowNode::Padding ReadPadding(const Json& json) {
    const auto side = [&](size_t index) {
        // The index wraps around, so [10, 20] gives 10, 20, 10, 20. The size is checked first to
        // avoid a division by zero.
        return static_cast<float>((json.IsArray() && json.Size() > 0 ? json[index % json.Size()] : json).AsDouble());
    };
    return {side(0), side(1), side(2), side(3)};
}

Vector2 ReadPoint(const Json& json, Vector2 otherwise) {
    if (!json.IsArray()) return otherwise;
    return {static_cast<float>(json[0].AsDouble()), static_cast<float>(json[1].AsDouble())};
}

// The share of the free space that lies before the content. Any other word, or none, centres it.
float AlignShare(std::string_view word) {
    return word == "Left" || word == "Top" ? 0 : word == "Right" || word == "Bottom" ? 1 : 0.5f;
}

bool IsTextKind(ElementKind kind) {
    return kind == ElementKind::Text || kind == ElementKind::RichText || kind == ElementKind::TextInput;
}

// Converts the nodes of a filled template to the item's elements, in drawing order, and their flow.
class FrameBuilder {
public:
    // Keeps references to all three arguments, which must outlive the builder.
    FrameBuilder(ItemDesign& design, const Json& layout, const std::string& item)
        : design_(design), overrides_(layout["elements"]), item_(item) {
        // The design's list is emptied, because elements are added to it again in the order in
        // which they are drawn.
        unplaced_ = std::exchange(design.elements, {});
    }

    // What a node inherits from its parent boxes.
    struct Context {
        // Passed by value: a node changes its own copy, which reaches its descendants but not its
        // siblings.
        bool isInRow = false;
        bool isFront = false;
        bool listsFill = false;
        std::string align = "Left";
        std::string textAlign = "Left";
        Json pages;
    };

    FlowNode Build(const Json& shortForm, Context context) {
        // A part is expanded before the layout's entry for the element is merged, so the entry
        // overrides the template.
        Json json = ExpandPart(LongForm(shortForm, context.isInRow));
        if (json.Has("name")) json = Merged(json, overrides_[json["name"].AsString()]);
        context.pages = Merged(context.pages, json["pages"]);
        // Once set, it holds for all descendants; they can't return to the normal order.
        // "listsFill", in contrast, can be switched off again further down.
        context.isFront |= json["front"].AsBool();
        context.listsFill = json["listsFill"].AsBool(context.listsFill);

        FlowNode node;
        const auto key = std::ranges::find_if(ChildKeys, [&](const char* one) { return json.Has(one); });
        if (key != std::end(ChildKeys))
            BuildBox(node, json, *key, context);
        else if (!json["space"].AsBool())
            BuildLeaf(node, json, context);
        // Read after the box or leaf is built, since that sets the defaults which these keys
        // override.
        node.width = ReadExtent(json["width"], node.width);
        node.height = ReadExtent(json["height"], node.height);
        node.minHeight = static_cast<float>(json["minHeight"].AsDouble());
        node.anchor = ReadPoint(json["anchor"], node.anchor);
        node.offset = ReadPoint(json["offset"], node.offset);

        // Overlays lie on top of the node rather than in its row, so their short forms are read as
        // outside a row.
        context.isInRow = false;
        // The node passed on has "empty" but no "name", because ExpandPart leaves named nodes
        // alone and could not replace it by a part called "empty". A missing "emptyIcon" is null,
        // which ExpandPart skips, so the part's default icon stays.
        if (json.Has("name") && json.Has("empty")) {
            node.overlays.push_back(
                Build(Json::Object{{"empty", json["empty"]}, {"icon", json["emptyIcon"]}}, context));
            node.overlays.back().isEmptyState = true;
        }
        for (const Json& overlay : json["overlay"].AsArray()) node.overlays.push_back(Build(overlay, context));
        return node;
    }

    // Adds elements outside the flow: those with an explicit position, and members that the layout doesn't use.
    void Finish() {
        // Entries of "elements" that no node has used; they position elements freely.
        Json free = Json::Object();
        for (const auto& [name, json] : overrides_.AsObject())
            if (std::ranges::find(placed_, name) == placed_.end()) free.Set(name, json);
        for (ElementDesign& element : unplaced_) {
            const bool isGuide = HasPart(WordsOf(element.name), {"guide"});
            // A negative index marks an element that isn't among the described children. It is
            // dropped unless the layout mentions it.
            if (element.member < 0 && !free.Has(element.name)) continue;
            // Members that the layout doesn't use are hidden instead of removed, so they remain in
            // the design. Groups stay visible, and guides that the layout doesn't mention keep
            // their look and visibility.
            if (free.Has(element.name) || !isGuide) {
                ResetLook(element);
                element.isVisible = free.Has(element.name) || element.kind == ElementKind::Group;
            }
            design_.elements.push_back(std::move(element));
        }
        // Added last, so that these elements are drawn above all others.
        design_.elements.insert(design_.elements.end(), front_.begin(), front_.end());
        // Needs the complete list, since a free entry can refer to any element in it.
        ApplyItemKeys(design_, ObjectOf("elements", free), item_);
    }

private:
    // {"section": [...]} is replaced by the theme's part "section"; the node's other keys apply to the part's root.
    Json ExpandPart(const Json& node) const {
        const Json& parts = LoadedFrames()["parts"];
        // A named node is an element, even if one of its keys is also the name of a part.
        if (node.Has("name")) return node;
        for (const auto& [name, unused] : parts.AsObject()) {
            if (!node.Has(name)) continue;
            const Json part = FindTemplate(parts, name);
            Json slots = part["slots"];
            Json rest = Json::Object();
            // The part's own key and the keys it declares as slots fill the template; the rest
            // override its root. In {"section": [...], "width": 300}, the list fills the slot
            // "section", and the width goes to the root unless the part has a slot "width". Null
            // values are skipped to keep the defaults.
            for (const auto& [key, value] : node.AsObject())
                if (!value.IsNull()) (key == name || part["slots"].Has(key) ? slots : rest).Set(key, value);
            return Merged(SlotFiller(slots).Fill(part["flow"]), rest);
        }
        return node;
    }

    void BuildBox(FlowNode& node, const Json& json, std::string_view key, Context context) {
        node.kind = key == "column" ? FlowNode::Column : key == "row" ? FlowNode::Row : FlowNode::Stack;
        node.width = {FlowExtent::Fill};
        node.padding = ReadPadding(json["pad"]);
        node.gap = static_cast<float>(json["gap"].AsDouble(Theme::Get().Space("gap")));
        context.isInRow = node.kind == FlowNode::Row;
        if (json.Has("align")) context.align = json["align"].AsString();
        // A row places its children side by side, so the alignment inherited from further out
        // doesn't apply to their texts; only the row's own "align" does.
        context.textAlign = context.isInRow && !json.Has("align") ? "Left" : context.align;
        const bool isTop = node.kind == FlowNode::Column && !json.Has("valign");
        // Without "valign", a column starts at the top, while the content of rows and stacks is
        // centred vertically.
        node.align = {AlignShare(context.align), isTop ? 0 : AlignShare(json["valign"].AsString())};
        // The background is added before the children, so that it is drawn behind them. "align"
        // and "valign" are meant for the box's content and must not reach the background element.
        if (json.Has("skin")) {
            ElementDesign background = NewElement(ElementKind::Graph);
            background.isTouchable = json["touchable"].AsBool();
            node.element = Add(std::move(background), Without(json, {"align", "valign"}), context);
        }
        for (const Json& child : json[key].AsArray()) {
            node.children.push_back(Build(child, context));
            const FlowNode& added = node.children.back();
            // A box with a child that fills the height has to fill it as well, or there would be
            // nothing to share out. A mere space doesn't count: it has neither an element nor
            // children. An explicit "height" still wins, as Build reads it afterwards.
            if (added.height.mode == FlowExtent::Fill && (!added.element.empty() || added.kind != FlowNode::Leaf))
                node.height = {FlowExtent::Fill};
        }
    }

    void BuildLeaf(FlowNode& node, Json json, const Context& context) {
        ElementDesign element = TakeElement(json);
        const ElementKind kind = element.kind;
        const bool isButton = kind == ElementKind::Button;
        if (json.Has("look")) json.Set(isButton ? "button" : "style", json["look"]);
        // Applies only if nothing else determines the button's appearance. It has to follow the
        // translation of "look", which may set "button".
        if (isButton && element.item.empty() && !json.Has("item") && !json.Has("button") && !json.Has("inside"))
            json.Set("button", "calm");
        if (IsTextKind(kind)) {
            if (!json.Has("style")) json.Set("style", "body");
            // The surrounding alignment replaces only a style's left alignment; a style that is
            // centred or aligned to the right keeps its own.
            if (!json.Has("align") && Theme::Get().Text(json["style"].AsString()).align == TextAlign::Left)
                json.Set("align", context.textAlign);
        }
        // A component without an item has no surface of its own, so the skin moves to its inner
        // design. An explicit "inside" takes precedence.
        if (json.Has("skin") && kind == ElementKind::Component && element.item.empty())
            json.Set("inside", Merged(ObjectOf("skin", json["skin"]), json["inside"]));
        // Set before Add applies the node's keys, so that an explicit size can still override the
        // item's.
        if (json["item"].IsString() && kind != ElementKind::List)
            element.place = Rect::Of({}, SizeOf(json["item"].AsString(), element.place.Size()));

        node.element = Add(std::move(element), json, context);
        // Add has just appended the element to one of these two lists, so the choice here must
        // match the one in Add.
        const ElementDesign& added = (context.isFront ? front_ : design_.elements).back();
        node.scale = added.scale.x;
        ChooseExtents(node, added, context);
    }

    // Sets the extents for a node that doesn't specify them; kinds not listed keep the node's
    // defaults, unless their item fills the width.
    static void ChooseExtents(FlowNode& node, const ElementDesign& element, const Context& context) {
        switch (element.kind) {
        case ElementKind::Text:
        case ElementKind::RichText: node.width = {FlowExtent::Fill}; break;
        case ElementKind::TextInput:
        case ElementKind::ComboBox: node.width = {FlowExtent::Fill}, node.height = {FlowExtent::Fixed, 88}; break;
        case ElementKind::ProgressBar:
        case ElementKind::Slider: node.width = {FlowExtent::Fill}, node.height = {FlowExtent::Fixed, 40}; break;
        case ElementKind::List:
            node.width = {FlowExtent::Fill};
            // Only lists that run downwards can use additional height.
            if (context.listsFill && (element.layout == ListLayout::Column || element.layout == ListLayout::FlowDown))
                node.height = {FlowExtent::Fill};
            break;
        default:
            // The address may be empty or unknown, so the design is checked for null.
            if (const ItemDesign* item = DesignAt(element.item); item && item->fillsWidth)
                node.width = {FlowExtent::Fill};
        }
    }

    // Returns the member that the node names, otherwise the one that its slot uses by default, otherwise a new element.
    ElementDesign TakeElement(const Json& json) {
        const std::string& name = json[json.Has("name") ? "name" : "as"].AsString();
        const auto found = std::ranges::find(unplaced_, name, &ElementDesign::name);
        // A node with both "name" and "kind" describes a new element, so it takes an existing one
        // only if that is a described member. Taking it removes it from unplaced_, hence a second
        // node with the same name finds nothing.
        if (found != unplaced_.end() && (found->member >= 0 || json.Has("as") || !json.Has("kind"))) {
            ElementDesign element = std::move(*found);
            unplaced_.erase(found);
            ResetLook(element);
            return element;
        }
        // The order matters, since a button may also have a text or an icon. An explicit "kind"
        // overrides the guess in the next step.
        ElementDesign element = NewElement(json.Has("button") || json.Has("selects") ? ElementKind::Button
                                           : json.Has("text")                        ? ElementKind::Text
                                           : json.Has("icon")                        ? ElementKind::Loader
                                           : json.Has("item")                        ? ElementKind::Component
                                                                                     : ElementKind::Graph);
        ApplyElementKeys(element, ObjectOf("kind", json["kind"]), item_);
        element.isTouchable = element.kind == ElementKind::Button;
        if (!name.empty()) element.name = name;
        // The element is created all the same. With "kind" or "text", a new name is intended and
        // causes no warning.
        if (json.Has("name") && !json.Has("kind") && !json.Has("text"))
            base::EngineLog::Warning(
                base::Format("The layout of {0} places {1}, which is no member or is placed twice.", item_, name));
        return element;
    }

    ElementDesign NewElement(ElementKind kind) {
        ElementDesign element;
        // The counter makes these names unique among the builder's own elements; flow nodes refer
        // to elements by name.
        element.name = base::Format("frame{0}", added_++);
        element.kind = kind;
        ResetLook(element);
        return element;
    }

    // Keeps the values from the package's description and removes the generated look.
    static void ResetLook(ElementDesign& element) {
        // Starts from a fresh element and copies only what is to survive, so a new field of
        // ElementDesign is reset unless it is added here.
        ElementDesign plain;
        plain.name = element.name;
        plain.kind = element.kind;
        plain.member = element.member;
        plain.item = element.item;
        plain.readsMarkup = element.readsMarkup;
        if (element.readsMarkup) plain.text = element.text; // a template with the member's variables
        if (element.kind == ElementKind::Loader && !element.icon.starts_with("art/")) plain.icon = element.icon;
        if (element.kind == ElementKind::TextInput) plain.skin = "field";
        const float side = Theme::Get().Space("icon");
        plain.place = Rect::Of({}, SizeOf(plain.item.empty() ? plain.icon : plain.item, {side, side}));
        plain.gaps = Vector2{1, 1} * Theme::Get().Space("gap");
        // Narrow items flow side by side and centred. An item of unknown size counts as 1000 wide
        // and thus gets the default column.
        if (element.kind == ElementKind::List && SizeOf(plain.item, {1000, 0}).x < 500) {
            plain.layout = ListLayout::FlowDown;
            plain.align = {0.5f, 0};
        }
        element = std::move(plain);
    }

    std::string Add(ElementDesign element, Json json, const Context& context) {
        // TakeElement has already applied the kind; the remaining keys are applied to an element
        // of that kind.
        json = Without(json, {"kind"});
        // Replaces the node's own "pages", which Build has already merged into the context.
        if (!context.pages.IsNull()) json.Set("pages", context.pages);
        ApplyElementKeys(element, json, item_);
        // Checked after the keys are applied, because they may set the layout. Items in a row keep
        // their width unless "fill" is given.
        if (element.layout == ListLayout::Row && !json["list"].Has("fill")) element.fillsItems = false;
        placed_.push_back(element.name);
        (context.isFront ? front_ : design_.elements).push_back(std::move(element));
        // The element has been moved from, so the name is read from the copy in placed_.
        return placed_.back();
    }

    ItemDesign& design_;
    const Json& overrides_;
    const std::string& item_;
    // Elements of the design that no node has taken yet. Finish empties it into the design or
    // drops them.
    std::vector<ElementDesign> unplaced_;
    std::vector<ElementDesign> front_;
    // Names of all elements added so far; Finish uses them to tell which entries of "elements" are
    // left over.
    std::vector<std::string> placed_;
    int added_ = 0;
};

} // namespace

void Frames::Load(std::string_view json) {
    try {
        // If parsing throws, the assignment isn't reached and the previously loaded frames stay in
        // use.
        LoadedFrames() = Json::Parse(json);
    } catch (const std::exception& error) {
        base::EngineLog::Error(base::Format("The UI's frames can't be read: {0}", std::string(error.what())));
    }
}

// The result refers to the loaded frames, so it must not be kept across another Load.
const Json& Frames::ButtonLook(std::string_view name) {
    return LoadedFrames()["buttons"][name];
}

void Frames::Apply(ItemDesign& design, const Json& layout, const std::string& item) {
    const Json frame = FindTemplate(LoadedFrames()["frames"], layout["frame"].AsString());
    // With an unknown frame, the design keeps its generated elements and look.
    if (frame.IsNull()) {
        base::EngineLog::Warning(
            base::Format("The layout of {0} names the unknown frame {1}.", item, layout["frame"].AsString()));
        return;
    }
    // The keys that Apply and ApplyItemKeys read.
    std::set<std::string_view> known = {"//",       "bare",  "clipped", "data",        "dismiss", "elements",
                                        "frame",    "fresh", "mode",    "opaque",      "play",    "scroll",
                                        "selected", "size",  "skin",    "transitions", "width"};
    // A layout may use any slot of its frame as a key, so only the remaining keys are reported;
    // they are probably misspelt.
    CollectSlots(frame, known);
    for (const auto& [key, unused] : layout.AsObject())
        if (!known.contains(key))
            base::EngineLog::Warning(base::Format("The layout of {0} has the key {1}, which the frame {2} doesn't use.",
                                                  item, key, layout["frame"].AsString()));
    // Every key of the layout is available as a slot, on top of the frame's defaults.
    Json slots = Merged(frame["slots"], layout);
    // A window with the child "BlackBackground" or "Blur" uses it, unless its layout disables it.
    if (design.Find("BlackBackground") && slots["dismiss"] != Json(false)) slots.Set("dismiss", true);
    // Has to happen before the builder is created, which takes the elements out of the design, so
    // that Find would fail.
    if (design.Find("Blur")) slots.Set("blur", true);
    const SlotFiller filler(slots);

    FrameBuilder builder(design, layout, item);
    design.flow = std::make_shared<FlowNode>(builder.Build(filler.Fill(frame["flow"]), {}));
    builder.Finish();

    // Removes the generated skins; the frame's or the layout's keys can set new ones below.
    design.skin.clear();
    design.selectedSkin.clear();
    const Json own = filler.Fill(frame["item"]);
    // The frame's transitions are created first, so that they exist when ApplyItemKeys reads their
    // contents.
    for (const auto& [name, unused] : own["transitions"].AsObject()) design.transitions.emplace_back().name = name;
    ApplyItemKeys(design, own, item);
    // "elements" is left out because the builder has already applied it, node by node and in
    // Finish.
    ApplyItemKeys(design, Without(layout, {"elements", "bare"}), item);
    // An explicit width in the layout takes precedence over the frame's wish to fill.
    // ChooseExtents reads this flag when another frame holds the item.
    design.fillsWidth = frame["fillsWidth"].AsBool() && !layout.Has("width");
    // A height of 0 or less means that the content determines it. This must be noted before the
    // estimate replaces the value.
    design.fitsHeight = design.size.y <= 0;
    if (design.fitsHeight) design.size.y = Theme::Get().Space("row"); // an estimate, for virtual lists
}

} // namespace platform::ui
