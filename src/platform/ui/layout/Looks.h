// How single elements look when nobody has said it.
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

// By the name's words: a "BtnClose" is a cross, a "BtnCancel" a quiet button.
ButtonLook LookOf(std::string_view name);
const std::vector<std::string>& ButtonPages();
// A button that no package has, complete.
std::shared_ptr<const ItemDesign> ButtonFor(std::string_view name);

// A style of the theme for a text, which shrinks to its place.
void Dress(ElementDesign& element, std::string_view style);
ElementDesign TextOf(std::string name, std::string text, std::string_view style, const Rect& place);
ElementDesign SurfaceOf(std::string name, std::string skin, const Rect& place);
// Keeps it at these edges when the item's size changes.
void KeepEdges(ElementDesign& element, Edge horizontal, Edge vertical);

} // namespace platform::ui
