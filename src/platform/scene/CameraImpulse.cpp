/*
 * Keeps the running impulses, each with its own copy of the settings and its start time, and sums
 * their noise when asked for the offset. `Generate` also drops finished impulses, because `Offset`
 * is const and just skips them.
 */
#include "platform/scene/CameraImpulse.h"

#include "platform/time/Time.h"

namespace platform {

void CameraImpulse::Generate(float strength) {
    const double now = Time::UnscaledNow();
    std::erase_if(impulses_,
                  [now](const Impulse& one) { return now > one.start + one.shape.SustainTime + one.shape.DecayTime; });
    impulses_.push_back({settings, strength, now});
}

Vector3 CameraImpulse::Offset() const {
    // Without a z part, the shake never moves the camera along its view.
    static const NoiseProfile noise{.Position = {1, 1, 0}, .Rotation = {}};
    Vector3 offset;
    for (const Impulse& one : impulses_) {
        const auto time = static_cast<float>(Time::UnscaledNow() - one.start);
        const float level = ShakeEnvelope(time, one.shape.SustainTime, one.shape.DecayTime);
        if (level > 0) offset += noise.PositionAt(time * one.shape.FrequencyGain) * (one.strength * level);
    }
    return offset;
}

} // namespace platform
