/*
 * Draws a frame into a list, element by element, and copies the parts of unchanged elements from
 * the last frame's list. Begin swaps the two lists, and End marks the frame as complete. Draw
 * nests: around_ describes the element whose content is being drawn, and a part's start is stored
 * relative to it. So when an element is copied, the records of its descendants can stay as they
 * are.
 */
#include "platform/ui/FrameDrawing.h"

#include "platform/ui/Component.h"
#include "platform/ui/Root.h"

#include <utility>

namespace platform::ui {

namespace {
constexpr float LeastMove = 0.25f; // in pixels
} // namespace

DrawList& FrameDrawing::Begin() {
    const bool isBroken = std::exchange(isDrawing_, true); // drawing the last frame has failed
    std::swap(list_, before_);
    list_.Clear();
    // Built before frame_ goes up, so it names the last frame. If that one didn't reach End,
    // wasThere is false and nothing is copied from it.
    around_ = {.wasThere = !isBroken, .drawnFrame = frame_, .drawnCovers = before_.covers};
    frame_++;
    return list_;
}

void FrameDrawing::End() {
    isDrawing_ = false;
}

void FrameDrawing::SetFloating(Element& element) {
    if (element.drawn_) element.drawn_->isFloating = true;
}

bool FrameDrawing::Shows(const Element& element) const {
    if (isDrawing_) return true;
    const DrawnPart* drawn = element.drawn_.get();
    const Element* parent = element.parent_;
    if (!drawn || !parent) return false; // the parent is null while the element is being removed
    if (parent == &Root::Inst()) return drawn->frame == frame_ && drawn->covers == list_.covers;
    // Copying a parent doesn't touch its children's records, so they are compared with the frame
    // in which it was last drawn.
    return parent->drawn_ && drawn->frame == parent->drawn_->drawnFrame && drawn->covers == parent->drawn_->drawnCovers;
}

void FrameDrawing::Draw(Element& element, Canvas& canvas) {
    if (!canvas.DrawsInto(list_)) return element.Draw(canvas); // a picture of the element alone
    if (!element.drawn_) element.drawn_ = std::make_unique<DrawnPart>();
    DrawnPart& drawn = *element.drawn_;
    const bool wasThere = around_.wasThere && drawn.frame == around_.drawnFrame && drawn.covers == around_.drawnCovers;
    const DrawList::Place before = around_.before + drawn.part.start;
    const DrawList::Place sizeBefore = drawn.part.size;
    drawn.frame = frame_;
    if (wasThere && !element.isChanged_ && drawn.state == canvas.Current()) {
        // Must come before the start is computed: covering empties the list, and StartOf then
        // counts from its beginning.
        if (drawn.isCovering) list_.Cover();
        drawn.part.start = list_.End() - StartOf(around_);
        drawn.covers = list_.covers;
        list_.Append(before_, {before, drawn.part.size});
        return;
    }

    // Cleared before drawing, so that a change made during Draw lasts until the next frame.
    element.isChanged_ = false;
    drawn.state = canvas.Current();
    const uint32_t moving = moving_;
    const Around outer =
        std::exchange(around_, {wasThere, before, drawn.drawnFrame, drawn.drawnCovers, list_.End(), list_.covers});
    drawn.drawnFrame = frame_;
    element.Draw(canvas);
    drawn.isCovering = list_.covers != around_.covers;
    const DrawList::Place start = StartOf(around_);
    const bool isFloating = std::exchange(drawn.isFloating, false) || around_.isFloating;
    around_ = outer;
    drawn.part = {start - StartOf(around_), list_.End() - start};
    drawn.covers = drawn.drawnCovers = list_.covers;
    if (isFloating && wasThere && drawn.part.size == sizeBefore)
        list_.KeepIfNear({start, sizeBefore}, before_, before, LeastMove);
    // A KeepMoving call anywhere inside marks the elements around it too, since copying one of
    // them would skip the moving one.
    if (moving_ != moving) element.isChanged_ = true;
}

} // namespace platform::ui
