// The way into a region's endless mode.
#pragma once

#include <cstdint>

namespace client {

struct InfiniteModeWndHelper {
    // Opens the interrupted run if there is one, else the choice of relics if some wait, else the main window.
    static void ShowView(int32_t regionID, bool showPopTransition);
};

} // namespace client
