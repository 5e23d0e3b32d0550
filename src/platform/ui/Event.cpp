/*
 * Keeps the handlers of one event and runs them for a dispatch or a direct call. The methods that
 * add or remove handlers change a list through Writable, which copies it first if a dispatch still
 * holds it. The static Run holds the list by its own shared pointer, so a dispatch finishes with
 * the handlers it began with.
 */
#include "platform/ui/Element.h"

namespace base::detail {
void LogCallbackException(std::string_view callback);
}

namespace platform::ui {

const std::vector<Ref<Element>>& EventContext::Path() const {
    static const std::vector<Ref<Element>> none;
    return path ? *path : none;
}

bool EventContext::PassedThrough(const Element* element) const {
    for (const Ref<Element>& one : Path())
        if (one.Get() == element) return true;
    return false;
}

void EventListener::Set(EventHandler handler) {
    // Dropping the list instead of emptying it leaves a running dispatch its handlers. Add ignores
    // a null handler, so passing one just clears.
    handlers_ = nullptr;
    Add(std::move(handler));
}

void EventListener::Add(EventHandler handler) {
    if (!handler) return;
    if (handlers_ && std::find(handlers_->begin(), handlers_->end(), handler) != handlers_->end()) return;
    Writable(handlers_).push_back(std::move(handler));
}

void EventListener::Remove(const EventHandler& handler) {
    if (handlers_) std::erase(Writable(handlers_), handler);
}

void EventListener::AddCapture(EventHandler handler) {
    // Unlike Add, this doesn't look for duplicates: a handler added twice runs twice, and
    // RemoveCapture erases both.
    if (handler) Writable(captures_).push_back(std::move(handler));
}

void EventListener::RemoveCapture(const EventHandler& handler) {
    if (captures_) std::erase(Writable(captures_), handler);
}

void EventListener::Call(Value data) {
    EventContext context;
    context.data = std::move(data);
    context.sender = Ref<Element>(dynamic_cast<Element*>(owner_));
    context.initiator = context.sender;
    Run(context);
}

void EventListener::Run(EventContext& context) const {
    Run(handlers_, context);
}

void EventListener::RunCapture(EventContext& context) const {
    Run(captures_, context);
}

// Taken by value, the pointer raises the use count to 2, which makes Writable copy the list if a
// handler changes it.
void EventListener::Run(std::shared_ptr<Handlers> handlers, EventContext& context) {
    if (!handlers) return;
    for (const EventHandler& handler : *handlers) {
        try {
            handler(context);
        } catch (...) {
            base::detail::LogCallbackException(handler.Name());
        }
    }
}

// Copies a list that is currently being called, so that the running dispatch isn't affected.
EventListener::Handlers& EventListener::Writable(std::shared_ptr<Handlers>& handlers) {
    if (!handlers)
        handlers = std::make_shared<Handlers>();
    else if (handlers.use_count() > 1)
        handlers = std::make_shared<Handlers>(*handlers);
    return *handlers;
}

} // namespace platform::ui
