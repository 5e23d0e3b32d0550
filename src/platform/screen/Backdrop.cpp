/*
 * Repaints the changed areas of a frame, starting from a stored picture of the list's unchanging
 * beginning where there is one. Follow() runs first in each frame and decides whether that picture
 * still holds, must be dropped or can be made. Paint() then copies it and paints just the rest of
 * the list.
 */
#include "platform/screen/Backdrop.h"

#include "platform/draw/Painter.h"

#include <algorithm>

namespace platform {

namespace {
constexpr int StillFrames = 30;
} // namespace

void Backdrop::Paint(Picture& picture, const DrawList& list, const FrameChanges& changes) {
    Follow(picture, list, changes.sameIndices);
    for (const Rect& area : changes.areas) {
        const auto left = static_cast<int>(area.x);
        const auto width = static_cast<int>(area.width);
        for (int y = static_cast<int>(area.y); y < static_cast<int>(area.Bottom()); y++)
            if (picture_)
                std::copy_n(picture_->Row(y) + left, width, picture.Row(y) + left);
            else
                std::fill_n(picture.Row(y) + left, width, Color::Black());
    }
    PaintOn(picture, list, changes.areas, picture_ ? indices_ : 0);
}

void Backdrop::Follow(const Picture& picture, const DrawList& list, size_t sameIndices) {
    const bool fits = picture_ && picture_->Width() == picture.Width() && picture_->Height() == picture.Height();
    if (fits && sameIndices >= indices_) return;
    picture_ = nullptr;
    // Takes the smallest count of the waiting time: 600, 450 and 900 give 450, which was the same
    // throughout. A count of 0 restarts the wait.
    indices_ = frames_ == 0 ? sameIndices : std::min(indices_, sameIndices);
    frames_ = indices_ == 0 ? 0 : frames_ + 1;
    if (frames_ < StillFrames) return;
    frames_ = 0;
    picture_ = base::Make<Picture>(picture.Width(), picture.Height(), Color::Black());
    const Rect all{0, 0, static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    // Paints the first `indices_` indices, exactly those that Paint() then leaves out.
    PaintOn(*picture_, list, {&all, 1}, 0, indices_);
}

} // namespace platform
