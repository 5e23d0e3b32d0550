#include "client/support/Elements.h"

#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewTable.h"
#include "platform/input/Devices.h"
#include "platform/screen/Screen.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Root.h"
#include "platform/ui/ScrollPane.h"
#include "platform/ui/TextField.h"

#include <algorithm>
#include <deque>
#include <ranges>

namespace client::Elements {

namespace {

// Nearer matches come first.
std::vector<ui::Element*> MatchesBelow(ui::Element& top, std::string_view name) {
    const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    if (!name.empty() && std::ranges::all_of(name, isDigit)) {
        const std::vector<ui::Element*> children = ShownChildren(top);
        const size_t index = std::stoul(std::string(name));
        return index < children.size() ? std::vector{children[index]} : std::vector<ui::Element*>();
    }
    std::vector<ui::Element*> matches;
    for (std::deque<ui::Element*> open{&top}; !open.empty(); open.pop_front())
        for (ui::Element* child : ShownChildren(*open.front())) {
            if (child->Name() == name) matches.push_back(child);
            open.push_back(child);
        }
    return matches;
}

std::pair<std::string_view, std::string_view> SplitPath(std::string_view path) {
    const size_t slash = path.find('/');
    return {path.substr(0, slash), slash == path.npos ? "" : path.substr(slash + 1)};
}

ui::Element* FindBelow(ui::Element& top, std::string_view path) {
    if (path.empty()) return &top;
    const auto [name, rest] = SplitPath(path);
    for (ui::Element* match : MatchesBelow(top, name))
        if (ui::Element* found = FindBelow(*match, rest)) return found;
    return nullptr;
}

void CollectShown(ui::Element& element, std::vector<ui::Element*>& all) {
    all.push_back(&element);
    for (ui::Element* child : ShownChildren(element)) CollectShown(*child, all);
}

} // namespace

std::vector<FGUIBase*> OpenViews() {
    std::vector<FGUIBase*> views;
    for (const Ref<ui::Element>& child : ui::Root::Inst().Children())
        if (const auto window = child->As<FGUIBase::BaseWindow>(); window && window->BaseView())
            views.insert(views.begin(), window->BaseView().Get());
    return views;
}

std::vector<ui::Element*> ShownChildren(ui::Element& element) {
    std::vector<ui::Element*> children;
    if (const auto loader = element.As<ui::Loader>(); loader && loader->Component())
        children.push_back(loader->Component().Get());
    if (const ui::Component* component = element.AsComponent())
        for (const Ref<ui::Element>& child : component->Children()) children.push_back(child.Get());
    std::erase_if(children, [](const ui::Element* child) { return !child->IsVisibleInParent(); });
    return children;
}

std::vector<ui::Element*> ShownIn(ui::Element& top) {
    std::vector<ui::Element*> all;
    if (top.IsVisibleInParent()) CollectShown(top, all);
    return all;
}

ui::Element* Find(std::string_view path) {
    const auto [first, rest] = SplitPath(path);
    if (const auto view = UIManager::Instance().GetUI<FGUIBase>(UIID::GetIDByName(first)); view && view->ContentPanel())
        return view->ContentPanel()->IsShown() ? FindBelow(*view->ContentPanel(), rest) : nullptr;
    const std::vector<ui::Element*> windows = ShownChildren(ui::Root::Inst());
    for (auto window = windows.rbegin(); window != windows.rend(); ++window)
        if (ui::Element* found = FindBelow(**window, path)) return found;
    return nullptr;
}

std::string TextOf(ui::Element& element) {
    const auto field = element.As<ui::TextField>();
    return field ? field->ParsedText() : element.Text();
}

Rect BoundsOf(const ui::Element& element, const Rect& local) {
    Vector2 least = element.LocalToRoot(local.Corner());
    Vector2 most = least;
    for (const Vector2 corner :
         {Vector2{local.Right(), local.y}, {local.x, local.Bottom()}, {local.Right(), local.Bottom()}}) {
        const Vector2 point = element.LocalToRoot(corner);
        least = {std::min(least.x, point.x), std::min(least.y, point.y)};
        most = {std::max(most.x, point.x), std::max(most.y, point.y)};
    }
    return Rect::Of(least, most - least);
}

Rect BoundsOf(const ui::Element& element) {
    return BoundsOf(element, Rect::Of({}, element.Size()));
}

bool IsControl(ui::Element& element) {
    if (!element.IsTouchable()) return false;
    using enum ui::ElementKind;
    for (const ui::ElementKind kind : {Button, Slider, ComboBox, TextInput})
        if (element.Kind() == kind) return true;
    if (element.Parent() && element.Parent()->HasListener(ui::EventType::ClickItem)) return true;
    return element.HasListener(ui::EventType::Click) || element.HasListener(ui::EventType::TouchBegin) ||
           element.IsDraggable();
}

std::optional<Vector2> ReachablePoint(ui::Element& element) {
    ui::Root& root = ui::Root::Inst();
    const Rect bounds = BoundsOf(element).Common(Rect::Of({}, root.Size()));
    if (bounds.IsEmpty()) return std::nullopt;
    std::optional<Vector2> onInnerControl;
    for (const float y : {0.5f, 0.25f, 0.75f, 0.04f, 0.96f})
        for (const float x : {0.5f, 0.25f, 0.75f, 0.04f, 0.96f}) {
            const Vector2 point = bounds.Corner() + bounds.Size() * Vector2{x, y};
            ui::Element* hit = root.HitTest(point);
            if (!hit || !hit->IsInside(&element)) continue;
            while (hit && hit != &element && !IsControl(*hit)) hit = hit->Parent().Get();
            if (!hit || hit == &element) return point;
            if (!onInnerControl) onInnerControl = point;
        }
    return onInnerControl;
}

void ScrollIntoView(ui::Element& element) {
    for (ui::Element* child = &element; child->Parent(); child = child->Parent().Get())
        if (const auto pane = child->Parent()->ScrollPane()) pane->ScrollToView(child);
}

void Touch(TouchPhase phase, Vector2 point) {
    Devices::Touch(0, phase, Screen::Flip(point * ui::Root::Inst().UnitsToPixels()));
}

} // namespace client::Elements
