// Applies the player's graphics quality and screen resolution. Callers store the choice in engine::Settings first.
#pragma once

#include "base/Multicast.h"
#include "client/Names.h"
#include "engine/shell/Settings.h"

namespace client::QualityManager {

using Listener = Delegate<void(engine::GraphicsQuality)>;
void AddQualityChangedListener(Listener listener);
void RemoveQualityChangedListener(const Listener& listener);

// Keeps the screen's proportions. Only a full screen changes: a window keeps the size that the player gave it.
void SetResolution(engine::ScreenResolution resolution);
void SetGraphicsQuality(engine::GraphicsQuality quality);

} // namespace client::QualityManager
