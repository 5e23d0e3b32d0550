/*
 * Maps progress from 0 to 1 onto a curve. Apply settles both ends first, so the helpers only see
 * values in between; Out curves are mostly In curves turned around, as 1 - f(1 - t).
 */
#include "platform/math/Ease.h"

#include <cmath>

namespace platform {

namespace {

constexpr float Pi = 3.14159265f;
// Makes the Back curves leave the range: InBack is negative until t is about 0.63.
constexpr float Overshoot = 1.70158f;

float Power(float t, int n) {
    float result = 1;
    for (int i = 0; i < n; i++) result *= t;
    return result;
}

// Two mirrored halves that meet at 0.5. For n = 2, 0.25 gives 0.125 and 0.75 gives 0.875.
float InOut(float t, int n) {
    return t < 0.5f ? Power(t * 2, n) / 2 : 1 - Power(2 - t * 2, n) / 2;
}

// Four parabolas that touch 1 where they meet. The last three dip to 0.75, 0.9375 and 0.984375.
float Bounce(float t) {
    constexpr float k = 7.5625f;
    if (t < 1 / 2.75f) return k * t * t;
    if (t < 2 / 2.75f) return k * Power(t - 1.5f / 2.75f, 2) + 0.75f;
    if (t < 2.5f / 2.75f) return k * Power(t - 2.25f / 2.75f, 2) + 0.9375f;
    return k * Power(t - 2.625f / 2.75f, 2) + 0.984375f;
}

} // namespace

float Apply(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    switch (ease) {
    case Ease::Linear: return t;
    case Ease::InQuad: return t * t;
    case Ease::OutQuad: return 1 - Power(1 - t, 2);
    case Ease::InOutQuad: return InOut(t, 2);
    case Ease::InCubic: return Power(t, 3);
    case Ease::OutCubic: return 1 - Power(1 - t, 3);
    case Ease::InOutCubic: return InOut(t, 3);
    case Ease::OutQuint: return 1 - Power(1 - t, 5);
    case Ease::OutCirc: return std::sqrt(1 - Power(1 - t, 2));
    case Ease::InBack: return t * t * ((Overshoot + 1) * t - Overshoot);
    case Ease::OutBack: return 1 + Power(t - 1, 2) * ((Overshoot + 1) * (t - 1) + Overshoot);
    case Ease::OutElastic: return std::pow(2.0f, -10 * t) * std::sin((t - 0.075f) * 2 * Pi / 0.3f) + 1;
    case Ease::OutBounce: return Bounce(t);
    case Ease::InOutSine: return (1 - std::cos(Pi * t)) / 2;
    }
    // Reached only by a value outside the enum, which counts as linear.
    return t;
}

} // namespace platform
