// What lies below all animations, kept as a picture so that it isn't painted in every frame.
#pragma once

#include "platform/draw/DrawList.h"

#include <span>

namespace platform {

class Backdrop {
public:
    // Paints a frame's changes on a picture that shows the frame before.
    void Paint(Picture& picture, const DrawList& list, const FrameChanges& changes);

private:
    void Follow(const Picture& picture, const DrawList& list, size_t sameIndices);

    Ref<Picture> picture_; // null until the start of the list has been the same for some frames
    size_t indices_ = 0;   // at the start of the list, which the picture shows
    int frames_ = 0;
};

} // namespace platform
