// Hides its child "Decoration" at low quality.
#pragma once

#include "client/presentation/quality/GraphicsQualityAdjustable.h"

namespace client {

class GQSceneObject final : public GraphicsQualityAdjustable {
    void OnQualityChanged(engine::GraphicsQuality quality) override {
        const auto decorations = Owner().FindChild("Decoration");
        if (decorations && IsNamed(quality)) decorations->SetActive(quality != engine::GraphicsQuality::Low);
    }
};

} // namespace client
