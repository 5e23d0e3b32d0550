// Finds layout faults of a window on the screen. The tour runs this at every stop.
#pragma once

#include "client/Names.h"

#include <string>
#include <vector>

namespace platform::ui {
class Component;
}

namespace client {

struct LayoutFault {
    // cut-off, overlap, variable, generated-caption, generated-layout, chinese, off-screen, covered, deaf, small, wide,
    // currency or empty
    std::string kind;
    std::string element; // its path below the window's component; "Package/Item" for generated-layout
    std::string detail;
};

std::vector<LayoutFault> FindLayoutFaults(ui::Component& pane, bool isEnglish);

} // namespace client
