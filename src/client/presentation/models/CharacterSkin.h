// Changes how a creature's model is drawn: flashes and glows, outline, rim light, ice, fade-in and afterimages. It sits
// beside the model's ModelCompsHolder; without one it does nothing.
#pragma once

#include "battle/shell/ShowTypes.h"
#include "client/presentation/models/ModelCompsHolder.h"
#include "platform/tween/Curve.h"

#include <optional>
#include <span>

namespace client {

class CharacterSkin final : public Behaviour {
public:
    void Init();
    // Undoes everything, so the model returns to its pool as it came.
    void Uninit();

    // Hurt with a duration of 0 takes the tuning's time. A glow with a negative duration runs in real time.
    void HighLight(battle::HighLightType type, float duration);
    // A boss's dying glow is ended as Accumulate.
    void AbortHighLight(battle::HighLightType type);

    void EnableOutline(bool enabled);
    bool IsOutlineEnabled() const { return outlineEnabled_; }
    void EnableRim(bool enabled);
    void EnableFrozen(bool enabled);
    void EnableRendering(bool enabled);
    void EnableCoverOutline(battle::CoverOutlineColor color);
    void EnableGhostShadow(battle::GhostShadowType type, float param);
    // Fades the model in.
    void Appear(float duration);

    void SetFloat(std::string_view property, float value);
    void SetColor(std::string_view property, Color color);

private:
    struct Timed {
        float duration = 0;
        bool isRealTime = false;
        const Curve* curve = nullptr;
        float elapsed = 0;
    };

    void OnUpdate() override;
    std::span<RendererAttribute> Renderers() const;
    void UpdateHighLight(std::optional<Timed>& light, std::string_view property);
    void ApplyShaders();

    WeakRef<ModelCompsHolder> holder_;
    bool initialized_ = false;
    bool outlineEnabled_ = false;
    bool frozenEnabled_ = false;
    battle::CoverOutlineColor coverOutline_ = battle::CoverOutlineColor::None;
    std::optional<Timed> glow_;
    std::optional<Timed> hurt_;
    std::optional<Timed> phantom_;
    std::optional<Timed> fade_;
};

} // namespace client
