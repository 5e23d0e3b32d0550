/*
 * Resets the shared scroll settings and supplies their easing curve; EaseFunc reads EaseType on
 * each call, so a change needs no reload.
 */
#include "client/ui/common/UIFeelConfig.h"

#include <cmath>

namespace client {

void UIFeelConfig::Load() {
    Feel() = {};
    Feel().ease = &EaseFunc;
    EaseType = 3;
}

float UIFeelConfig::EaseFunc(float time, float duration) {
    // Runs from -1 to 0. At half time it is -0.5, so the cubic curve gives 0.875.
    const float a = time / duration - 1;
    switch (EaseType) {
    case 2: return 1 - a * a * a * a;
    case 3: return a * a * a * a * a + 1;
    // The formula alone would end at about 0.999, short of 1.
    case 4: return time == duration ? 1 : 1 - std::exp2(-10 * time / duration);
    case 5: return std::sqrt(1 - a * a);
    default: return a * a * a + 1;
    }
}

} // namespace client
