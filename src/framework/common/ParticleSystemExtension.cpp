/*
 * Estimates how long particle effects last from the upper bounds of their settings.
 * GetParticleDuration applies GetDuration to one source or to a whole hierarchy and keeps the
 * longest result.
 */
#include "framework/common/ParticleSystemExtension.h"

#include "platform/scene/Particles.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

namespace framework {

namespace {

constexpr float None = -1;

} // namespace

float GetMaxValue(std::span<const float> range) {
    return range.empty() ? None : std::ranges::max(range);
}
float GetMinValue(std::span<const float> range) {
    return range.empty() ? None : std::ranges::min(range);
}

float GetDuration(const platform::Particles& particles, bool allowLoop) {
    const platform::Particles::Settings& settings = particles.settings;
    if (!settings.IsEmitting) return 0;
    if (settings.IsLooping && !allowLoop) return None;
    const float lifetime = GetMaxValue(settings.Lifetime);
    // An empty rate range gives -1 and also counts as one burst. With delay up to 1, lifetime up
    // to 3 and duration 5, a burst takes 1 + 3 = 4 seconds and a steady source 1 + max(5, 3) = 6.
    const bool isOneBurst = GetMinValue(settings.Rate) <= 0;
    return GetMaxValue(settings.Delay) + (isOneBurst ? lifetime : std::max(settings.Duration, lifetime));
}

float GetParticleDuration(const platform::SceneObject& object, bool includeChildren, bool includeInactive,
                          bool allowLoop) {
    if (!includeChildren) {
        const auto own = object.Get<platform::Particles>();
        return own ? GetDuration(*own, allowLoop) : None;
    }
    // Starts below any real duration, so a disallowed loop counts only if no other source gives a
    // longer time.
    float longest = None;
    for (const platform::Particles* one : object.GetAll<platform::Particles>(includeInactive))
        longest = std::max(longest, GetDuration(*one, allowLoop));
    return longest;
}

} // namespace framework
