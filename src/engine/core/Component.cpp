/*
 * Toggles a component. The flag is stored before OnEnable or OnDisable runs, so the hook already
 * sees the new state.
 */
#include "engine/core/Component.h"

#include "engine/core/Actor.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    if (enabled)
        OnEnable();
    else
        OnDisable();
}

bool Component::IsRunning() const {
    return enabled_ && actor->Active() && !destroyed;
}

} // namespace engine
