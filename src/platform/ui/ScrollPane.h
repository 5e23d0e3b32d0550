// Makes the children of a component scrollable: by touch, wheel, pages and code.
//
//   list->ScrollPane()->ScrollTop();
//   list->On(EventType::Scroll).Add(Bind<&Map::OnScroll>(this));     every change of the position, also from code
//
// A drag and an animated jump end with one ScrollEnd; a jump without animation raises none.
#pragma once

#include "platform/ui/Component.h"

namespace platform::ui {

enum class ScrollAxis : uint8_t { Vertical, Horizontal, Both };

// Scroll behaviour, for the whole program.
struct ScrollFeel {
    float pageTurnAfterQuickDrag = 0.06f; // fraction of a page that must be visible
    float pageTurnAfterSlowDrag = 0.5f;
    float quickDrag = 0.2f; // longest touch, in seconds, that counts as quick
    float pageSeconds = 0.7f;
    float snapSeconds = 0.3f;
    float dragStart = 8; // pixels of the screen before a touch becomes a drag, and no longer a click
    float forcedDragStartX = 5;
    float forcedDragStartY = 15;
    float damping = 60;
    float wheelStep = 120;
    float (*ease)(float time, float duration) = nullptr; // null: quintic out

    static ScrollFeel& Get();
};

class ScrollPane : public base::Object {
public:
    ScrollPane(Component* owner, ScrollAxis axis);

    Component* Owner() const { return owner_; }
    ScrollAxis Axis() const { return axis_; }

    float PosX() const { return Settled().position_.x; }
    float PosY() const { return Settled().position_.y; }
    Vector2 Position() const { return Settled().position_; }
    void SetPosX(float x, bool isAnimated = false) { SetPosition({x, PosY()}, isAnimated); }
    void SetPosY(float y, bool isAnimated = false) { SetPosition({PosX(), y}, isAnimated); }
    void SetPosition(Vector2 position, bool isAnimated = false);
    void PosChange(float x, float y) { SetPosition({x, y}); }

    void ScrollTop(bool isAnimated = false) { SetPosY(0, isAnimated); }
    void ScrollBottom(bool isAnimated = false) { SetPosY(1e9f, isAnimated); }
    void ScrollLeft(bool isAnimated = false) { SetPosX(0, isAnimated); }
    void ScrollRight(bool isAnimated = false) { SetPosX(1e9f, isAnimated); }
    // Scrolls as little as needed, or until the rectangle is first in view.
    void ScrollToView(const Rect& place, bool isAnimated = false, bool isFirst = false);
    void ScrollToView(const Element* child, bool isAnimated = false, bool isFirst = false);
    bool IsChildInView(const Element* child) const;

    float ViewWidth() const { return viewSize_.x; }
    float ViewHeight() const { return viewSize_.y; }
    Vector2 ViewSize() const { return viewSize_; }
    float ContentWidth() const { return Settled().contentSize_.x; }
    float ContentHeight() const { return Settled().contentSize_.y; }
    // The position of the content's corner in the view.
    Vector2 ContentPlace() const { return Vector2{margin_.left, margin_.top} - Position(); }
    // Whether its content is larger than the view.
    bool CanScroll() const { return Settled().Farthest() != Vector2(); }
    bool IsBottomMost() const;
    bool IsRightMost() const;

    // Scrolls by whole pages of the view's size.
    bool IsPaged() const { return isPaged_; }
    void SetPaged(bool isPaged) { isPaged_ = isPaged; }
    int CurrentPageX() const;
    int CurrentPageY() const;
    void SetCurrentPageX(int page, bool isAnimated = false);
    void SetCurrentPageY(int page, bool isAnimated = false);
    // Keeps the controller's page and the scrolled page in sync.
    void SetPageController(Controller* controller);

    void SetSnapToItem(bool snaps) { snapsToItem_ = snaps; }
    // If off, touches don't scroll, and those beside the children go to what lies below.
    void SetTouchEffect(bool isOn) { isTouchOn_ = isOn; }
    bool TouchEffect() const { return isTouchOn_; }
    // If off, a touch that stops a scrolling pane isn't a click, unless the pane has almost arrived.
    void SetClickWhileScrolling(bool counts) { clicksWhileScrolling_ = counts; }
    void SetMargin(float left, float top, float right, float bottom);
    // In pixels of the screen; 0: as usual.
    void SetSensitivity(float x, float y) { sensitivity_ = {x, y}; }
    void SetForceSensitivity();
    static constexpr float ScrollStep() { return 100; }

    bool IsDragged() const { return isDragged_; }
    bool IsGliding() const { return isGliding_; }
    void StopGliding();

private:
    friend class Component;
    friend class List;
    friend class Root;

    struct Side {
        float left = 0, top = 0, right = 0, bottom = 0;
    };

    const ScrollPane& Settled() const;
    void OwnerResized();
    void SetContentSize(Vector2 size);
    void FitContent(); // the bounding box of the children
    Vector2 Farthest() const;
    Vector2 Clamped(Vector2 position) const;
    bool IsAlmostAtRest() const;
    Vector2 Snapped(Vector2 position) const;
    float SnappedToPage(float position, float page, float farthest, float began) const;
    void MoveTo(Vector2 position);
    void GlideTo(Vector2 position, float seconds);
    void TellPage();
    void PageSelected();

    // Called by the root for each touch.
    void TouchBegin(Vector2 point);
    // Whether a drag by this distance is along the pane's axis, and there is something to scroll.
    bool TakesDrag(Vector2 by) const;
    // Whether the content goes on in the drag's direction.
    bool HasMore(Vector2 by) const;
    bool IsDragStart(Vector2 by) const;
    void DragTo(Vector2 point, float seconds);
    void TouchEnd();
    bool Advance(float seconds); // returns false at rest
    bool IsAlongX() const;
    void Wheel(float steps);

    Component* owner_;
    ScrollAxis axis_;
    Side margin_;
    Vector2 viewSize_;
    Vector2 contentSize_;
    Vector2 position_;
    Vector2 sensitivity_;
    bool isPaged_ = false;
    bool snapsToItem_ = false;
    bool isTouchOn_ = true;
    bool clicksWhileScrolling_ = false;
    Ref<Controller> pageController_;
    bool isTellingPage_ = false;

    bool isDragged_ = false;
    Vector2 dragFrom_;
    Vector2 dragPoint_;
    Vector2 speed_;
    float touchSeconds_ = 0;
    float stillSeconds_ = 0; // since the touch has moved the pane
    float wheelRest_ = 0;    // parts of a step, from a touchpad, that don't turn a page yet

    bool isGliding_ = false;
    Vector2 glideFrom_;
    Vector2 glideTo_;
    float glideTime_ = 0;
    float glideSeconds_ = 0;
};

} // namespace platform::ui
