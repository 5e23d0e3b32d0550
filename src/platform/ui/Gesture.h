// Gesture recognisers.
//
//   press_ = Make<LongPress>(button, LongPress::Settings{.trigger = 0.5f, .interval = 0.1f, .radius = 5});
//   press_->OnStep = Bind<&Slot::AddMore>(this);
//
// A long press raises Begin once after the trigger time, then a Step immediately and at each interval while the finger
// stays within the radius. It raises End when the finger lifts, before the element's TouchEnd, and only after a Begin.
// The following click is suppressed. Destroying a gesture ends it, even from its own callbacks.
#pragma once

#include "base/Subscription.h"
#include "platform/ui/Element.h"

namespace platform::ui {

class LongPress final : public base::Object {
public:
    struct Settings {
        float trigger = 1.5f;
        float interval = 1; // 0: one step only
        float radius = 50;
    };

    LongPress(Element* host, Settings settings);
    ~LongPress() override { Dispose(); }

    Action OnBegin;
    Action OnStep;
    Action OnEnd;
    Action OnMovedAway;

    // May be changed during a press.
    Settings& Current() { return settings_; }
    bool IsHeld() const { return hasBegun_; }
    // Ends the current press without raising End.
    void Cancel();
    void Dispose();

private:
    void TouchBegin(EventContext& context);
    void TouchMove(EventContext& context);
    void TouchEnd(EventContext& context);
    void Wait(float seconds);
    void Due();

    Settings settings_;
    WeakRef<Element> host_;
    base::Subscription waiting_;
    Vector2 from_;
    int touch_ = -1;
    double due_ = 0;
    bool hasBegun_ = false;
};

// Raises End when the finger lifts after moving farther than `distance`.
class Swipe final : public base::Object {
public:
    explicit Swipe(Element* host, float distance = 20);
    ~Swipe() override { Dispose(); }

    EventListener& OnEnd() { return end_; }
    Vector2 Delta() const { return delta_; }
    void Dispose();

private:
    void TouchBegin(EventContext& context);
    void TouchEnd(EventContext& context);

    WeakRef<Element> host_;
    EventListener end_;
    float distance_;
    Vector2 from_;
    Vector2 delta_;
};

} // namespace platform::ui
