// Generates a layout for items without a hand-made one: titles at the top, scrolling lists, buttons at the bottom,
// cells with their icon, all in the theme's style. It uses the kinds, names and pages in the package's description.
#pragma once

#include "platform/ui/Package.h"
#include "platform/ui/layout/Design.h"

namespace platform::ui {

class LayoutMaker {
public:
    static ItemDesign Make(const PackageItem& item);
};

} // namespace platform::ui
