// The main camera's picture with half as many pixels each way, enlarged below the UI, which stays sharp. Without a
// graphics card, this halves the work of painting a fight.
#pragma once

#include "platform/draw/DrawList.h"

#include <span>

namespace platform {

class HalvedWorld {
public:
    // Used from the next frame on. Pictures that Screen captures always have all pixels.
    static void SetUsed(bool isUsed);
    static bool IsUsed();

    // Takes a list that was drawn for half the size of a screen, rounded up.
    void Paint(const DrawList& world, int screenWidth, int screenHeight);
    // Fills areas of the screen, which are in whole pixels.
    void Enlarge(Picture& screen, std::span<const Rect> areas) const;

private:
    Ref<Picture> picture_;
};

} // namespace platform
