// How long effects of particles are seen.
#pragma once

#include <span>

namespace platform {
class Particles;
class SceneObject;
} // namespace platform

namespace framework {

// Of a value that lies between some numbers, as a source's settings have it; -1 for none.
float GetMaxValue(std::span<const float> range);
float GetMinValue(std::span<const float> range);

// The seconds until the last particle is gone: 0 for a source that throws none, -1 for an endless one unless loops are
// allowed (then of one round).
float GetDuration(const platform::Particles& particles, bool allowLoop);
// The longest of the object's sources; -1 when it has none.
float GetParticleDuration(const platform::SceneObject& object, bool includeChildren, bool includeInactive,
                          bool allowLoop);

} // namespace framework
