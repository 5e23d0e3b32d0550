// Lays out items that nobody has laid out by hand: titles on top, lists that scroll, buttons at the bottom, cells with
// their icon, everything in the theme's looks. It goes by what the package's description tells: kinds, names, pages.
#pragma once

#include "platform/ui/Package.h"
#include "platform/ui/layout/Design.h"

namespace platform::ui {

class LayoutMaker {
public:
    static ItemDesign Make(const PackageItem& item);
};

} // namespace platform::ui
