// Software renderer for draw lists; needs no window or graphics card. Used for tests, screenshots, and windows without
// hardware acceleration.
//
//   auto shot = Make<Picture>(1080, 1920, Color::Black());
//   PaintOn(*shot, list);
//   WriteFile("shot.png", shot->EncodePng());
#pragma once

#include "platform/draw/DrawList.h"

namespace platform {

void PaintOn(Picture& picture, const DrawList& list);
// Paints only the given area, in whole pixels.
void PaintOn(Picture& picture, const DrawList& list, const Rect& area);

// Returns how often each pixel of a picture of that size would be painted, row by row.
std::vector<uint32_t> CountFragments(const DrawList& list, int width, int height);

} // namespace platform
