/*
 * Computes easing curves from a single "In" formula per family. Eased splits the enum value into
 * family and variant, then mirrors or halves the In curve to get the other two. Progress at or
 * beyond either end is settled before a formula is used.
 */
#include "platform/tween/Ease.h"

#include <cmath>
#include <numbers>

namespace platform {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

// The "In" curve of each family; "Out" and "InOut" are derived from it.
enum class Family { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce };

float Bounced(float t) { // the "Out" curve
    // Four parabolas that meet at height 1. For t = 0.5 the scaled value 1.375 falls into the
    // second hop: (1.375 - 1.5)² + 0.75 = 0.765625.
    constexpr struct {
        float end;
        float middle;
        float height;
    } hops[] = {{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {2.75f, 2.625f, 0.984375f}};
    t *= 2.75f;
    for (const auto& hop : hops)
        if (t < hop.end) return (t - hop.middle) * (t - hop.middle) + hop.height;
    return 1;
}

float In(Family family, float t) {
    switch (family) {
    case Family::Sine: return 1 - std::cos(t * Pi / 2);
    case Family::Quad: return t * t;
    case Family::Cubic: return t * t * t;
    case Family::Quart: return t * t * t * t;
    case Family::Quint: return t * t * t * t * t;
    // The subtracted term is 2^-10 at t = 0, which makes the curve start at exactly 0, and it
    // vanishes at t = 1.
    case Family::Expo: return std::pow(2.0f, 10 * (t - 1)) - 0.0009765625f * (1 - t);
    case Family::Circ: return 1 - std::sqrt(1 - t * t);
    case Family::Elastic: return -std::pow(2.0f, 10 * (t - 1)) * std::sin((t - 1 - 0.075f) * 2 * Pi / 0.3f);
    case Family::Back: return t * t * (2.70158f * t - 1.70158f);
    case Family::Bounce: return 1 - Bounced(1 - t);
    }
    return t;
}

} // namespace

float Eased(Ease ease, float time) {
    if (time <= 0) return 0;
    if (time >= 1) return 1;
    if (ease == Ease::Linear) return time;
    // The values after Linear come in threes, in the order of Family: OutCubic is 8, so index 7
    // gives family 2 (Cubic) and variant 1 (Out).
    const int index = static_cast<int>(ease) - 1;
    const auto family = static_cast<Family>(index / 3);
    switch (index % 3) {
    case 0: return In(family, time);
    case 1: return 1 - In(family, 1 - time);
    // Joins two In curves of half size at 0.5: InOutQuad gives 0.125 at 0.25 and 0.875 at 0.75.
    default: return time < 0.5f ? In(family, time * 2) / 2 : 1 - In(family, 2 - time * 2) / 2;
    }
}

} // namespace platform
