// The client's bus of named events.
//
//   EventDispatcher::TriggerEvent(EventDef::PauseGame, true);        an argument of another type doesn't compile
//   scope_.Add(EventDispatcher::Listen(EventDef::PauseGame, Bind<&Hud::OnPause>(this)));      ends with its owner
//
//   EventDispatcher::RegEventListener(EventDef::PauseGame, Bind<&Hud::OnPause>(this));        until unregistered
//   EventDispatcher::UnRegEventListener(EventDef::PauseGame, Bind<&Hud::OnPause>(this));      with an equal handler
//
// An event can also be named after the class of its argument (framework/event/EventArgs.h):
//
//   EventDispatcher::TriggerEvent(LoginStageEventArgs(...));
//   scope_.Add(EventDispatcher::Listen<LoginStageEventArgs>(Bind<&Tracker::OnLogin>(this)));
//
// Listeners are called in registration order, as the list was when the event was raised. An exception in one is logged,
// and the others are still called. Main thread only.
#pragma once

#include "base/Exceptions.h"
#include "base/Multicast.h"
#include "base/TypeName.h"
#include "framework/event/Event.h"

#include <concepts>
#include <memory>
#include <string_view>
#include <utility>

namespace framework {

// Thrown when one event name is used with two signatures, which only happens with names made at run time.
class EventException : public base::Exception {
public:
    using Exception::Exception;
};

class EventArgs;

namespace detail {

struct Signature {
    std::string_view (*name)();
};
template <class... Args>
inline constexpr Signature SignatureOf{&base::FullTypeName<void(Args...)>};

struct Listeners {
    explicit Listeners(const Signature* signature) : signature(signature) {}
    virtual ~Listeners() = default;
    const Signature* signature;
};
template <class... Args>
struct ListenersOf final : Listeners {
    ListenersOf() : Listeners(&SignatureOf<Args...>) {}
    base::Multicast<Args...> list;
};

// Null if the event has no listeners.
Listeners* FindListeners(std::string_view event);
Listeners* AddListeners(std::string_view event, std::unique_ptr<Listeners> listeners);
void DropListeners(std::string_view event);
[[noreturn]] void ThrowCannotAdd(std::string_view event, const Signature& current, const Signature& added);
[[noreturn]] void ThrowCannotRemove(std::string_view event, const Signature& current, const Signature& removed);
[[noreturn]] void ThrowCannotTrigger(std::string_view event);

// Whether an argument converts to the event's parameter without narrowing.
template <class Given, class Carried>
concept Fits = requires(Given&& given, void (&take)(Carried)) {
    take({std::forward<Given>(given)});
};

template <class T>
Event<const T&> EventOf() {
    return Event<const T&>(base::FullTypeName<T>());
}

} // namespace detail

class EventDispatcher {
public:
    template <class... Args>
    using Handler = typename base::Multicast<Args...>::Handler;

    template <class... Args>
    static void RegEventListener(const Event<Args...>& event, std::type_identity_t<Handler<Args...>> handler) {
        detail::Listeners* listeners = detail::FindListeners(event.name);
        if (!listeners)
            listeners = detail::AddListeners(event.name, std::make_unique<detail::ListenersOf<Args...>>());
        else if (listeners->signature != &detail::SignatureOf<Args...>)
            detail::ThrowCannotAdd(event.name, *listeners->signature, detail::SignatureOf<Args...>);
        ListOf<Args...>(listeners).Add(std::move(handler));
    }

    // Removes the last equal handler, if any.
    template <class... Args>
    static void UnRegEventListener(const Event<Args...>& event, const std::type_identity_t<Handler<Args...>>& handler) {
        detail::Listeners* listeners = detail::FindListeners(event.name);
        if (!listeners) return;
        if (listeners->signature != &detail::SignatureOf<Args...>)
            detail::ThrowCannotRemove(event.name, *listeners->signature, detail::SignatureOf<Args...>);
        Remove(event, listeners, handler);
    }

    template <class... Args>
    [[nodiscard]] static base::Subscription Listen(const Event<Args...>& event,
                                                   std::type_identity_t<Handler<Args...>> handler) {
        RegEventListener(event, handler);
        return base::Subscription([name = std::string(event.name), handler = std::move(handler)] {
            detail::Listeners* listeners = detail::FindListeners(name);
            if (listeners && listeners->signature == &detail::SignatureOf<Args...>)
                Remove(Event<Args...>(name), listeners, handler);
        });
    }

    template <class... Args, class... Given>
    requires(sizeof...(Args) == sizeof...(Given) &&
             (detail::Fits<Given, Args> && ...)) static void TriggerEvent(const Event<Args...>& event,
                                                                          Given&&... args) {
        detail::Listeners* listeners = detail::FindListeners(event.name);
        if (!listeners) return;
        if (listeners->signature != &detail::SignatureOf<Args...>) detail::ThrowCannotTrigger(event.name);
        ListOf<Args...>(listeners).RaiseSafely(std::forward<Given>(args)...);
    }

    template <std::derived_from<EventArgs> T>
    static void RegEventListener(Handler<const T&> handler) {
        RegEventListener(detail::EventOf<T>(), std::move(handler));
    }
    template <std::derived_from<EventArgs> T>
    static void UnRegEventListener(const Handler<const T&>& handler) {
        UnRegEventListener(detail::EventOf<T>(), handler);
    }
    template <std::derived_from<EventArgs> T>
    [[nodiscard]] static base::Subscription Listen(Handler<const T&> handler) {
        return Listen(detail::EventOf<T>(), std::move(handler));
    }
    template <std::derived_from<EventArgs> T>
    static void TriggerEvent(const T& args) {
        TriggerEvent(detail::EventOf<T>(), args);
    }

    static bool ContainsEvent(std::string_view event) { return detail::FindListeners(event) != nullptr; }

private:
    template <class... Args>
    static base::Multicast<Args...>& ListOf(detail::Listeners* listeners) {
        return static_cast<detail::ListenersOf<Args...>*>(listeners)->list;
    }
    template <class... Args>
    static void Remove(const Event<Args...>& event, detail::Listeners* listeners, const Handler<Args...>& handler) {
        auto& list = ListOf<Args...>(listeners);
        list.Remove(handler);
        if (list.Count() == 0) detail::DropListeners(event.name);
    }
};

} // namespace framework
