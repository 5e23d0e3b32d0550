// Searches components, including the content of their loaders, and other queries about UI elements.
#pragma once

#include "client/Names.h"
#include "platform/ui/Component.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform {
class Tween;
namespace ui {
class Transition;
}
} // namespace platform

namespace client::UiComponentExtension {

// Returns the direct child of that name if it is on the screen, or else the last visible descendant of that name. A
// loader's component matches by its item's name or by a part of its class's name.
Maybe<ui::Element> GetChildRecursion(const ui::Component& component, std::string_view widgetName,
                                     std::string_view package);
// Returns the last component or loader content that was made from the address. Direct children take precedence.
Maybe<ui::Element> GetChildRecursionByURL(const ui::Component& component, std::string_view url, bool includeInVisible);
// Returns all matches, in order.
std::vector<Ref<ui::Component>> GetChildrenRecursionByURL(const ui::Component& component, std::string_view url);

// Direct children whose names have this prefix, ignoring case.
Maybe<ui::Element> GetChildByName(const ui::Component& component, std::string_view name);
std::vector<Ref<ui::Element>> GetChildrenByName(const ui::Component& component, std::string_view name);
template <class T>
std::vector<Ref<T>> GetChildren(const ui::Component& component) {
    std::vector<Ref<T>> found;
    for (const auto& child : component.Children())
        if (auto* typed = dynamic_cast<T*>(child.Get())) found.emplace_back(typed);
    return found;
}

// Restores what the component's transitions have moved and faded.
void RecoverStateFromRestoreTargetState(const ui::Component& component);
// "Package/Item", or the class's name for an element that no package made.
std::string PkgAndComName(const ui::Element* object);

} // namespace client::UiComponentExtension

namespace client::UiObjectExtension {

// Whether the element is on the screen and visible.
bool IsEngineObjectActive(const ui::Element* object);
// Moves the element between two places of its parent, in real time. It replaces the element's earlier flight.
Tween& Fly(ui::Element& element, Vector2 from, Vector2 to, float seconds);
// The element's centre in the root's coordinates.
inline Vector2 LocalToRootByCenter(const ui::Element& object) {
    return object.GetMiddlePos();
}

} // namespace client::UiObjectExtension

namespace client::UiGroupExtension {
void SetAtCenter(ui::Group& group, const ui::Element& parent);
}

namespace client::UiTransitionExtension {
// Seconds between two labels.
float GetInterval(const ui::Transition& transition, std::string_view label1, std::string_view label2);
} // namespace client::UiTransitionExtension
