// Draws the UI's frames. An element that hasn't changed since the last frame is copied from it instead of being drawn
// again, so a frame costs what moves in it.
#pragma once

#include "platform/draw/Canvas.h"

namespace platform::ui {

class Element;

// What an element has drawn.
struct DrawnPart {
    Canvas::State state;
    DrawList::Part part;      // its start is relative to that of the element around it
    bool isCovering = false;  // it begins with something that fills the screen
    bool isFloating = false;  // it moves without end, perhaps slowly
    uint32_t frame = 0;       // the last one that has it
    uint32_t covers = 0;      // of the list, when it was added to that frame
    uint32_t drawnFrame = 0;  // the last one for which it was drawn, and not copied
    uint32_t drawnCovers = 0; // of the list, when it was drawn
};

class FrameDrawing {
public:
    const DrawList& List() const { return list_; }
    // Begins a frame. `Restart` drops what it has so far.
    DrawList& Begin();
    void Restart() { list_.Clear(); }
    void End();
    // Draws the element, or copies it. The canvas is placed where the element lies.
    void Draw(Element& element, Canvas& canvas);
    // Whether the last frame has the element. Always true while one is being drawn.
    bool Shows(const Element& element) const;
    // Call while drawing an animation: the elements that are being drawn are drawn again for the next frame.
    void KeepMoving() {
        moving_++;
        around_.isFloating = true;
    }
    // What moves without end, perhaps slowly, is only painted again once it has moved visibly.
    static void SetFloating(Element& element);

private:
    // The element whose content is being drawn.
    struct Around {
        bool wasThere = false; // in the last frame
        DrawList::Place before;
        uint32_t drawnFrame = 0;
        uint32_t drawnCovers = 0;
        DrawList::Place start; // in this frame
        uint32_t covers = 0;
        bool isFloating = false;
    };
    // Whatever fills the screen empties the list, which then begins with it.
    DrawList::Place StartOf(const Around& around) const {
        return list_.covers == around.covers ? around.start : DrawList::Place();
    }

    DrawList list_;
    DrawList before_;
    Around around_;
    uint32_t frame_ = 0;
    uint32_t moving_ = 0;
    bool isDrawing_ = false;
};

} // namespace platform::ui
