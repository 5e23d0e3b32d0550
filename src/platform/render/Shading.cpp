/*
 * Changes a colour in a fixed order: base colour, the shader's own change, emission, glow, then
 * hit and highlight, so later steps cover earlier ones. The constructor decides once whether the
 * material changes nothing. The material is held by reference, so it must outlive the shading and
 * keep its values meanwhile.
 */
#include "platform/render/Shading.h"

namespace platform {

namespace {

Color Towards(Color color, uint32_t rgb, float share) {
    Color target = Color::Hex(rgb);
    // Taking over the alpha means that only red, green and blue are mixed.
    target.a = color.a;
    return Color::Lerp(color, target, std::clamp(share, 0.0f, 1.0f));
}

uint8_t Saturated(int value) {
    return static_cast<uint8_t>(std::min(value, 255));
}

} // namespace

Shading::Shading(const Material& material) : material_(material) {
    const MaterialValues& values = material.values;
    isNeutral_ = material.shader == Shader::Lit && values.base == Color::White() && values.emission.a == 0 &&
                 values.hit == 0 && values.glow == 0 && values.highlight == 0;
}

bool Shading::IsLit() const {
    const Shader shader = material_.shader;
    return shader != Shader::Unlit && shader != Shader::Additive && shader != Shader::AfterImage;
}

Color Shading::Change(Color color) const {
    const MaterialValues& values = material_.values;
    color = color * values.base;
    switch (material_.shader) {
    case Shader::Unlit:
    case Shader::Additive: color = color * values.tint; break;
    // Doubling makes a channel of 128 neutral, since 256 is capped at 255, while 64 gives about
    // half.
    case Shader::AlphaBlend: {
        const Color tint = values.tint;
        color =
            color * Color{Saturated(tint.r * 2), Saturated(tint.g * 2), Saturated(tint.b * 2), Saturated(tint.a * 2)};
        break;
    }
    case Shader::AlphaBlend_Phantom: color = Towards(color, 0xA8D8FF, 0.65f).WithOpacity(0.45f); break;
    case Shader::AfterImage: color = Towards(color, 0x9CC8FF, 0.75f).WithOpacity(0.3f * values.opacity); break;
    case Shader::Frozen: color = Towards(color.Grey(), 0x9FE4FF, 0.7f); break;
    case Shader::Lit:
    case Shader::CharacterBattle_DepthTest:
    case Shader::Outline: break;
    }
    // The alpha of the emission is its strength: 51 of 255 adds a fifth of its colour.
    const Color light = values.emission.Lit(static_cast<float>(values.emission.a) / 255);
    color = {Saturated(color.r + light.r), Saturated(color.g + light.g), Saturated(color.b + light.b), color.a};
    if (values.glow > 0) color = Towards(color, 0xFFE08A, values.glow * 0.85f);
    return Towards(color, 0xFFFFFF, values.hit + values.highlight * 0.6f);
}

} // namespace platform
