// Fades the vignette of the scene's "Post-process Volume" in and out, and switches that volume for the loot box.
#pragma once

#include "client/Names.h"
#include "client/services/ARPGBasicConfig.h"
#include "framework/common/MonoSingleton.h"
#include "platform/render/Volume.h"
#include "platform/tween/Tween.h"

namespace client {

class ProcessVolumeManager final : public MonoSingleton<ProcessVolumeManager> {
public:
    static constexpr std::string_view VolumeName = "Post-process Volume";

    void EnableVignette();
    void DisableVignette();
    void EnableLootBoxRewardEffect() { SetLootBoxRewardEffect(true); }
    void DisableLootBoxRewardEffect() { SetLootBoxRewardEffect(false); }

private:
    enum class State { None, Vignette };

    static const VignetteData& TargetVignetteData() { return ARPGBasicConfig::Instance().VignetteData; }
    static void SetLootBoxRewardEffect(bool isOn);
    Vignette* CurrentVignette() const;
    void Fade(float from, float to, float seconds);

    State state_ = State::None;
    WeakRef<Volume> currentVolume_;
    Vignette originVignette_; // as it was before the first fade on the current volume
    Ref<Tween> tweener_;
};

} // namespace client
