/*
 * Turns an element's touch events into long presses and swipes. Both recognisers listen in the
 * capture phase and hold the host weakly. A long press follows one finger: its touch starts a
 * timer through Root, the timer raises Begin and the steps, and moving away or lifting stops it. A
 * swipe compares where the touch began and ended.
 */
#include "platform/ui/Gesture.h"

#include "platform/ui/Root.h"

namespace platform::ui {

LongPress::LongPress(Element* host, Settings settings) : settings_(settings), host_(host) {
    host->OnTouchBegin().AddCapture(Bind<&LongPress::TouchBegin>(this));
    host->OnTouchMove().AddCapture(Bind<&LongPress::TouchMove>(this));
    host->OnTouchEnd().AddCapture(Bind<&LongPress::TouchEnd>(this));
}

void LongPress::Dispose() {
    Cancel();
    if (const Ref<Element> host = host_.Lock()) {
        host->OnTouchBegin().RemoveCapture(Bind<&LongPress::TouchBegin>(this));
        host->OnTouchMove().RemoveCapture(Bind<&LongPress::TouchMove>(this));
        host->OnTouchEnd().RemoveCapture(Bind<&LongPress::TouchEnd>(this));
    }
    host_ = nullptr;
}

void LongPress::Cancel() {
    waiting_.Cancel();
    hasBegun_ = false;
    touch_ = -1;
}

// Measured from the time when the last one was due, not from the frame that handled it.
void LongPress::Wait(float seconds) {
    // With an interval of 0.1, a step due at 10.00 but handled at 10.03 makes the next wait 0.07,
    // so late frames do not add up.
    due_ += seconds;
    waiting_ = Root::Inst().CallLater(static_cast<float>(due_ - Root::Inst().Time()), Bind<&LongPress::Due>(this));
}

void LongPress::TouchBegin(EventContext& context) {
    if (touch_ >= 0) return;
    context.CaptureTouch();
    touch_ = context.touch;
    from_ = context.position;
    hasBegun_ = false;
    // This frame's time is still to be counted, but it passed before the finger came down.
    waiting_ = Root::Inst().CallLater(0, Bind(this, [this] {
                                          due_ = Root::Inst().Time();
                                          Wait(settings_.trigger);
                                      }));
}

void LongPress::Due() {
    // A callback may drop the last outside reference; this one keeps the object alive until the
    // method returns.
    const Ref<LongPress> keep(this);
    if (!hasBegun_) {
        hasBegun_ = true;
        Root::Inst().CancelClick(touch_);
        if (OnBegin) OnBegin();
        if (!hasBegun_) return; // cancelled by its own callback
    }
    // The next step is booked before OnStep runs, so that Cancel called from OnStep stops it too.
    if (settings_.interval > 0) Wait(settings_.interval);
    if (OnStep) OnStep();
}

void LongPress::TouchMove(EventContext& context) {
    if (context.touch != touch_ || !waiting_) return;
    if (Vector2::Distance(context.position, from_) <= settings_.radius) return;
    // touch_ and hasBegun_ stay as they are, so lifting the finger still raises End after a Begin.
    waiting_.Cancel();
    const Ref<LongPress> keep(this);
    if (hasBegun_ && OnMovedAway) OnMovedAway();
}

void LongPress::TouchEnd(EventContext& context) {
    if (context.touch != touch_) return;
    const Ref<LongPress> keep(this);
    const bool hadBegun = hasBegun_;
    Cancel();
    if (hadBegun && OnEnd) OnEnd();
}

Swipe::Swipe(Element* host, float distance) : host_(host), end_(this), distance_(distance) {
    host->OnTouchBegin().AddCapture(Bind<&Swipe::TouchBegin>(this));
    host->OnTouchEnd().AddCapture(Bind<&Swipe::TouchEnd>(this));
}

void Swipe::Dispose() {
    if (const Ref<Element> host = host_.Lock()) {
        host->OnTouchBegin().RemoveCapture(Bind<&Swipe::TouchBegin>(this));
        host->OnTouchEnd().RemoveCapture(Bind<&Swipe::TouchEnd>(this));
    }
    host_ = nullptr;
}

void Swipe::TouchBegin(EventContext& context) {
    from_ = context.position;
}

void Swipe::TouchEnd(EventContext& context) {
    delta_ = context.position - from_;
    // The length must exceed the distance: a move of (12, 16) is exactly 20 long and does not
    // count at 20.
    if (delta_.Length() > distance_) end_.Call();
}

} // namespace platform::ui
