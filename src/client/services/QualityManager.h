// Applies the player's graphics quality and screen resolution. Callers store the choice in engine::Settings first.
#pragma once

#include "base/Multicast.h"
#include "client/Names.h"
#include "engine/shell/Settings.h"

namespace client::QualityManager {

using Listener = Delegate<void(engine::GraphicsQuality)>;
void AddQualityChangedListener(Listener listener);
void RemoveQualityChangedListener(const Listener& listener);

// The low resolution halves that of fights, below a sharp UI. A full screen also changes its size, and keeps its
// proportions; a window keeps the size that the player gave it.
void SetResolution(engine::ScreenResolution resolution);
void SetGraphicsQuality(engine::GraphicsQuality quality);

} // namespace client::QualityManager
