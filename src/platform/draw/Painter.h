// Software renderer for draw lists; needs no window or graphics card. Used for tests, screenshots, and windows without
// hardware acceleration.
//
//   auto shot = Make<Picture>(1080, 1920, Color::Black());
//   PaintOn(*shot, list);
//   WriteFile("shot.png", shot->EncodePng());
#pragma once

#include "platform/draw/DrawList.h"

#include <span>

namespace platform {

void PaintOn(Picture& picture, const DrawList& list);
// Paints only the given areas, which are in whole pixels and disjoint, and a part of the list's indices.
void PaintOn(Picture& picture, const DrawList& list, std::span<const Rect> areas, size_t firstIndex = 0,
             size_t endIndex = SIZE_MAX);

// Returns how often each pixel of a picture of that size would be painted, row by row.
std::vector<uint32_t> CountFragments(const DrawList& list, int width, int height);

} // namespace platform
