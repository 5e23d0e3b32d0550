// UI events and their listeners.
//
//   button->OnClick().Set(Bind<&Shop::Buy>(this));                      replaces all existing handlers
//   button->OnClick().Add([](EventContext& context) { ... });           a handler takes the context or nothing
//   list->OnClickItem().Set(Bind(this, [this](EventContext& context) { Pick(context.Data<Element>()); }));
//
// A touch goes to the capturing handlers from the root inwards, then bubbles from the hit element through its ancestors
// until a handler stops it. All handlers of one element run; an exception in one is logged. A handler may add and
// remove handlers, refill its list, close its window or dispose its element: the current dispatch continues with the
// handlers that it started with.
#pragma once

#include "base/Delegate.h"
#include "base/Value.h"
#include "platform/math/Vector2.h"

#include <concepts>
#include <cstdint>
#include <memory>
#include <vector>

namespace platform::ui {

using base::Action;
using base::Bind;
using base::Maybe;
using base::Ref;
using base::Value;
using base::WeakRef;

class Element;

enum class EventType : uint8_t {
    Click,
    TouchBegin,
    TouchMove, // only for the element that captured the touch
    TouchEnd,
    RollOut,
    Wheel,
    KeyDown,
    FocusIn,
    FocusOut,
    Submit,  // the return key in a text input
    Changed, // the player changed a page, a switch, a slider, a combo box or a text
    ClickItem,
    ClickLink,
    Scroll,
    ScrollEnd,
    DragStart,
    DragMove,
    DragEnd,
    GripRelease,
    PositionChanged,
    SizeChanged,
};

class EventContext {
public:
    EventType Type = EventType::Click;
    // The element whose handler is running, and the innermost element that was hit.
    Maybe<Element> Sender() const { return sender.Get(); }
    Maybe<Element> Initiator() const { return initiator.Get(); }
    // From the innermost element outwards to the root.
    const std::vector<Ref<Element>>& Path() const;
    bool PassedThrough(const Element* element) const;

    // The clicked item, the link's text, or the value passed by the caller.
    Value data;
    template <class T>
    Maybe<T> Data() const {
        return data.AsObject<T>();
    }

    Vector2 position; // of the finger, in the root's units
    float X() const { return position.x; }
    float Y() const { return position.y; }
    int touch = -1;
    int clickCount = 1;
    float wheel = 0;
    int key = 0;

    // Stops bubbling.
    void StopPropagation() { isStopped = true; }
    // The element that handles a TouchBegin gets every TouchMove and the TouchEnd, wherever the finger goes.
    void CaptureTouch() { isCaptured = true; }

    Ref<Element> sender;
    Ref<Element> initiator;
    const std::vector<Ref<Element>>* path = nullptr;
    bool isStopped = false;
    bool isCaptured = false;
};

// A callback that takes the context, or nothing.
class EventHandler {
public:
    using WithContext = base::Delegate<void(EventContext&)>;

    EventHandler() = default;
    EventHandler(std::nullptr_t) {}
    template <class F>
    requires(!std::same_as<std::decay_t<F>, EventHandler> &&
             (std::constructible_from<WithContext, F> || std::constructible_from<Action, F>)) EventHandler(F&& call) {
        if constexpr (std::constructible_from<WithContext, F>)
            call_ = WithContext(std::forward<F>(call));
        else
            plain_ = Action(std::forward<F>(call));
    }

    void operator()(EventContext& context) const {
        if (call_)
            call_(context);
        else if (plain_)
            plain_();
    }
    explicit operator bool() const { return call_ || plain_; }
    std::string_view Name() const { return call_ ? call_.Name() : plain_.Name(); }
    friend bool operator==(const EventHandler& a, const EventHandler& b) {
        return a.call_ == b.call_ && a.plain_ == b.plain_;
    }

private:
    WithContext call_;
    Action plain_;
};

// The handlers of one event type on one element.
class EventListener {
public:
    explicit EventListener(base::Object* owner) : owner_(owner) {}
    EventListener(const EventListener&) = delete;
    EventListener& operator=(const EventListener&) = delete;

    // Replaces all handlers; a null handler clears them.
    void Set(EventHandler handler);
    // Does nothing if the handler was already added.
    void Add(EventHandler handler);
    void Remove(const EventHandler& handler);
    void Clear() { handlers_ = nullptr; }
    // Adds a handler for the capturing phase, which runs before the descendants' handlers.
    void AddCapture(EventHandler handler);
    void RemoveCapture(const EventHandler& handler);

    bool IsEmpty() const { return (!handlers_ || handlers_->empty()) && (!captures_ || captures_->empty()); }
    // Runs the handlers with a value instead of a touch, without bubbling.
    void Call(Value data = {});

    void Run(EventContext& context) const;
    void RunCapture(EventContext& context) const;

private:
    using Handlers = std::vector<EventHandler>;
    static void Run(std::shared_ptr<Handlers> handlers, EventContext& context);
    static Handlers& Writable(std::shared_ptr<Handlers>& handlers);

    base::Object* owner_;
    std::shared_ptr<Handlers> handlers_;
    std::shared_ptr<Handlers> captures_;
};

} // namespace platform::ui

// Short names for other layers: ui::Button, ui::General::UI_TopBar.
namespace ui = platform::ui;
