// Pictures of models for the UI: "Head_Rye" is drawn from Assets/Res/UIModels/Portraits/Head_Rye.template.
#pragma once

#include "platform/draw/Picture.h"

namespace platform {

// Renders the square of one unit around the template's origin from the front, on a transparent background, with a dark
// rim that sets it off from any ground. Returns null if the template doesn't exist. Names that start with "Drawing_" or
// "Scene_" get a larger picture without a rim.
Ref<Picture> DrawPortrait(std::string_view name);

} // namespace platform
