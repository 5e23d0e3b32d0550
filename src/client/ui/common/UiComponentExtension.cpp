/*
 * The searches walk a component's children depth first and step from a loader into the component
 * it has loaded, which isn't among the loader's children. The single-result searches by recursion
 * start at the last child, while the others keep the child order. The remaining functions answer
 * small questions about elements, groups and transitions or start a movement.
 */
#include "client/ui/common/UiComponentExtension.h"

#include "client/ui/common/UiToolkitExtension.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Package.h"
#include "platform/ui/Shapes.h"
#include "platform/ui/Transition.h"

#include <cmath>

namespace client {

namespace {

bool IsVisible(const ui::Element* element) {
    return element && element->IsVisible();
}

// Null both for an element that isn't a loader and for a loader without a component.
ui::Component* ContentOf(ui::Element& element) {
    const auto* loader = dynamic_cast<ui::Loader*>(&element);
    return loader ? loader->Component().Get() : nullptr;
}

// Returns counted references in reverse child order.
std::vector<Ref<ui::Element>> TopDown(const ui::Component& component) {
    return {component.Children().rbegin(), component.Children().rend()};
}

} // namespace

Maybe<ui::Element> UiComponentExtension::GetChildRecursion(const ui::Component& component, std::string_view widgetName,
                                                           std::string_view package) {
    const Maybe<ui::Element> direct = component.GetChild(widgetName);
    // A direct child that is hidden or off the screen doesn't end the search; a visible match
    // deeper down can still be found.
    if (UiObjectExtension::IsEngineObjectActive(direct)) return direct;
    // Null if the package has no item of that name. Loader content can then match only by its
    // class name.
    const ui::PackageItem* wanted = ui::Package::FindByUrl(ui::Package::ItemUrl(package, widgetName));
    for (const auto& child : TopDown(component)) {
        ui::Component* inner = child->AsComponent();
        if (ui::Component* content = ContentOf(*child)) {
            if (wanted && content->Item() == wanted && content->IsVisible()) return content;
            if (content->ClassName().find(widgetName) != std::string_view::npos) return content;
            // From here the search goes on in the loaded component instead of the loader.
            inner = content;
        }
        if (!inner) continue;
        // Each child is searched to its full depth before the next one, so a deep match in a later
        // child wins over a shallow one in an earlier child.
        if (const Maybe<ui::Element> found = GetChildRecursion(*inner, widgetName, package); IsVisible(found))
            return found;
    }
    return nullptr;
}

Maybe<ui::Element> UiComponentExtension::GetChildRecursionByURL(const ui::Component& component, std::string_view url,
                                                                bool includeInVisible) {
    // An empty address could otherwise match elements whose own address is empty.
    if (url.empty()) return nullptr;
    const auto counts = [&](const ui::Element* element) {
        return element && (includeInVisible || element->IsVisible());
    };
    // A separate pass gives direct children precedence: if the first child has the address and the
    // last child only contains a match, the first child is returned.
    for (const auto& child : TopDown(component))
        if (child->ResourceUrl() == url && counts(child)) return child.Get();
    for (const auto& child : TopDown(component)) {
        ui::Component* content = ContentOf(*child);
        if (content && content->ResourceUrl() == url && counts(content)) return content;
        const ui::Component* inner = content ? content : child->AsComponent();
        if (!inner) continue;
        if (const Maybe<ui::Element> found = GetChildRecursionByURL(*inner, url, includeInVisible); counts(found))
            return found;
    }
    return nullptr;
}

// A match comes before the matches inside it, since the search also continues within matching
// components. Hidden components are included, but an element that is no component, such as an
// image, isn't, even if its address matches. For a loader the address of its content counts, not
// its own.
std::vector<Ref<ui::Component>> UiComponentExtension::GetChildrenRecursionByURL(const ui::Component& component,
                                                                                std::string_view url) {
    std::vector<Ref<ui::Component>> found;
    if (url.empty()) return found;
    for (const auto& child : component.Children()) {
        ui::Component* content = ContentOf(*child);
        ui::Component* inner = content ? content : child->AsComponent();
        if (!inner) continue;
        if (inner->ResourceUrl() == url) found.emplace_back(inner);
        std::ranges::copy(GetChildrenRecursionByURL(*inner, url), std::back_inserter(found));
    }
    return found;
}

// Goes in child order, so the first match wins, unlike in the recursive searches.
Maybe<ui::Element> UiComponentExtension::GetChildByName(const ui::Component& component, std::string_view name) {
    for (const auto& child : component.Children())
        if (child->IsNameStartWith(name)) return child.Get();
    return nullptr;
}

std::vector<Ref<ui::Element>> UiComponentExtension::GetChildrenByName(const ui::Component& component,
                                                                      std::string_view name) {
    std::vector<Ref<ui::Element>> found;
    std::ranges::copy_if(component.Children(), std::back_inserter(found),
                         [name](const Ref<ui::Element>& child) { return child->IsNameStartWith(name); });
    return found;
}

void UiComponentExtension::RecoverStateFromRestoreTargetState(const ui::Component& component) {
    for (const auto& transition : component.Transitions()) transition->RecoverStateFromRestoreTargetState();
}

std::string UiComponentExtension::PkgAndComName(const ui::Element* object) {
    if (!object) return "null";
    const ui::PackageItem* item = object->Item();
    return item ? item->Owner->Name() + "/" + item->Name : TypeName(typeid(*object));
}

bool UiObjectExtension::IsEngineObjectActive(const ui::Element* object) {
    // The order matters: null and disposed elements are ruled out before the element is asked
    // about its state.
    return object && !object->IsDisposed() && object->IsOnScreen() && object->IsShown();
}

Tween& UiObjectExtension::Fly(ui::Element& element, Vector2 from, Vector2 to, float seconds) {
    // An earlier tween would otherwise keep writing the position in competition with the new one.
    Tween::KillAllOf(&element);
    // Puts the element at its start at once, without waiting for the tween's first step.
    element.SetPosition(from);
    const auto move = [&element](Vector2 place) { element.SetPosition(place); };
    // The lambda holds a plain reference to the element, so the tween must not outlive it; BindTo
    // ties the two together.
    return Tween::Value(from, to, seconds, move).SetUnscaled().BindTo(&element);
}

void UiGroupExtension::SetAtCenter(ui::Group& group, const ui::Element& parent) {
    // The size is read on the next line, so pending changes to the bounds have to be applied
    // first.
    group.EnsureBounds();
    // In a parent of 800 by 600, a group of 200 by 100 goes to (300, 250). A group larger than its
    // parent gets negative coordinates. The result is relative to the parent's own origin.
    group.SetTopLeft((parent.Size() - group.Size()) / 2);
}

float UiTransitionExtension::GetInterval(const ui::Transition& transition, std::string_view label1,
                                         std::string_view label2) {
    // The labels can be given in either order: 0.5 and 1.2 seconds give 0.7 both ways.
    return std::abs(transition.LabelTime(label1) - transition.LabelTime(label2));
}

} // namespace client
