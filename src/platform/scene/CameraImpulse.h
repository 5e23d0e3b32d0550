// Shakes the camera of the CameraBrain on the same object. Impulses add up and run in unscaled time.
#pragma once

#include "platform/scene/NoiseProfile.h"
#include "platform/scene/SceneObject.h"

namespace platform {

class CameraImpulse final : public Behaviour {
public:
    // Applies to the next impulse.
    struct Settings {
        float FrequencyGain = 10; // oscillations per second
        float SustainTime = 0.1f; // seconds at full strength
        float DecayTime = 0.2f;
        BASE_RECORD(Settings, FrequencyGain, SustainTime, DecayTime)
    } settings;

    // `strength` is the largest offset, in world units.
    void Generate(float strength);
    // In camera space.
    Vector3 Offset() const;

private:
    struct Impulse {
        Settings shape;
        float strength;
        double start;
    };
    std::vector<Impulse> impulses_;
};

} // namespace platform
