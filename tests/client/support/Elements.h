// Finds what is on the screen and where a finger can reach it. Places are in the units of the UI's root.
#pragma once

#include "client/Names.h"
#include "platform/input/Input.h"
#include "platform/ui/Component.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class FGUIBase;

namespace Elements {

// The views whose windows are on the screen, the frontmost first.
std::vector<FGUIBase*> OpenViews();
// The visible children, or a loader's content.
std::vector<ui::Element*> ShownChildren(ui::Element& element);
// The element and all that is visible in it, in the order of drawing.
std::vector<ui::Element*> ShownIn(ui::Element& top);
// TestGame.h describes paths. Null if nothing like it is shown.
ui::Element* Find(std::string_view path);
// Variables are filled in; a component gives its title.
std::string TextOf(ui::Element& element);

Rect BoundsOf(const ui::Element& element, const Rect& local);
Rect BoundsOf(const ui::Element& element);
// Whether it reacts to a finger: it has a listener for touches, or is a button, a slider, an input or a list's row.
bool IsControl(ui::Element& element);
// A point at which a touch reaches the element or something in it.
std::optional<Vector2> ReachablePoint(ui::Element& element);
void ScrollIntoView(ui::Element& element);
// Reports a touch as the device does. The client sees it in its next frame.
void Touch(TouchPhase phase, Vector2 point);

} // namespace Elements

} // namespace client
