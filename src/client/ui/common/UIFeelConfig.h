// How scrolling feels under the finger. Developers tune it on the device; the values last until the program ends.
#pragma once

#include "platform/ui/ScrollPane.h"

#include <cstdint>

namespace client {

class UIFeelConfig {
public:
    // The values that players have. Called before any list is shown.
    static void Load();

    // What share of the next page must show after a quick and after a slow drag, and what counts as quick, in seconds.
    static float& PagingSensitive() { return Feel().pageTurnAfterQuickDrag; }
    static float& PageSlowMoveTolerance() { return Feel().pageTurnAfterSlowDrag; }
    static float& PageQuickDragThreshold() { return Feel().quickDrag; }
    static float& PagingDuration() { return Feel().pageSeconds; }
    // How far a finger goes before it drags, where a scroll pane was told to use this.
    static float& VCustomScrollSensitive() { return Feel().forcedDragStartY; }
    static float& HCustomScrollSensitive() { return Feel().forcedDragStartX; }
    static float& ScrollDampingRate() { return Feel().damping; }

    // 2 quartic, 3 quintic, 4 exponential, 5 circular, otherwise cubic.
    static inline int32_t EaseType = 3;
    static float EaseFunc(float time, float duration);

private:
    static platform::ui::ScrollFeel& Feel() { return platform::ui::ScrollFeel::Get(); }
};

} // namespace client
