// An RGBA colour with 8 bits per channel.
#pragma once

#include <algorithm>
#include <cstdint>

namespace platform {

struct Color {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;

    // Color::Hex(0xFFCC00)
    static constexpr Color Hex(uint32_t rgb, float opacity = 1) {
        // The casts keep the low 8 bits: 0xFFCC00 gives 0xFF, 0xCC and 0x00. Bits above the lowest
        // 24 are ignored.
        return Color{static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8), static_cast<uint8_t>(rgb)}
            .WithOpacity(opacity);
    }
    static constexpr Color White() { return {}; }
    static constexpr Color Black() { return {0, 0, 0, 255}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }

    // Scales the present alpha instead of replacing it: 128 at 0.5 gives 64.
    constexpr Color WithOpacity(float opacity) const { return {r, g, b, ToByte(static_cast<float>(a) * opacity)}; }
    constexpr Color operator*(Color c) const { return {Times(r, c.r), Times(g, c.g), Times(b, c.b), Times(a, c.a)}; }
    // Multiplies the brightness; 1 keeps it.
    constexpr Color Lit(float by) const { return {ToByte(r * by), ToByte(g * by), ToByte(b * by), a}; }
    constexpr Color Grey() const {
        // The weights add up to 256, so the shift divides by their sum and white stays 255.
        const auto light = static_cast<uint8_t>((r * 77 + g * 151 + b * 28) >> 8);
        return {light, light, light, a};
    }
    static constexpr Color Lerp(Color from, Color to, float t) {
        // The difference is an int and may be negative: from 200 to 100 at 0.25 gives 175.
        const auto mix = [t](uint8_t one, uint8_t other) { return ToByte(one + (other - one) * t); };
        return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
    }
    constexpr bool operator==(const Color&) const = default;

private:
    // Rounds to the nearest value and clamps, so that overbright colours stay at 255 instead of
    // wrapping around.
    static constexpr uint8_t ToByte(float value) {
        return static_cast<uint8_t>(std::clamp(value + 0.5f, 0.0f, 255.0f));
    }
    // Adding 127 rounds to the nearest value. 255 acts as 1: 128 times 255 gives 128.
    static constexpr uint8_t Times(int one, int other) { return static_cast<uint8_t>((one * other + 127) / 255); }
};

} // namespace platform
