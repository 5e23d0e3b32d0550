// Fills an item with sample content, for judging its layout without code.
#pragma once

#include "platform/ui/Component.h"

namespace gallery {

// Adds rows to lists, pictures to loaders and a value to bars.
void FillWithSamples(platform::ui::Component* component);

} // namespace gallery
