// Pictures of models for the UI: "Head_Rye" is drawn from Assets/Res/UIModels/Portraits/Head_Rye.template.
#pragma once

#include "platform/draw/Picture.h"

namespace platform {

// Renders the square of one unit around the template's origin from the front, on a transparent background. A name that
// starts with "Drawing_" gets a larger picture. Returns null if the template doesn't exist.
Ref<Picture> DrawPortrait(std::string_view name);

} // namespace platform
