/*
 * Turns designs, which are plain data, into live trees of elements. Build creates the outer
 * component and Fill gives it skins, controllers and children; for each child, Make picks the
 * object and Place copies the design's values onto it. A child with a design of its own goes back
 * through Build. Fill works in passes, since groups, relations, gears and transitions look up
 * their partners by name and need them to exist. PackageState can swap in other classes for items
 * and for element kinds.
 */
#include "platform/ui/layout/ItemBuilder.h"

#include "base/Context.h"
#include "base/EngineLog.h"
#include "base/Text.h"
#include "platform/ui/Caption.h"
#include "platform/ui/Flow.h"
#include "platform/ui/PackageState.h"
#include "platform/ui/Shapes.h"
#include "platform/ui/Theme.h"
#include "platform/ui/layout/Description.h"

namespace platform::ui {

namespace {

// Leaf kinds such as Text or Image would end in the default as an empty Component, so Make handles
// them before it calls this.
Ref<Component> MakePlain(ElementKind kind) {
    switch (kind) {
    case ElementKind::Button: return base::Make<Button>();
    case ElementKind::ProgressBar: return base::Make<ProgressBar>();
    case ElementKind::Slider: return base::Make<Slider>();
    case ElementKind::ComboBox: return base::Make<ComboBox>();
    case ElementKind::List: return base::Make<List>();
    default: return base::Make<Component>();
    }
}

// Works on a copy, so the design keeps both languages. A page that has just a Chinese text gets
// its entry here through pages[page].
std::map<int, GearValue> PagesInLanguage(const GearDesign& gear) {
    std::map<int, GearValue> pages = gear.pages;
    for (const auto& [page, chinese] : gear.chineseTexts) pages[page].text = Caption::Pick(pages[page].text, chinese);
    return pages;
}

// Detects items that contain themselves, directly or indirectly.
struct Depth {
    // The destructor lowers the count on every way out of Build, the early return included. The
    // counter is one plain static, so items must be built on one thread.
    Depth() { current++; }
    ~Depth() { current--; }
    static inline int current = 0;
};

} // namespace

// The component keeps the address of the item, so the item has to outlive it. Returns null when
// items are nested too deeply.
Ref<Component> ItemBuilder::Build(const PackageItem& item) {
    const Depth depth;
    // The count includes this call: sixteen nested items are built and the seventeenth gives null,
    // which ends a recursion that would otherwise never stop.
    if (Depth::current > 16) {
        base::EngineLog::Error(base::Format("The item {0}/{1} holds itself.", item.Owner->Name(), item.Name));
        return nullptr;
    }
    const ItemDesign& design = item.Owner->DesignOf(item);
    const PackageState& state = PackageState::Get();
    // A registered class takes the place of the one for design.kind, but the same design still
    // fills it.
    const auto registered = state.classes.find(item.Url());
    const Ref<Component> component =
        registered != state.classes.end() ? registered->second.make() : MakePlain(design.kind);
    if (registered != state.classes.end()) component->className_ = registered->second.name;
    component->item_ = &item;
    component->SetName(item.Name);
    // ElementDesign::member is an index into the children of the description, so their number is
    // the size of the member list.
    Fill(component, design, item.description->children.size());
    // Runs after Fill, so the class finds its children, members and controllers in place. The
    // built hook comes last and sees the finished component.
    component->OnConstruct();
    if (state.built) state.built(component);
    return component;
}

// For a design without a package item: no registered class, no members and no call of OnConstruct.
// The name is left to Place.
Ref<Component> ItemBuilder::Build(const ItemDesign& design) {
    const Ref<Component> component = MakePlain(design.kind);
    Fill(component, design, 0);
    return component;
}

void ItemBuilder::Fill(Component* component, const ItemDesign& design, size_t members) {
    const Theme& theme = Theme::Get();
    component->SetSize(design.size);
    component->designSize_ = design.size;
    component->SetSkin(theme.Surface(design.skin));
    component->SetCustomData(design.customData);
    component->isOpaque_ = design.isOpaque;
    component->isClipped_ = design.isClipped;
    // Tests the object and not design.kind, as a registered class may or may not be a button.
    if (auto* button = dynamic_cast<Button*>(component)) {
        button->SetMode(design.mode);
        button->SetSelectedSkin(theme.Surface(design.selectedSkin));
    }
    // A scroll pane that the component already has is kept, and the axis of the design is then not
    // used.
    if (design.scroll && !component->scroll_) component->scroll_ = base::Make<ScrollPane>(component, *design.scroll);

    // Controllers come before the children because gears, page lists and buttons look them up by
    // name further down.
    for (const ControllerDesign& one : design.controllers) {
        const Ref<Controller> controller = base::Make<Controller>(one.name, one.pages);
        component->AddController(controller);
        if (one.isMember) component->memberControllers_.push_back(controller);
    }

    component->members_.resize(members);
    // Keeps the null of an element that couldn't be made, so that made[i] and design.elements[i]
    // stay a pair in the second pass.
    std::vector<Element*> made;
    for (const ElementDesign& one : design.elements) {
        const Ref<Element> element = Make(one);
        made.push_back(element);
        if (!element) continue;
        Place(element, one);
        // The qualified call uses Component's own AddChildAt even if a subclass overrides it.
        // Appending keeps the children in the order of the design.
        component->Component::AddChildAt(element, component->NumChildren());
        // With three members, indexes 0 to 2 are bound; -1, for an element that isn't in the
        // description, is left out. A member without an element stays null.
        if (one.member >= 0 && one.member < static_cast<int>(members))
            component->members_[static_cast<size_t>(one.member)] = element;
    }
    // Groups, relations and pages refer to other elements, so they are set once all elements exist.
    for (size_t i = 0; i < made.size(); i++) {
        Element* element = made[i];
        if (!element) continue;
        const ElementDesign& one = design.elements[i];
        if (!one.group.empty())
            if (auto* group = dynamic_cast<Group*>(component->GetChild(one.group).Get()); group && group != element)
                element->SetGroup(group);
        for (const RelationDesign& relation : one.relations) {
            // An empty name stands for the parent and is passed on as null. A named target that
            // isn't found must be dropped, or its null would tie the element to the parent.
            Element* target = relation.target.empty() ? nullptr : component->GetChild(relation.target).Get();
            if (target || relation.target.empty()) element->Relations().Add(target, relation.relation);
        }
        if (auto* list = dynamic_cast<List*>(element); list && !one.pageController.empty())
            list->ScrollPane()->SetPageController(component->GetController(one.pageController));
        for (const GearDesign& gear : one.gears) {
            // A gear whose controller doesn't exist is skipped, so the element keeps the values
            // that Place gave it.
            Controller* controller = component->GetController(gear.controller);
            if (!controller) continue;
            if (gear.kind == GearKind::Display)
                element->Gears().ShowOn(controller, gear.shownOn);
            else
                element->Gears().Add(controller, gear.kind, PagesInLanguage(gear));
        }
        if (auto* button = dynamic_cast<Button*>(element); button && !one.selectsController.empty())
            button->SetRelatedPage(component->GetController(one.selectsController), one.selectsPage);
        // The element has its own group, relations and gears by now, but later elements in the
        // list don't have theirs yet.
        element->OnBuilt(one);
    }
    // Waits for the whole loop, because an element further down the list can still join a group.
    for (Element* element : made)
        if (auto* group = dynamic_cast<Group*>(element)) group->EnsureBounds();

    // Transitions are added before the plays that look them up. The controller is used without a
    // null check, so a play must name one of this design; ReadPlays checks that for layouts.
    for (const TransitionDesign& one : design.transitions) AddTransition(component, one);
    for (const PagePlay& one : design.plays)
        component->GetController(one.controller)->PlayOnPage(one.page, component->GetTransition(one.transition));
    if (component->scroll_) component->ChildResized(nullptr);
    if (design.flow) component->flow_ = base::Make<Flow>(*component, design.flow, design.fitsHeight);
    component->InvalidateFlow();
}

// The first match wins: a replacement for the kind, a leaf or list, the item, the inside design, a
// plain object. A list never becomes its item, because there the item is the default for its rows
// (see Place).
Ref<Element> ItemBuilder::Make(const ElementDesign& design) {
    const PackageState& state = PackageState::Get();
    if (const auto replaced = state.replaced.find(design.kind); replaced != state.replaced.end())
        return replaced->second();
    switch (design.kind) {
    case ElementKind::Text: return base::Make<TextField>();
    case ElementKind::RichText: return base::Make<RichTextField>();
    case ElementKind::TextInput: return base::Make<TextInput>();
    case ElementKind::Loader: return base::Make<Loader>();
    case ElementKind::Image: return base::Make<Image>();
    case ElementKind::MovieClip: return base::Make<MovieClip>();
    case ElementKind::Graph: return base::Make<Graph>();
    case ElementKind::Group: return base::Make<Group>();
    case ElementKind::List: return base::Make<List>();
    default: break;
    }
    // If the item can't be created, the element falls back to its inside design or a plain object
    // of its kind.
    if (!design.item.empty())
        if (Ref<Component> made = Package::CreateFromUrl(design.item)) return made;
    return design.inside ? Build(*design.inside) : MakePlain(design.kind);
}

void ItemBuilder::Place(Element* element, const ElementDesign& design) {
    const Theme& theme = Theme::Get();
    const std::string& caption = Caption::Pick(design.text, design.chineseText);
    element->SetName(design.name);
    // An element made from an item already has the data of that item's design, which an empty
    // value here must not wipe. Text and icon follow the same rule below.
    if (!design.customData.empty()) element->SetCustomData(design.customData);
    element->SetPivot(design.pivot, false);
    element->SetTouchable(design.isTouchable);
    if (auto* text = dynamic_cast<TextField*>(element)) {
        text->SetFormat(design.format);
        text->SetSingleLine(design.isSingleLine);
        text->SetCutsLine(design.cutsLine);
        text->SetMarkup(design.readsMarkup);
        text->SetSize(design.place.Size());
        text->SetAutoSize(design.autoSize);
        text->SetTemplate(caption);
        // A text input is reached through the TextField cast, so it has the format and caption
        // from above before its prompt and skin.
        if (auto* input = dynamic_cast<TextInput*>(element)) {
            input->SetPrompt(Caption::Pick(design.prompt, design.chinesePrompt));
            input->SetSkin(theme.Surface(design.skin));
        }
    }
    if (auto* list = dynamic_cast<List*>(element)) {
        list->SetDefaultItem(design.item);
        list->SetLayout(design.layout);
        // The vertical gap goes first: a gap of [4, 8] in a layout is x 4 and y 8, and is passed
        // as 8, 4.
        list->SetGaps(design.gaps.y, design.gaps.x);
        list->SetColumnCount(design.columns);
        list->SetSelectionMode(design.selection);
        list->SetAlign(design.align.x, design.align.y);
        list->SetAutoItemSize(design.fillsItems);
        list->SetSkin(theme.Surface(design.skin));
        list->SetClipped(design.clipsItems);
        list->SetApexIndex(design.apex);
        list->ScrollPane()->SetPaged(design.isPaged);
        list->ScrollPane()->SetSnapToItem(design.snaps);
    }
    if (auto* loader = dynamic_cast<Loader*>(element)) loader->SetFit(design.fit);
    if (auto* graph = dynamic_cast<Graph*>(element)) graph->SetSkin(theme.Surface(design.skin));
    if (auto* image = dynamic_cast<Image*>(element)) {
        image->SetSkin(theme.Surface(design.skin));
        image->SetUrl(design.icon);
    }
    if (design.color) element->SetColor(*design.color);
    element->SetSize(design.place.Size());
    element->SetTopLeft(design.place.Corner());
    // Read back from the element, so this is the size it really took, even if it differs from the
    // design.
    element->designSize_ = element->Size();
    element->SetScale(design.scale);
    element->SetRotation(design.rotation);
    element->SetAlpha(design.alpha);
    element->SetVisible(design.isVisible);
    // Text fields got their caption through SetTemplate above. The test is on design.text, so a
    // Chinese text alone doesn't replace the element's own.
    if (!design.text.empty() && !dynamic_cast<TextField*>(element)) element->SetText(caption);
    if (!design.icon.empty()) element->SetIcon(design.icon);
}

// Needs the children in place, as tracks find their targets by name. An empty name gives a track
// without a target element, while a name that isn't found drops the track.
void ItemBuilder::AddTransition(Component* component, const TransitionDesign& design) {
    const Ref<Transition> transition = base::Make<Transition>(design.name);
    transition->SetDuration(design.seconds);
    for (const TrackDesign& track : design.tracks) {
        Element* target = track.target.empty() ? nullptr : component->GetChild(track.target).Get();
        if (target || track.target.empty())
            transition->AddTrack({target, track.kind, track.isRelative, track.keys, {}});
    }
    for (const auto& [label, time] : design.labels) transition->AddLabel(label, time);
    // With zero times the transition doesn't start by itself and waits for a play or a call.
    if (design.autoTimes) transition->PlayWhenShown(design.autoTimes, design.autoDelay);
    component->AddTransition(transition);
    component->memberTransitions_.push_back(transition);
}

} // namespace platform::ui
