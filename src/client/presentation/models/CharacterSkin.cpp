#include "client/presentation/models/CharacterSkin.h"

#include "base/Logger.h"
#include "client/presentation/models/GhostShadow.h"
#include "client/services/ARPGBasicConfig.h"
#include "platform/time/Time.h"
#include "platform/tween/Ease.h"

#include <algorithm>
#include <cmath>

namespace client {

using battle::CoverOutlineColor;
using battle::HighLightType;

namespace {

constexpr std::string_view GlowProperty = "_LitColorInt";
constexpr std::string_view HitProperty = "_Hit";
constexpr int FadingRenderQueue = 2800;

Color ColorOf(const Vector4& color) {
    const auto byte = [](float value) { return static_cast<uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return {byte(color.x), byte(color.y), byte(color.z), byte(color.w)};
}

} // namespace

void CharacterSkin::Init() {
    if (!std::exchange(initialized_, true)) holder_ = Owner().Get<ModelCompsHolder>().Get();
}

void CharacterSkin::Uninit() {
    AbortHighLight(HighLightType::Accumulate);
    AbortHighLight(HighLightType::Hurt);
    EnableOutline(false);
    EnableRim(false);
    EnableFrozen(false);
    EnableRendering(true);
    EnableGhostShadow(battle::GhostShadowType::None, 0);
    phantom_.reset();
    fade_.reset();
    EnableCoverOutline(CoverOutlineColor::None);
}

std::span<RendererAttribute> CharacterSkin::Renderers() const {
    return holder_ ? std::span(holder_->Renderers()) : std::span<RendererAttribute>();
}

void CharacterSkin::SetFloat(std::string_view property, float value) {
    for (const RendererAttribute& renderer : Renderers())
        if (renderer.Supports(RendererSupports::Color))
            for (const Ref<Material>& material : renderer.ColouredMaterials()) material->SetFloat(property, value);
}

void CharacterSkin::SetColor(std::string_view property, Color color) {
    for (const RendererAttribute& renderer : Renderers())
        if (renderer.Supports(RendererSupports::Color))
            for (const Ref<Material>& material : renderer.ColouredMaterials()) material->SetColor(property, color);
}

// --- highlights

void CharacterSkin::HighLight(HighLightType type, float duration) {
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    switch (type) {
    case HighLightType::Hurt:
        hurt_ = Timed{duration != 0 ? duration : tuning.HurtHighLightTime, false, &tuning.HurtHighLightCurve};
        break;
    case HighLightType::Accumulate:
        glow_ = Timed{std::abs(duration), duration <= 0, &tuning.AccumulateHighLightCurve};
        break;
    case HighLightType::BossDead:
        glow_ = Timed{std::abs(duration), duration <= 0, &tuning.BossDeadHighLightCurve};
        break;
    case HighLightType::Avoid:
        phantom_ = Timed{duration};
        ApplyShaders();
        break;
    }
}

void CharacterSkin::AbortHighLight(HighLightType type) {
    switch (type) {
    case HighLightType::Hurt: hurt_.reset(); return SetFloat(HitProperty, 0);
    case HighLightType::Accumulate: glow_.reset(); return SetFloat(GlowProperty, 0);
    case HighLightType::Avoid: phantom_.reset(); return ApplyShaders();
    case HighLightType::BossDead: return;
    }
}

void CharacterSkin::OnUpdate() {
    UpdateHighLight(glow_, GlowProperty);
    UpdateHighLight(hurt_, HitProperty);
    if (phantom_ && (phantom_->elapsed += Time::Delta()) > phantom_->duration) AbortHighLight(HighLightType::Avoid);
    if (!fade_) return;
    if ((fade_->elapsed += Time::Delta()) >= fade_->duration) fade_.reset();
    ApplyShaders();
}

void CharacterSkin::UpdateHighLight(std::optional<Timed>& light, std::string_view property) {
    if (!light) return;
    if (light->elapsed >= light->duration) {
        light.reset();
        return SetFloat(property, 0);
    }
    SetFloat(property, std::clamp(light->curve->Evaluate(light->elapsed / light->duration), 0.0f, 1.0f) * 0.9f);
    light->elapsed += light->isRealTime ? Time::UnscaledDelta() : Time::Delta();
}

// --- shaders

// Phantom, fade-in and cover outline may overlap, so each change works out the shader anew.
void CharacterSkin::ApplyShaders() {
    for (RendererAttribute& renderer : Renderers()) {
        renderer.RestoreShaders();
        if (phantom_ && renderer.Supports(RendererSupports::Avoid)) {
            renderer.SetShader(Shader::AlphaBlend_Phantom);
        } else if (fade_ && renderer.Supports(RendererSupports::Color)) {
            renderer.SetShader(Shader::AlphaBlend);
            const float opacity = Eased(Ease::InQuad, fade_->elapsed / fade_->duration);
            for (const Ref<Material>& material : renderer.OwnMaterials()) {
                material->renderQueue = FadingRenderQueue;
                material->SetColor("_TintColor", Color::Hex(0x808080, opacity / 2));
            }
        } else if (coverOutline_ != CoverOutlineColor::None) {
            renderer.SetShader(Shader::CharacterBattle_DepthTest);
            for (const Ref<Material>& material : renderer.OwnMaterials())
                material->SetColor("_DTColor",
                                   Color::Hex(coverOutline_ == CoverOutlineColor::Red ? 0xFF0000 : 0xFFEB04));
        }
    }
}

void CharacterSkin::Appear(float duration) {
    if (Renderers().empty()) {
        GAME_WARNING("{0} has no renderer. _initialized:{1}", Owner().Name(), initialized_);
        return;
    }
    fade_ = duration > 0 ? std::optional(Timed{duration}) : std::nullopt;
    ApplyShaders();
}

void CharacterSkin::EnableCoverOutline(CoverOutlineColor color) {
    coverOutline_ = color;
    ApplyShaders();
}

// --- switches

void CharacterSkin::EnableOutline(bool enabled) {
    if (std::exchange(outlineEnabled_, enabled) == enabled) return;
    for (RendererAttribute& renderer : Renderers())
        if (renderer.Supports(RendererSupports::Outline)) renderer.SetOutline(enabled);
}

void CharacterSkin::EnableRim(bool enabled) {
    SetColor("_FresnelColor", enabled ? ColorOf(ARPGBasicConfig::Instance().FresnelColor) : Color::Clear());
}

void CharacterSkin::EnableFrozen(bool enabled) {
    if (std::exchange(frozenEnabled_, enabled) == enabled) return;
    if (enabled) AbortHighLight(HighLightType::Hurt);
    for (RendererAttribute& renderer : Renderers()) renderer.SetFrozen(enabled);
}

void CharacterSkin::EnableRendering(bool enabled) {
    if (holder_) holder_->EnableRendering(enabled);
}

void CharacterSkin::EnableGhostShadow(battle::GhostShadowType type, float param) {
    if (type == battle::GhostShadowType::None) {
        if (const auto trail = Owner().Get<GhostShadow>()) trail->SetEnabled(false);
        return;
    }
    GhostShadow& trail = Owner().GetOrAdd<GhostShadow>();
    const bool isByTime = type == battle::GhostShadowType::Time;
    trail.settings.accuType = isByTime ? AccuType::Time : AccuType::Distance;
    (isByTime ? trail.settings.interval : trail.settings.disInterval) = param;
    trail.SetEnabled(true);
}

} // namespace client
