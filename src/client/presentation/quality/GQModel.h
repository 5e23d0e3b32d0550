// On a model with a ModelCompsHolder: a blob shadow at low and middle quality, a cast one at high quality.
#pragma once

#include "client/presentation/quality/GraphicsQualityAdjustable.h"

namespace client {

class GQModel final : public GraphicsQualityAdjustable {
    void OnQualityChanged(engine::GraphicsQuality quality) override;
};

} // namespace client
