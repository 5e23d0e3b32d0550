#include "platform/scene/NoiseProfile.h"

#include <cmath>
#include <numbers>

namespace platform {

namespace {

// Returns a value from -1 to 1. The frequencies of the two waves don't have a common period, and each channel has its
// own speed and phase.
float NoiseChannel(float swings, int channel) {
    const auto index = static_cast<float>(channel);
    const float angle = 2 * std::numbers::pi_v<float> * swings * (1 - 0.07f * index);
    return 0.7f * std::sin(angle + 0.9f + 2.1f * index) + 0.3f * std::sin(0.437f * angle + 4.3f * index);
}

Vector3 NoiseVector(float swings, int firstChannel) {
    return {NoiseChannel(swings, firstChannel), NoiseChannel(swings, firstChannel + 1),
            NoiseChannel(swings, firstChannel + 2)};
}

} // namespace

Vector3 NoiseProfile::PositionAt(float time) const {
    return NoiseVector(time * Frequency, 0) * Position;
}

Quaternion NoiseProfile::RotationAt(float time) const {
    return Quaternion::Euler(NoiseVector(time * Frequency, 3) * Rotation);
}

float ShakeEnvelope(float time, float sustain, float decay) {
    if (time < 0) return 0;
    if (time < sustain) return 1;
    if (time - sustain >= decay || decay < 0.0001f) return 0;
    return std::exp((time - sustain) * -4.60517f / decay);
}

} // namespace platform
