// Atlas images of the stamps. Each is painted into the common atlas on first use, in the size closest to the requested
// one.
#pragma once

#include "platform/draw/Picture.h"
#include "platform/render/Stamp.h"

namespace platform {

struct StampPicture {
    Picture* page = nullptr;
    Vector2 center; // in pixels of the page
    // Radius of the shape. One more pixel around it is transparent; around Dot and Ball, so is a square rotated to any
    // angle.
    float radius = 0;
};

const StampPicture& PictureOf(Stamp stamp, float radiusInPixels);

// Colour factors for the shaded side and the outline of a solid.
inline constexpr Color ShadeTint{224, 204, 214};
inline constexpr Color OutlineTint{92, 72, 104};
inline float OutlineWidth(float radiusInPixels) {
    return std::min(0.95f + radiusInPixels * 0.022f, 2.6f);
}

} // namespace platform
