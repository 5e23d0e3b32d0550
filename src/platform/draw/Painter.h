// Executes draw lists on a picture, without a window or a graphics card: for tests, pictures on disk, and windows where
// no card helps.
//
//   auto shot = Make<Picture>(1080, 1920, Color::Black());
//   PaintOn(*shot, list);
//   WriteFile("shot.png", shot->EncodePng());
#pragma once

#include "platform/draw/DrawList.h"

namespace platform {

void PaintOn(Picture& picture, const DrawList& list);
// Only what lies in an area of whole pixels.
void PaintOn(Picture& picture, const DrawList& list, const Rect& area);

// How often each pixel of a picture of that size would be painted, row by row.
std::vector<uint32_t> CountFragments(const DrawList& list, int width, int height);

} // namespace platform
