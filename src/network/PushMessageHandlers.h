// The handlers of server pushes.
//
//   PushMessageHandlers::Register<MessageID::PushMail>(Bind<&MailController::OnReceiveMail>(this));
//
// A handler takes the push's message, or no argument if it has none. An equal handler is registered once; one whose
// object is destroyed isn't called. Handlers run in registration order; an exception is logged and ends that push.
#pragma once

#include "base/Delegate.h"
#include "network/Message.h"
#include "protocol/Exchanges.h"

#include <algorithm>
#include <memory>
#include <type_traits>
#include <vector>

namespace network {

class PushMessageHandlers {
    template <class M>
    struct HandlerOf {
        using Type = base::Delegate<void(const M&)>;
    };

public:
    template <protocol::MessageID Id>
    using Handler = typename HandlerOf<typename protocol::Exchange<Id>::Reply>::Type;

    template <protocol::MessageID Id>
    static void Register(Handler<Id> handler) {
        // Drop handlers of destroyed objects, which would accumulate with every restart.
        std::erase_if(FindHandlers<Id>(), [](const Handler<Id>& known) { return !known.IsAlive(); });
        if (!IsRegistered<Id>(handler)) FindHandlers<Id>().push_back(std::move(handler));
    }
    template <protocol::MessageID Id>
    static void Unregister(const Handler<Id>& handler) {
        auto& handlers = FindHandlers<Id>();
        const auto found = std::ranges::find(handlers, handler);
        if (found != handlers.end()) handlers.erase(found);
    }
    template <protocol::MessageID Id>
    static bool IsRegistered(const Handler<Id>& handler) {
        return std::ranges::count(FindHandlers<Id>(), handler) > 0;
    }

    static void Invoke(const Message& push);

private:
    struct List {
        virtual ~List() = default;
        virtual void Call(const Message& push) const = 0;
    };
    template <class M>
    struct ListOf final : List {
        std::vector<typename HandlerOf<M>::Type> handlers;

        void Call(const Message& push) const override {
            const auto all = handlers; // a copy: handlers may register and unregister
            if constexpr (std::is_same_v<M, protocol::NoMessage>) {
                for (const auto& handler : all) handler();
            } else if (const auto value = push.Value.As<M>()) {
                for (const auto& handler : all) handler(*value);
            }
        }
    };
    static std::unique_ptr<List>& ListOfId(protocol::MessageID id);

    template <protocol::MessageID Id>
    static auto& FindHandlers() {
        using Typed = ListOf<typename protocol::Exchange<Id>::Reply>;
        std::unique_ptr<List>& list = ListOfId(Id);
        if (!list) list = std::make_unique<Typed>();
        return static_cast<Typed&>(*list).handlers;
    }
};

template <>
struct PushMessageHandlers::HandlerOf<protocol::NoMessage> {
    using Type = base::Action;
};

} // namespace network
