/*
 * Blends the vignette of a scene volume between its original look and the configured target.
 * EnableVignette finds the volume, records the original and fades from 0 to 1; DisableVignette
 * fades back, and does so only after an enable. Both go through Fade, whose steps reach the
 * vignette through the weak currentVolume_. The loot box switch works on the volume itself and
 * leaves this state alone.
 */
#include "client/presentation/post/ProcessVolumeManager.h"

#include "base/Logger.h"

#include <cmath>

namespace client {

namespace {

Volume* FindProcessVolume() {
    const auto object = SceneObject::Find(ProcessVolumeManager::VolumeName);
    return object ? object->Get<Volume>().Get() : nullptr;
}

// Blends packed RGB with a target whose channels run from 0 to 1. From 0 to a target of 1 at share
// 0.5 gives 127.5, which rounds to 128. The clamp keeps a channel from spilling into its
// neighbour.
uint32_t MixedVignetteColor(uint32_t from, const Vector4& to, float share) {
    const auto channel = [&](int shift, float target) {
        const float level = std::lerp(static_cast<float>(from >> shift & 255), target * 255, share);
        return static_cast<uint32_t>(std::clamp(level + 0.5f, 0.0f, 255.0f)) << shift;
    };
    return channel(16, to.x) | channel(8, to.y) | channel(0, to.z);
}

} // namespace

Vignette* ProcessVolumeManager::CurrentVignette() const {
    return currentVolume_ && currentVolume_->Profile().Vignette ? &*currentVolume_->Profile().Vignette : nullptr;
}

void ProcessVolumeManager::EnableVignette() {
    Volume* volume = FindProcessVolume();
    if (!volume) return;
    std::optional<Vignette>& vignette = volume->Profile().Vignette;
    if (!vignette) {
        GAME_ERROR("没有找到Vignette，将使用默认值");
        vignette.emplace();
    }
    // Recorded only when the volume changes; a second enable on the same one would otherwise take
    // faded values for the original. The comparison needs the old currentVolume_, so it precedes
    // the assignment.
    if (currentVolume_.Get() != volume) originVignette_ = *vignette;
    currentVolume_ = volume;
    state_ = State::Vignette;
    vignette->IsActive = true;
    Fade(0, 1, 1);
    vignette->Rounded = TargetVignetteData().Rounded;
}

void ProcessVolumeManager::DisableVignette() {
    // The state is reset even if the volume has gone, so a repeated call does nothing.
    if (std::exchange(state_, State::None) == State::None || !CurrentVignette()) return;
    Fade(1, 0, 0.5f);
    CurrentVignette()->Rounded = originVignette_.Rounded;
}

void ProcessVolumeManager::Fade(float from, float to, float seconds) {
    // Two running tweens would write the same vignette fields in turn.
    if (tweener_) tweener_->Kill();
    const auto step = [this](float share) {
        // Looked up at every step, because the volume can disappear during the fade.
        Vignette* vignette = CurrentVignette();
        if (!vignette) return;
        const VignetteData& target = TargetVignetteData();
        vignette->Color = MixedVignetteColor(originVignette_.Color, target.Color, share);
        vignette->CenterY = std::lerp(originVignette_.CenterY, target.CenterY, share);
        vignette->Intensity = std::lerp(originVignette_.Intensity, target.Intensity, share);
        vignette->Smoothness = std::lerp(originVignette_.Smoothness, target.Smoothness, share);
    };
    tweener_ = &Tween::Value(from, to, seconds, step).BindTo(this);
}

void ProcessVolumeManager::SetLootBoxRewardEffect(bool isOn) {
    if (Volume* volume = FindProcessVolume()) volume->SetEnabled(isOn);
}

} // namespace client
