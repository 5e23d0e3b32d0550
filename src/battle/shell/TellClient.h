// Calls the client's event handler. Exceptions are logged, so that the client can't disturb the battle.
#pragma once

#include "base/Context.h"
#include "base/Multicast.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IGameEventHandler.h"

namespace battle {

struct ClientHandler {
    Ref<IGameEventHandler> handler;
};

template <class F>
void GameRisingEvent::Tell(F tell) {
    const Ref<IGameEventHandler> handler = Context::Local<ClientHandler>().handler;
    if (!handler) return;
    try {
        tell(*handler);
    } catch (...) {
        base::detail::LogCallbackException("of a battle's event");
    }
}

} // namespace battle
