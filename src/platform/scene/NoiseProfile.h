// A smooth deterministic noise signal, for shakes.
#pragma once

#include "platform/math/Quaternion.h"
#include "platform/math/VectorFields.h"

namespace platform {

struct NoiseProfile {
    Vector3 Position;    // the largest offset along each axis
    Vector3 Rotation;    // the largest angle about each axis, in degrees
    float Frequency = 1; // oscillations per unit of time
    BASE_RECORD(NoiseProfile, Position, Rotation, Frequency)

    Vector3 PositionAt(float time) const;
    Quaternion RotationAt(float time) const;
};

// The strength of a shake after `time` seconds: 1 while it is sustained, then falling to 0.01 over the decay, then 0.
float ShakeEnvelope(float time, float sustain, float decay);

} // namespace platform
