// Fills an item with samples, so that a layout can be judged before any code drives it.
#pragma once

#include "platform/ui/Component.h"

namespace gallery {

// Lists get rows, loaders pictures, bars a value.
void FillWithSamples(platform::ui::Component* component);

} // namespace gallery
