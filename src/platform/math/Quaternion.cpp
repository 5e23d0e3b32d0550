/*
 * Builds unit quaternions from axes, angles and directions, converts them back to angles, and
 * moves between two of them. Euler chains three About rotations, and ToEuler undoes that same
 * order, so the two must change together. RotateTowards measures with Angle and then steps with
 * Slerp.
 */
#include "platform/math/Quaternion.h"

#include <algorithm>
#include <numbers>

namespace platform {

namespace {

constexpr float Radians = std::numbers::pi_v<float> / 180;

float ToDegrees(float radians) {
    const float degrees = radians / Radians;
    // The inverse functions return negative angles too: -30 becomes 330.
    return degrees < 0 ? degrees + 360 : degrees;
}

} // namespace

Quaternion Quaternion::About(Vector3 axis, float degrees) {
    const Vector3 unit = axis.Normalized();
    const float sine = std::sin(degrees * Radians / 2);
    return {unit.x * sine, unit.y * sine, unit.z * sine, std::cos(degrees * Radians / 2)};
}

Quaternion Quaternion::Euler(Vector3 degrees) {
    return About(Vector3::Up(), degrees.y) * About(Vector3::Right(), degrees.x) * About(Vector3::Forward(), degrees.z);
}

Vector3 Quaternion::ToEuler() const {
    // The sine of the x angle. Rounding can push it just past 1, where asin would return NaN. For
    // 30 degrees about x it is 2 * 0.966 * 0.259 = 0.5.
    const float sine = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    if (std::abs(sine) > 0.99999f) // looking straight up or down: the whole rotation is attributed to y
        return {ToDegrees(std::asin(sine)), ToDegrees(std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z))), 0};
    return {ToDegrees(std::asin(sine)), ToDegrees(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
            ToDegrees(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

Quaternion Quaternion::Look(Vector3 forward, Vector3 up) {
    const Vector3 z = forward.Normalized();
    if (z == Vector3()) return {};
    Vector3 x = Vector3::Cross(up, z).Normalized();
    // A forward parallel to up leaves no sideways direction. Looking straight up or down, this
    // substitute makes x the right axis (1, 0, 0), so there is no roll.
    if (x == Vector3()) x = Vector3::Cross(z.y > 0 ? -Vector3::Forward() : Vector3::Forward(), z).Normalized();
    const Vector3 y = Vector3::Cross(z, x);
    // Converts the rotation matrix. Starting from the largest component keeps it precise.
    const float trace = x.x + y.y + z.z;
    // The trace is 4 * w * w - 1, so s is 4 * w here, and in the branches below four times the
    // component that gets s / 4. Looking backwards gives the trace -1 and ends with y = 1.
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    }
    if (x.x > y.y && x.x > z.z) {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    }
    if (y.y > z.z) {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    }
    const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
    return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}

Quaternion Quaternion::Normalized() const {
    const float length = std::sqrt(Dot(*this, *this));
    return length > 1e-6f ? Quaternion{x / length, y / length, z / length, w / length} : Quaternion();
}

Quaternion Quaternion::Slerp(Quaternion from, Quaternion to, float t) {
    float cosine = Dot(from, to);
    // A quaternion and its negative are the same rotation.
    if (cosine < 0) { // take the shorter arc
        to = {-to.x, -to.y, -to.z, -to.w};
        cosine = -cosine;
    }
    float a = 1 - t;
    float b = t;
    // For rotations less than about 3.6 degrees apart the sine of the angle nears zero and can't
    // be divided by. The linear weights are close enough there, and Normalized restores the
    // length.
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine);
        a = std::sin(angle * (1 - t)) / std::sin(angle);
        b = std::sin(angle * t) / std::sin(angle);
    }
    return Quaternion{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b}
        .Normalized();
}

float Quaternion::Angle(Quaternion a, Quaternion b) {
    // The absolute value treats q and -q as equal, and the limit keeps acos from returning NaN.
    // Differences below about 0.16 degrees count as 0.
    const float cosine = std::min(std::abs(Dot(a, b)), 1.0f);
    return cosine > 0.999999f ? 0 : std::acos(cosine) * 2 / Radians;
}

Quaternion Quaternion::RotateTowards(Quaternion from, Quaternion to, float mostDegrees) {
    const float angle = Angle(from, to);
    // Returning the target itself ends the movement exactly and avoids dividing by an angle of 0.
    // With 90 degrees to go and at most 30, t is 1/3.
    return angle <= mostDegrees ? to : Slerp(from, to, mostDegrees / angle);
}

} // namespace platform
