// Finds things inside components, also in what loaders show, and other questions to elements of the UI.
#pragma once

#include "client/Names.h"
#include "platform/ui/Component.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform::ui {
class Transition;
}

namespace client::UiComponentExtension {

// The direct child of that name, if it is on the screen; else the last one in the tree below that is visible. For a
// component that a loader holds, the name is that of its item in the package, or a part of its class's name.
Maybe<ui::Element> GetChildRecursion(const ui::Component& component, std::string_view widgetName,
                                     std::string_view package);
// The last component, or what a loader shows, that was made from the address; direct children go first.
Maybe<ui::Element> GetChildRecursionByURL(const ui::Component& component, std::string_view url, bool includeInVisible);
// All of them, from the first on.
std::vector<Ref<ui::Component>> GetChildrenRecursionByURL(const ui::Component& component, std::string_view url);

// Direct children whose names begin so, whatever the letters' case.
Maybe<ui::Element> GetChildByName(const ui::Component& component, std::string_view name);
std::vector<Ref<ui::Element>> GetChildrenByName(const ui::Component& component, std::string_view name);
template <class T>
std::vector<Ref<T>> GetChildren(const ui::Component& component) {
    std::vector<Ref<T>> found;
    for (const auto& child : component.Children())
        if (auto* typed = dynamic_cast<T*>(child.Get())) found.emplace_back(typed);
    return found;
}

// The price of a commodity on a component with "CtrlCostType", "LoaderToken", "TxtNum", "TxtMoney" and, where whether
// it is enough matters, "CtrlIsEnough".
void RefreshCostType(const ui::Component& component, int32_t commodityID, int32_t costIdx);

// What its transitions moved and faded is again as it was before.
void RecoverStateFromRestoreTargetState(const ui::Component& component);
// "Package/Item", or the class of what no package made.
std::string PkgAndComName(const ui::Element* object);

} // namespace client::UiComponentExtension

namespace client::UiObjectExtension {

// On the screen, and nothing hides it.
bool IsEngineObjectActive(const ui::Element* object);
// In the root's units, like Element::LocalToRoot for any other point.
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
