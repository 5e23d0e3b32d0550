// Scrolling parameters. Developers can tune them on the device; changes last until the process ends.
#pragma once

#include "platform/ui/ScrollPane.h"

#include <cstdint>

namespace client {

class UIFeelConfig {
public:
    // Sets the default values. Called before any list is shown.
    static void Load();

    // The share of the next page that must be visible to turn to it after a quick and after a slow drag, and the
    // longest quick drag in seconds.
    static float& PagingSensitive() { return Feel().pageTurnAfterQuickDrag; }
    static float& PageSlowMoveTolerance() { return Feel().pageTurnAfterSlowDrag; }
    static float& PageQuickDragThreshold() { return Feel().quickDrag; }
    static float& PagingDuration() { return Feel().pageSeconds; }
    // The distance before a touch becomes a drag, for scroll panes that use this setting.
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
