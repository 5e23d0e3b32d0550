// The visible duration of particle effects.
#pragma once

#include <span>

namespace platform {
class Particles;
class SceneObject;
} // namespace platform

namespace framework {

// The bounds of a particle setting given as a range; -1 for an empty range.
float GetMaxValue(std::span<const float> range);
float GetMinValue(std::span<const float> range);

// Seconds until the last particle dies: 0 if the source emits none, -1 for a looping source unless loops are allowed
// (then one cycle).
float GetDuration(const platform::Particles& particles, bool allowLoop);
// The longest of the object's sources; -1 when it has none.
float GetParticleDuration(const platform::SceneObject& object, bool includeChildren, bool includeInactive,
                          bool allowLoop);

} // namespace framework
