/*
 * Reads the JSON layout of an item and merges it into the item's design, from which ItemBuilder
 * builds. ApplyLayout takes a whole layout: one with a frame goes to Frames, any other is read
 * here, and then the pages used by gears are checked. ApplyItemKeys and ApplyElementKeys apply the
 * same reading to a single node, without that check. A missing key leaves the design's value
 * alone, and words or names that can't be resolved are mostly logged while reading goes on.
 */
#include "platform/ui/layout/LayoutFile.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/Text.h"
#include "platform/ui/Theme.h"
#include "platform/ui/layout/Frames.h"
#include "platform/ui/layout/Looks.h"

#include <algorithm>

namespace platform::ui {

// Layouts spell these names as words, which ParseEnum turns into values, so renaming one also
// changes what a layout has to say.
BASE_ENUM(ElementKind, Component, Button, ProgressBar, Slider, ComboBox, List, Text, RichText, TextInput, Loader, Image,
          MovieClip, Graph, Group)
BASE_ENUM(GearKind, Display, Position, Size, Scale, Alpha, Rotation, Greyed, Color, Text, Icon)
BASE_ENUM(TrackKind, Position, Size, Scale, Alpha, Rotation, Color, Visible, Text, Icon, Shake)
BASE_ENUM(TextAutoSize, None, Both, Height, Shrink)
BASE_ENUM(TextAlign, Left, Center, Right)
BASE_ENUM(TextVAlign, Top, Middle, Bottom)
BASE_ENUM(Fit, None, Inside, Cover, Stretch)
BASE_ENUM(ListLayout, Column, Row, FlowDown, FlowRight)
BASE_ENUM(ListSelection, None, Single, Multiple)
BASE_ENUM(ButtonMode, Common, Check, Radio)
BASE_ENUM(ScrollAxis, Vertical, Horizontal, Both)

ElementDesign* ItemDesign::Find(std::string_view name) {
    // The first element of that name wins. The pointer goes into the vector, so adding or removing
    // elements makes it invalid.
    for (ElementDesign& element : elements)
        if (element.name == name) return &element;
    return nullptr;
}

namespace {

using base::Json;

// The keys of elements, and those of the nodes in a frame (Frames.cpp).
constexpr std::string_view ElementKeys[] = {
    "//",         "after",  "align",     "alpha", "at",        "autosize", "button",    "by",      "color",
    "cut",        "data",   "fit",       "group", "icon",      "inside",   "item",      "keep",    "kind",
    "list",       "markup", "pages",     "pivot", "prompt",    "rotation", "scale",     "selects", "size",
    "singleline", "skin",   "style",     "text",  "touchable", "valign",   "visible",   "anchor",  "as",
    "column",     "empty",  "emptyIcon", "front", "gap",       "height",   "listsFill", "look",    "minHeight",
    "name",       "offset", "overlay",   "pad",   "row",       "stack",    "width"};

float Number(const Json& json, float none = 0) {
    return static_cast<float>(json.AsDouble(none));
}

// Holds just the item's name for warnings; all results go into the design that is passed in. The
// type of the target picks the Read overload, and JSON of another type leaves the target
// unchanged.
class Reader {
public:
    explicit Reader(std::string item) : item_(std::move(item)) {}

    // Takes the enums, since the overloads below match the other types exactly. An unknown word is
    // logged and the old value stays.
    template <class E>
    void Read(E& value, const Json& json) const {
        if (!json.IsString()) return;
        if (const auto read = base::ParseEnum<E>(json.AsString()))
            value = *read;
        else
            Complain("the word \"" + json.AsString() + "\"");
    }
    // One number counts for both axes: 0.5 gives {0.5, 0.5}.
    void Read(Vector2& value, const Json& json) const {
        if (json.IsArray())
            value = {Number(json[0]), Number(json[1])};
        else if (json.IsNumber())
            value = {Number(json), Number(json)};
    }
    void Read(std::string& value, const Json& json) const {
        if (json.IsString()) value = json.AsString();
    }
    void Read(float& value, const Json& json) const {
        if (json.IsNumber()) value = Number(json);
    }
    void Read(int& value, const Json& json) const {
        if (json.IsNumber()) value = static_cast<int>(json.AsInt());
    }
    void Read(bool& value, const Json& json) const {
        if (json.IsBool()) value = json.AsBool();
    }

    // Reads a text for all languages, or ["中文", "English"].
    void ReadCaption(std::string& text, std::string& chinese, const Json& json) const {
        // A null leaves both texts alone. A single text empties the Chinese one, so that no
        // earlier translation stays beside the new text.
        if (json.IsNull()) return;
        chinese = json.IsArray() ? json[0].AsString() : std::string();
        text = (json.IsArray() ? json[1] : json).AsString();
    }

    // A button created from an item keeps the item's look.
    void ReadButtonLook(ElementDesign& element, const Json& json) const {
        // element.item is read later in ReadElement, so the JSON has to be asked for "item" as
        // well. The kind must already be read.
        if (!element.item.empty() || json.Has("item") || element.kind != ElementKind::Button) return;
        const Json& look = Frames::ButtonLook(json["button"].AsString());
        if (look.IsNull()) return Complain("the button look " + json["button"].AsString());
        auto inside = std::make_shared<ItemDesign>();
        inside->kind = ElementKind::Button;
        // The look's elements can show or change by the pages of this controller, so it has to
        // exist before the look is read.
        inside->controllers.push_back({"button", ButtonPages(), false});
        ReadItem(*inside, look);
        // The size comes from the look, and so does the corner if the look has "at"; otherwise the
        // element stays where it was. ReadElement reads the element's own "at" afterwards, so that
        // one wins.
        Vector2 corner = element.place.Corner();
        Read(corner, look["at"]);
        element.place = Rect::Of(corner, inside->size);
        element.inside = inside;
        // Elements added with "+" start untouchable, which would leave a button dead. A
        // "touchable" key is read later and can still change this.
        element.isTouchable = true;
    }

    // The order of the steps matters: the kind decides whether a button look applies, the look
    // sets defaults that later keys override, and the style replaces the whole text format before
    // color, size and alignment adjust it.
    void ReadElement(ElementDesign& element, const Json& json) const {
        const Theme& theme = Theme::Get();
        for (const auto& [key, unused] : json.AsObject())
            if (std::ranges::find(ElementKeys, key) == std::end(ElementKeys))
                Complain("the key " + key + " of " + element.name);
        Read(element.kind, json["kind"]);
        if (json["button"].IsString()) ReadButtonLook(element, json);
        // Width and height may be left out: [10, 20] moves the element and keeps its size, which
        // can be the one from the button look.
        if (const Json& at = json["at"]; at.IsArray())
            element.place = {Number(at[0]), Number(at[1]), Number(at[2], element.place.width),
                             Number(at[3], element.place.height)};
        Read(element.item, json["item"]);
        Read(element.pivot, json["pivot"]);
        Read(element.scale, json["scale"]);
        Read(element.rotation, json["rotation"]);
        Read(element.alpha, json["alpha"]);
        Read(element.isVisible, json["visible"]);
        Read(element.isTouchable, json["touchable"]);
        Read(element.group, json["group"]);
        Read(element.customData, json["data"]);
        ReadCaption(element.text, element.chineseText, json["text"]);
        ReadCaption(element.prompt, element.chinesePrompt, json["prompt"]);
        Read(element.readsMarkup, json["markup"]);
        // An element can select through one controller; if several are given, the last one read
        // stays.
        for (const auto& [controller, page] : json["selects"].AsObject()) {
            element.selectsController = controller;
            Read(element.selectsPage, page);
        }
        Read(element.icon, json["icon"]);
        Read(element.skin, json["skin"]);
        Read(element.fit, json["fit"]);
        // Replaces the whole format, so any single format key has to be read after it.
        if (json["style"].IsString()) {
            if (!theme.HasText(json["style"].AsString())) Complain("the text style " + json["style"].AsString());
            element.format = theme.Text(json["style"].AsString());
            // Gives styled text a default of shrinking. An explicit "autosize" is read below and
            // wins, even if it is None.
            if (element.autoSize == TextAutoSize::None) element.autoSize = TextAutoSize::Shrink;
        }
        // Kept in two places: Place sets element.color on the element and hands the format to text
        // fields.
        if (json["color"].IsString()) {
            element.color = theme.Color(json["color"].AsString());
            element.format.color = *element.color;
        }
        // In an element this is the size of the text; the size of the box comes from "at". In
        // ReadItem the same key is the size of the item.
        Read(element.format.size, json["size"]);
        Read(element.format.align, json["align"]);
        Read(element.format.valign, json["valign"]);
        Read(element.autoSize, json["autosize"]);
        Read(element.isSingleLine, json["singleline"]);
        Read(element.cutsLine, json["cut"]);
        // Without a "list" key this is null, and the reads below change nothing.
        const Json& list = json["list"];
        Read(element.layout, list["layout"]);
        Read(element.gaps, list["gap"]);
        Read(element.align, list["align"]);
        Read(element.columns, list["columns"]);
        Read(element.selection, list["selection"]);
        Read(element.fillsItems, list["fill"]);
        Read(element.clipsItems, list["clipped"]);
        Read(element.isPaged, list["paged"]);
        Read(element.pageController, list["page"]);
        Read(element.snaps, list["snap"]);
        Read(element.apex, list["apex"]);
        // New pages replace the old ones instead of adding to them, and an empty object just
        // removes them. Gears of other kinds stay.
        if (json.Has("pages"))
            std::erase_if(element.gears, [](const GearDesign& gear) { return gear.kind == GearKind::Display; });
        for (const auto& [controller, pages] : json["pages"].AsObject()) {
            GearDesign gear{controller, GearKind::Display, {}, {}};
            for (const Json& page : pages.AsArray()) gear.shownOn.push_back(static_cast<int>(page.AsInt()));
            element.gears.push_back(std::move(gear));
        }
        // "by": {"CtrlQuality": {"Color": {"1": "good", "2": "info"}}}
        for (const auto& [controller, kinds] : json["by"].AsObject())
            for (const auto& [kind, pages] : kinds.AsObject()) {
                // These gears are added to those already there, unlike "pages". Color is what
                // remains if the kind is an unknown word.
                GearDesign gear{controller, GearKind::Color, {}, {}};
                Read(gear.kind, Json(kind));
                for (const auto& [page, value] : pages.AsObject()) {
                    // A key that isn't a number becomes page 0, as atoi returns 0 for it.
                    const int index = std::atoi(page.c_str());
                    // Both languages are stored under the same page, where PagesInLanguage later
                    // picks one of them.
                    if (gear.kind == GearKind::Text)
                        ReadCaption(gear.pages[index].text, gear.chineseTexts[index], value);
                    else
                        gear.pages[index] = ReadValue(value);
                }
                element.gears.push_back(std::move(gear));
            }
        if (json.Has("keep")) ReadRelations(element, json["keep"].AsString());
        if (json.Has("inside")) {
            // Changes a copy, because copies of an element share the design behind this pointer.
            // Starting from the present design, such as a button look, lets the keys adjust it.
            auto inside = std::make_shared<ItemDesign>(element.inside ? *element.inside : ItemDesign());
            ReadItem(*inside, json["inside"]);
            element.inside = inside;
        }
    }

    // Goes from the item's own values to its elements, transitions and plays. Plays come last
    // because they refer to transitions by name.
    void ReadItem(ItemDesign& design, const Json& layout) const {
        // Drops elements and skins before anything is read, so what the layout itself gives
        // survives. Controllers and transitions stay.
        if (layout["bare"].AsBool()) {
            design.elements.clear();
            design.skin.clear();
            design.selectedSkin.clear();
        }
        Read(design.size, layout["size"]);
        Read(design.skin, layout["skin"]);
        Read(design.selectedSkin, layout["selected"]);
        Read(design.isOpaque, layout["opaque"]);
        Read(design.isClipped, layout["clipped"]);
        Read(design.customData, layout["data"]);
        Read(design.mode, layout["mode"]);
        // A word that isn't an axis is logged and still gives vertical scrolling.
        if (layout["scroll"].IsString()) {
            ScrollAxis axis = ScrollAxis::Vertical;
            Read(axis, layout["scroll"]);
            design.scroll = axis;
        }
        // Counts the new elements without a valid "after". They go in front of the existing ones
        // in the list and keep their own order: adding X and Y to A, B gives X, Y, A, B.
        size_t behind = 0;
        for (const auto& [name, json] : layout["elements"].AsObject()) {
            // A plain name changes an element that must exist, and "+" adds one, so a misspelt
            // name is logged instead of creating an element.
            if (!name.starts_with('+')) {
                if (ElementDesign* element = design.Find(name))
                    ReadElement(*element, json);
                else
                    Complain("the element " + name);
                continue;
            }
            ElementDesign element;
            element.name = name.substr(1);
            // Set before the keys are read, so that "touchable" or a button look can turn it on.
            element.isTouchable = false;
            ReadElement(element, json);
            size_t at = behind;
            // The pointer becomes an index at once, since the insertion below can move the
            // elements. With A at 0, "after": "A" gives 1.
            if (const ElementDesign* before = design.Find(json["after"].AsString()))
                at = static_cast<size_t>(before - design.elements.data()) + 1;
            else
                behind++;
            design.elements.insert(design.elements.begin() + static_cast<ptrdiff_t>(at), std::move(element));
        }
        for (const auto& [name, json] : layout["transitions"].AsObject()) {
            // A layout can change the transitions that the design has but can't add one.
            const auto found = std::find_if(design.transitions.begin(), design.transitions.end(),
                                            [&name = name](const TransitionDesign& one) { return one.name == name; });
            if (found != design.transitions.end())
                ReadTransition(*found, json);
            else
                Complain("the transition " + name);
        }
        ReadPlays(design, layout["play"]);
    }

    // "play": {"CtrlTips": {"2": "TipIn"}}
    void ReadPlays(ItemDesign& design, const Json& json) const {
        // Adds to the plays already in the design. In the example above, TipIn plays when CtrlTips
        // goes to page 2.
        for (const auto& [controller, pages] : json.AsObject())
            for (const auto& [page, transition] : pages.AsObject()) {
                const std::string name = transition.AsString();
                const auto isCalled = [](const std::string& wanted) {
                    return [&](const auto& one) { return one.name == wanted; };
                };
                // Both names must exist, because ItemBuilder::Fill calls the controller of a play
                // without a null check.
                if (std::any_of(design.controllers.begin(), design.controllers.end(), isCalled(controller)) &&
                    std::any_of(design.transitions.begin(), design.transitions.end(), isCalled(name)))
                    design.plays.push_back({controller, std::atoi(page.c_str()), name});
                else
                    Complain("the play of " + name + " by " + controller);
            }
    }

    // "right bottom", "width", "center middle": the edges or size that follow the parent.
    void ReadRelations(ElementDesign& element, std::string_view words) const {
        struct Word {
            std::string_view name;
            Relation relation;
        };
        // The flag is true for the vertical direction: bottom, middle and height.
        static constexpr Word known[] = {
            {"right", {false, Edge::End, Edge::End}},        {"bottom", {true, Edge::End, Edge::End}},
            {"center", {false, Edge::Middle, Edge::Middle}}, {"middle", {true, Edge::Middle, Edge::Middle}},
            {"width", {false, Edge::Size, Edge::Size}},      {"height", {true, Edge::Size, Edge::Size}}};
        // Replaces all earlier relations, so an empty text removes them. Words are found anywhere
        // in the text, which makes their order and separators free; "right bottom" gives two
        // relations. The empty target stands for the parent.
        element.relations.clear();
        for (const Word& word : known)
            if (words.find(word.name) != std::string_view::npos) element.relations.push_back({"", word.relation});
    }

    // The kind of the gear isn't known here, so every form that the JSON allows is filled in: 0.5
    // gives the numbers {0.5, 0.5}, true gives 1 as the first number, and "good" gives a text and
    // the theme's color of that name.
    GearValue ReadValue(const Json& json) const {
        GearValue value;
        if (json.IsArray())
            value.numbers = {Number(json[0]), Number(json[1])};
        else if (json.IsNumber())
            value.numbers = {Number(json), Number(json)};
        else if (json.IsBool())
            value.numbers[0] = json.AsBool();
        value.text = json.AsString();
        if (!value.text.empty()) value.color = Theme::Get().Color(value.text);
        return value;
    }

    // Tracks and labels are each replaced as a whole if the layout has them and kept otherwise.
    void ReadTransition(TransitionDesign& transition, const Json& json) const {
        if (json.Has("tracks")) transition.seconds = 0; // the time of its last key, unless specified
        Read(transition.autoTimes, json["auto"]);
        Read(transition.autoDelay, json["delay"]);
        if (json.Has("labels")) transition.labels.clear();
        for (const auto& [label, time] : json["labels"].AsObject()) transition.labels.emplace_back(label, Number(time));
        if (json.Has("tracks")) transition.tracks.clear();
        // {"element": "TxtName", "Position": [[0, -20, 0], [0.3, 0, 0, "End"]], "ease": "OutBack", "relative": true}
        for (const Json& one : json["tracks"].AsArray()) {
            // Read ahead of the loop because one ease holds for all keys of this object, wherever
            // it stands among them.
            Ease ease = Ease::OutQuad;
            Read(ease, one["ease"]);
            for (const auto& [name, keys] : one.AsObject()) {
                // Also meets "element", "ease" and "relative", which name no kind and are passed
                // over. An object with both Position and Alpha gives two tracks.
                const auto kind = base::ParseEnum<TrackKind>(name);
                if (!kind) continue;
                TrackDesign track{one["element"].AsString(), *kind, one["relative"].AsBool(), {}};
                for (const Json& key : keys.AsArray()) {
                    // A key is a time, one or two values and perhaps a label: [0.3, 0, 0, "End"]
                    // is 0.3 seconds, the numbers {0, 0} and the label End.
                    TransitionKey made;
                    made.time = Number(key[0]);
                    made.ease = ease;
                    made.numbers = {Number(key[1]), Number(key[2])};
                    // A text takes the place of the numbers, and only a Color track looks it up in
                    // the theme.
                    if (key[1].IsString()) {
                        made.text = key[1].AsString();
                        if (*kind == TrackKind::Color) made.color = Theme::Get().Color(made.text);
                    }
                    const Json& last = key[key.Size() - 1];
                    // More than two entries are needed, or the value in [0, "good"] would be taken
                    // for a label. In [0, "good", "End"] the label is End.
                    if (key.Size() > 2 && last.IsString()) {
                        made.label = last.AsString();
                        // The label on the key takes over from a separate one of the same name,
                        // which would otherwise exist twice.
                        std::erase_if(transition.labels, [&](const auto& label) { return label.first == made.label; });
                    }
                    // Starts from 0 when there are tracks, so keys at 0 and 0.3 give 0.3 seconds.
                    transition.seconds = std::max(transition.seconds, made.time);
                    track.keys.push_back(std::move(made));
                }
                transition.tracks.push_back(std::move(track));
            }
        }
        // Read last, so a stated duration wins over the time of the last key.
        Read(transition.seconds, json["seconds"]);
    }

    // A controller refuses a page that it doesn't have, so such an element would never appear.
    void CheckPages(const ItemDesign& design) const {
        // Looks at the item's own elements and not at their inside designs. It only warns and
        // changes nothing.
        for (const ElementDesign& element : design.elements)
            for (const GearDesign& gear : element.gears)
                for (const ControllerDesign& controller : design.controllers) {
                    if (controller.name != gear.controller) continue;
                    // The map is sorted, so its last key is the highest page; shownOn has no such
                    // order and is searched. A controller with three pages has 0 to 2, so 3 is
                    // reported.
                    int last = gear.pages.empty() ? 0 : gear.pages.rbegin()->first;
                    for (const int page : gear.shownOn) last = std::max(last, page);
                    if (last >= static_cast<int>(controller.pages.size()))
                        Complain(base::Format("the page {0} of {1}", last, controller.name));
                }
    }

    void Complain(const std::string& what) const {
        base::EngineLog::Warning(base::Format("The layout of {0} has {1}, which it can't use.", item_, what));
    }

private:
    std::string item_;
};

} // namespace

void ApplyItemKeys(ItemDesign& design, const base::Json& keys, const std::string& item) {
    Reader(item).ReadItem(design, keys);
}

void ApplyElementKeys(ElementDesign& element, const base::Json& keys, const std::string& item) {
    Reader(item).ReadElement(element, keys);
}

// A layout that isn't an object leaves the design untouched and not marked as handmade.
void ApplyLayout(ItemDesign& design, const base::Json& layout, const PackageItem& item) {
    if (!layout.IsObject()) return;
    design.isHandMade = true;
    const std::string name = item.Owner->Name() + "/" + item.Name;
    const Reader reader(name);
    // The frame takes over the whole layout, so the steps below, "fresh" among them, don't run for
    // it.
    if (layout.Has("frame")) {
        Frames::Apply(design, layout, name);
        return reader.CheckPages(design);
    }
    // A layout with "fresh" only keeps the elements of the description.
    if (layout["fresh"].AsBool()) {
        // A negative member marks an element that isn't in the description. The others stay
        // because ItemBuilder binds members through them.
        std::erase_if(design.elements, [](const ElementDesign& element) { return element.member < 0; });
        for (ElementDesign& element : design.elements) {
            // Elements that the layout names start from neutral values, so that the generated
            // scale, gears and relations don't mix with the new ones. Those it doesn't name keep
            // theirs.
            if (!layout["elements"].Has(element.name)) continue;
            element.scale = {1, 1};
            element.isVisible = true;
            element.gears.clear();
            element.relations.clear();
        }
        design.skin.clear();
    }
    // Comes after the reset, which would otherwise undo what the layout sets.
    reader.ReadItem(design, layout);
    reader.CheckPages(design);
}

} // namespace platform::ui
