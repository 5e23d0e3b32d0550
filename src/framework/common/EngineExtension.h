// Small conversions of vectors, colours and names.
#pragma once

#include "platform/math/Color.h"
#include "platform/math/Vector3.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace platform {
struct Ray;
struct RayHit;
} // namespace platform

namespace framework {

// Limits the length and keeps the direction.
template <class Vector>
Vector Restrict(Vector vector, float length) {
    const float magnitude = vector.Length();
    return length >= magnitude ? vector : vector * (length / magnitude);
}
inline platform::Vector3 IgnoreY(platform::Vector3 v) {
    return {v.x, 0, v.z};
}
inline platform::Vector2 XZ(platform::Vector3 v) {
    return {v.x, v.z};
}
inline platform::Vector2 XY(platform::Vector3 v) {
    return {v.x, v.y};
}
// Takes three numbers of a command line; any other count is logged and gives zero.
platform::Vector3 ToVector3(std::span<const float> array);
// 0 to 360 degrees, from the x axis towards the y axis; 0 for the zero vector.
float Angle(platform::Vector2 dir);
// Returns the nearest centre at which a box of this size is completely on the screen.
platform::Vector2 StrictInScreen(platform::Vector2 itemPos, platform::Vector2 itemSize);

// Returns the nearest hit that the filter accepts, or nullopt.
std::optional<platform::RayHit> RaycastNearest(const platform::Ray& ray, float maxDistance, uint32_t layerMask,
                                               const std::function<bool(const platform::RayHit&)>& filter = nullptr);

inline platform::Color HexToColorRGB(uint32_t hex) {
    return platform::Color::Hex(hex);
}
inline platform::Color ToColor(int32_t i) {
    return HexToColorRGB(static_cast<uint32_t>(i));
}
// Replaces the alpha.
inline platform::Color SetAlpha(platform::Color color, float alpha) {
    return platform::Color{color.r, color.g, color.b}.WithOpacity(alpha);
}
inline platform::Color HexToColorRGBA(uint32_t hex) {
    return {static_cast<uint8_t>(hex >> 24), static_cast<uint8_t>(hex >> 16), static_cast<uint8_t>(hex >> 8),
            static_cast<uint8_t>(hex)};
}
inline uint32_t ColorToHexRGB(platform::Color c) {
    return uint32_t{c.r} << 16 | uint32_t{c.g} << 8 | c.b;
}
inline uint32_t ColorToHexRGBA(platform::Color c) {
    return ColorToHexRGB(c) << 8 | c.a;
}

// "a/b.txt" and "json" give "a/b.json".
std::string SetExtensionName(std::string_view path, std::string_view extension);

} // namespace framework
