// Default appearance of single elements.
#pragma once

#include "platform/ui/layout/Design.h"

#include <memory>

namespace platform::ui {

struct ButtonLook {
    std::string skin;
    std::string selectedSkin;
    std::string text;
    Vector2 size;
    bool isIcon = false;
};

// Chosen by the words in the name: "BtnClose" gets a cross, "BtnCancel" a secondary button.
ButtonLook LookOf(std::string_view name);
const std::vector<std::string>& ButtonPages();
// Returns a complete design for a button without a package item.
std::shared_ptr<const ItemDesign> ButtonFor(std::string_view name);

// Applies a text style of the theme; the text shrinks to fit its area.
void Dress(ElementDesign& element, std::string_view style);
ElementDesign TextOf(std::string name, std::string text, std::string_view style, const Rect& place);
ElementDesign SurfaceOf(std::string name, std::string skin, const Rect& place);
// Attaches the element to these edges of the item, for when the item is resized.
void KeepEdges(ElementDesign& element, Edge horizontal, Edge vertical);

} // namespace platform::ui
