// Beside a Volume: bloom at high quality only. A run in auto-combat mode glows and bulges at any quality.
#pragma once

#include "client/presentation/quality/GraphicsQualityAdjustable.h"

#include <optional>

namespace platform {
struct VolumeProfile;
}

namespace client {

class GQBloom final : public GraphicsQualityAdjustable {
    void OnCreate() override;
    void OnQualityChanged(engine::GraphicsQuality quality) override;
    void OnRoomLoaded() override { ApplyAutoCombatSettings(); }
    // Null without a volume or without bloom.
    VolumeProfile* Profile() const;
    void ApplyAutoCombatSettings();

    std::optional<float> defaultThreshold_;
    bool isBloomWanted_ = false; // by the quality
};

} // namespace client
